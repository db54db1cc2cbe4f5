/*
 * Asks the derived class for its program's names, and fails without a shader state.
 */
#include "game/match3/Classes/effects/light/EffectNode.h"

#include "game/match3/Classes/effects/light/Shaders.h"

bool EffectNode::init() {
    _shader = shaderState(getCachedFragKey(), getVertName(), getFragName());
    return _shader && Node::init();
}
