#pragma once

#include <functional>
#include <vector>

namespace samples {

// Does all jobs, on as many threads as there are cores. When some throw, the first of them in the list is
// thrown again, so that the same mistake is told in every build.
void doAll(const std::vector<std::function<void()>>& jobs);

}   // namespace samples
