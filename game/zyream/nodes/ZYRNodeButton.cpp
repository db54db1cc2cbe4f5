#include "game/zyream/nodes/ZYRNodeButton.h"

#include "engine/actions/act.h"

namespace zyream {

namespace {
constexpr int kZoomTag = int(0xCCCB0001);
constexpr float kZoomSeconds = 0.05f;
}   // namespace

ZYRNodeButton* ZYRNodeButton::create() {
    return engine::createRef<ZYRNodeButton>();
}

bool ZYRNodeButton::init() {
    if (!Control::init()) return false;
    setPreferredSize({});
    setIgnoreAnchorPointForPosition(false);
    setAnchorPoint({0.5f, 0.5f});
    setOpacityModifyRGB(true);
    return true;
}

void ZYRNodeButton::setPreferredSize(engine::Size size) {
    _preferredSize = size;
    setContentSize(size);
}

void ZYRNodeButton::setHighlighted(bool highlighted) {
    Control::setHighlighted(highlighted);
    haltTagged(kZoomTag);
    if (!_zoom) return;
    const bool grows = isHighlighted() && isEnabled() && !isSelected();
    engine::Action* zoom = engine::act::scaleTo(kZoomSeconds, grows ? _scaleRatio : 1);
    zoom->setTag(kZoomTag);
    run(zoom);
}

}   // namespace zyream
