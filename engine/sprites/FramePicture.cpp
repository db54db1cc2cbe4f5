#include "engine/sprites/FramePicture.h"

namespace engine {

FramePicture::FramePicture(const SpriteFrame& frame, Size contentSize, bool flipX, bool flipY) {
    const Size whole = frame.logicalSize(), cut = frame.logicalRectSize();
    const Vec2 stretch(whole.width > 0 ? contentSize.width / whole.width : 1,
                       whole.height > 0 ? contentSize.height / whole.height : 1);
    Vec2 offset = frame.logicalOffset();
    if (flipX) offset.x = -offset.x;
    if (flipY) offset.y = -offset.y;
    box = Rect(((whole.width - cut.width) / 2 + offset.x) * stretch.x,
               ((whole.height - cut.height) / 2 + offset.y) * stretch.y, cut.width * stretch.x, cut.height * stretch.y);

    const Texture* texture = frame.getTexture();
    const Size sheet = texture ? texture->getContentSize() : Size(1, 1);
    const Rect& rect = frame.getRect();
    const float left = rect.left() / sheet.width, top = rect.origin.y / sheet.height;
    if (frame.isTurned()) {
        // The picture's upper edge runs down the right side of its place.
        const float width = rect.size.height / sheet.width, height = rect.size.width / sheet.height;
        origin = {left + width, top};
        across = {0, height};
        downwards = {-width, 0};
    } else {
        origin = {left, top};
        across = {rect.size.width / sheet.width, 0};
        downwards = {0, rect.size.height / sheet.height};
    }
    if (flipX) {
        origin += across;
        across = -across;
    }
    if (flipY) {
        origin += downwards;
        downwards = -downwards;
    }
}

}   // namespace engine
