#pragma once

#include <gtest/gtest.h>

#include <cstddef>
#include <utility>

// The address sanitizer tells of every block that it hands out. Without it there is nothing to count with.
extern "C" [[gnu::weak]] int __sanitizer_install_malloc_and_free_hooks(void (*given)(const volatile void*, size_t),
                                                                       void (*takenBack)(const volatile void*));

// How often this thread asks for memory during `work`.
template <class Work> int allocationsIn(Work work) {
    static thread_local int count = 0;
    static const bool isCounting = __sanitizer_install_malloc_and_free_hooks &&
                                   __sanitizer_install_malloc_and_free_hooks(
                                       [](const volatile void*, size_t) { ++count; }, [](const volatile void*) {});
    EXPECT_TRUE(isCounting) << "allocations are counted only with the sanitizers";
    const int before = count;
    work();
    return count - before;
}
