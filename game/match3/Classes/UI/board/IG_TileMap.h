#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/outline/TileEdgeBuilder.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <optional>
#include <string>
#include <vector>

class CtlGrid;
class GameCandy;
namespace engine {
class ShapeNode;
}

// The board as the player sees and touches it; tiles, pieces and marks are its children.
//
// It builds the loaded level when it enters the stage, drives the rules in each frame once the pieces have come in, and
// ends the level when it leaves. Two pieces are swapped by a swipe, or by a tap on each.
class IG_TileMap : public zyrutils::TarnixLayer {
public:
    static constexpr engine::Size kSize{m3::kColumns * m3::kCellSize, m3::kRows* m3::kCellSize};

    static IG_TileMap* create();   // without a file: it makes its layers itself
    static IG_TileMap* Layer();
    IG_TileMap();

    // --- From start to end ---
    void initTileMap();       // once
    void lyGameTipFinish();   // once: bar and pieces come in, then the gift, then the game starts
    float doInAction();       // answers when the last piece starts, as does doQuitAction
    void drawTileMap();       // all at once instead
    void showBoost();
    void startUpdate();
    float doQuitAction();
    void recordLevelStatus();

    // --- For pieces and effects ---
    GameCandy* createCandy(LogicPos cell, CANDY_TYPE type, CANDY_COLOR color, int data);   // null for an unknown type
    void addChildToLyCandy(engine::Node* node, int z);
    void playEfxInLogicPos(const std::string& file, const std::string& timeline, LogicPos cell);
    // Never null.
    engine::Node* getLyEdge() const { return _lyEdge; }
    engine::Node* getLyCandy() const { return _lyCandy; }
    engine::Node* getLyStaticObj() const { return _lyStaticObj; }
    engine::ShapeNode* getTileBg();

    // The columns and rows that the level uses.
    int getMapMinX() const { return _minX; }
    int getMapMaxX() const { return _maxX; }
    int getMapMinY() const { return _minY; }
    int getMapMaxY() const { return _maxY; }
    engine::Vec2 getCenterPos() const;   // of those, in the world
    engine::Vec2 cellInWorld(LogicPos cell) const;
    engine::Rect getCandyRect(LogicPos cell) const;
    static ZYR_DIR getDir(LogicPos from, LogicPos to) { return m3::direction(from, to); }

    // --- Swaps ---
    bool canSwap() const;   // no lock is held, and a move is left for one more; a mini-game's never run out
    void playTouchMoveNormal(LogicPos from, LogicPos to, bool back);
    void playTouchMoveToBlock(LogicPos from, LogicPos to);
    // Only the show: `first` passes in front of `second`. Both stand in each other's place when `arrived` runs.
    void playExchange(GameCandy* first, LogicPos from, GameCandy* second, LogicPos to, std::function<void()> arrived);
    // One piece's way in a swap that goes in `dir`. Null when the effect has no such track.
    engine::FiniteAction* getEaseMoveAction(LogicPos from, LogicPos to, ZYR_DIR dir, zyrutils::TarnixLayer* effect);
    void resetSelectGrid(const CtlGrid* cell);

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    void findLayers();
    void layoutMap();
    void initTileLayer();
    void initCandyLayer();
    void placeCandy(const s_candy_mes& candy);
    void fillByChance(const std::vector<s_candy_mes>& open);
    void initMapObj();
    void showOutlines(LogicPos cell, bool appear, float fade, float delay);

    void listenToTouches();
    bool onCandyGestureBegin(engine::Touch* touch);
    void onCandyGestureMove(engine::Touch* touch);
    void onCandyGestureEnd();
    LogicPos cellUnder(engine::Vec2 point) const;
    void select(std::optional<LogicPos> cell);
    bool swapOrBump(LogicPos from, LogicPos to);   // false: bumped
    void finishSwap(LogicPos from, LogicPos to, bool back);

    // Children, for as long as this lives.
    engine::Node *_lyTouch = nullptr, *_lyEdge = nullptr, *_lyCandy = nullptr, *_lyStaticObj = nullptr;
    engine::ShapeNode* _tileBg = nullptr;
    engine::WeakPtr<engine::Node> _selectMark;

    int _minX = 0, _maxX = m3::kColumns - 1, _minY = 0, _maxY = m3::kRows - 1;
    TileEdgeBuilder _edge;
    std::vector<CANDY_TYPE> _initialSpecialTypes;
    bool _initialised = false, _tipFinished = false, _ended = false;

    engine::WeakPtr<engine::Touch> _finger;   // the one that the board follows
    engine::Vec2 _touchStart;
    LogicPos _startCell{-1, -1}, _targetCell;
    std::optional<LogicPos> _selected;
    bool _gestureDone = false;
};
