/*
 * Plays a star's flight between two points by a script in its scene file, and calls onEnd when it
 * lands. Without a parent or without the script it lands at once, so that onEnd comes in these
 * cases too.
 */
#include "game/zyr_utils/Tarnix/StarFlight.h"

#include "engine/actions/act.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"
#include "game/zyream/script/ScriptNumbers.h"

using namespace engine;
using zyream::numberText;

namespace zyrutils {

namespace {

constexpr char kFly[] = "飞星星动画";
constexpr std::string_view kHasLanded = "飞星星动画结束";

}   // namespace

void StarFlight::start(Node* parent) const {
    ZUVorbelLayer* star = ZUVorbelLayer::createVorbelLayer(file);
    // Copies onEnd instead of holding `this`, since the flight may outlast the StarFlight that
    // started it.
    const auto land = [star, onEnd = onEnd] {
        // From here on the star's notifications can't make it land again.
        star->registerOnNotify({});
        if (star->getParent()) star->run(act::removeSelf());
        if (onEnd) onEnd();
    };
    if (!parent) return land();

    parent->add(star);
    star->setPosition(from);
    star->registerOnNotify(answering({{kHasLanded, [land](const VorbelNotifyData&) { land(); }}}));
    const std::string run = star->runBehaviacWhitFunName(kFly, {},
                                                         {{"开始全局X坐标", numberText(from.x)},
                                                          {"开始全局Y坐标", numberText(from.y)},
                                                          {"结束全局X坐标", numberText(to.x)},
                                                          {"结束全局Y坐标", numberText(to.y)}});
    if (run.empty()) land();
}

}   // namespace zyrutils
