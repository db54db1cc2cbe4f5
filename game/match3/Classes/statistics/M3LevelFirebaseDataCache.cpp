#include "game/match3/Classes/statistics/M3LevelFirebaseDataCache.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"

using namespace engine;

namespace {

constexpr char kKey[] = "LOCAL_DATA_KEY_FOR_M3_LEVEL_PLAY_CNT_MAP";

}   // namespace

M3LevelFirebaseDataCache::M3LevelFirebaseDataCache() {
    const Json stored = Json::parse(settings().getText(kKey));
    for (const auto& [level, count] : stored.toObject())
        if (count.isNumber()) _playCounts.emplace(Value(level).toInt(), count.toInt());
}

int M3LevelFirebaseDataCache::getM3LevelPlayCnt(int levelId) const {
    const auto found = _playCounts.find(levelId);
    return found == _playCounts.end() ? 0 : found->second;
}

void M3LevelFirebaseDataCache::addM3LevelPlayCnt(int levelId) {
    ++_playCounts[levelId];
    JsonWriter writer;   // in the order of the numbers
    writer.beginObject();
    for (const auto& [level, count] : _playCounts) writer.key(std::to_string(level)).value(count);
    settings().setText(kKey, writer.endObject().text());
}
