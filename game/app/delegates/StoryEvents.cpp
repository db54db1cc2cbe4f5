#include "game/app/delegates/StoryEvents.h"

#include "game/app/map/MapUIController.h"

#include <string_view>

namespace {

using Done = std::function<void()>;

void askName(MapUIController& ui, const Done& done) {
    ui.popupPlayerNameBoard(done);
}

// The story doesn't wait for these two windows, and may be over before they open.
void openTasks(MapUIController& ui, const Done& done) {
    done();
    ui.popTaskBoard();
}

void openMiniGames(MapUIController& ui, const Done& done) {
    done();
    ui.popSingleSceneMiniGameBoard();
}

void showButtons(MapUIController& ui, const Done& done) {
    ui.showMapUI();
    done();
}

void hideButtons(MapUIController& ui, const Done& done) {
    ui.hideMapUI();
    done();
}

constexpr struct {
    std::string_view event;
    void (*respond)(MapUIController& ui, const Done& done);
} kResponses[] = {
    {"用户取名", askName},       {"任务新手完成", openTasks}, {"弹出广告小游戏", openMiniGames},
    {"显示地图UI", showButtons}, {"隐藏地图UI", hideButtons},
};

}   // namespace

void responseStoryEvent(const std::string& event, const std::function<void()>& done) {
    const Done report = done ? done : Done([] {});
    for (const auto& response : kResponses)
        if (response.event == event) return response.respond(*MapUIController::getInstance(), report);
    report();
}
