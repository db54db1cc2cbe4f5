#include "game/app/player/UserGroupManager.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/zyr_utils/tools/Platform.h"

#include <iterator>
#include <string>

namespace {

constexpr const char* kKey = "Wareholm_TEST";
constexpr int kGroups[] = {11};   // those that a new player may get

}   // namespace

UserGroupManager::UserGroupManager() :
    _group(CorvaneTool::getInstance()->getABCTestForFirstLaunchRandom(kKey, kGroups, int(std::size(kGroups)))) {
    zyrutils::Platform::getInstance()->reportLog("用户分组: " + std::to_string(_group));
}
