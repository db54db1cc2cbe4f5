/*
 * Holds what the stories share: putting the scene on its parent, passing on what the scripts say,
 * starting levels and ending. Notifications go to the sounds first, and to hear() only if those
 * don't take them. A wish for a level keeps the asking scripts in _levelManager, and
 * goOnAfterLevel() answers them after the win. Handlers and timers hold a bare this, so close()
 * has to remove them all.
 */
#include "game/minigames/rounds/StoryRound.h"

#include "engine/base/Log.h"
#include "game/minigames/MiniGame2System.h"
#include "game/minigames/rounds/Backdrop.h"

using namespace engine;
using zyrutils::ZUVorbelLayer;

namespace ministory2 {

namespace {

constexpr float kStartDelay = 0.2f;
constexpr char kIconSheet[] = "minniGame2_icon.plist";

MiniGame2System& stories() {
    return *MiniGame2System::getInstance();
}

}   // namespace

bool StoryRound::enter(Node* parent) {
    ZUVorbelLayer* layer = ZUVorbelLayer::createVorbelLayer(_plan.sceneFile);
    if (!layer->getVorbelZyrManager()) return false;
    _layer = layer;
    parent->add(layer);
    layer->registerOnNotify([this](const Notification& data) {
        if (!_sounds.onNotification(data)) hear(data);
    });
    // Since start() waits for a timer, a derived enter() can finish its own preparations first.
    layer->once(_plan.startTimer, kStartDelay, [this](float) { start(); });
    return true;
}

void StoryRound::close() {
    ZUVorbelLayer* layer = std::exchange(_layer, nullptr);
    if (!layer) return;
    layer->registerOnNotify({});
    layer->cancelAll();
    _levelManager = nullptr;
    _sounds.stopLoops();
}

void StoryRound::endStoryNodeDelData() {
    // Held here because close() empties _layer, and the layer is still needed to leave.
    const RefPtr<ZUVorbelLayer> layer = _layer.get();
    close();
    if (layer) layer->leave();
}

void StoryRound::setVorbelZyrManager(zyream::VorbelZyrManager* scripts) {
    if (_layer) _layer->setVorbelZyrManager(scripts);
}

void StoryRound::show(const std::string& function, const Flags& flags, const Texts& texts) {
    if (_layer) _layer->runBehaviacWhitFunName(function, flags, texts);
}

void StoryRound::goOn(const std::string& function, const Texts& texts) {
    // An empty result counts as a missing function; show() ignores it, but here the story would be
    // stuck.
    if (_layer && _layer->runBehaviacWhitFunName(function, {}, texts).empty()) giveUp(function);
}

// The timer keeps only the pointer to the function's name, so the name must live until then, as a
// constant does.
void StoryRound::showIn(float seconds, const char* timer, const char* function) {
    if (_layer) _layer->once(timer, seconds, [this, function](float) { show(function); });
}

void StoryRound::startLevel(const Notification& wish, int levelId, std::string_view icon) {
    _levelManager = wish.vorbelManager;
    _wantedLevel = levelId;
    const StoryCfg level{StoryCfg::kRound1, levelId, kIconSheet, std::string(icon), backdrop::kFrameName};
    // Off stage, a timer with no delay makes the level wait for the story's return, so that
    // openLevel() captures the story and not what lies over it.
    if (_layer->isOnStage())
        openLevel(level);
    else
        _layer->once("miniStoryLevelStart", 0, [this, level](float) { openLevel(level); });
}

void StoryRound::openLevel(const StoryCfg& level) {
    backdrop::capture();
    stories().getMiniGame2Delegate()->miniStoryLevelStart(level);
}

void StoryRound::goOnAfterLevel(const std::string& function, const Texts& texts) {
    // Forgotten first: the function may ask for the next level.
    const RefPtr<zyream::VorbelZyrManager> scripts = std::exchange(_levelManager, nullptr);
    // Without a pending wish nothing happens, so a second report of the same win is ignored.
    if (scripts && scripts->runBehaviacWhitFunName(function, {}, texts).empty()) giveUp(function);
}

void StoryRound::endSoon() {
    _layer->once(_plan.endTimer, _plan.endDelay, [this](float) { end(); });
}

void StoryRound::end() {
    if (!_layer) return;
    markOver();
    close();
    // A copy is called, so the callback may set another one while it runs.
    if (const auto callback = _exitCallback) callback();
    stories().handOver();
}

void StoryRound::giveUp(const std::string& missingFunction) {
    log("the story \"%s\" can't go on without the function \"%s\"", _plan.sceneFile, missingFunction.c_str());
    stories().leaveStories();
}

}   // namespace ministory2
