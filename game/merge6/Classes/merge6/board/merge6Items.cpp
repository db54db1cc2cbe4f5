#include "game/merge6/Classes/merge6/board/merge6Items.h"

#include "engine/files/Settings.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/merge6/Classes/merge6/scene/corvaneSDKObj.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"

#include <algorithm>

using namespace engine;
using namespace board;
namespace function = merge6::function;
namespace notify = merge6::notify;
namespace variable = merge6::variable;

namespace {

struct ItemTexts {
    std::string_view button, tapped, videoTapped, stockKey;
};

constexpr ItemTexts kItems[] = {
    {function::kBoxState, notify::kBoxTapped, notify::kBoxVideoTapped, "merge6_haveCountUseItemNumber_1_savekey"},
    {function::kClockState, notify::kClockTapped, notify::kClockVideoTapped, "merge6_haveCountUseItemNumber_2_savekey"},
    {function::kHammerState, notify::kHammerTapped, notify::kHammerVideoTapped,
     "merge6_haveCountUseItemNumber_3_savekey"},
    {function::kRefreshState, notify::kRefreshTapped, notify::kRefreshVideoTapped,
     "merge6_haveCountUseItemNumber_4_savekey"},
    {function::kWandState, notify::kWandTapped, notify::kWandVideoTapped, "merge6_haveCountUseItemNumber_5_savekey"},
};
constexpr int kItemCount = std::size(kItems);

constexpr int kNeverGranted = -3;   // or less; no stock at all reads one less
constexpr int kFirstGrant = 2;
constexpr int kFirstLevel = 19;   // from here on there are stocks; the buttons open a level later

// An animation that is cut short never tells its end: after so many seconds the buttons hear taps again.
constexpr float kLongestAnimation = 3;
constexpr std::string_view kAnimationTimer = "merge6Items-animation";

const ItemTexts& textsOf(int item) {
    return kItems[item - 1];
}

bool isItem(int item) {
    return item >= 1 && item <= kItemCount;
}

void store(int item, int stock, int change, int level) {
    settings().setInt(textsOf(item).stockKey, stock);
    corvaneSDKObj::getInstance()->insertPropItemInfo(0, item, change, level, {}, 0, 0);
}

}   // namespace

// --- Stocks and buttons ---

int merge6Items::getStock(int item) const {
    const auto found = _stock.find(item);
    return found == _stock.end() ? 0 : found->second;
}

void merge6Items::resetItemButton(int item) {
    if (merge6::Merge6GameSystem::getInstance()->getUserGroup() != merge6::kGroupWithItems) return;
    if (isItem(item)) return showButton(item);
    if (item != kAll) return;
    if (_level.getLevelID() >= kFirstLevel) loadStocks();
    const bool hasWand = merge6::playRecords().getAllLevelTimeCount() >= merge6::kWandFrom;
    for (int each = 1; each <= kItemCount; ++each)
        if (each != (hasWand ? kShelf : kWand)) showButton(each);
}

void merge6Items::loadStocks() {
    for (int item = 1; item <= kItemCount; ++item) {
        _stock[item] = settings().getInt(textsOf(item).stockKey, kNeverGranted - 1);
        if (_stock[item] <= kNeverGranted) setStock(item, kFirstGrant, kFirstGrant);
    }
}

void merge6Items::showButton(int item) {
    const int stock = getStock(item);
    _level.runItemScript(std::string(textsOf(item).button),
                         {{std::string(variable::kButtonUnlocked), _level.getLevelID() > kFirstLevel},
                          {std::string(variable::kButtonUsable), stock > 0}},
                         {{std::string(variable::kItemCount), std::to_string(stock)}});
}

void merge6Items::setStock(int item, int stock, int change) {
    _stock[item] = stock;
    store(item, stock, change, _level.getLevelID());
}

// --- Taps ---

bool merge6Items::onNotification(const std::string& name, Node* node) {
    for (int item = 1; item <= kItemCount; ++item) {
        if (name == textsOf(item).tapped) return onTapped(item), true;
        if (name == textsOf(item).videoTapped) return onVideoTapped(item), true;
    }
    if (name != notify::kItemAnimationDone) return false;
    onAnimationEnded(node);
    return true;
}

void merge6Items::onTapped(int item) {
    merge6Board* board = _level.getM6Board();
    if (!board || (_playing && _playingOn == board && board->isSet(kAnimationTimer))) return;
    if (getStock(item) < 1) {
        _level.runItemScript(std::string(function::kItemPanel));
        return;
    }
    if (!canUse(*board, item)) {
        _level.runItemScript(std::string(function::kItemNotUsable));
        return;
    }
    _playing = item;
    _playingOn = board;
    board->cancel(kAnimationTimer);
    board->once(kAnimationTimer, kLongestAnimation, [](float) {});
    if (!_level.runItemScript(std::string(function::kItemAnimation))) _playing = 0;
}

void merge6Items::onAnimationEnded(Node* node) {
    const int item = std::exchange(_playing, 0);
    merge6Board* board = _level.getM6Board();
    // The level may have ended or begun anew meanwhile: then the item is kept.
    if (!item || !board || _playingOn != board || getStock(item) < 1 || !use(*board, item, node)) return;
    setStock(item, getStock(item) - 1, -1);
    resetItemButton(item);
}

bool merge6Items::canUse(const merge6Board& board, int item) {
    switch (Item(item)) {
    case kAll: break;
    case kShelf: return board.useItemAddTempContainerBOOL();
    case kTime: return board.useItemAddLevelOverTimeBOOL();
    case kHammer: return board.useItemDelOneGroupTilesBOOL() > 0;
    case kRefresh: return board.useItemRefreshLevelDataBOOL();
    case kWand: return board.useItemExchangeTileTypeBOOL()[0][0] != 0;
    }
    return false;
}

bool merge6Items::use(merge6Board& board, int item, Node* node) {
    switch (Item(item)) {
    case kAll: break;
    case kShelf: {
        const bool hasPlace = node && node->getParent();
        return board.useItemAddTempContainer(hasPlace ? node->getParent()->toWorld(node->getPosition())
                                                      : board.toWorld({220, -140}));
    }
    case kTime: return board.useItemAddLevelOverTime();
    case kHammer: return board.useItemDelOneGroupTiles();
    case kRefresh: return board.useItemRefreshLevelData();
    case kWand: return board.useItemExchangeTileType();
    }
    return false;
}

// --- Videos ---

void merge6Items::onVideoTapped(int item) {
    const std::string placement = merge6::kItemVideo;
    if (!_level.isHaveVideo(placement)) {
        _level.runItemScript(std::string(function::kItemNoVideo));
        return;
    }
    const auto tell = [this, item](bool isRewarded) {
        _level.runItemScript(std::string(function::kVideoState), {{std::string(variable::kState), isRewarded}});
        if (isRewarded) resetItemButton(item);
    };
    auto show = _life.guard([this, item, tell](int stock) {
        _stock[item] = stock;
        tell(true);
    });
    // The player has earned it, whatever became of the level meanwhile. Stocks that this level hasn't loaded count too.
    const auto reward = [item, level = _level.getLevelID(), show = std::move(show)]() mutable {
        const int stock = std::max(settings().getInt(textsOf(item).stockKey), 0) + 1;
        store(item, stock, 1, level);
        show(stock);
    };
    _level.watchVideo(placement, reward, _life.guard([tell] { tell(false); }));
}
