#pragma once

#include "samples/compiler/media/Picture.h"

#include <string>
#include <string_view>

namespace samples {

// The files hold straight alpha. The game multiplies while it loads and then has exactly the pixels that
// were written, also where a picture is nearly transparent.
std::string encodePng(const Picture& picture);
std::string encodeWebp(const Picture& picture);   // lossless

// Both throw when the bytes are no such picture.
Picture decodePng(std::string_view bytes);
Picture decodeWebp(std::string_view bytes);

}   // namespace samples
