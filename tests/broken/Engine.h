#pragma once

#include "engine/app/Runner.h"

// The one engine of this program, for readers that need its services. Its folder of packaged files is empty.
engine::Runner& theEngine();
