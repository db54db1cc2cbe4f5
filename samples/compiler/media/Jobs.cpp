#include "samples/compiler/media/Jobs.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <thread>

namespace samples {

void doAll(const std::vector<std::function<void()>>& jobs) {
    std::atomic<size_t> next = 0;
    std::vector<std::exception_ptr> errors(jobs.size());
    auto work = [&] {
        for (size_t i = next++; i < jobs.size(); i = next++) {
            try {
                jobs[i]();
            } catch (...) {
                errors[i] = std::current_exception();
            }
        }
    };
    {
        std::vector<std::jthread> threads;
        size_t count = std::min<size_t>(std::max(1u, std::thread::hardware_concurrency()), jobs.size());
        for (size_t i = 1; i < count; ++i) threads.emplace_back(work);
        work();
    }
    for (const auto& error : errors)
        if (error) std::rethrow_exception(error);
}

}   // namespace samples
