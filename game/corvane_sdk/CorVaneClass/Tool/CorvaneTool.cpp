#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include "engine/app/Device.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/events/Touch.h"
#include "engine/nodes/Node.h"
#include "engine/time/Clock.h"
#include "engine/time/Random.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneHosts.h"

#include <atomic>
#include <cstdarg>
#include <cstdio>
#include <filesystem>
#include <random>

namespace {

std::atomic<bool> isLogging{false};   // unpacking logs from a worker

constexpr uint64_t kMinstdFactor = 48271, kMinstdModulus = 2147483647;
constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyz0123456789";

void logLine(const char* channel, const char* format, va_list arguments) {
    if (isLogging) engine::logArguments("", (std::string(channel) + format).c_str(), arguments);
}

int64_t steadyMilliseconds() {
    return int64_t(engine::clock().steadySeconds() * 1000);
}

}   // namespace

CorvaneTool::CorvaneTool() : _minstdState(engine::entropy32() % (kMinstdModulus - 1) + 1) {
    engine::seedRand(uint32_t(engine::clock().seconds()));
}

void CorvaneTool::SetLogMode(bool on) {
    isLogging = on;
}

bool CorvaneTool::IsLogMode() {
    return isLogging;
}

void CorvaneTool::Log(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    logLine("【GAME】【CorvaneTool.cpp:62】: ", format, arguments);
    va_end(arguments);
}

void CorvaneTool::AdLog(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    logLine("【AD】", format, arguments);
    va_end(arguments);
}

void CorvaneTool::AweLog(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    logLine("【AWE】", format, arguments);
    va_end(arguments);
}

std::string CorvaneTool::getCurrentLanguageCode() {
    return engine::device().getLanguageCode().substr(0, 2);
}

long CorvaneTool::getCurTimeSec() {
    return long(engine::clock().seconds());
}

int CorvaneTool::randomInt(int min, int max) {
    return engine::randBetween(min, max);
}

uint32_t CorvaneTool::stepChance() {
    _minstdState = _minstdState * kMinstdFactor % kMinstdModulus;
    return uint32_t(_minstdState);
}

int CorvaneTool::randomIntEx(int min, int max) {
    const uint32_t r = stepChance();
    return max <= min ? min : int(min + r % (int64_t(max) - min + 1));
}

float CorvaneTool::randomFloat(float min, float max) {
    return float(engine::rand31() / 2147483647.0 * double(max - min) + double(min));
}

std::string CorvaneTool::randomString(int length) {
    std::string text;
    for (int i = 0; i < length; ++i) text += kLetters[stepChance() % kLetters.size()];
    return text;
}

std::vector<int> CorvaneTool::randomIntVector(int min, int max, int count) {
    std::vector<int> numbers;
    for (int64_t i = min; i <= max; ++i) numbers.push_back(int(i));
    engine::seedRand(uint32_t(engine::clock().seconds()));
    std::mt19937 chance(engine::entropy32());
    for (size_t i = 0; i + 1 < numbers.size(); ++i) {
        const size_t j = std::uniform_int_distribution<size_t>(0, numbers.size() - 1 - i)(chance);
        if (j) std::swap(numbers[i], numbers[i + j]);
    }
    numbers.resize(size_t(std::max(count, 0)));
    return numbers;
}

bool CorvaneTool::isPath(const std::string& text) {
    return text.find_first_of("\\/") != text.npos;
}

std::string CorvaneTool::getFileNameForPath(const std::string& path) {
    return path.substr(path.find_last_of("\\/") + 1);   // npos + 1 is 0
}

std::string CorvaneTool::getFileNameNoSuffix(const std::string& path) {
    return path.substr(0, path.rfind('.'));
}

std::string CorvaneTool::getSuffix(const std::string& path) {
    return path.substr(path.rfind('.') + 1);
}

std::vector<std::string> CorvaneTool::getFilePathVector(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        std::error_code gone;
        if (entry->is_regular_file(gone)) names.push_back(entry->path().filename().string());
    }
    if (error && names.empty()) std::fprintf(stderr, "cannot open %s\n", folder.c_str());
    return names;
}

void CorvaneTool::smartScaleHeightNoContentSize(engine::Node* node) {
    // The screens are drawn for this height.
    static constexpr float kHeight = 1136;
    const float ratio = engine::stage().getVisibleSize().height / kHeight;
    if (ratio < 1) node->setScale(node->getScale() - (1 - ratio));
}

void CorvaneTool::swallowTouches(engine::Node* node) {
    engine::TouchListener::create(node, true)->began = [](engine::Touch*, engine::TouchEvent*) { return true; };
}

void CorvaneTool::openCorvaneCpiUrl() {
    openAddress(corvanehosts::webSite());
}

void CorvaneTool::openAddress(const std::string& address) {
    if (address.empty()) return;
    ad::AdConditionGameResume::shared()->resumeBySdk();
    engine::device().openAddress(address);
}

void CorvaneTool::setStartTime(const std::string& name) {
    _startTimes[name] = getCurTimeSec();
}

void CorvaneTool::resetStartTime(const std::string& name) {
    _startTimes[name] = 0;
}

int CorvaneTool::getIntervalTimeForStart(const std::string& name) {
    const int64_t mark = _startTimes[name];
    return mark ? int(getCurTimeSec() - mark) : 0;
}

void CorvaneTool::setStartTimeMsec(const std::string& name) {
    const int64_t now = steadyMilliseconds();
    _startTimes[name] = now ? now : 1;   // 0 would be no mark
}

int CorvaneTool::getIntervalTimeMsecForStart(const std::string& name) {
    const int64_t mark = _startTimes[name];
    return mark ? int(steadyMilliseconds() - mark) : 0;
}
