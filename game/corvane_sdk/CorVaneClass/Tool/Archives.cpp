// CorvaneTool's archives: of area pictures that were downloaded, and of packaged house ads.

#include "engine/base/Log.h"
#include "engine/files/Disk.h"
#include "engine/files/Files.h"
#include "engine/files/ZipReader.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>
#include <cstdio>
#include <fstream>

using engine::files;
using engine::ZipReader;

namespace {

// More than any archive of the game's holds; one from elsewhere shall not fill the disk.
constexpr int64_t kLargestArchive = int64_t(2) << 30;

// Looks at all entries before the first is written, so one bad name or too large a sum refuses the
// archive while the disk is still untouched.
bool isHarmless(const ZipReader& zip) {
    int64_t size = 0;
    for (const ZipReader::Entry& entry : zip.entries()) {
        if (!ZipReader::safeName(entry.name)) {
            CorvaneTool::AdLog("can not open destination file %s", entry.name.c_str());
            return false;
        }
        // Compares with the room that is left instead of adding first, so the sum can't overflow.
        // With 1.5 GiB taken, an entry of 0.6 GiB is more than the 0.5 GiB left and is refused.
        if (entry.size > kLargestArchive - size) return false;
        size += entry.size;
    }
    return true;
}

// The file appears when it is whole on the disk: a torn one would hide the packaged one of its name.
bool unpackFile(const ZipReader& zip, size_t index, const std::string& path) {
    const std::string name = zip.entries()[index].name, unfinished = path + ".part";
    std::ofstream file(unfinished, std::ios::binary);
    if (!file) {
        CorvaneTool::AdLog("can not open destination file %s", path.c_str());
        return false;
    }
    // The check of the sizes went by what the archive declares. Here the real bytes are counted
    // down, and a chunk beyond the declared size is not written.
    int64_t room = zip.entries()[index].size;
    const bool isRead = zip.read(index, [&](engine::ByteSpan chunk) {
        room -= int64_t(chunk.size());
        return room >= 0 && file.write(reinterpret_cast<const char*>(chunk.data()), std::streamsize(chunk.size()));
    });
    // Closing writes out what is still buffered, and a failure of that shows in file only
    // afterwards.
    file.close();
    // The order matters: the bytes must be on the disk before the rename gives them their final
    // name.
    if (isRead && file && engine::disk::sync(unfinished) && std::rename(unfinished.c_str(), path.c_str()) == 0) {
        return true;
    }
    CorvaneTool::AdLog("can not read zip file %s, error code is %d", name.c_str(), -1);
    std::remove(unfinished.c_str());
    return false;
}

}   // namespace

// Unpacks an archive in the writable folder. If none lies there, the one found under the name is
// copied there first, since unCompress() deletes what it has unpacked.
bool CorvaneTool::loadZIP(const std::string& zipName, const std::string& password) {
    const std::string folder = files().getWritablePath();
    if (folder.empty()) return false;   // the packaged archive itself would be unpacked and deleted
    const std::string target = folder + zipName;
    if (!files().exists(target)) {
        const std::string source = files().fullPath(zipName);
        AdLog("strPath:%s", source.c_str());
        const engine::Bytes bytes = files().bytes(source);
        AdLog("file:%s, len:%zd", target.c_str(), ssize_t(bytes.size()));
        // An empty target would stand in the way of every later try.
        if (bytes.empty() || !files().replaceFile(target, bytes)) {
            AdLog("file not found!");
            return false;
        }
    }
    return unCompress(target.c_str(), password);
}

bool CorvaneTool::unCompress(const char* zipPath, const std::string& password) {
    if (!zipPath) {
        AdLog("unCompress() - invalid arguments");
        return false;
    }
    const std::string full = files().diskPath(files().fullPath(zipPath));
    // The entries land beside the archive: /a/b/ads.zip unpacks into /a/b.
    const std::string folder = full.substr(0, full.rfind('/'));
    {
        // The reader lives only in this block, so it is gone before the archive is deleted.
        const ZipReader zip(full, password);
        if (!zip.isOpen()) {
            AdLog("can not open downloaded zip file %s", full.c_str());
            return false;
        }
        if (!isHarmless(zip)) {
            engine::log("%s holds what it shouldn't and is not unpacked", full.c_str());
            return false;
        }
        AdLog("start uncompressing");
        // Goes in the archive's order. unpackFile() creates no folders, so a file's folder must
        // exist already or come earlier.
        for (size_t i = 0; i < zip.entries().size(); ++i) {
            const ZipReader::Entry& entry = zip.entries()[i];
            const std::string path = folder + '/' + entry.name;
            if (!entry.isFolder) {
                // What was unpacked before a failure stays, and so does the archive, so a later
                // call can start over.
                if (!unpackFile(zip, i, path)) return false;
            } else if (!files().createFolder(path)) {
                AdLog("can not create directory %s", path.c_str());
                return false;
            }
        }
        AdLog("end uncompressing");
    }
    // A failed deletion is only logged; the files are there, so the result is still true.
    if (std::remove(full.c_str()) != 0) AdLog("can not remove downloaded zip file %s", full.c_str());
    return true;
}
