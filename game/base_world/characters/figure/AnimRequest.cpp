#include "game/base_world/characters/figure/AnimRequest.h"

#include <utility>

namespace bworld {

struct cb4Anim::Shared {
    ~Shared() {
        tell(onBegin);
        tell(onEnd);
    }
    void tell(AnimCallback& callback) {
        if (callback) due.push_back([f = std::exchange(callback, {}), id = id] { f(id); });
    }

    DueCalls& due;
    AnimCallback onBegin, onEnd;
    int id;
};

cb4Anim::cb4Anim(DueCalls& due, AnimCallback onBegin, AnimCallback onEnd, int id) :
    _shared(new Shared{due, std::move(onBegin), std::move(onEnd), id}) {}

void cb4Anim::begin() const {
    if (_shared) _shared->tell(_shared->onBegin);
}

}   // namespace bworld
