#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneAdStatistics.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/SQLiteManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"

#include <algorithm>
#include <cmath>

using engine::Json;

namespace {

constexpr char kTable[] = "ad_show";
constexpr int kVipClicks = 10;
constexpr size_t kMostDays = 30;   // that wait for a server which isn't there

// A page's shows by day, until the server knows them.
std::map<int, int> loadPage(const std::string& page) {
    return numbersFromJson(Json::parse(engine::settings().getText("ad_position_days_" + page)));
}

void savePage(const std::string& page, const std::map<int, int>& days) {
    engine::settings().setText("ad_position_days_" + page, numbersToJson(days).write());
}

std::string payload(Json::Object fields) {
    fields["packname"] = CorvanePlatform::getInstance()->getPackageName();
    fields["uid"] = CorvaneFile::getInstance()->getRandomUUID();
    return CorvaneTool::getInstance()->encrypt(Json(fields).write());
}

}   // namespace

CorvaneAdStatistics::CorvaneAdStatistics() {
    SQLiteManager* database = SQLiteManager::getInstance();
    database->createTable("create table if not exists ad_show (id integer primary key autoincrement, type integer, "
                          "platform text, worth real, priority integer, is_bidder integer, time integer);"
                          "create index if not exists ad_show_by_time on ad_show (type, time)",
                          kTable);
}

void CorvaneAdStatistics::recordAdShow(const std::string& adKey, bool isBidder, float ecpm) {
    const ad::AdIdInfo* known = ad::AdWorthStatistic::getInstance()->getAdIdInfo(adKey);
    const ad::AdIdInfo unit = known ? *known : ad::AdIdInfo();
    const int thousandths = std::isfinite(ecpm) ? int(std::lround(double(ecpm) * 1000)) : 0;
    SQLiteManager::getInstance()->insertData(
        "insert into ad_show (type, platform, worth, priority, is_bidder, time) values (" +
        std::to_string(unit.showType) + "," + SQLiteManager::quoted(unit.platform) + "," + std::to_string(thousandths) +
        "/1000.0," + std::to_string(unit.priority) + "," + std::to_string(isBidder) + "," +
        std::to_string(engine::clock().seconds()) + ")");
}

int CorvaneAdStatistics::queryInterVideoShowCount(int from, int to) {
    int count = 0;
    const auto take = [](void* result, int, char** texts, char**) {
        *static_cast<int*>(result) = string2Int(texts[0]);
        return 0;
    };
    const std::string range = std::to_string(from) + " and " + std::to_string(to);
    SQLiteManager::getInstance()->getDataInfo(
        "select count(*) from ad_show where type in (1, 2) and time between " + range, take, &count);
    return count;
}

void CorvaneAdStatistics::sendAdPositionShow(const std::string& page) {
    const int today = CorvaneTool::getInstance()->getIntervalDayForFirstLaunchUTC();
    std::map<int, int> days = loadPage(page);
    const bool isNewDay = !days.contains(today);
    if (isNewDay && days.size() >= kMostDays) days.erase(days.begin());
    ++days[today];
    savePage(page, days);
    if (!isNewDay) return;
    days.erase(today);
    for (const auto& [day, count] : days) {
        const auto take = [page, day = day](const std::string& reply) {
            if (reply == CorvaneNet::kFailed) return;
            std::map<int, int> left = loadPage(page);
            left.erase(day);
            savePage(page, left);
        };
        CorvaneNet::getInstance()->sendHttp(
            NET_ACT_AD_POSITION_DAY, "data=" + payload({{"page", page}, {"day", day}, {"count", count}}), take, 1, 5);
    }
}

void CorvaneAdStatistics::sendAdVipUser() {
    CorvaneFile* file = CorvaneFile::getInstance();
    if (file->getTotalInterstitialAdClickNum() < kVipClicks || file->getAdVipUserSend()) return;
    const auto take = [](const std::string& reply) {
        if (reply != CorvaneNet::kFailed) CorvaneFile::getInstance()->setAdVipUserSend();
    };
    CorvaneNet::getInstance()->sendHttp(NET_ACT_VIP_USER, payload({{"clicks", file->getTotalInterstitialAdClickNum()}}),
                                        take, 1, 5);
}
