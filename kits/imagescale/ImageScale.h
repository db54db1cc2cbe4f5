#pragma once

#include <cstddef>
#include <cstdint>

inline constexpr int kPremultipliedRgba = 0;   // the one kind of pixels, four bytes each

// Makes a picture smaller or larger. Rows run from top to bottom; `rowBytes` may hold more than a row's pixels.
//
// Each new pixel is the average of the area that it covers, so fine lines fade but don't vanish; where the picture
// grows, neighbours blend. Any thread. Does nothing when a size is 0 or a type isn't known.
void smol_scale_simple(int typeIn, const void* pixelsIn, uint32_t widthIn, uint32_t heightIn, uint32_t rowBytesIn,
                       int typeOut, void* pixelsOut, uint32_t widthOut, uint32_t heightOut, uint32_t rowBytesOut);
