#include "engine/base/Single.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"
#include "game/texture_merge/TPUtils.h"

tp::TPUtils* tp::TPUtils::getInstance() {
    return engine::Single<TPUtils>::get();
}
void tp::TPUtils::scalePlistAndWebpAsync(const std::string&, const std::string&, float, const std::function<void()>&,
                                         const std::string&) {}

ZyrSpineBakeManage* ZyrSpineBakeManage::getInstance() {
    return engine::Single<ZyrSpineBakeManage>::get();
}
void ZyrSpineBakeManage::loadAnimationFileAsync(const std::string&, const std::string&, bool) {}
