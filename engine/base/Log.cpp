/*
 * Formats printf-style messages and passes each as one line to a replaceable sink, or to standard
 * error when none is set. The public functions share one formatter and one writer. A mutex guards
 * the sink pointer but isn't held while the sink runs.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <mutex>

namespace engine {

namespace {

struct Output {
    std::mutex mutex;
    std::shared_ptr<const LogSink> sink;
};
Output& output() {
    static auto* all = new Output;   // the last lines come from static destructors
    return *all;
}

void write(const std::string& line) {
    std::shared_ptr<const LogSink> sink;
    {
        const std::lock_guard lock(output().mutex);
        // The copy keeps the sink alive even if another thread replaces it now. Called outside the
        // lock, a sink may log itself, and several threads may be in it at once.
        sink = output().sink;
    }
    if (sink) {
        (*sink)(line);
    } else {
        std::fprintf(stderr, "%s\n", line.c_str());
    }
}

std::string formatted(const char* format, va_list arguments) {
    va_list again;
    // The first pass, which only measures, uses up its argument list, so the second needs the
    // original.
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, again);
    va_end(again);
    if (length <= 0) return "";
    std::string text(size_t(length), '\0');
    // The extra byte is the closing zero, which falls on the string's own terminator.
    std::vsnprintf(text.data(), text.size() + 1, format, arguments);
    return text;
}

}   // namespace

void log(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    write(formatted(format, arguments));
    va_end(arguments);
}

void logTagged(const char* tag, const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    logArguments(tag, format, arguments);
    va_end(arguments);
}

void logArguments(const char* tag, const char* format, va_list arguments) {
    const std::string text = formatted(format, arguments);
    write(tag && *tag ? std::string(tag) + ": " + text : text);
}

void logDebug(const char* format, ...) {
    // Read once, at the first call. Being set is enough, even to an empty text.
    static const bool isWanted = std::getenv("PLUMVALE_DEBUG_LOG");
    if (!isWanted) return;
    va_list arguments;
    va_start(arguments, format);
    write(formatted(format, arguments));
    va_end(arguments);
}

void logMember(const char* file, const char* function, int line, const char* name) {
    log("%s:%d: %s: the scene has no fitting member \"%s\"", file, line, function, name);
}

LogSink setLogSink(LogSink sink) {
    auto next = sink ? std::make_shared<const LogSink>(std::move(sink)) : nullptr;
    const std::lock_guard lock(output().mutex);
    // `next` now holds the old sink. Declared before the lock, it is let go after the unlock.
    std::swap(next, output().sink);
    return next ? *next : LogSink();
}

}   // namespace engine
