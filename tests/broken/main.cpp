// Feeds broken files to everything that reads bytes from outside. Built with the sanitizers, it stops at the first
// fault and keeps the file that caused it. broken_ads is the same program with the readers of ads/.
//   broken_inputs                     a few seconds; FUZZ_SECONDS in the environment changes that
//   broken_inputs --minutes N         longer, with new chance in each run
//   broken_inputs --reader NAME       only this one
//   broken_inputs --reader NAME FILE  gives it this file, once
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "tests/broken/Damage.h"
#include "tests/broken/Readers.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <iterator>
#include <string>
#include <unistd.h>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/common_interface_defs.h>

// A number in a file must not decide how much memory is taken.
extern "C" const char* __asan_default_options() {
    return "max_allocation_size_mb=1024:hard_rss_limit_mb=3000:handle_abort=1";
}
#endif

namespace {

constexpr double kSeconds = 4;
constexpr unsigned kPatience = 20;   // seconds for one file

// What is being read, for the moment of a fault.
const char* readerName = nullptr;
engine::ByteSpan input;

void keepInput() {
    if (!readerName) return;   // leaks are found after the last file
    static char path[200];
    std::snprintf(path, sizeof path, "broken-%s-%d.bin", readerName, int(getpid()));
    const int file = open(path, O_WRONLY | O_CREAT | O_TRUNC, 0644);
    const bool kept = file >= 0 && write(file, input.data(), input.size()) == ssize_t(input.size());
    std::fprintf(stderr, "\nThe reader \"%s\" failed on %s.\n", readerName, kept ? path : "a file that can't be kept");
}

void read(const Reader& reader, engine::ByteSpan bytes) {
    readerName = reader.name;
    input = bytes;
    alarm(kPatience);
    reader.read(bytes);
    engine::releaseList::drain();
    alarm(0);
    readerName = nullptr;
}

}   // namespace

int main(int count, char** arguments) {
    double seconds = kSeconds;
    unsigned seed = 1;
    std::string only, file;
    if (const char* wanted = std::getenv("FUZZ_SECONDS")) seconds = std::atof(wanted), seed = unsigned(time(nullptr));
    for (int i = 1; i < count; ++i) {
        const std::string argument = arguments[i];
        if (argument == "--minutes" && i + 1 < count) {
            seconds = 60 * std::atof(arguments[++i]);
            seed = unsigned(time(nullptr));
        } else if (argument == "--reader" && i + 1 < count) {
            only = arguments[++i];
        } else if (!argument.starts_with("-") && !only.empty()) {
            file = argument;
        } else {
            std::fprintf(stderr, "usage: broken_inputs [--minutes N] [--reader NAME [FILE]]\n");
            return 2;
        }
    }

    engine::setLogSink([](const std::string&) {});
#ifdef __SANITIZE_ADDRESS__
    __sanitizer_set_death_callback(keepInput);
#endif
    std::signal(SIGALRM, [](int) {
        keepInput();
        std::fprintf(stderr, "It took more than %u seconds.\n", kPatience);
        _exit(1);
    });

    std::vector<const Reader*> readers;
    for (const Reader& reader : allReaders())
        if (only.empty() || only == reader.name) readers.push_back(&reader);
    if (readers.empty()) {
        std::fprintf(stderr, "There is no reader \"%s\".\n", only.c_str());
        return 2;
    }

    if (!file.empty()) {
        std::ifstream stream(file, std::ios::binary);
        const engine::Bytes bytes{std::istreambuf_iterator<char>(stream), {}};
        read(*readers[0], bytes);
        return 0;
    }

    using Clock = std::chrono::steady_clock;
    const std::chrono::duration<double> share(seconds / double(readers.size()));
    for (const Reader* reader : readers) {
        const std::vector<engine::Bytes> samples = reader->samples();
        std::mt19937 chance(seed);
        for (const engine::Bytes& sample : samples) read(*reader, sample);
        size_t files = 0;
        for (const auto start = Clock::now(); Clock::now() - start < share; ++files) {
            const engine::Bytes bytes = damaged(samples, chance);
            read(*reader, bytes);
        }
        std::printf("%-12s %8zu files\n", reader->name, files);
        std::fflush(stdout);
    }
    alarm(3 * kPatience);   // the end of the engine must come too
    return 0;
}
