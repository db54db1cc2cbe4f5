/*
 * Serves tree files to the kit out of memory: FileOpen() loads all bytes at once, and Read() hands
 * them out piece by piece.
 */
#include "game/zyream/script/BehaviacFileManager.h"

#include "engine/files/Files.h"

#include <algorithm>

using namespace engine;

namespace behaviac {

uint32_t CCBehaviacFile::Read(void* buffer, uint32_t count) {
    if (!buffer || _bytes.empty()) return 0;
    // With 10 bytes of which 8 are read, a request for 5 copies the last 2.
    const size_t size = std::min<size_t>(count, _bytes.size() - _position);
    std::copy_n(_bytes.begin() + std::ptrdiff_t(_position), size, static_cast<uint8_t*>(buffer));
    _position += size;
    return 1;
}

IFile* BehaviacFileManager::FileOpen(const char* name, int) {
    if (!name || !*name) return nullptr;
    // Skips the leading "/", so "/a/b" under "Vorbel_BT/" becomes "Vorbel_BT/a/b".
    Bytes bytes = files().bytes(files().fullPath(_rootPath + (name + 1)));
    return bytes.empty() ? nullptr : new CCBehaviacFile(std::move(bytes));
}

bool BehaviacFileManager::FileExists(const char* name) {
    return files().exists(name);
}

uint32_t BehaviacFileManager::FileGetSize(const char* name) {
    return uint32_t(files().size(files().fullPath(name)));
}

}   // namespace behaviac
