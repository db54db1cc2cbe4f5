/*
 * Builds particle systems from JSON files, adds their pictures and hangs them on the nodes of a
 * scene. The get methods return a system without a place, and the play methods put fixed sets of
 * them where they belong.
 */
#include "game/match3/Classes/effects/light/ParticleTool.h"

#include "game/match3/Classes/pieces/Shows.h"
#include "game/particles/json/QPLParticleSystemQuad.h"

using engine::Node;
using shows::named;

namespace {

QPLParticleSystemQuad* read(const std::string& file) {
    auto* system = QPLParticleSystemQuad::createWithJsonFile(file);
    if (system) system->setAutoRemoveOnFinish(true);
    return shows::put(system, nullptr);
}

// The colour picks the settings file, while the picture is the same for all: a colour with the
// value 2 reads "pt_candy2dian.json".
Node* dots(CANDY_COLOR color) {
    return ParticleTool::getSingleCustomParticle(named("pt_candy", color, "dian.json"), "pt_candy_dian.png");
}

Node* smoke(const std::string& file) {
    // Pictures 0 to 63 of this prefix.
    return ParticleTool::getMultiCustomParticle(file, "pt_pacticle_", 64);
}

}   // namespace

Node* ParticleTool::getSingleCustomParticle(const std::string& file, const std::string& image) {
    QPLParticleSystemQuad* system = read(file);
    if (system) system->addSpriteFrame(image);
    return system;
}

Node* ParticleTool::getMultiCustomParticle(const std::string& file, const std::string& prefix, int count) {
    QPLParticleSystemQuad* system = read(file);
    // The test for null sits in the loop's condition, so an unread file adds nothing and null is
    // handed on.
    for (int i = 0; system && i < count; ++i) system->addSpriteFrame(named(prefix, i, ".png"));
    return system;
}

void ParticleTool::playHVParticle(Node* first, Node* second, CANDY_COLOR color) {
    // A node has one parent, so each end gets systems of its own.
    for (Node* end : {first, second}) {
        shows::put(dots(color), end);
        shows::put(smoke(named("pt_candy", color, "_yan.json")), end);
    }
}

void ParticleTool::playBigHVParticle(Node* node, CANDY_COLOR color) {
    shows::put(dots(color), node);
    // Here the smoke comes from one file for all colours; only the dots follow the colour.
    shows::put(smoke("pt_candy1_yan.json"), node);
}

void ParticleTool::playBonusTimeParticle(Node* left, Node* right) {
    shows::put(getMultiCustomParticle("pt_caidai_l.json", "pt_1_caidai_", 61), left);
    shows::put(getMultiCustomParticle("pt_caidai_r.json", "pt_1_caidai_", 61), right);
}

void ParticleTool::playCandyXParticle(Node* node) {
    shows::put(smoke("pt_candy4_1yan.json"), node);
}
