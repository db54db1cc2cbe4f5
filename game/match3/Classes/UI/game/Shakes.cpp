// The board shakes when a special goes off.

#include "engine/actions/act.h"
#include "game/match3/Classes/UI/game/LyGame.h"

using namespace engine;

namespace {

void jolt(float delay, Node* node, Vec2 axis) {
    const Vec2 home = node->getPosition();
    const auto to = [&](float seconds, float points) { return act::moveTo(seconds, home + axis * points); };
    node->run(
        act::sequence(act::delay(delay), to(0.1f, -18), to(0.08f, 16), to(0.06f, -14), to(0.06f, 10), to(0.06f, 0)));
}

}   // namespace

void LyGame::shakePlay(SHAKE_TYPE kind) {
    Node* shaking = getByName("nd_shake2");
    if (!shaking) return;
    shaking->haltAll();
    shaking->setPosition(_shakeRestPos);
    std::vector<FiniteAction*> moves;
    for (const WexoConfig::ShakeStep& step : _shakes.at(size_t(kind)))
        moves.push_back(act::moveTo(float(step.frames) / 60, shakeBase() + step.offset));
    shaking->run(act::sequence(moves));
}

void LyGame::shakeKillAll() {
    Node* shaking = getByName("nd_shake2");
    TarnixLayer* source = shaking ? TarnixLayer::Layer("efxCrush_L_KillAll_sy.zyream") : nullptr;
    if (source) shaking->run(source->getNodeAniByName("candy6_candy6", "moveNd", shakeBase()));
}

void LyGame::tilemapShakeH(float delay, Node* node) {
    jolt(delay, node, {1, 0});
}

void LyGame::tilemapShakeV(float delay, Node* node) {
    jolt(delay, node, {0, 1});
}

Vec2 LyGame::shakeBase() const {
    const Node* still = getByName("nd_shake1");
    return still ? still->getPosition() : _shakeRestPos;
}
