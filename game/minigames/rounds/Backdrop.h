#pragma once

// The blurred picture of a story over which its level is played. It is kept as a sprite frame.
namespace ministory2::backdrop {

inline constexpr char kFrameName[] = "screenshoot-before-Tesselpro-game";

void capture();   // of the scene on stage; takes the place of the last one
void forget();

}   // namespace ministory2::backdrop
