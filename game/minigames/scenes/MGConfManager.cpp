/*
 * Joins two JSON files into the list of mini-games: one gives the order of the names, the other
 * describes each name. Entries are read in that order, checked, and kept or logged. The list isn't
 * changed after construction, so references from getScene() stay valid as long as the manager
 * lives.
 */
#include "game/minigames/scenes/MGConfManager.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

using namespace engine;

namespace minigame {

namespace {

MGScene readScene(const std::string& name, const Json& entry) {
    const Json &pictures = entry["imgsOnBoard"], &script = entry["vorbel"], &rule = entry["unlockCD"];
    MGScene scene{.name = name,
                  .icon = entry["icon"].toText(),
                  .completedImg = pictures["completed"].toText(),
                  .lockedImg = pictures["locked"].toText(),
                  .playableImg = pictures["playable"].toText(),
                  .fileName = script["fileName"].toText(),
                  .notifyHandlerName = script["notifyHandlerName"].toText(),
                  .isClock = rule["isClock"] == Json(true),
                  .hour = rule["hour"].toInt()};
    for (const Json& picture : entry["uiResInGame"].toList()) scene.uiResInGame.push_back(picture.toText());
    return scene;
}

// The handler name, the in-game pictures and the hour may be missing; a scene is kept without
// them.
bool isWhole(const MGScene& scene) {
    return !scene.icon.empty() && !scene.completedImg.empty() && !scene.lockedImg.empty() &&
           !scene.playableImg.empty() && !scene.fileName.empty();
}

}   // namespace

MGConfManager::MGConfManager() {
    const Json order = Json::parse(files().text("minigame_scene_order.json"));
    const Json content = Json::parse(files().text("minigame_scene_content.json"));
    for (const Json& name : order.toList()) {
        MGScene scene = readScene(name.toText(), content[std::string_view(name.toText())]);
        // A scene left out takes up no id: if the second of three is incomplete, the third gets id
        // 1.
        if (isWhole(scene))
            _scenes.push_back(std::move(scene));
        else
            log("the mini-game \"%s\" lacks its pictures or its file", scene.name.c_str());
    }
}

const MGScene& MGConfManager::getScene(int id) const {
    // Static, because a reference to it is returned; kNoScene ends up here too.
    static const MGScene kNone;
    return id >= 0 && id < getSceneNum() ? _scenes[size_t(id)] : kNone;
}

}   // namespace minigame
