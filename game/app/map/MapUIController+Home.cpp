// What the home lays over the map.

#include "game/app/map/DownloadingUIController.h"
#include "game/app/map/MapNames.h"
#include "game/app/map/MapPopups.h"
#include "game/app/map/MapUIController.h"
#include "game/base_world/tasks/TaskPlayer.h"
#include "game/building/BuildingSys.h"
#include "game/zyr_utils/Tarnix/StarFlight.h"

void MapUIController::popTaskBoard() {
    _isTaskBoardPutOff = isMiniGameBoardOpen();
    if (!_isTaskBoardPutOff) building::BuildingSys::getInstance()->openTaskBoard(_topNode, {});
}

void MapUIController::goOnWithTasks() {
    if (isMiniGameBoardOpen() || !bworld::TaskPlayer::getInstance()->resumeAutoTask()) popTaskBoard();
}

void MapUIController::popupNoPropertyLayer4StartTask(const std::string&) {
    mappopups::notEnoughStars();
}

void MapUIController::popupDownloadingPage(const std::string& area) {
    mappopups::open(DownloadingUIController::getDownloadingPageUI(area));
}

void MapUIController::playCostPropertyAnim4StartTask(const engine::Vec2& target, const std::string&, const std::string&,
                                                     const std::function<void()>& onEnd) {
    zyrutils::StarFlight{hud::kStarFlightFile, _starPosition, target, onEnd}.start(_topNode);
}
