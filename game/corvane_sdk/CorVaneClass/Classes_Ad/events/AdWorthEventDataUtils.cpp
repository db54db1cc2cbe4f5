#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"

#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using engine::settings;

namespace ad::event {

namespace {

constexpr char kWorth[] = "adwdu_213_oldTotal", kTimeMark[] = "oldInGameTotalTimeName";
constexpr char kSentLevel[] = "adwedu_sended_worth_level_";
constexpr std::string_view kDailyWorth = "adwdu_daily_worth", kAverage = "adwedu_pre_20_inter_avg_ecpm";
constexpr std::string_view kPurchases = "AdWorthEventDataUtils_Purchase_increase_value";
constexpr std::string_view kWorthLevels[] = {"ud_key_adShowInter_total5", "ud_key_adShowInter_totalx3",
                                             "ud_key_adShowInter_totalx8"};

constexpr int kLastRecordedDay = 7, kWeek = 7;
constexpr int kShowsForTheAverage = 20, kShowsForTheLevel = 19, kDearShows = 10;

constexpr std::pair<std::string_view, float> kCountryWorth[] = {
    {"JP", 1.35f}, {"US", 1.2f},  {"CH", 1.05f}, {"AU", 1.02f}, {"CA", 0.96f}, {"DE", 0.81f}, {"AT", 0.81f},
    {"GB", 0.77f}, {"HK", 0.75f}, {"NZ", 0.72f}, {"NO", 0.67f}, {"SG", 0.63f}, {"DK", 0.61f}, {"KR", 0.6f},
    {"SE", 0.56f}, {"FR", 0.54f}, {"BE", 0.47f}, {"TW", 0.46f}, {"ZA", 0.46f}, {"NL", 0.43f}, {"IL", 0.4f},
    {"FI", 0.37f}, {"ES", 0.36f}, {"CZ", 0.34f}, {"IT", 0.33f}, {"PL", 0.32f}, {"MO", 0.3f},  {"IE", 0.29f},
    {"LU", 0.29f}, {"AE", 0.29f}, {"SK", 0.27f}, {"PR", 0.26f}, {"MT", 0.25f}, {"PT", 0.25f}, {"MY", 0.23f},
    {"KW", 0.22f}, {"GR", 0.21f}, {"HU", 0.19f}, {"ID", 0.18f}, {"RU", 0.18f}, {"PA", 0.17f}, {"TH", 0.17f},
    {"SA", 0.17f}, {"SI", 0.16f}, {"LV", 0.16f}, {"MX", 0.16f}, {"EE", 0.16f}, {"UY", 0.15f}, {"CY", 0.15f},
    {"AR", 0.15f}, {"CL", 0.15f}, {"QA", 0.15f}, {"CR", 0.14f}, {"BR", 0.13f}, {"RO", 0.13f}, {"BG", 0.13f},
    {"CO", 0.12f}, {"PH", 0.12f}, {"LT", 0.12f}, {"OM", 0.12f}, {"PE", 0.12f}, {"BH", 0.11f}, {"TR", 0.1f},
    {"NG", 0.1f},  {"PY", 0.09f}, {"IN", 0.08f}, {"GT", 0.08f}, {"KE", 0.08f}, {"GH", 0.08f}, {"VN", 0.08f},
    {"MM", 0.07f}, {"GE", 0.07f}, {"EC", 0.07f}, {"JO", 0.06f}, {"DO", 0.06f}, {"ET", 0.06f}, {"LK", 0.06f},
    {"MA", 0.06f}, {"LB", 0.06f}, {"UA", 0.06f}, {"UZ", 0.06f}, {"SV", 0.06f}, {"MD", 0.06f}, {"KZ", 0.05f},
    {"AM", 0.05f}, {"PK", 0.05f}, {"BY", 0.05f}, {"HN", 0.05f}, {"BD", 0.05f}, {"EG", 0.05f}, {"BO", 0.05f},
    {"DZ", 0.04f}, {"AZ", 0.04f}, {"KH", 0.04f}, {"VE", 0.04f}, {"IQ", 0.04f}, {"KG", 0.04f}, {"TN", 0.03f}};

// The first has no number, the second has a 2.
std::string _getRenameIntKey(const char* base, int key) {
    return key == 0 ? base : base + std::to_string(int64_t(key) + 1);
}

int today() {
    return CorvaneTool::getInstance()->getIntervalDayForFirstLaunchUTC();
}

}   // namespace

AdWorthEventDataUtils::AdWorthEventDataUtils() :
    _dailyWorth(string2Vector<float>(settings().getText(kDailyWorth), '*')) {
    updateCommonValue();
    _copyWorthKeyToNewKeyWorkOnlyOnce(0, 6);
}

void AdWorthEventDataUtils::updateCommonValue() {
    CorvaneFile* file = CorvaneFile::getInstance();
    CorvaneTool* tool = CorvaneTool::getInstance();
    _common.gameTotalTime = file->getGameTotalTimeSec() + tool->getIntervalTimeForStart("GameTotalTime");
    _common.hoursSinceFirstLaunch = tool->getIntervalSecForFirstLaunch() / 3600;
    _common.interstitialShows = AdWorthStatistic::getInstance()->adShowExceptCorvane(ShowInterstitial);
    _common.videoShows = AdWorthStatistic::getInstance()->adShow(ShowVideo);
}

void AdWorthEventDataUtils::_copyWorthKeyToNewKeyWorkOnlyOnce(int from, int to) {
    const std::string isDone = formatted("isHaveCopyWorthKey%dTo%d", from, to);
    if (settings().getInt(isDone) == 1) return;
    setWorth(to, std::trunc(settings().getFloat(_getRenameIntKey(kWorth, from))));
    settings().setInt(isDone, 1);
}

void AdWorthEventDataUtils::clearAllKeysWhenRestart() {
    clearWorthKey();
    weights = {};
    worthLevels.clear();
    _isLoading = true;
}

// --- A shown ad ---

void AdWorthEventDataUtils::addUserOldTotalAdWorthNum(float worth) {
    for (const auto& [key, sum] : _worths) setWorth(key, sum + weights._weightTheWorth(key, worth));
    _updateDailyWorth(worth);
    const AdWorthStatistic* statistic = AdWorthStatistic::getInstance();
    const int shows = statistic->adShow(ShowInterstitial);
    if (shows < 1 || shows > kShowsForTheAverage) return;
    settings().setFloat(kAverage, statistic->adWorth(ShowInterstitial) / float(shows));
}

void AdWorthEventDataUtils::_updateDailyWorth(float worth) {
    const int day = today();
    if (day < 0 || day > kLastRecordedDay) return;
    _dailyWorth.resize(std::max(_dailyWorth.size(), size_t(day) + 1));
    _dailyWorth[size_t(day)] += worth;
    settings().setText(kDailyWorth, vector2StringNoParen(_dailyWorth, '*'));
}

void AdWorthEventDataUtils::countAdshowNumForEvent() {
    const AdWorthStatistic* statistic = AdWorthStatistic::getInstance();
    if (getUserWorthLevel() > 0 || statistic->adShowExceptCorvane(ShowInterstitial) != kShowsForTheLevel) return;
    const int high = statistic->adInterstitialShowNum(AdWorthLevel::high);
    const int middle = statistic->adInterstitialShowNum(AdWorthLevel::middle);
    settings().setInt(kWorthLevels[0], 1);
    if (high + middle >= kDearShows) settings().setInt(kWorthLevels[1], 1);
    if (high >= kDearShows) settings().setInt(kWorthLevels[2], 1);
}

// --- Time marks ---

int AdWorthEventDataUtils::getLastTimeStampSec(int key) const {
    return _isLoading ? 0 : settings().getInt(_getRenameIntKey(kTimeMark, key));
}

void AdWorthEventDataUtils::updateTimeStampSec(int key, int seconds) {
    if (key >= 0) settings().setInt(_getRenameIntKey(kTimeMark, key), seconds);
}

// --- Accumulators ---

void AdWorthEventDataUtils::addWorthKey(int key) {
    if (key >= 0 && !_worths.contains(key)) _worths[key] = settings().getFloat(_getRenameIntKey(kWorth, key));
}

float AdWorthEventDataUtils::getUnsendWorthUSD(int key) {
    return worthOf(key) / 1000;
}

float AdWorthEventDataUtils::worthOf(int key) {
    addWorthKey(key);
    return key < 0 ? 0 : _worths[key];
}

void AdWorthEventDataUtils::setWorth(int key, float worth) {
    if (key < 0 || !std::isfinite(worth)) return;
    _worths[key] = worth;
    settings().setFloat(_getRenameIntKey(kWorth, key), worth);
}

float AdWorthEventDataUtils::getV3SendedWorthLevel(int key) const {
    return settings().getFloat(kSentLevel + std::to_string(key));
}

void AdWorthEventDataUtils::setV3SendedWorthLevel(int key, float level) {
    settings().setFloat(kSentLevel + std::to_string(key), level);
}

// --- What the player has paid ---

void AdWorthEventDataUtils::updatePurchaseIncreaseValue(float amount) {
    if (amount > 0) settings().setFloat(kPurchases, settings().getFloat(kPurchases) + amount);
}

void AdWorthEventDataUtils::clearPurchaseIncreaseAfterEventSend() {
    settings().setFloat(kPurchases, 0);
}

// --- What kind of player this is ---

float AdWorthEventDataUtils::getSumOfTheDailyValue() const {
    const int days = std::clamp(today() + 1, 0, std::min(kWeek, int(_dailyWorth.size())));
    return std::accumulate(_dailyWorth.begin(), _dailyWorth.begin() + days, 0.f);
}

float AdWorthEventDataUtils::getSumOfTheDailyValueComponentsUSD() const {
    return getSumOfTheDailyValue() / float(kWeek - std::min(today(), kWeek - 1)) / 1000;
}

int AdWorthEventDataUtils::getUserWorthLevel() const {
    int level = int(std::size(kWorthLevels));
    while (level > 0 && settings().getInt(kWorthLevels[level - 1]) <= 0) --level;
    return level;
}

float AdWorthEventDataUtils::getInterAvgEcpmPre20() const {
    return settings().getFloat(kAverage);
}

bool AdWorthEventDataUtils::hasFirstDay20MinsRecord() const {
    return settings().getInt("isHaveEventRecordForFirstDay20Mins") > 0;
}

float AdWorthEventDataUtils::getCountryWorth(const std::string& code) {
    for (const auto& [country, worth] : kCountryWorth) {
        if (country == code) return worth;
    }
    return 0;
}

void AdWorthEventDataUtils::updatetLastStartLevelTimeStampSeconds() {
    _lastLevelTime = CorvaneTool::getInstance()->getIntervalSecForFirstLaunch();
}

void AdWorthEventDataUtils::initUserNetWorkingRate() {
    const std::vector<std::string> pages = AdUtils::shared()->adUtilsInterstitial->getPageNames();
    const int64_t both = gtuser2::GTUser::getInstance()->getInterShouldShowCount(pages);
    _dueOnline = int(both >> 32);
    _due = int(both);
}

void AdWorthEventDataUtils::interShouldShow() {
    ++_due;
    if (CorvanePlatform::getInstance()->isNetworkAvailable()) ++_dueOnline;
}

float AdWorthEventDataUtils::getUserNetworkingRate() const {
    return _due < 1 ? 0 : float(_dueOnline) / float(_due);
}

}   // namespace ad::event
