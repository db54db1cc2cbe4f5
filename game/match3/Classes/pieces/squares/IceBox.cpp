#include "engine/actions/act.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Frozen.h"
#include "game/match3/Classes/pieces/Hop.h"
#include "game/match3/Classes/pieces/LevelChores.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/squares/SquareCandy.h"

using namespace engine;

namespace {

// Under its cover lie four cubes of ice, each with a piece in it. A hit on a cube lets that piece jump onto the board;
// the box breaks when all four are gone. Its data is its corner - 1.
class GameCandy13 : public CoveredSquare {
public:
    void initIceCandy(const s_candy_mes& like) override { _frozen.freeze(like, cube()->getByName("candyNd")); }
    int getXRank() const override { return _isCracked ? 0 : GameCandy::getXRank(); }
    Vec2 getXBeatPos() const override { return isOpen() ? GameCandy::getXBeatPos() : middle(); }

private:
    void initUI() override;
    void beatSelf() override;
    bool isOpen() const;
    shows::Scene* cube() const;
    void cubeBroke();
    void sendOff(const std::optional<Hop>& hop);
    void emptied();

    bool _isOpen = false;   // of the anchor
    bool _isCracked = false, _isEmpty = false;
    Frozen _frozen;
};

void GameCandy13::initUI() {
    _corner = (_data & 3) + 1;
    if (isAnchor()) showLook("Candy_Init_13");
}

bool GameCandy13::isOpen() const {
    const auto* box = anchor<GameCandy13>();
    return box && box->_isOpen;
}

shows::Scene* GameCandy13::cube() const {
    const auto* box = anchor<GameCandy13>();
    return box ? shows::memberScene(box->_look, shows::named("ice", _corner)) : createRef<shows::Scene>();
}

void GameCandy13::beatSelf() {
    if (isOpen()) {
        if (std::exchange(_isCracked, true)) return;
        cube()->playAnim("out");
        workLater(this, "GameCandy13_beatself2", 0.1f, [this] { cubeBroke(); });
    } else if (isAnchor()) {
        uncover();
        once("GameCandy13_beatself1", 0.25f, [this](float) { _isOpen = true; });
    } else {
        passHitOn();
    }
}

void GameCandy13::cubeBroke() {
    if (!_frozen.get()) return emptied();
    Hop::whenFree(this, *_frozen.get(), [this](const std::optional<Hop>& hop) {
        sendOff(hop);
        emptied();
    });
}

void GameCandy13::emptied() {
    _isEmpty = true;
    for (const int which : {kAnchor, kUpperLeft, kUpperRight, kLowerRight})
        if (const auto* part = static_cast<GameCandy13*>(corner(which)); part && !part->_isEmpty) return;
    if (auto* box = anchor<GameCandy13>()) {
        box->breakUp();
        box->leaveSquare(0);
    }
}

void GameCandy13::sendOff(const std::optional<Hop>& hop) {
    GameCandy* piece = _frozen.thaw(getLogicPos());
    if (!piece) return;
    if (!hop) return piece->removeSelf();
    shows::sound("Play_sound_die_candy_13_ice_broken");
    piece->setLocalZ(shows::kAbovePieces + 1);
    shows::Scene* glow = shows::put(shows::ownScene("Candy_13_fei_xia"), piece, {}, -1);

    const RefPtr<Node> streak =
        shows::put(shows::streak("streak_candy13"), shows::Layer::candy, piece->getPosition(), shows::kAbovePieces);
    streak->run(hop->jump());
    shows::leaveAfter(streak, hop->seconds() + 0.5f);

    FiniteAction* swell =
        act::sequence(act::scaleTo(0.2f, 1.2f), act::delay(hop->seconds() - 0.35f), act::scaleTo(0.15f, 1));
    hop->start(piece, swell, [=] {
        streak->setLocalZ(piece->getLocalZ() - 1);
        shows::playOnce(glow, "out");
        shows::playOnce(shows::put(shows::scene("Candy_13_fei_shang"), piece), "out");
    });
}

}   // namespace

GameCandy* make::iceBox() {
    return createRef<GameCandy13>();
}

void fillIceBoxes() {
    const auto& words = CtlLevelData::getInstance()->getTileCandy();
    for (GameCandy13* corner : cells::pieces<GameCandy13>()) {
        const LogicPos cell = corner->getLogicPos();
        if (cells::board().isContainAttr(cell, m3::kIceBoxed))
            corner->initIceCandy(m3::candyOfWord(cell, words[m3::indexOf(cell)]));
    }
}
