/*
 * Answers the file requests of the behaviour kit from the engine's files, after taking the leading
 * slash off each name. An opened file is read whole into memory.
 */
#include "host/testscene/TreeFiles.h"

#include "engine/files/Files.h"

#include <cstring>

namespace testscene {
namespace {

class TreeFile : public behaviac::IFile {
public:
    explicit TreeFile(engine::Bytes bytes) : _bytes(std::move(bytes)) {}

    // No position is kept, so each read starts at the first byte. The answer is 1 for success and
    // not a number of bytes: of 100 bytes, a read of 100 gives 1, and one of 101 gives 0 and
    // leaves the buffer as it was.
    uint32_t Read(void* buffer, uint32_t count) override {
        if (count > _bytes.size()) return 0;
        std::memcpy(buffer, _bytes.data(), count);
        return 1;
    }
    uint32_t Write(const void*, uint32_t) override { return 0; }
    uint32_t Seek(int32_t, int) override { return 0; }
    uint32_t GetSize() override { return uint32_t(_bytes.size()); }

private:
    engine::Bytes _bytes;
};

// The kit's names count from its own root, and begin with a slash.
const char* bare(const char* name) {
    return *name == '/' ? name + 1 : name;
}

}   // namespace

// The caller gets a new object and hands it back to FileClose, which deletes it.
behaviac::IFile* TreeFiles::FileOpen(const char* name, int) {
    return FileExists(name) ? new TreeFile(engine::files().bytes(bare(name))) : nullptr;
}

void TreeFiles::FileClose(behaviac::IFile* file) {
    delete file;
}

bool TreeFiles::FileExists(const char* name) {
    return engine::files().exists(bare(name));
}

uint32_t TreeFiles::FileGetSize(const char* name) {
    return uint32_t(engine::files().size(bare(name)));
}

}   // namespace testscene
