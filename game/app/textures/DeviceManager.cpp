#include "game/app/textures/DeviceManager.h"

#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

namespace {

constexpr const char* kReportedKey = "K_MACH_PERF";
constexpr int kMemoryStatistic = 3;

// The most memory, in megabytes, of all levels but the last.
constexpr int kMemory[] = {2048, 3072, 4096};

}   // namespace

DeviceManager::DeviceManager() {
    const int memory = CorvanePlatform::getInstance()->getTotalMemory();
    _level = 0;
    for (const int most : kMemory) _level += memory > most;
}

void DeviceManager::statisticsDeviceMemory() const {
    engine::Settings& settings = engine::settings();
    if (settings.getBool(kReportedKey)) return;
    gtuser2::GTUser::getInstance()->customInt(kMemoryStatistic, CorvanePlatform::getInstance()->getTotalMemory());
    settings.setBool(kReportedKey, true);
    settings.flush();
}
