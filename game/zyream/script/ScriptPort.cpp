/*
 * Hands out the one ScriptPort that the engine's Single keeps.
 */
#include "game/zyream/script/ScriptPort.h"

#include "engine/base/Single.h"

namespace zyream {

ScriptPort& ScriptPort::plug() {
    return *engine::Single<ScriptPort>::get();
}

}   // namespace zyream
