#include "game/audio/ZVReturn.h"

#include <utility>

namespace {

constexpr size_t kLongest = 32 * 1024;   // each forced event leaves a line, and few are ever read

}   // namespace

void ZVLog::add(std::string& text, const std::string& line) {
    text += line;
    text += '\n';
    if (text.size() > kLongest) text.erase(0, text.find('\n', text.size() - kLongest / 2) + 1);
}

void ZVLog::clear() {
    error.clear();
    warn.clear();
}

void ZVLog::popTo(ZVReturn* result) {
    if (result) {
        result->error = std::move(error);
        result->warn = std::move(warn);
    }
    clear();
}
