#include "game/zyream/timeline/ZyreamAnim.h"

#include "engine/actions/act.h"
#include "engine/base/Log.h"
#include "engine/files/Paths.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/AnimatedProperties.h"
#include "game/zyream/timeline/KeyframeEasing.h"
#include "game/zyream/timeline/PropertyTweens.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

using namespace engine;

namespace zyream {

namespace {

Vec2 drawnPoint(const ZYRKeyframe& keyframe) {
    const Value& value = keyframe.getValue();
    return {value[size_t(0)].toFloat(), value[size_t(1)].toFloat()};
}

}   // namespace

ZyreamAnim* ZyreamAnim::createFromAnimFile(const std::string& name) {
    auto* animation = new ZyreamAnim;
    animation->autorelease();
    animation->load(engine::paths::withoutEnding(name) + ".zyranim");
    return animation;
}

void ZyreamAnim::load(const std::string& file) {
    const auto reader = RefPtr<ZYRReader>::adopt(new ZYRReader(NodeLoaderLibrary::newDefaultNodeLoaderLibrary()));
    const RefPtr<Node> root = reader->readNodeGraphFromFile(file);
    if (!root) return;   // the reader told why
    const ZYRAnimationManager& timeline = *reader->getAnimationManager();
    const std::vector<Node*> nodes = timeline.getAnimatedNodes();
    if (timeline.getSequences().size() != 1 || nodes.size() != 1 || timeline.getNodeSequences(nodes[0]).size() != 1)
        log("\"%s\" must have one sequence that animates one node", file.c_str());
    if (timeline.getSequences().empty() || nodes.empty()) return;

    _duration = timeline.getSequences().front()->getDuration();
    for (const auto& [property, track] : timeline.getNodeSequences(nodes[0]).begin()->second)
        if (property != "displayFrame" && !track->getKeyframes().empty()) _tracks.set(property, track);

    const ZYRSequenceProperty* path = _tracks.find("position");
    if (!path) return log("\"%s\" has no path: its node has no \"position\" track", file.c_str());
    startPoint = _drawnStart = drawnPoint(*path->getKeyframes().front());
    endPoint = _drawnEnd = drawnPoint(*path->getKeyframes().back());
}

FiniteAction* ZyreamAnim::getAction() const {
    std::vector<FiniteAction*> all;
    for (const auto& [property, track] : _tracks) all.push_back(trackAction(property, *track));
    return act::spawn(all);
}

FiniteAction* ZyreamAnim::trackAction(const std::string& name, const ZYRSequenceProperty& track) const {
    const AnimatedProperty* property = findAnimatedProperty(name);
    if (!property) {
        log("ZYRReader: Failed to create animation for property: %s", name.c_str());
        return nullptr;
    }
    const bool isPath = name == "position";
    const auto way = [&](float seconds, const ZYRKeyframe* from, const ZYRKeyframe& to) -> FiniteAction* {
        if (!isPath) return property->way(seconds, from, to, {nullptr, {}, {}});
        if (!from || from->getEqualPoints().empty()) return act::moveTo(seconds, fit(drawnPoint(to)));
        std::vector<Vec2> points;
        for (const Vec2 point : from->getEqualPoints()) points.push_back(fit(point));
        return BezierEqualPointsAction::create(seconds, points);
    };

    const auto& keyframes = track.getKeyframes();
    std::vector<FiniteAction*> steps{way(0, nullptr, *keyframes.front()), act::delay(keyframes.front()->getTime())};
    for (size_t i = 1; i < keyframes.size(); ++i) {
        const ZYRKeyframe &from = *keyframes[i - 1], &to = *keyframes[i];
        steps.push_back(
            getEaseAction(way(secondsBetween(from, to), &from, to), from.getEasingType(), from.getEasingOpt()));
    }
    steps.push_back(act::delay(_duration - keyframes.back()->getTime()));
    return act::sequence(steps);
}

// The one turn and stretch that takes the drawn ends to the wanted ones.
Vec2 ZyreamAnim::fit(Vec2 drawn) const {
    const Vec2 before = _drawnEnd - _drawnStart, after = endPoint - startPoint, way = drawn - _drawnStart;
    const float square = before.x * before.x + before.y * before.y;
    if (square == 0) return startPoint;
    const float along = (after.x * before.x + after.y * before.y) / square;
    const float across = (after.y * before.x - after.x * before.y) / square;
    return startPoint + Vec2(way.x * along - way.y * across, way.x * across + way.y * along);
}

}   // namespace zyream
