#pragma once

namespace zv {

// Timelines and scripts of scene files sound through `ZyrWise` from here on. It calls this itself when it starts.
void connectScenePorts();

}   // namespace zv
