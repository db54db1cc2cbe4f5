#pragma once

namespace bworld {

// The values that the trees of gestures and blocks pass round.

// A place in the window.
struct Location {
    float x = 0, y = 0;
};

// What a gesture tells a block about itself. Its meaning is up to the trees.
enum kAssetTouchEvent : int {
    AssetTouchEvent_INVALID = 0,
    AssetTouchEvent_SUCCESS = 1,
    AssetTouchEvent_BREAK = 2,
    AssetTouchEvent_END = 3,
};

// How far a gesture's tree has come.
enum TouchDetectStatus : int { INVALID = 0, RUNNING = 1, SUCCESS = 2, FAILURE = 3 };

}   // namespace bworld
