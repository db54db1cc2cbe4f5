#include "game/texture_merge/TPUtils.h"

#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "game/texture_merge/packer/PackImages.h"

namespace tp {

namespace {

pkr::PackCfg makePackCfg(const std::string& texture, const std::string& plist, float scale,
                         const std::string& targetFolder) {
    return {
        .plists = {{plist}},
        .maxWidth = pkr::kLargestPage,
        .maxHeight = pkr::kLargestPage,
        .sizeIsMaximum = true,
        .maxPages = 1,
        .scale = scale,
        .frameScaleRatio = false,
        .outputName = engine::paths::withoutEnding(plist),
        .outputDir = targetFolder,
        .useWebp = !texture.ends_with(".png"),   // the game asks for the picture by its name, too
    };
}

bool areThere(const std::string& texture, const std::string& plist) {
    return engine::files().exists(texture) && engine::files().exists(plist);
}

}   // namespace

void TPUtils::scalePlistAndWebpAsync(const std::string& texture, const std::string& plist, float scale,
                                     const std::function<void()>& done, const std::string& targetFolder) {
    if (!areThere(texture, plist)) return;
    _requests.push_back({makePackCfg(texture, plist, scale, targetFolder), done});
    if (_requests.size() == 1) scaleFirst();
}

bool TPUtils::scalePlistAndWebpSync(const std::string& texture, const std::string& plist, float scale,
                                    const std::string& targetFolder) {
    return areThere(texture, plist) && !pkr::packImagesNow(makePackCfg(texture, plist, scale, targetFolder)).empty();
}

void TPUtils::scaleFirst() {
    const auto onPacked = [this](std::vector<pkr::PackedPage> pages) {
        const bool succeeded = !pages.empty();
        pkr::discard(std::move(pages));
        const std::function<void()> done = std::move(_requests.front().done);
        _requests.pop_front();
        if (!_requests.empty()) scaleFirst();
        if (succeeded && done) done();
    };
    pkr::packImages(_requests.front().cfg, _life.guard(onPacked));
}

}   // namespace tp
