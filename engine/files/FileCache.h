#pragma once

#include <atomic>

namespace engine {

// Rises whenever newer versions of files have been put in place while the game runs. Whoever does that raises it.
inline std::atomic<int> filesVersion = 0;

// Keeps what was read from files, a map for example, until newer versions have come: then it is empty again, and all is
// read anew when it is next looked for. Who goes on showing what was in it keeps that himself.
template <class Contents> class FileCache {
public:
    Contents& operator*() {
        if (const int now = filesVersion; _version != now) {
            _version = now;
            _contents = Contents();
        }
        return _contents;
    }
    Contents* operator->() { return &**this; }

private:
    int _version = filesVersion;
    Contents _contents;
};

}   // namespace engine
