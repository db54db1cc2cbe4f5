#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/RefPtr.h"

#include <memory>
#include <string>

namespace engine {

class StagedPixels;

// Pixels in memory: png, webp or jpeg, told by content. Any thread.
// Rows lie top first, without gaps. Pictures with alpha are premultiplied: v·(A+1)>>8.
class Image : public Ref {
public:
    enum class Format { rgba8888, rgb888 };

    // Autoreleased; null when it is no picture.
    static Image* fromFile(const std::string& name);
    static Image* fromBytes(ByteSpan bytes, const std::string& path = "");
    static Image* fromPixels(Bytes pixels, int width, int height, Format format = Format::rgba8888,
                             bool premultiplied = true);

    // For workers, which have no frame to release things in. `premultiplyPng` as it was when the picture was asked for.
    static RefPtr<Image> decode(ByteSpan bytes, const std::string& path, bool premultiplyPng);
    static bool isPngPremultiplied();

    int getWidth() const { return _width; }
    int getHeight() const { return _height; }
    Format getFormat() const { return _format; }
    int getBytesPerPixel() const { return _format == Format::rgba8888 ? 4 : 3; }
    bool hasAlpha() const { return _format == Format::rgba8888; }
    bool isPremultiplied() const { return _premultiplied; }
    const Bytes& getPixels() const { return _pixels; }
    const std::string& getPath() const { return _path; }
    void setPath(std::string path) { _path = std::move(path); }

    // On a worker, for an image that is only to become one texture: where that saves the engine thread time, the pixels
    // move to the graphics side now, and are no longer here.
    void stage();
    StagedPixels* getStaged() const { return _staged.get(); }

    // With alpha, premultiplied pixels converted back.
    bool savePng(const std::string& path) const;

    // For png files read from now on. Answers the old state.
    static bool premultiplyPng(bool on);

private:
    Bytes _pixels;
    std::shared_ptr<StagedPixels> _staged;
    int _width = 0, _height = 0;
    Format _format = Format::rgba8888;
    bool _premultiplied = false;
    std::string _path;
};

}   // namespace engine
