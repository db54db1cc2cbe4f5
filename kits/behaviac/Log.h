#pragma once

#include <functional>
#include <string>

namespace behaviac {

// Where the kit's lines go. Standard error until set, and again after an empty function.
void setLog(std::function<void(const std::string&)> log);

void writeLog(const std::string& line);

}   // namespace behaviac
