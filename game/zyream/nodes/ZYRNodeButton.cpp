#include "game/zyream/nodes/ZYRNodeButton.h"

namespace zyream {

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
    _pressZoom.set(_zoom && isHighlighted() && isEnabled() && !isSelected(), _scaleRatio);
}

void ZYRNodeButton::visit(engine::Renderer& renderer, const engine::Mat4& parentTransform, uint32_t flags) {
    engine::Mat4 grown = parentTransform;
    _pressZoom.apply(grown, flags);
    Control::visit(renderer, grown, flags);
}

void ZYRNodeButton::onExit() {
    Control::onExit();
    _pressZoom.reset();
}

}   // namespace zyream
