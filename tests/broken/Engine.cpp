#include "tests/broken/Engine.h"

#include "tests/support/TempFolder.h"

engine::Runner& theEngine() {
    static const TempFolder assets;
    static engine::Runner runner({.graphics = false, .assets = assets.path()});
    return runner;
}
