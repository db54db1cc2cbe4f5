#pragma once

#include "engine/base/Json.h"
#include "engine/time/Clock.h"
#include "game/minigames/MiniGameSystem.h"
#include "game/minigames/scenes/MGDataManager.h"
#include "tests/minigames/Stagehand.h"

// The game around the mini-games, which are all the sample one under other names.
class MiniGames : public Stagehand, public minigame::MiniGameDelegate {
protected:
    struct Game {
        std::string name;
        int hour = 0;
        engine::Json isClock = false;
        std::string icon = "demo_icon.png";
    };
    static constexpr int kHour = 3600;

    static minigame::MiniGameSystem& games() { return *minigame::MiniGameSystem::getInstance(); }
    static minigame::MGDataManager& progress() { return *minigame::MGDataManager::getInstance(); }

    // As an update brings them.
    void ship(const std::vector<Game>& list) {
        using Object = engine::Json::Object;
        engine::Json::List order;
        Object content;
        for (const Game& game : list) {
            order.push_back(game.name);
            content[game.name] =
                Object{{"icon", game.icon},
                       {"imgsOnBoard",
                        Object{{"completed", "demo_c.png"}, {"locked", "demo_l.png"}, {"playable", "demo_p.png"}}},
                       {"vorbel", Object{{"fileName", "demoScene.zyream"}, {"notifyHandlerName", ""}}},
                       {"unlockCD", Object{{"isClock", game.isClock}, {"hour", game.hour}}}};
        }
        changeAssets().put("minigame_scene_order.json", engine::Json(order).write());
        changeAssets().put("minigame_scene_content.json", engine::Json(content).write());
    }

    void launch(engine::LocalTime time = {.year = 2030, .month = 1, .day = 31, .hour = 12}) {
        startEngine();
        engine::clock().setNow(double(engine::clock().fromLocal(time)));
        games().setMiniGameDelegate(this);
    }
    static void finishGame() { progress().scenes().calNextSceneUnlockTimestamp(); }

    minigame::MGNotifyHandler* getHandler(const std::string&) override { return std::exchange(handler, nullptr); }
    void playMiniGameLevel(int id, std::string name, int level, engine::Node* parent,
                           const std::function<void()>& won) override {
        EXPECT_TRUE(parent && parent->isOnStage());
        heard.push_back("level " + std::to_string(level) + " of " + std::to_string(id) + " " + name);
        win = won;
    }
    void exitMiniGameScene(int id, int startLevel, bool finished) override {
        heard.push_back((finished ? "finished " : "left ") + std::to_string(id) + " at " + std::to_string(startLevel));
    }
    void enterMiniGameScene(int id) override { heard.push_back("enter " + std::to_string(id)); }
    void setMusicEnabled(bool on) override { heard.push_back(on ? "music on" : "music off"); }
    void setSoundEnabled(bool on) override { heard.push_back(on ? "sound on" : "sound off"); }
    void changePropNum(const std::string& name, int delta) override { heard.push_back(name + std::to_string(delta)); }
    engine::Node* getMultiScenesBoardParentNode() override { return map; }
    void boardLayerOnClosed() override { heard.push_back("closed"); }

    std::function<void()> win;
    minigame::MGNotifyHandler* handler = nullptr;   // for the next visit
};
