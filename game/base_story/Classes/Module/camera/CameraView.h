#pragma once

#include "engine/controls/ScrollView.h"

namespace base_story {

// The map's scroll view, seen as a camera: it looks at a point of the map.
class CameraView {
public:
    explicit CameraView(engine::Node* target) : _view(static_cast<engine::ScrollView*>(target)) {}

    engine::ScrollView* operator->() const { return _view; }

    engine::Vec2 getCenter() const;
    void lookAt(engine::Vec2 point) const;
    // That share of the way. A start that lies too near the left or lower edge to be looked at counts from the
    // nearest point that can be.
    void lookBetween(engine::Vec2 start, engine::Vec2 end, float share) const;
    // The nearest point round which the window is filled by the map.
    engine::Vec2 keptInside(engine::Vec2 point) const;

private:
    engine::Vec2 getHalfSize() const;   // in the map's points

    engine::ScrollView* _view;
};

}   // namespace base_story
