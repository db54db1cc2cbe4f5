#include "game/app/map/SpeechBubblePlaces.h"

#include "engine/app/Stage.h"
#include "game/base_world/BaseWorldSys.h"

#include <algorithm>
#include <limits>

using namespace engine;
using bworld::BaseWorldSys;

namespace {

constexpr float kScreenMargin = 8;
constexpr float kCornerWidth = 45;   // of the frame: the arrow stays clear of it

// How far a bubble at this place of the map must move sideways to be seen whole.
float wayIntoView(const Node& map, float x, float width) {
    const Rect screen = stage().getVisibleRect();
    const float left = map.toLocal(Vec2(screen.left() + kScreenMargin, 0)).x + width / 2;
    const float right = map.toLocal(Vec2(screen.right() - kScreenMargin, 0)).x - width / 2;
    const float farthest = std::max(width / 2 - kCornerWidth, 0.0f);
    return std::clamp(std::max(std::min(x, right), left) - x, -farthest, farthest);
}

}   // namespace

void SpeechBubblePlaces::place(const std::string& character, Node* bubble, Node* arrow, float width) {
    remove(character);
    const Node* speaker = BaseWorldSys::getInstance()->getCharacterNode(character);
    if (!speaker || !speaker->getParent()) return;
    speaker->getParent()->add(bubble, std::numeric_limits<int>::max());
    _bubbles[character] = bubble;

    // The arrow is the bubble's, and the timer too.
    const auto follow = [character, bubble, arrow, width, arrowX = arrow ? arrow->getPositionX() : 0](float) {
        const BaseWorldSys* world = BaseWorldSys::getInstance();
        const Node* person = world->getCharacterNode(character);
        bubble->setVisible(person != nullptr);
        if (!person) return;
        const Vec2 head = person->getPosition() + world->getCharacterHeight(character);
        const float aside = arrow ? wayIntoView(*bubble->getParent(), head.x, width) : 0;
        bubble->setPosition(head.x + aside, head.y);
        if (arrow) arrow->setPositionX(arrowX - aside);
    };
    follow(0);
    bubble->every("follow", 0, follow);
}

void SpeechBubblePlaces::remove(const std::string& character) {
    const auto entry = _bubbles.extract(character);
    if (entry && entry.mapped()) entry.mapped()->leave();
}
