/*
 * Writes a rising or falling number on a label, going by the frames counted and not by the
 * progress it is given. init() spreads the difference over the planned frames, update() moves one
 * step per call, and stop() or the destructor writes the end value.
 */
#include "game/zyr_utils/texts/LbNumberIncrease.h"

#include "engine/app/Stage.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <string>

namespace zyrutils {

LbNumberIncrease* LbNumberIncrease::create(float duration, int from, int to) {
    return engine::createRef<LbNumberIncrease>(duration, from, to);
}

bool LbNumberIncrease::init(float duration, int from, int to) {
    if (!initWithDuration(duration)) return false;
    _from = from;
    _to = to;
    const float frames = duration / engine::stage().getFrameInterval();
    // From 0 to 120 in one second at 60 frames a second makes 2 a frame. Without a duration the
    // step is 0, and only the end value is still to come.
    _step = frames > 0 ? (float(to) - float(from)) / frames : 0;
    return true;
}

LbNumberIncrease::~LbNumberIncrease() {
    if (_label && _label->getString() == std::to_string(_shown)) show(_to);
}

void LbNumberIncrease::startWithTarget(engine::Node* target) {
    IntervalAction::startWithTarget(target);
    _label = dynamic_cast<engine::Label*>(target);
    _frameCount = 0;
    show(_from);
}

void LbNumberIncrease::update(float) {
    const float number = _step * float(++_frameCount) + float(_from);
    // Frames can be shorter than planned, but the count never overshoots.
    show(int(std::clamp<double>(number, std::min(_from, _to), std::max(_from, _to))));
}

void LbNumberIncrease::stop() {
    show(_to);
    // Without a label the destructor writes nothing more.
    _label = nullptr;
    IntervalAction::stop();
}

void LbNumberIncrease::show(int number) {
    _shown = number;
    if (_label) _label->setString(std::to_string(number));
}

}   // namespace zyrutils
