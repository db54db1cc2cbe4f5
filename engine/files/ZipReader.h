#pragma once

#include "engine/base/Bytes.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Reads archives; any thread, one archive at a time in each.
class ZipReader {
public:
    struct Entry {
        std::string name;
        int64_t size = 0;   // unpacked
        bool isFolder = false;
    };

    explicit ZipReader(const std::string& path, std::string password = "");   // a full path
    explicit ZipReader(Bytes archive, std::string password = "");
    ~ZipReader();

    bool isOpen() const;
    const std::vector<Entry>& entries() const;

    // False on a wrong password, a bad checksum, or more than `limit` bytes.
    bool read(size_t index, Bytes& out, int64_t limit = int64_t(1) << 30) const;
    // `take` answers whether to go on.
    bool read(size_t index, const std::function<bool(ByteSpan chunk)>& take) const;
    int find(std::string_view name) const;   // -1 when absent

    // Whether an entry of this name stays in the folder that it is unpacked into. Every unpacker asks.
    static bool safeName(std::string_view name);

private:
    struct State;
    std::unique_ptr<State> _state;
};

}   // namespace engine
