#pragma once

#include "engine/base/Bytes.h"

#include <string>

// The picture formats, as plain pixels. Any thread; any bytes.
namespace engine::images {

enum class Kind { none, png, jpeg, webp };

struct Decoded {
    Kind kind = Kind::none;
    int width = 0, height = 0;
    bool alpha = false;   // RGBA, not premultiplied; else RGB
    Bytes pixels;
    std::string error;   // empty: all went well
};

Kind kindOf(ByteSpan bytes);
Decoded decode(ByteSpan bytes);
Bytes encodePng(const Bytes& pixels, int width, int height, bool alpha);   // empty on failure
// Without loss; empty on failure. Works in the pixels themselves, to spare a copy of them, and leaves them as they
// were.
Bytes encodeWebp(Bytes& rgba, int width, int height);

// Of RGBA pixels, in place: v·(A+1)>>8, and back.
void premultiply(Bytes& rgba);
void unpremultiply(Bytes& rgba);

}   // namespace engine::images
