#include "kits/behaviac/Log.h"

#include <cstdio>

namespace behaviac {

namespace {
// Never freed: agents may still log while the program closes.
auto& current = *new std::function<void(const std::string&)>;
}   // namespace

void setLog(std::function<void(const std::string&)> log) {
    current = std::move(log);
}

void writeLog(const std::string& line) {
    if (const auto log = current) return log(line);
    std::fprintf(stderr, "%s\n", line.c_str());
}

}   // namespace behaviac
