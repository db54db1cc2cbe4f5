#pragma once

#include "game/audio/ZVReturn.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/UI/game/WexoConfig.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <bitset>
#include <functional>
#include <string>
#include <vector>

class CaptureNode;
class CellGoal;
namespace zyrutils {
class TarnixSpine;
}

// The screen of a level: the bar with moves, goals and score, the board, the layers of the effects above it, and the
// panels at its start and end. There is one at a time, M3GVar::_lyGame.
class LyGame : public zyrutils::TarnixLayer {
public:
    static constexpr int kTag = 1987;

    static LyGame* Layer();
    static LyGame* create();   // without a file: only a board and the layers for effects
    LyGame();
    ~LyGame() override;

    // --- Layers of the board's size and place; never null ---
    engine::Node* getLyEfxDown() const { return _layers[efxDown]; }
    engine::Node* getLyEfxDownOne() const { return _layers[efxDownOne]; }
    engine::Node* getLyEfx() const { return _layers[efx]; }
    engine::Node* getLyEfxUpOne() const { return _layers[efxUpOne]; }
    engine::Node* getLyCol() const { return _layers[col]; }   // above the bar
    void addChildToLyEfx(engine::Node* node, int z);
    void addChildToLyCol(engine::Node* node);
    CaptureNode* getCaptureNode() const;   // null: no shock waves

    // --- The bar ---
    CellGoal* getCellGoal(int index) const;   // null for a goal without a cell
    engine::Label* getScoreLabel() const { return getLabel("LbGameScore"); }
    engine::Sprite* getSpScoreProgress() const { return getSprite("spScoreProgress"); }
    engine::Vec2 getLimitPos() const;   // of the moves counter, in the world
    void updateMove();
    void onStarReach(int star);
    void enableSetting(bool enabled);   // never again once the level has ended

    // --- Shakes ---
    void shakePlay(SHAKE_TYPE kind);
    void shakeKillAll();
    static void tilemapShakeH(float delay, engine::Node* node);
    static void tilemapShakeV(float delay, engine::Node* node);

    // --- What moves many pieces ---
    void startJumpCandy(LogicPos first, LogicPos second);   // ring by ring, beyond what two bombs clear
    void startMoveLight();                                  // a gleam on one piece of each colour
    void candyMoveActionBySpe(LogicPos cell, engine::Vec2 push, bool skip, bool noDelay);

    // --- The sea of levels with filberts ---
    void waterInit();
    void waterPlayAniUp();
    void waterPlayAniDown();
    bool isFilbertLevel() const;
    float getWaterY() const { return _waterY; }                     // in the board view
    void playLoopAudio(const std::string& event, float interval);   // "" and 0: as before
    void stopLoopAudio();

    // --- The end ---
    void showSkipBtn();
    void removeSkipBtn();
    void onGameWin(int stars);
    void onGameLose(LOSE_TYPE why);
    void onGameContinue(LOSE_TYPE why);
    void backToMap() { backToMapAndRetry(0); }
    void backToMapAndRetry(int levelId);
    void setMiniGameWinCallback(std::function<void()> won) { _miniGameWon = std::move(won); }
    void restartMiniGame();
    void miniGameWin();   // the level is gone afterwards

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;
    void onEnter() override;
    void onExit() override;

private:
    enum EffectLayer { efxDown, efxDownOne, efx, efxUpOne, col, layerCount };

    void findLayers();
    void fitToWindow();
    void initGoalUI();
    void jumpStep();
    engine::Vec2 shakeBase() const;

    engine::Node* _layers[layerCount] = {};   // below this, for as long as it lives
    engine::WeakPtr<CaptureNode> _captureNode;
    std::vector<engine::WeakPtr<CellGoal>> _goalCells;
    engine::WeakPtr<engine::Node> _skipLayer;
    std::function<void()> _miniGameWon;
    bool _entered = false;

    std::vector<WexoConfig::Shake> _shakes;
    engine::Vec2 _shakeRestPos;

    LogicPos _jumpCentre;
    std::vector<LogicPos> _jumpFront;
    std::bitset<m3::kCells> _jumpChecked;

    engine::RefPtr<zyrutils::TarnixSpine> _water;
    engine::Vec2 _waterBasePos;
    float _waterY = 0;
    std::string _loopAudioName;
    float _loopAudioInterval = 0;
    int _loopAudioCount = 0;
    ZVReturn _loopAudioHandle;
};
