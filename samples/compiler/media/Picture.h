#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace samples {

struct Color {
    uint8_t r = 0, g = 0, b = 0, a = 255;
    bool operator==(const Color&) const = default;
};

struct Area {
    int x = 0, y = 0, width = 0, height = 0;
    bool empty() const { return width <= 0 || height <= 0; }
    bool operator==(const Area&) const = default;
};

// A picture on the drawing table: layers are laid on it until it looks right, then it goes into a sheet.
//
// Pixels are RGBA with premultiplied alpha, top row first, so that blurred and scaled edges keep their colour.
class Picture {
public:
    Picture() = default;
    Picture(int width, int height) : _width(width), _height(height), _pixels(size_t(width) * height * 4) {}

    int width() const { return _width; }
    int height() const { return _height; }
    uint8_t* row(int y) { return _pixels.data() + size_t(y) * _width * 4; }
    const uint8_t* row(int y) const { return _pixels.data() + size_t(y) * _width * 4; }
    bool operator==(const Picture&) const = default;

    // The smallest area that holds everything visible.
    Area visible() const;
    Picture cut(const Area& area) const;
    Picture scaled(int width, int height) const;

    // Lays another picture over this one; what reaches over the border is cut off. `inside` keeps this one's outline.
    void lay(const Picture& top, int x, int y, bool inside = false);

    void multiply(Color color);                   // as a coloured glass
    void fade(double opacity);                    // 0 to 1
    void flatten(Color color, double strength);   // draws all colours towards one; 1 leaves a silhouette
    void removeColor();                           // leaves the brightness

    // A soft silhouette of the picture. The blur needs an empty border as wide as itself.
    Picture shadow(Color color, int blur) const;

private:
    int _width = 0, _height = 0;
    std::vector<uint8_t> _pixels;
};

}   // namespace samples
