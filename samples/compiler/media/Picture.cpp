#include "samples/compiler/media/Picture.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace samples {

namespace {

int divideBy255(int value) {
    return (value + 127) / 255;
}

// What one pixel of a scaled row or column takes from its source: neighbours and their weights.
struct Tap {
    int first = 0;
    std::vector<float> weights;
};

// A soft cubic that neither rings visibly nor blurs; made wider for smaller results, so no detail is skipped.
float softCubic(float x) {
    x = std::abs(x);
    if (x < 1) return (7 * x * x * x - 12 * x * x + 16 / 3.f) / 6;
    if (x < 2) return (-7 / 3.f * x * x * x + 12 * x * x - 20 * x + 32 / 3.f) / 6;
    return 0;
}

std::vector<Tap> tapsFor(int from, int to) {
    std::vector<Tap> taps(to);
    float step = float(from) / float(to), reach = std::max(step, 1.f);
    for (int i = 0; i < to; ++i) {
        float middle = (float(i) + 0.5f) * step - 0.5f;
        int first = std::max(0, int(std::ceil(middle - 2 * reach)));
        int last = std::min(from - 1, int(std::floor(middle + 2 * reach)));
        taps[i].first = first;
        float sum = 0;
        for (int at = first; at <= last; ++at) {
            taps[i].weights.push_back(softCubic((float(at) - middle) / reach));
            sum += taps[i].weights.back();
        }
        for (float& weight : taps[i].weights) weight /= sum;
    }
    return taps;
}

// One pass of a running average over a line of values.
void blurLine(const uint8_t* from, uint8_t* to, int count, int step, int reach) {
    int sum = 0, width = 2 * reach + 1;
    for (int i = 0; i < std::min(reach, count); ++i) sum += from[i * step];
    for (int i = 0; i < count; ++i) {
        if (i + reach < count) sum += from[(i + reach) * step];
        to[i * step] = uint8_t((sum + width / 2) / width);
        if (i >= reach) sum -= from[(i - reach) * step];
    }
}

}   // namespace

Area Picture::visible() const {
    int left = _width, right = -1, top = _height, bottom = -1;
    for (int y = 0; y < _height; ++y) {
        const uint8_t* pixel = row(y);
        for (int x = 0; x < _width; ++x) {
            if (pixel[x * 4 + 3] == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            top = std::min(top, y);
            bottom = y;
        }
    }
    if (right < 0) return {};
    return {left, top, right - left + 1, bottom - top + 1};
}

Picture Picture::cut(const Area& area) const {
    Picture part(area.width, area.height);
    part.lay(*this, -area.x, -area.y);
    return part;
}

Picture Picture::scaled(int width, int height) const {
    if (width == _width && height == _height) return *this;
    std::vector<float> narrow(size_t(width) * _height * 4);
    auto columns = tapsFor(_width, width), rows = tapsFor(_height, height);
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < width; ++x) {
            float* target = &narrow[(size_t(y) * width + x) * 4];
            const uint8_t* source = row(y) + size_t(columns[x].first) * 4;
            for (float weight : columns[x].weights)
                for (int c = 0; c < 4; ++c) target[c] += weight * *source++;
        }
    }
    Picture result(width, height);
    for (int y = 0; y < height; ++y) {
        uint8_t* target = result.row(y);
        for (int x = 0; x < width; ++x, target += 4) {
            float sum[4] = {};
            for (size_t i = 0; i < rows[y].weights.size(); ++i) {
                const float* source = &narrow[((rows[y].first + i) * width + x) * 4];
                for (int c = 0; c < 4; ++c) sum[c] += rows[y].weights[i] * source[c];
            }
            target[3] = uint8_t(std::clamp(std::lround(sum[3]), 0L, 255L));
            for (int c = 0; c < 3; ++c) target[c] = uint8_t(std::clamp(std::lround(sum[c]), 0L, long(target[3])));
        }
    }
    return result;
}

void Picture::lay(const Picture& top, int x, int y, bool inside) {
    int first = std::max(0, -x), last = std::min(top._width, _width - x);
    for (int line = std::max(0, -y); line < std::min(top._height, _height - y); ++line) {
        for (int column = first; column < last; ++column) {
            const uint8_t* above = top.row(line) + size_t(column) * 4;
            uint8_t* below = row(line + y) + size_t(column + x) * 4;
            const int share = inside ? below[3] : 255;
            for (int c = 0; c < 4; ++c) below[c] = uint8_t(divideBy255(above[c] * share + below[c] * (255 - above[3])));
        }
    }
}

void Picture::multiply(Color color) {
    const int factors[4] = {color.r, color.g, color.b, 255};
    for (size_t i = 0; i < _pixels.size(); ++i) _pixels[i] = uint8_t(divideBy255(_pixels[i] * factors[i % 4]));
}

void Picture::fade(double opacity) {
    int factor = int(std::lround(opacity * 255));
    for (uint8_t& value : _pixels) value = uint8_t(divideBy255(value * factor));
}

void Picture::flatten(Color color, double strength) {
    const int wanted[3] = {color.r, color.g, color.b};
    for (size_t i = 0; i < _pixels.size(); i += 4) {
        for (int c = 0; c < 3; ++c) {
            double target = wanted[c] * _pixels[i + 3] / 255.0;
            _pixels[i + c] = uint8_t(std::lround(_pixels[i + c] + (target - _pixels[i + c]) * strength));
        }
    }
}

void Picture::removeColor() {
    for (size_t i = 0; i < _pixels.size(); i += 4) {
        uint8_t* pixel = &_pixels[i];
        int grey = (pixel[0] * 299 + pixel[1] * 587 + pixel[2] * 114 + 500) / 1000;
        std::memset(pixel, grey, 3);
    }
}

Picture Picture::shadow(Color color, int blur) const {
    Picture result = *this;
    Picture other = result;
    int reach = std::max(1, blur / 3);
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < _height; ++y) blurLine(result.row(y) + 3, other.row(y) + 3, _width, 4, reach);
        for (int x = 0; x < _width; ++x)
            blurLine(other.row(0) + x * 4 + 3, result.row(0) + x * 4 + 3, _height, _width * 4, reach);
    }
    const int wanted[3] = {color.r, color.g, color.b};
    for (size_t i = 0; i < result._pixels.size(); i += 4) {
        uint8_t* pixel = &result._pixels[i];
        pixel[3] = uint8_t(divideBy255(pixel[3] * color.a));
        for (int c = 0; c < 3; ++c) pixel[c] = uint8_t(divideBy255(wanted[c] * pixel[3]));
    }
    return result;
}

}   // namespace samples
