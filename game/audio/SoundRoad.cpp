/*
 * Hands work to the engine thread, with one atomic counter that tells whether the road it was sent
 * on is still open.
 */
#include "game/audio/SoundRoad.h"

#include "engine/threads/Tasks.h"
#include "game/audio/ZyrWise.h"

#include <atomic>

namespace zv::road {

namespace {

std::atomic<uint32_t> current{0};   // odd while open

}   // namespace

void open() {
    if (current % 2 == 0) ++current;
}

void close() {
    if (current % 2 == 1) ++current;
}

uint32_t state() {
    return current;
}

void send(std::function<void(ZyrWise&)> f) {
    const uint32_t sent = current;
    if (sent % 2 == 0) return;
    engine::runOnEngineThread([sent, f = std::move(f)] {
        // Work sent at 1 is dropped once the counter is 2 (closed) or 3 (opened anew).
        if (current == sent) f(*ZyrWise::getInstance());
    });
}

}   // namespace zv::road
