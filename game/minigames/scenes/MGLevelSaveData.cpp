#include "game/minigames/scenes/MGLevelSaveData.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"

#include <algorithm>
#include <climits>

using engine::Json;
using engine::settings;

namespace minigame {

namespace {

constexpr std::string_view kKey = "KEY_MINIGAME_START_LEVEL_ID";

}   // namespace

MGLevelSaveData::MGLevelSaveData(int sceneCount) {
    if (sceneCount > 0 && settings().getText(kKey).empty()) save(load(sceneCount));
}

int MGLevelSaveData::getStartLevelId(int sceneId) const {
    return load(sceneId + 1)[size_t(sceneId)];
}

void MGLevelSaveData::setStartLevelId(int sceneId, int level) {
    std::vector<int> levels = load(sceneId + 1);
    levels[size_t(sceneId)] = level;
    save(levels);
}

void MGLevelSaveData::noteWin(int sceneId, int level) {
    setStartLevelId(sceneId, std::max(getStartLevelId(sceneId), std::min(level, INT_MAX - 1) + 1));
}

void MGLevelSaveData::insertScene(int sceneId) {
    std::vector<int> levels = load(sceneId);
    levels.insert(levels.begin() + sceneId, kFirstLevel);
    save(levels);
}

std::vector<int> MGLevelSaveData::load(int atLeast) {
    const Json stored = Json::parse(settings().getText(kKey));
    std::vector<int> levels;
    for (const Json& level : stored.toList()) levels.push_back(level.isNumber() ? level.toInt() : kFirstLevel);
    if (int(levels.size()) < atLeast) levels.resize(size_t(atLeast), kFirstLevel);
    return levels;
}

void MGLevelSaveData::save(const std::vector<int>& levels) {
    settings().setText(kKey, Json(levels).write());
    settings().flush();
}

}   // namespace minigame
