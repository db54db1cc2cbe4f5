#pragma once

#include <cstdarg>
#include <functional>
#include <string>

// One line each, any thread.
namespace engine {

void log(const char* format, ...) __attribute__((format(printf, 1, 2)));
void logTagged(const char* tag, const char* format, ...) __attribute__((format(printf, 2, 3)));
void logArguments(const char* tag, const char* format, va_list arguments);

// What only somebody who hunts a fault wants to read. It is written when the environment has PLUMVALE_DEBUG_LOG.
void logDebug(const char* format, ...) __attribute__((format(printf, 1, 2)));

// A scene file lacks a member that the code binds, or has one of another class. The program goes on.
void logMember(const char* file, const char* function, int line, const char* name);

// Where the lines go instead of standard error; an empty function switches back. Answers the old one.
using LogSink = std::function<void(const std::string& line)>;
LogSink setLogSink(LogSink sink);

}   // namespace engine
