#pragma once

#include "engine/audio/Audio.h"
#include "engine/base/Single.h"
#include "game/minigames/MiniGameDelegate.h"

// What the scripted scenes beside the map get from the app. Their levels are goods-sorting levels.
class MiniGameDelegateImpl : public minigame::MiniGameDelegate, public engine::Singleton<MiniGameDelegateImpl> {
public:
    ~MiniGameDelegateImpl() override;

    minigame::MGNotifyHandler* getHandler(const std::string&) override { return nullptr; }
    void playMiniGameLevel(int sceneId, std::string sceneName, int level, engine::Node* parent,
                           const std::function<void()>& won) override;
    void exitMiniGameScene(int sceneId, int startLevel, bool finished) override;
    void enterMiniGameScene(int sceneId) override;
    void setMusicEnabled(bool enabled) override;
    void setSoundEnabled(bool enabled) override;
    void changePropNum(const std::string& name, int delta) override;
    engine::Node* getMultiScenesBoardParentNode() override;
    void boardLayerOnClosed() override;

    // --- For the levels, by the numbers that they have in the goods-sorting game ---
    void playLevelMusic();   // from its beginning
    void noteWonLevel(int number);

private:
    int _levelMusic = engine::Audio::kInvalid;
};
