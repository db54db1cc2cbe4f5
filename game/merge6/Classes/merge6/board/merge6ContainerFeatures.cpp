#include "engine/events/Events.h"
#include "engine/text/Label.h"
#include "game/merge6/Classes/merge6/board/BoardEvents.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/merge6Container.h"
#include "game/merge6/Classes/merge6/board/merge6LevelRoot.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"

using namespace engine;
using namespace board;
namespace scene = merge6::scene;

// Shelves that are closed for a while: by a clock, by glass that three clears break, or by a lock that a key opens.

namespace {

constexpr std::string_view kCountDownKey = "merge6Container-feature-countdown-timeschedulename";
constexpr int kGlassButton = 103, kLockButton = 104;
constexpr int kLidZ = 69, kOpeningZ = 99, kRestingZ = 1;

std::string_view hitsLeft(int count) {
    return count >= 3 ? scene::kGlass3Left : count == 2 ? scene::kGlass2Left : scene::kGlass1Left;
}

}   // namespace

void merge6Container::addLid() {
    std::string_view file, timeline;
    switch (_containerFeature) {
    case merge6::kContainerFeatureCountDown: file = scene::kCountdown, timeline = scene::kCountdownOpens; break;
    case merge6::kContainerFeatureGlass: file = scene::kGlass, timeline = hitsLeft(merge6::kGlassHits); break;
    case merge6::kContainerFeatureLocked: file = scene::kLock, timeline = scene::kLocked; break;
    default: return;
    }
    _containerFeatureLid = loadLayer(file);
    if (TarnixLoader* lid = _containerFeatureLid) {
        lid->setAnchorPoint({0.5f, 0.5f});
        lid->setPosition(getContentSize().toVec() / 2);
        add(lid, kLidZ);
        lid->playAnim(std::string(timeline));
        lid->clickCallback = [this](TarnixLoader* loader, int tag) { onClickContainerButton(loader, tag); };
    }

    if (_containerFeature != merge6::kContainerFeatureCountDown) {
        _glassCount = _containerFeature == merge6::kContainerFeatureGlass ? merge6::kGlassHits : 0;
        _isClosed = true;
        return;
    }
    _countDownTime = merge6::kCountdownSeconds;
    if (dealer().levelCountDownShelfKeepCount > 0) {
        --dealer().levelCountDownShelfKeepCount;
    } else {
        exchangeCountDownShelfStatus();
    }
    every(kCountDownKey, 1, [this](float) { countDown(); });
}

void merge6Container::countDown() {
    --_countDownTime;
    if (Label* label = _containerFeatureLid ? _containerFeatureLid->getLabel("timelabel") : nullptr)
        label->setString(timeText(_countDownTime));
    if (_countDownTime > 0) return;
    _countDownTime = merge6::kCountdownSeconds;
    exchangeCountDownShelfStatus();
}

void merge6Container::exchangeCountDownShelfStatus() {
    _isClosed = !_isClosed;
    if (_containerFeatureLid)
        _containerFeatureLid->playAnim(std::string(_isClosed ? scene::kCountdownCloses : scene::kCountdownOpens));
}

void merge6Container::removeContainerFeature(int feature) {
    for (merge6Container* shelf : _shelves) {
        if (shelf->_containerFeature != feature || shelf->_featureRemoved) continue;
        shelf->_isClosed = false;
        shelf->_featureRemoved = true;
        shelf->_glassCount = 0;
        switch (feature) {
        case merge6::kContainerFeatureCountDown:
            shelf->cancel(kCountDownKey);
            if (shelf->_containerFeatureLid) shelf->_containerFeatureLid->setVisible(false);
            break;
        case merge6::kContainerFeatureGlass: shelf->openLid(scene::kGlassBreaks); break;
        case merge6::kContainerFeatureLocked: shelf->openLid(scene::kUnlocks); break;
        }
    }
}

void merge6Container::openLid(std::string_view timeline) {
    if (!_containerFeatureLid) return;
    setLocalZ(kOpeningZ);
    _containerFeatureLid->playAnim(std::string(timeline));
    once("merge6Container-openLid", _containerFeatureLid->getAnimTime(std::string(timeline)), [this](float) {
        setLocalZ(kRestingZ);
        std::exchange(_containerFeatureLid, nullptr)->leave();
    });
}

merge6Container* merge6Container::getContainerByFeature(int feature) {
    for (merge6Container* shelf : _shelves)
        if (shelf->_containerFeature == feature && !shelf->_featureRemoved && !shelf->_signToRemoveFeature)
            return shelf;
    return nullptr;
}

std::pair<bool, merge6Container*> merge6Container::removeGlassLidOneByOne() {
    for (merge6Container* shelf : _shelves) {
        if (shelf->_glassCount < 1) continue;
        if (--shelf->_glassCount > 0) {
            if (shelf->_containerFeatureLid)
                shelf->_containerFeatureLid->playAnim(std::string(hitsLeft(shelf->_glassCount)));
            return {true, nullptr};
        }
        shelf->removeContainerFeature(merge6::kContainerFeatureGlass);
        return {true, shelf};
    }
    return {};
}

// --- Keys ---

void merge6Container::spendKey(const merge6Tile* tile) {
    if (!tile->getIsContainerKey()) return;
    dealer().setContainerKeyHaveUse(tile->getTileId());
    _spentKeys.push_back(toWorld(tile->getPosition()));
}

std::vector<Vec2> merge6Container::takeSpentKeys() {
    std::vector<Vec2> places;
    for (merge6Container* shelf : _shelves)
        for (const Vec2 place : std::exchange(shelf->_spentKeys, {})) places.push_back(place);
    return places;
}

bool merge6Container::removeTileKeySPByTTID(int tileId) {
    for (merge6Container* shelf : _shelves)
        for (const Tiles* row : {&shelf->_tiles, &shelf->_shadowTiles})
            for (const auto& tile : *row)
                if (tile && tile->getTileId() == tileId && tile->getIsContainerKey()) {
                    tile->removeContainerKey();
                    return true;
                }
    return false;
}

// --- Opened by a video ---

void merge6Container::onClickContainerButton(TarnixLoader* loader, int tag) {
    loader->ResetButton();
    const int feature = tag == kGlassButton  ? merge6::kContainerFeatureGlass
                        : tag == kLockButton ? merge6::kContainerFeatureLocked
                                             : merge6::kContainerFeatureNone;
    merge6LevelRoot* level = getMainLevel();
    // Nobody watches a video for a shelf that a key is about to open.
    if (!level || merge6::isReplay() || feature != _containerFeature || _featureRemoved || _signToRemoveFeature) return;
    if (!level->isHaveVideo(merge6::kGiftVideo)) {
        level->runItemScript(std::string(merge6::function::kItemNoVideo));
        return;
    }
    const auto reward = [shelf = WeakPtr<merge6Container>(this), feature] {
        if (!shelf || shelf->_featureRemoved) return;
        shelf->openByVideo(feature);
        OperationRecord::getInstance()->setOperationRecord(OperationRecord::kAdButton, {shelf->_containerId, feature});
    };
    level->watchVideo(merge6::kGiftVideo, reward, {});
}

void merge6Container::openByVideo(int feature) {
    if (feature != _containerFeature) return;
    removeContainerFeature(feature);
    if (feature != merge6::kContainerFeatureLocked) return;
    dealer().levelUsingKeyTileID = dealer().setContainerKeyHaveUse(0);
    if (dealer().levelUsingKeyTileID != 0) events().send(merge6::kKeyDisarmed);
}
