#include "game/base_world/behaviors/BaseWorldBtLoader.h"

void behaviac::BaseWorldBtLoader::addMetaToZyrLader() {}
