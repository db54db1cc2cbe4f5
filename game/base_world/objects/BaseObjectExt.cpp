/*
 * Works out which texture sheets an object's idle blocks need for each scene file, and remembers
 * the set last handed over so that new ones can be noticed. findIdlePlists builds the set afresh
 * on every call; handOverIdlePlists stores it, and HasNewPlist compares against what is stored.
 * The JSON pair carries that set and the extra frames through a save.
 */
#include "game/base_world/objects/BaseObjectExt.h"

#include "game/base_world/blocks/Block.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/base_world/tables/AssetInfo.h"
#include "game/texture_merge/SheetFiles.h"

#include <algorithm>

using engine::Json;

namespace bworld {

namespace {
constexpr const char* kPlistsKey = "z0";
constexpr const char* kExtFramesKey = "z1";
}   // namespace

std::vector<Block*> BaseObjectExt::idleStateBlocks() const {
    return _bsObject->_getBlocks(_bsObject->_getArchiveState());
}

const BaseObjectExt::ScenePlists& BaseObjectExt::handOverIdlePlists() {
    // Replaces the old set, so a scene file that is no longer shown counts as new when it returns.
    _saveZyreamPlistMap = findIdlePlists();
    return _saveZyreamPlistMap;
}

bool BaseObjectExt::HasNewPlist() const {
    // Compares scene names alone: a further sheet under a known scene doesn't count.
    return std::ranges::any_of(findIdlePlists(),
                               [this](const auto& scene) { return !_saveZyreamPlistMap.contains(scene.first); });
}

void BaseObjectExt::addExtMergeTextureInfo(const std::string& plist, const tp::NameSet& frames) {
    tp::unite(_extFramesMap[plist], frames.empty() ? tp::getSpriteFramesNamesFromPlistFile(plist) : frames);
}

Json BaseObjectExt::getSaveZyreamPlist() const {
    return Json::Object{{kPlistsKey, tp::toJson(_saveZyreamPlistMap)}, {kExtFramesKey, tp::toJson(_extFramesMap)}};
}

void BaseObjectExt::setSaveZyreamPlist(const Json& record) {
    if (!record.isObject()) return;
    _saveZyreamPlistMap = tp::readPlistFrames(record[kPlistsKey]);
    _extFramesMap = tp::readPlistFrames(record[kExtFramesKey]);
}

BaseObjectExt::ScenePlists BaseObjectExt::findIdlePlists() const {
    ScenePlists plists;
    for (const std::string& name : _bsObject->getArchiveStateBlocks()) {
        const Block* block = _bsObject->getBlock(name);
        if (!block) continue;
        for (const std::string& idle : _bsObject->getIdleBehaviors(name)) {
            const AssetBehaviorInfo* behavior = block->getZyreamPreloadPlistsForBehavior(idle);
            // Two behaviors with the same scene file share one entry, which gathers both sheets.
            if (behavior && behavior->getIsMerge() && !behavior->getResTexture().empty())
                plists[behavior->getResName()].insert(behavior->getResTexture());
        }
    }
    return plists;
}

}   // namespace bworld
