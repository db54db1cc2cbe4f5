#pragma once

#include <cstdint>
#include <functional>

class ZyrWise;

// The way back from the sound engine's threads to the facade that started it. What is sent runs on the engine thread,
// in the order of sending, and is dropped when that facade has closed the road meanwhile: it may be gone, and another
// one in its place.
namespace zv::road {

void open();
void close();

void send(std::function<void(ZyrWise& wise)> f);   // any thread

// Changes with every opening and closing. Who has called out compares it before touching the facade again.
uint32_t state();

}   // namespace zv::road
