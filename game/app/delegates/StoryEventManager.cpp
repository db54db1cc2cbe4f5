/*
 * Turns the names of story events into actions on the map's screens, and tells the story through a
 * callback when it may go on. Hiding the buttons raises a counter that showing them lowers, so the
 * open hidings of a broken-off story can be undone.
 */
#include "game/app/delegates/StoryEventManager.h"

#include "game/app/map/MapUIController.h"

#include <string_view>

namespace {

MapUIController& ui() {
    return *MapUIController::getInstance();
}

}   // namespace

void StoryEventManager::responseStoryEvent(const std::string& event, const Done& done) {
    static constexpr struct {
        std::string_view event;
        void (StoryEventManager::*respond)(const Done& done);
    } kResponses[] = {
        {"用户取名", &StoryEventManager::askName},
        {"任务新手完成", &StoryEventManager::openTasks},
        {"弹出广告小游戏", &StoryEventManager::openMiniGames},
        {"显示地图UI", &StoryEventManager::showButtons},
        {"隐藏地图UI", &StoryEventManager::hideButtons},
    };
    // Calling an empty std::function throws, so the handlers get one that does nothing and can
    // call it without a test.
    const Done report = done ? done : Done([] {});
    for (const auto& response : kResponses)
        if (response.event == event) return (this->*response.respond)(report);
    report();
}

// After two hidings and one showing the counter is 1: a broken-off story then calls showMapUI
// once, a whole one not at all.
void StoryEventManager::onStoryLeft(bool whole) {
    for (; !whole && _hidings > 0; --_hidings) ui().showMapUI();
    _hidings = 0;
}

void StoryEventManager::askName(const Done& done) {
    ui().popupPlayerNameBoard(done);
}

// The story doesn't wait for these two windows, and may be over before they open.
void StoryEventManager::openTasks(const Done& done) {
    done();
    ui().goOnWithTasks();
}

void StoryEventManager::openMiniGames(const Done& done) {
    done();
    ui().popSingleSceneMiniGameBoard();
}

void StoryEventManager::showButtons(const Done& done) {
    // A showing may answer an earlier story's hiding, so the counter stops at 0.
    if (_hidings > 0) --_hidings;
    ui().showMapUI();
    done();
}

void StoryEventManager::hideButtons(const Done& done) {
    ++_hidings;
    ui().hideMapUI();
    done();
}
