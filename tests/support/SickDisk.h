#pragma once

#include <sys/resource.h>

// While it lives no file can be opened, as when the disk doesn't answer.
class SickDisk {
public:
    SickDisk() {
        getrlimit(RLIMIT_NOFILE, &_usual);
        const rlimit none{0, _usual.rlim_max};
        setrlimit(RLIMIT_NOFILE, &none);
    }
    ~SickDisk() { setrlimit(RLIMIT_NOFILE, &_usual); }
    SickDisk(const SickDisk&) = delete;
    SickDisk& operator=(const SickDisk&) = delete;

private:
    rlimit _usual{};
};
