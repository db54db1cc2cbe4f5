#include "kits/behaviac/Log.h"

#include <cstdio>

namespace behaviac {

namespace {

std::function<void(const std::string&)>& currentLog() {
    static auto& log = *new std::function<void(const std::string&)>;
    return log;
}

}   // namespace

void setLog(std::function<void(const std::string&)> log) {
    currentLog() = std::move(log);
}

void writeLog(const std::string& line) {
    if (const auto log = currentLog()) {
        log(line);
    } else {
        std::fprintf(stderr, "%s\n", line.c_str());
    }
}

}   // namespace behaviac
