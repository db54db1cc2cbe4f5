/*
 * Converts between points of the map and the scroll view's offset. The offset is half the window
 * minus the point looked at, in the map's points, times the zoom.
 */
#include "game/base_story/Classes/Module/camera/CameraView.h"

#include "engine/app/Stage.h"

#include <algorithm>

using namespace engine;

namespace base_story {

Vec2 CameraView::getCenter() const {
    return _view->getContainer()->toLocal(_view->toWorld(_view->getViewSize().toVec() / 2));
}

void CameraView::lookAt(Vec2 point) const {
    // In a window 800 wide at zoom 2, half is 200, so looking at 500 gives an offset of -600.
    _view->setContentOffset((getHalfSize() - point) * _view->getZoom());
}

void CameraView::lookBetween(Vec2 start, Vec2 end, float share) const {
    const Vec2 half = getHalfSize();
    lookAt(Vec2(std::max(start.x, half.x), std::max(start.y, half.y)).lerp(end, share));
}

Vec2 CameraView::keptInside(Vec2 point) const {
    // With those numbers and a map 1000 wide, x is kept from 200 to 800.
    const Vec2 low = stage().getVisibleSize().toVec() / 2 / _view->getZoom();
    const Vec2 high = _view->getContainerSize().toVec() - low;
    return {point.x < low.x ? low.x : std::min(point.x, high.x), point.y < low.y ? low.y : std::min(point.y, high.y)};
}

Vec2 CameraView::getHalfSize() const {
    return _view->getViewSize().toVec() / 2 / _view->getZoom();
}

}   // namespace base_story
