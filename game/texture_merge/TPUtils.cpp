#include "engine/base/Single.h"
#include "game/texture_merge/TPUtils.h"

tp::TPUtils* tp::TPUtils::getInstance() {
    return engine::Single<TPUtils>::get();
}
void tp::TPUtils::scalePlistAndWebpAsync(const std::string&, const std::string&, float, const std::function<void()>&,
                                         const std::string&) {}
