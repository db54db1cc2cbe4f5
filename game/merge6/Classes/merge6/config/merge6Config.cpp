#include "game/merge6/Classes/merge6/config/merge6Config.h"

#include "engine/base/Single.h"

merge6Config* merge6Config::getInstance() {
    return engine::Single<merge6Config>::get();
}
