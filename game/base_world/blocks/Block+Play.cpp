/*
 * Plays a block's behaviours on its node, and makes another node when a behaviour needs another
 * resource. runBehavior ends the run before, waits if there is a delay, plays the time lines once,
 * calls done and then goes on in rounds if the behaviour loops. Each run has a number that its
 * callbacks carry, so those left over from an ended run do nothing. The done of an interrupted run
 * is therefore not called.
 */
#include "engine/base/Log.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/nodes/BlockNode.h"
#include "game/base_world/nodes/BlockNodeFactory.h"
#include "game/zyr_utils/machines/StateDelegate.h"
#include "game/zyr_utils/tools/Chance.h"

namespace bworld {

using zyrutils::call;

namespace {

bool _isSameBlockEfxRes(const AssetBehaviorInfo& a, const AssetBehaviorInfo& b) {
    return a.getResType() == b.getResType() && a.getResName() == b.getResName();
}

bool hasSomethingToPlay(const AssetBehaviorInfo& behavior) {
    // drawTimeLine and _execSequeneEfxs rely on this check, as they index the list without asking
    // whether it is empty.
    return behavior.getAssetBehaviorType() != kAssetBehaviorNormal && !behavior.getAssetTimeLines().empty();
}

const std::string& drawTimeLine(const AssetBehaviorInfo& behavior) {
    std::vector<int> weights;
    for (const auto& timeLine : behavior.getAssetTimeLines()) weights.push_back(timeLine.ratio);
    return behavior.getAssetTimeLines()[size_t(zyrutils::randomIndexByRatio(weights))].name;
}

}   // namespace

void Block::runBehavior(const std::string& name, float delay, bool hideWhileWaiting, Done done) {
    _behavior = name;
    // With more than one entry of cells, the new behaviour may cover others than the last, so the
    // node is filed anew.
    if (_occupiedGrids.size() > 1) refile();
    const AssetBehaviorInfo* behavior = _asset.findBehavior(name);
    // For an unknown behaviour, or without a map, done is called at once and the run before goes
    // on.
    if (!behavior || !BlockLayer::getInstance()) return call(done);

    endRun();
    const Done start = [this, behavior, done = std::move(done)] {
        _execBehaviorEfxs(*behavior, inThisRun([this, behavior, done] {
            // Made before done is called, since done may start another run or end the block. Made
            // afterwards, the loop would carry the new run's number and play the old behaviour in
            // it.
            const Done loop = inThisRun([this, behavior] { _runLoopBehavior(*behavior); });
            call(done);
            loop();
        }));
    };
    if (delay > 0)
        startAfter(delay, hideWhileWaiting, start);
    else
        start();
}

void Block::show(bool show) {
    if (!_node) return;
    if (show)
        _node->show();
    else
        _node->hide();
}

bool Block::isHaveBlockNode() const {
    return _node != nullptr;
}

void Block::_removeBlockNode() {
    // This comes first, so that no waiting callback of the run starts anything once the node is
    // gone.
    endRun();
    BlockLayer* map = BlockLayer::getInstance();
    if (_node && map) map->removeBlockNode(_name);
}

void Block::resetBlockNode() {
    _node = nullptr;
}

BlockNode* Block::createCaptureBlockNode(const std::string& name) {
    const AssetBehaviorInfo* behavior = _asset.findBehavior(name);
    // A second node beside the block's own: it is neither kept in _node nor added to the map here,
    // which is left to the caller.
    BlockNode* node = behavior ? BlockNodeFactory::createBlockNode(*behavior) : nullptr;
    if (!node) return nullptr;
    node->setBlockHolder(this);
    place(node);
    // Replaces the order that place has just set.
    node->setLocalZ(_info.getZorder());
    if (!behavior->getAssetTimeLines().empty()) node->forcePlayAnim(behavior->getAssetTimeLines().front().name, {});
    node->screenCaptureShow();
    return node;
}

std::string Block::getTextrueFileName(const std::string& name) const {
    const AssetBehaviorInfo* behavior = _asset.findBehavior(name);
    return behavior ? behavior->getResTexture() : std::string();
}

std::vector<std::string> Block::getImagesForBehavior(const std::string& name) const {
    const AssetBehaviorInfo* behavior = _asset.findBehavior(name);
    if (!behavior) return {};
    if (behavior->getResType() != names::kSceneResource && behavior->getResType() != names::kSkeletonResource)
        return {};
    return {BlockNode::textureNameOf(behavior->getResTexture())};
}

const AssetBehaviorInfo* Block::getZyreamPreloadPlistsForBehavior(const std::string& name) const {
    const AssetBehaviorInfo* behavior = _asset.findBehavior(name);
    return behavior && behavior->getResType() == names::kSceneResource ? behavior : nullptr;
}

// --- One run of a behaviour ---

Block::Done Block::inThisRun(Done f) const {
    // The number is taken when the callback is made: one made in run 4 does nothing once endRun
    // has counted to 5. The guard covers the case that the block itself is gone.
    return _life.guard([this, run = _run, f = std::move(f)] {
        if (_run == run) f();
    });
}

void Block::endRun() {
    // Counted up first, so that whatever the next steps might set off is already out of date.
    ++_run;
    BlockLayer* map = BlockLayer::getInstance();
    // Timers go by name, and another block may have taken it, so the timer is cancelled only when
    // this block has one waiting.
    if (std::exchange(_isDelayed, false) && map) map->cancel(_name);
    if (!_node) return;
    _node->stopAnimFinishCallback();
    _node->setHeldBack(false);
}

// The timer is the map's, so that it sleeps while a level covers the home.
void Block::startAfter(float delay, bool hideWhileWaiting, Done start) {
    if (_node) _node->setHeldBack(hideWhileWaiting);
    const Done wake = inThisRun([this, start = std::move(start)] {
        _isDelayed = false;
        if (_node) _node->setHeldBack(false);
        start();
    });
    _isDelayed = BlockLayer::getInstance()->once(_name, delay, [wake](float) { wake(); });
    if (!_isDelayed) wake();   // another block has taken its name
}

void Block::_execBehaviorEfxs(const AssetBehaviorInfo& behavior, Done done) {
    // _nodeBehavior is read only when there is a node; _initBlockNode sets the two together.
    if (!_node || !_isSameBlockEfxRes(behavior, *_nodeBehavior)) _initBlockNode(behavior);
    if (_node && hasSomethingToPlay(behavior))
        playTimeLines(behavior, std::move(done), false);
    else
        done();
}

// Nobody waits for later rounds, so they wait for the picture.
void Block::_runLoopBehavior(const AssetBehaviorInfo& behavior) {
    // The check for a node also ends the recursion: without one _execOneEfx calls done at once,
    // and the rounds would follow each other without a stop.
    if (!behavior.isLoop() || !hasSomethingToPlay(behavior) || !_node) return;
    playTimeLines(behavior, inThisRun([this, &behavior] { _runLoopBehavior(behavior); }), true);
}

void Block::playTimeLines(const AssetBehaviorInfo& behavior, Done done, bool waitForPicture) {
    if (behavior.getAssetBehaviorType() == kAssetBehaviorRandom)
        _execOneEfx(drawTimeLine(behavior), std::move(done), waitForPicture);
    else
        _execSequeneEfxs(behavior, 0, std::move(done), waitForPicture);
}

void Block::_execSequeneEfxs(const AssetBehaviorInfo& behavior, size_t index, Done done, bool waitForPicture) {
    const auto& timeLines = behavior.getAssetTimeLines();
    if (index + 1 < timeLines.size())
        done = inThisRun([=, this, &behavior] { _execSequeneEfxs(behavior, index + 1, done, waitForPicture); });
    _execOneEfx(timeLines[index].name, std::move(done), waitForPicture);
}

void Block::_execOneEfx(const std::string& timeLine, Done done, bool waitForPicture) {
    if (!_node) return done();
    if (waitForPicture)
        _node->playAnimUntilLoadRes(timeLine, std::move(done));
    else
        _node->playAnim(timeLine, std::move(done));
}

void Block::_initBlockNode(const AssetBehaviorInfo& behavior) {
    BlockLayer* map = BlockLayer::getInstance();
    if (_node) map->removeBlockNode(_name);
    BlockNode* node = BlockNodeFactory::createBlockNode(behavior);
    if (!node) {
        return engine::log("world: the block \"%s\" can't show a resource of the kind \"%s\"", _name.c_str(),
                           behavior.getResType().c_str());
    }
    node->setName(_name);
    node->setBlockHolder(this);
    place(node);
    _node = node;
    _nodeBehavior = &behavior;
    // When the map doesn't take the node, the block goes on without one, and later steps just call
    // their done.
    if (!map->addBlockNode(_name, node)) _node = nullptr;
}

}   // namespace bworld
