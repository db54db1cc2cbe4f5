#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/squares/SquareCandy.h"

using namespace engine;
using shows::named;

namespace {

constexpr int kMostParts = 7;
// In the order in which they are put in: where the parts lie, and which they are in each of three sets.
constexpr Vec2 kPlaces[kMostParts] = {{-90, -34}, {-30, -34}, {30, -34}, {90, -34}, {-68, -14}, {0, -14}, {68, -14}};
constexpr int kSets[3][kMostParts] = {{2, 4, 2, 4, 6, 5, 8}, {4, 3, 1, 2, 6, 7, 9}, {2, 3, 4, 4, 6, 5, 8}};

// The first hit opens it, each further one frees a part for the goal, and with the last part it breaks.
// Its data is the number of hits left.
class GameCandy12 : public CoveredSquare {
public:
    int getRecordData() const override { return _data << 3 | _corner; }

private:
    void initUI() override;
    void beatSelf() override;
    void freePart();

    bool _isOpen = false;
    const int* _set = nullptr;
    RefVector<shows::Scene> _parts;   // those still in it
};

void GameCandy12::initUI() {
    splitData();
    if (!isAnchor()) return;
    _data = std::min(_data, kMostParts + 1);
    showLook("Candy_Init_12");
    _set = kSets[rand31() % 3];
    for (int i = 0; i < _data - 1; ++i)
        _parts.push(
            shows::put(shows::ownScene(named("Candy_12_pz_", _set[i])), _look->getByName("nd_pingzi"), kPlaces[i]));
}

void GameCandy12::beatSelf() {
    if (!isAnchor()) return passHitOn();
    _data = std::max(_data - 1, 0);
    if (!std::exchange(_isOpen, true))
        uncover();
    else if (!_parts.empty())
        freePart();
}

void GameCandy12::freePart() {
    countGoal(false);
    const size_t last = _parts.size() - 1;
    const RefPtr<shows::Scene> part = _parts[last];
    _parts.eraseAt(last);
    part->playAnim("out");
    if (const Node* effects = shows::layer(shows::Layer::efx)) {
        shows::burst(effects->toLocal(part->anchorInWorld()),
                     {"pt_candy_12_pz_di1", "pt_candy_12_pz_di2", named("pt_candy_12_pz_", _set[last] % 5)});
    }

    if (_parts.empty()) {
        leaveSquare(0.25f);
        once("remove1", part->getAnimTime("out"), [this](float) { breakUp(); });
        return;
    }
    holdCellFor(0.25f);
    _look->playAnim("beat");
    shows::sound("Play_sound_die_candy_12_bottle_broken");
    for (shows::Scene* other : _parts) other->playAnim("shake");
}

}   // namespace

GameCandy* make::bottle() {
    return createRef<GameCandy12>();
}
