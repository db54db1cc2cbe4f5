#pragma once

#include "engine/base/Containers.h"
#include "engine/math/Rect.h"
#include "engine/textures/Texture.h"

#include <string>

namespace engine {

// A picture cut out of a texture.
//
// Rectangle, offset and untrimmed size are the sheet's own numbers; width and height are those of the upright picture,
// so a turned frame (stored 90° clockwise) covers height × width of the texture. Sheets may be stored smaller than they
// are shown: the logical numbers are the sheet's divided by the scale ratio, and nodes use those.
class SpriteFrame : public Ref {
public:
    static SpriteFrame* whole(Texture* texture);   // null without one
    static SpriteFrame* create(Texture* texture, const Rect& rect, float scaleRatio = 1);
    static SpriteFrame* create(Texture* texture, const Rect& rect, bool turned, Vec2 offset, Size untrimmed,
                               float scaleRatio = 1);
    static SpriteFrame* create(const std::string& file, const Rect& rect, bool turned, Vec2 offset, Size untrimmed);

    Texture* getTexture() const { return _texture; }
    void setTexture(Texture* texture) { _texture = texture; }
    const Rect& getRect() const { return _rect; }
    bool isTurned() const { return _turned; }
    Vec2 getOffset() const { return _offset; }   // of the cut-out's middle from the untrimmed picture's, y up
    Size getUntrimmedSize() const { return _untrimmed; }
    float getScaleRatio() const { return _scaleRatio; }

    Size logicalSize() const { return _untrimmed / _scaleRatio; }
    Vec2 logicalOffset() const { return _offset / _scaleRatio; }
    Size logicalRectSize() const { return _rect.size / _scaleRatio; }

    const std::string& getKeyName() const { return _keyName; }
    void setKeyName(std::string name) { _keyName = std::move(name); }
    const std::string& getSheetName() const { return _sheetName; }
    void setSheetName(std::string name) { _sheetName = std::move(name); }
    const std::string& getImageName() const { return _imageName; }
    void setImageName(std::string name) { _imageName = std::move(name); }

private:
    RefPtr<Texture> _texture;
    Rect _rect;
    bool _turned = false;
    Vec2 _offset;
    Size _untrimmed;
    float _scaleRatio = 1;
    std::string _keyName, _sheetName, _imageName;
};

// Pictures that follow each other.
class FrameAnimation : public Ref {
public:
    static FrameAnimation* create(const std::vector<SpriteFrame*>& frames, float secondsPerFrame, uint32_t loops = 1);

    const RefVector<SpriteFrame>& getFrames() const { return _frames; }
    float getSecondsPerFrame() const { return _secondsPerFrame; }
    uint32_t getLoops() const { return _loops; }

private:
    RefVector<SpriteFrame> _frames;
    float _secondsPerFrame = 0;
    uint32_t _loops = 1;
};

}   // namespace engine
