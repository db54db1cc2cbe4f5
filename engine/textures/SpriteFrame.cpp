/*
 * Builds sprite frames and frame animations and hands them out autoreleased, so a caller that
 * wants to keep one must hold a reference. The shorter forms work out the missing arguments and
 * end in the one create that sets the rectangle, offset, sizes and ratio together.
 */
#include "engine/textures/SpriteFrame.h"

#include "engine/textures/Textures.h"

namespace engine {

SpriteFrame* SpriteFrame::whole(Texture* texture) {
    return texture ? create(texture, Rect(Vec2(), texture->getContentSize())) : nullptr;
}

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect, float scaleRatio) {
    return create(texture, rect, false, {}, rect.size, scaleRatio);
}

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect, bool turned, Vec2 offset, Size untrimmed,
                                 float scaleRatio) {
    auto* frame = new SpriteFrame;
    frame->_texture = texture;
    frame->_rect = rect;
    frame->_turned = turned;
    frame->_offset = offset;
    frame->_untrimmed = untrimmed;
    // The logical sizes divide by the ratio, so zero or less becomes 1.
    frame->_scaleRatio = scaleRatio > 0 ? scaleRatio : 1;
    frame->autorelease();
    return frame;
}

SpriteFrame* SpriteFrame::create(const std::string& file, const Rect& rect, bool turned, Vec2 offset, Size untrimmed) {
    Texture* texture = textures().addImage(file);
    if (!texture) return nullptr;
    SpriteFrame* frame = create(texture, rect, turned, offset, untrimmed);
    frame->setImageName(file);
    return frame;
}

FrameAnimation* FrameAnimation::create(const std::vector<SpriteFrame*>& frames, float secondsPerFrame, uint32_t loops) {
    auto* animation = new FrameAnimation;
    // Null frames are left out, so the animation may hold fewer frames than the list.
    for (SpriteFrame* frame : frames)
        if (frame) animation->_frames.push(frame);
    animation->_secondsPerFrame = secondsPerFrame;
    animation->_loops = loops;
    animation->autorelease();
    return animation;
}

}   // namespace engine
