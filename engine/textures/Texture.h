#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"

#include <string>

namespace engine {

class Image;

// A picture as the graphics side holds it.
class Texture : public Ref {
public:
    static Texture* fromImage(const Image* image);
    // From pixels (RGBA), with a size in points of its own.
    static Texture* fromPixels(const void* pixels, int width, int height, Size points, bool premultiplied);
    ~Texture() override;

    // Replaces a part of the picture, for those that fill one bit by bit. RGBA, rows without gaps, from the top.
    void update(int x, int y, int width, int height, const void* pixels);

    uint32_t getName() const { return _name; }   // GL's; distinct also without graphics
    Size getContentSize() const { return _points; }
    int getPixelsWide() const { return _width; }
    int getPixelsHigh() const { return _height; }
    bool isPremultiplied() const { return _premultiplied; }
    // Lays the picture over what is there.
    BlendFunc plainBlend() const { return _premultiplied ? BlendFunc::premultiplied() : BlendFunc::straight(); }
    const std::string& getPath() const { return _path; }   // "" without a file
    void setPath(std::string path) { _path = std::move(path); }

    // GL's values: 0x2601 linear (default), 0x2600 nearest; 0x2901 repeat (sides that are powers of two), 0x812F clamp.
    void setSampling(uint32_t min, uint32_t mag, uint32_t wrapS, uint32_t wrapT);
    void setSmooth(bool smooth);

    static int countLive();

private:
    friend class Canvas;
    Texture();
    bool upload(const void* pixels, int width, int height, bool alpha);

    uint32_t _name = 0;
    int _width = 0, _height = 0;
    Size _points;
    bool _premultiplied = false, _onGraphicsSide = false;
    std::string _path;
};

}   // namespace engine
