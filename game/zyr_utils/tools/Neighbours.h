#pragma once

#include "engine/math/Vec.h"

namespace zyrutils {

// The cells round a cell of a puzzle's board, where y grows downwards.
inline engine::Vec2 up(engine::Vec2 p) {
    return {p.x, p.y - 1};
}
inline engine::Vec2 down(engine::Vec2 p) {
    return {p.x, p.y + 1};
}
inline engine::Vec2 left(engine::Vec2 p) {
    return {p.x - 1, p.y};
}
inline engine::Vec2 right(engine::Vec2 p) {
    return {p.x + 1, p.y};
}
inline engine::Vec2 upLeft(engine::Vec2 p) {
    return {p.x - 1, p.y - 1};
}
inline engine::Vec2 upRight(engine::Vec2 p) {
    return {p.x + 1, p.y - 1};
}
inline engine::Vec2 downLeft(engine::Vec2 p) {
    return {p.x - 1, p.y + 1};
}
inline engine::Vec2 downRight(engine::Vec2 p) {
    return {p.x + 1, p.y + 1};
}

}   // namespace zyrutils
