#include "game/minigames/scenes/MGDataManager.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"

#include <cinttypes>
#include <cstdio>
#include <map>

using engine::Json;
using engine::settings;

namespace minigame {

namespace {

constexpr std::string_view kNamesKey = "KEY_MINIGAME_SCENE_NAME_ID";

using IdsByName = std::map<std::string, int>;

IdsByName idsOf(const MGConfManager& conf) {
    IdsByName ids;
    for (int id = 0; id < conf.getSceneNum(); ++id) ids[conf.getScene(id).name] = id;
    return ids;
}

IdsByName idsOfLastLaunch() {
    const Json stored = Json::parse(settings().getText(kNamesKey));
    IdsByName ids;
    for (const auto& [name, id] : stored.toObject()) ids[name] = id.toInt();
    return ids;
}

}   // namespace

MGDataManager::MGDataManager() :
    _conf(*MGConfManager::getInstance()), _sceneSaveData(_conf), _levelSaveData(_conf.getSceneNum()) {
    // A configuration that can't be read is no reason to forget anything.
    if (_conf.getSceneNum() == 0) return;
    followConfiguration();
    _sceneSaveData.getUnlockingSceneRemainingSeconds();
}

void MGDataManager::followConfiguration() {
    const IdsByName before = idsOfLastLaunch(), now = idsOf(_conf);
    if (before == now) return;
    settings().setText(kNamesKey, Json(now).write());
    if (before.empty() || now.size() <= before.size()) return;

    const int last = _sceneSaveData.getLastUnlockSceneId();
    for (const auto& [name, id] : now) {
        const auto known = before.find(name);
        if (known != before.end() && known->second == last) _sceneSaveData.setLastUnlockSceneId(id);
    }
    for (int id = 0; id < _conf.getSceneNum(); ++id)
        if (!before.contains(_conf.getScene(id).name)) _levelSaveData.insertScene(id);
}

int MGDataManager::getPlayableSceneId() {
    _sceneSaveData.getUnlockingSceneRemainingSeconds();
    const int last = _sceneSaveData.getLastUnlockSceneId();
    if (_sceneSaveData.isWaiting() || last >= _conf.getSceneNum()) return kNoScene;
    // One that was the last when it was finished is played again, which starts the wait for its new successor.
    const bool isAllPlayed = _sceneSaveData.isLastUnlockSceneFinished() && last == _conf.getSceneNum() - 1;
    return isAllPlayed ? kNoScene : last;
}

int MGDataManager::getUnlockingSceneId() {
    _sceneSaveData.getUnlockingSceneRemainingSeconds();
    return _sceneSaveData.isWaiting() ? _sceneSaveData.getLastUnlockSceneId() : kNoScene;
}

int MGDataManager::getLatestSceneId() {
    const int unlocking = getUnlockingSceneId();
    return unlocking != kNoScene ? unlocking : getPlayableSceneId();
}

MGDataManager::State MGDataManager::getSceneState(int id) {
    if (id == getPlayableSceneId()) return State::playable;
    const int last = _sceneSaveData.getLastUnlockSceneId();
    if (id <= last) return State::completed;
    return id - 1 == last && _sceneSaveData.isWaiting() ? State::unlocking : State::locked;
}

std::string formalizeSeconds(int64_t seconds) {
    char text[40];
    std::snprintf(text, sizeof text, "%02" PRId64 ":%02d:%02d", seconds / 3600, int(seconds % 3600 / 60),
                  int(seconds % 60));
    return text;
}

}   // namespace minigame
