#pragma once

#include "engine/app/Runner.h"
#include "tests/support/TempFolder.h"

// The one engine of this program, for readers that need its services. Its folder of packaged files is empty.
engine::Runner& theEngine();

// For readers of files, which see thousands of them: in memory where there is such a place.
const TempFolder& fastFolder();
