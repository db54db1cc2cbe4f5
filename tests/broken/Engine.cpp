/*
 * Makes the engine and the scratch folder at first use and hands out the same ones afterwards.
 */
#include "tests/broken/Engine.h"

#include <google/protobuf/stubs/logging.h>
#include <unistd.h>

engine::Runner& theEngine() {
    google::protobuf::SetLogHandler(nullptr);   // it has words for every broken text
    // Made before the runner, so destroyed after it, as statics go in reverse order.
    static const TempFolder assets;
    static engine::Runner runner({.graphics = false, .assets = assets.path()});
    return runner;
}

const TempFolder& fastFolder() {
    constexpr char kMemory[] = "/dev/shm";
    static const TempFolder folder(access(kMemory, W_OK) == 0 ? kMemory : std::filesystem::temp_directory_path());
    return folder;
}
