#include "game/zyream/reader/NamePort.h"

#include "engine/base/Single.h"

namespace zyream {

NamePort& NamePort::plug() {
    return *engine::Single<NamePort>::get();
}

}   // namespace zyream
