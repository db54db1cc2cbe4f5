#include "tests/broken/Engine.h"

#include <google/protobuf/stubs/logging.h>

engine::Runner& theEngine() {
    google::protobuf::SetLogHandler(nullptr);   // it has words for every broken text
    static const TempFolder assets;
    static engine::Runner runner({.graphics = false, .assets = assets.path()});
    return runner;
}

const TempFolder& fastFolder() {
    static const TempFolder folder(std::filesystem::exists("/dev/shm") ? "/dev/shm"
                                                                       : std::filesystem::temp_directory_path());
    return folder;
}
