/*
 * Looks up a story's event by name in a fixed table and runs the matching action on the map's
 * windows or buttons. The name window is handed the story's callback, while the other events run
 * it within the call. A count of unanswered hidings links the button events with the end of a
 * story.
 */
#include "game/app/delegates/StoryEvents.h"

#include "game/app/map/MapUIController.h"

#include <string_view>

namespace {

MapUIController& ui() {
    return *MapUIController::getInstance();
}

}   // namespace

void StoryEvents::responseStoryEvent(const std::string& event, const Done& done) {
    static constexpr struct {
        std::string_view event;
        void (StoryEvents::*respond)(const Done& done);
    } kResponses[] = {
        {"用户取名", &StoryEvents::askName},
        {"任务新手完成", &StoryEvents::openTasks},
        {"弹出广告小游戏", &StoryEvents::openMiniGames},
        {"显示地图UI", &StoryEvents::showButtons},
        {"隐藏地图UI", &StoryEvents::hideButtons},
    };
    // The handlers call their callback untested, so an empty one is replaced here.
    const Done report = done ? done : Done([] {});
    for (const auto& response : kResponses)
        if (response.event == event) return (this->*response.respond)(report);
    report();
}

void StoryEvents::onStoryLeft(bool whole) {
    // Each open hiding gets a showing of its own, so two of them mean two calls of showMapUI. A
    // whole story skips the loop and just clears the count.
    for (; !whole && _hidings > 0; --_hidings) ui().showMapUI();
    _hidings = 0;
}

void StoryEvents::askName(const Done& done) {
    ui().popupPlayerNameBoard(done);
}

// The story doesn't wait for these two windows, and may be over before they open.
void StoryEvents::openTasks(const Done& done) {
    done();
    ui().popTaskBoard();
}

void StoryEvents::openMiniGames(const Done& done) {
    done();
    ui().popSingleSceneMiniGameBoard();
}

void StoryEvents::showButtons(const Done& done) {
    // At 0 the buttons are still shown, since the hiding may have been an earlier story's.
    if (_hidings > 0) --_hidings;
    ui().showMapUI();
    done();
}

void StoryEvents::hideButtons(const Done& done) {
    ++_hidings;
    ui().hideMapUI();
    done();
}
