#pragma once

#include "engine/base/Bytes.h"

#include <string>

// What files, settings and downloads share of the real file system. Real paths only; any thread.
namespace engine::disk {

bool isFile(const std::string& path);
bool isFolder(const std::string& path);

// What can't be read may be whole all the same, and readable tomorrow: nobody may take it for empty and write over it.
enum class Reading { done, missing, failed };

// Unless it's done, `out` is empty and errno tells the reason. A negative length reads to the end.
Reading read(const std::string& path, Bytes& out, int64_t offset = 0, int64_t length = -1);

// All of it or nothing: false leaves `file` with as many bytes as before.
bool append(int file, ByteSpan bytes);

// What the file holds outlasts a power cut from now on; of a folder, which files it has and under which names. Nothing
// for a frame: the disk may take that long. False, after a log line, when it isn't sure.
bool sync(const std::string& path);

// The old file stays whole until the new one is on the disk. A power cut may bring it back until its folder is synced.
// False, after a log line: nothing has changed.
bool replace(const std::string& path, ByteSpan bytes);

}   // namespace engine::disk
