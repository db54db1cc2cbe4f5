#include "game/corvane_sdk/CorVaneClass/Tool/retention/CorvaneRetained.h"

#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/retention/RetentionKeys.h"

#include <algorithm>
#include <utility>

using engine::Json;

namespace key = retentionkeys;

namespace {

// A return this soon after a trip to the background is no new login.
constexpr int kShortTrip = 120;

int64_t now() {
    return engine::clock().seconds();
}

CorvanePlatform* store() {
    return CorvanePlatform::getInstance();
}

std::map<int, int> loadDays(const char* key) {
    return numbersFromJson(Json::parse(store()->getStringForKey(key)));
}

void saveDays(const char* key, const std::map<int, int>& days) {
    store()->setStringForKey(key, numbersToJson(days).write());
}

int valueOf(const std::map<int, int>& days, int day) {
    const auto found = days.find(day);
    return found == days.end() ? 0 : found->second;
}

template <class Numbers> std::string joined(const Numbers& numbers) {
    std::string text;
    for (const auto number : numbers) text += (text.empty() ? "" : ",") + std::to_string(int32_t(number));
    return text;
}

}   // namespace

int CorvaneRetained::today() {
    return int(now() / kDay);
}

CorvaneRetained::CorvaneRetained() = default;

CorvaneRetained::~CorvaneRetained() {
    for (const auto& listener : _listeners) engine::events().remove(listener);
}

void CorvaneRetained::init() {
    importOlderData();
    _loginNumForDay = loadDays(key::kLoginsForDay);
    _useSecForDay = loadDays(key::kSecondsForDay);
    _intervalLoginDay = store()->getIntForKey(key::kIntervalLoginDay, 0);
    _lastLoginDay = store()->getLongForKey(key::kLastLoginDay, 0);
    _exitGameSec = store()->getLongForKey(key::kExitTime, 0);
    _totalMemory = store()->getTotalMemory();
    loadReturnArray();
    loadSpares();
    _isRequestingServerTime = false;

    if (!_listeners.empty()) return;
    const auto listen = [this](const char* name, auto f) {
        _listeners.emplace_back(engine::events().listen(engine::Event<std::string>{name}, f));
    };
    listen("NetworkOnChange", [this](const std::string& text) {
        if (string2Int(text) == 1 && isIntervalSendDayFinished()) sendRequest(false);
    });
    listen("resetSendDay", [this](const std::string&) { resetSendDay(); });
    listen("handSendRequest", [this](const std::string&) { handSendRequest(); });
    listen("resetSendDayAndhandSendRequest", [this](const std::string&) {
        resetSendDay();
        handSendRequest();
    });
}

// Installs from before this module kept their figures under other names. They move over once, and the mark that they
// did comes last, so that a killed game loses nothing.
bool CorvaneRetained::findOlderData(const char* versionKey, int firstDay) {
    const int version = store()->getIntForKey(versionKey, 0);
    if (version < 1) {
        store()->setBoolForKey(key::kIsImported, true);
        _firstVersionCode = CorvaneFile::getInstance()->getFirstVersionCode();
        if (_clientLoginDay == 0) _clientLoginDay = CorvaneFile::getInstance()->getFirstLaunchSec() / kDay;
        return false;
    }
    _firstVersionCode = version;
    _clientLoginDay = firstDay;
    return !store()->getBoolForKey(key::kIsImported);
}

void CorvaneRetained::importOlderData() {
    if (!findOlderData(key::older::kFirstVersion, store()->getLongForKey(key::older::kClientLoginDay, 0))) return;
    DayMap logins = loadDays(key::kLoginsForDay), seconds = loadDays(key::kSecondsForDay);
    for (int day = today(); day > today() - 400; --day) {
        const std::string text = std::to_string(day);
        const int used = store()->getIntForKey(key::older::kUseTime + text, 0);
        const int count = store()->getIntForKey(key::older::kLogins + text, 0);
        if (used > 0) seconds.try_emplace(day, used);
        if (count > 0) logins.try_emplace(day, count);
    }
    saveDays(key::kLoginsForDay, logins);
    saveDays(key::kSecondsForDay, seconds);
    const auto number = [](const char* name, size_t i) { return store()->getIntForKey(name + std::to_string(i), 0); };
    for (size_t i = 0; i < _returnArray.size(); ++i) _returnArray[i] = uint32_t(number(key::older::kReturnArray, i));
    for (size_t i = 0; i < _intSpares.size(); ++i) _intSpares[i] = number(key::older::kIntSpares, i);
    for (size_t i = 0; i < _stringSpares.size(); ++i) {
        _stringSpares[i] = store()->getStringForKey(key::older::kStringSpares + std::to_string(i));
    }
    saveReturnArray();
    saveIntSpares();
    saveStringSpares();
    store()->setBoolForKey(key::kIsImported, true);
}

void CorvaneRetained::initRetainedFromPlatformDataIOS() {
    if (!findOlderData(key::ios::kFirstVersion, store()->getIOSDateForKey(key::ios::kFirstDay))) return;
    if (const int day = store()->getIOSDateForKey(key::ios::kSendDay)) setSendDay(day);
    const auto move = [](const char* from, const char* to, DayMap& days) {
        days = loadDays(to);
        const Json older = Json::parse(store()->getStringForKey(from));
        for (const auto& [day, count] : older.toObject()) days.try_emplace(string2Int(day), string2Int(count.toText()));
        saveDays(to, days);
    };
    move(key::ios::kSeconds, key::kSecondsForDay, _useSecForDay);
    move(key::ios::kLogins, key::kLoginsForDay, _loginNumForDay);
    store()->setBoolForKey(key::kIsImported, true);
}

// --- The app comes and goes ---

void CorvaneRetained::applicationOnResume() {
    handSendRequest();
    enterGame();
    if (_enterGameSec - _exitGameSec > kShortTrip) addLoginNumForDay(today());
}

void CorvaneRetained::applicationOnPause() {
    exitGame();
    handSendRequest();
}

void CorvaneRetained::enterGame() {
    _enterGameSec = now();
    if (_lastLoginDay == 0 || _lastLoginDay > today())   // the clock was wrong then
        setLastLoginDay(today());
    else if (_lastLoginDay != today())
        sendEverydayRequest();
}

// The whole stay counts for the day on which it ends.
void CorvaneRetained::exitGame() {
    _exitGameSec = now();
    store()->setLongForKey(key::kExitTime, int(_exitGameSec));
    // A second trip to the background without a return between them has nothing to add.
    const int64_t seconds = _exitGameSec - std::exchange(_enterGameSec, 0);
    if (seconds >= 1 && seconds < kDay) addUseSecForDay(int(_exitGameSec / kDay), int(seconds));
}

// --- Days ---

int CorvaneRetained::getLoginNumForDay(int day) const {
    return valueOf(_loginNumForDay, day);
}

void CorvaneRetained::addLoginNumForDay(int day) {
    ++_loginNumForDay[day];
    saveDays(key::kLoginsForDay, _loginNumForDay);
}

int CorvaneRetained::getUseSecForDay(int day) const {
    return valueOf(_useSecForDay, day);
}

void CorvaneRetained::addUseSecForDay(int day, int seconds) {
    _useSecForDay[day] += seconds;
    saveDays(key::kSecondsForDay, _useSecForDay);
}

// A start with the phone's date in the past has moved the last login day back, behind days that were told long ago.
int CorvaneRetained::nextLoginDay(int today) const {
    const int lastTold = store()->getLongForKey(key::kLastToldDay, 0);
    const int last = lastTold < today ? std::max(_lastLoginDay, lastTold) : _lastLoginDay;
    int next = today;
    for (const DayMap* days : {&_loginNumForDay, &_useSecForDay}) {
        const auto found = days->upper_bound(last);
        if (found != days->end()) next = std::min(next, found->first);
    }
    return next;
}

void CorvaneRetained::setLastLoginDay(int day) {
    _lastLoginDay = day;
    store()->setLongForKey(key::kLastLoginDay, day);
}

int CorvaneRetained::getCurIntervalLoginDay() const {
    return _clientLoginDay ? std::max(getIntervalLoginDayForDay(today()), 0) : 0;
}

void CorvaneRetained::createReturnArray() {
    const int day = std::min(getCurIntervalLoginDay(), kWords * 32);
    if (day < 1 || day == _intervalLoginDay) return;
    _returnArray[size_t(day - 1) / 32] |= 1u << (day - 1) % 32;
    saveReturnArray();
    _intervalLoginDay = day;
    store()->setIntForKey(key::kIntervalLoginDay, day);
}

void CorvaneRetained::loadReturnArray() {
    const std::vector<std::string> parts = engine::split(store()->getStringForKey(key::kReturnArray), ",");
    _returnArray = {};
    if (parts.size() != _returnArray.size()) return saveReturnArray();
    std::ranges::transform(parts, _returnArray.begin(),
                           [](const std::string& part) { return uint32_t(string2Int(part)); });
}

void CorvaneRetained::saveReturnArray() {
    store()->setStringForKey(key::kReturnArray, joined(_returnArray));
}

// --- About the player ---

std::string CorvaneRetained::getRandomUUID() {
    return CorvaneFile::getInstance()->getRandomUUID();
}

int CorvaneRetained::getLevelType() {
    return store()->getIntForKey(key::kLevelType, 0);
}

void CorvaneRetained::setLevelType(int type) {
    if (type == getLevelType()) return;
    store()->setIntForKey(key::kLevelType, type);
    resetSendDay();
}

int CorvaneRetained::getIntSpare(int index) const {
    return index >= 0 && index < int(_intSpares.size()) ? _intSpares[size_t(index)] : -1;
}

void CorvaneRetained::setIntSpare(int index, int value) {
    if (index < 0 || index >= int(_intSpares.size()) || _intSpares[size_t(index)] == value) return;
    _intSpares[size_t(index)] = value;
    saveIntSpares();
    resetSendDay();
}

void CorvaneRetained::setStringSpare(int index, const std::string& text) {
    if (index < 0 || index >= int(_stringSpares.size()) || _stringSpares[size_t(index)] == text) return;
    _stringSpares[size_t(index)] = text;
    saveStringSpares();
    resetSendDay();
}

void CorvaneRetained::loadSpares() {
    const Json texts = Json::parse(store()->getStringForKey(key::kStringSpares));
    for (size_t i = 0; i < _stringSpares.size(); ++i) _stringSpares[i] = texts[i].toText();
    const std::vector<std::string> numbers = engine::split(store()->getStringForKey(key::kIntSpares), ",");
    _intSpares = {};
    if (numbers.size() == _intSpares.size()) std::ranges::transform(numbers, _intSpares.begin(), string2Int);
}

void CorvaneRetained::saveIntSpares() {
    store()->setStringForKey(key::kIntSpares, joined(_intSpares));
}

void CorvaneRetained::saveStringSpares() {
    store()->setStringForKey(key::kStringSpares, Json(Json::List(_stringSpares.begin(), _stringSpares.end())).write());
}
