/*
 * Wraps the POSIX file calls: loops carry on after interrupted and partial reads and writes, and
 * OpenFile closes its descriptor on every way out. Failures leave their reason in errno, which
 * later calls can overwrite, so the order of logging and cleaning up matters. Only `replace` keeps
 * shared state, its lock.
 */
#include "engine/files/Disk.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <mutex>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace engine::disk {

namespace {

class OpenFile {
public:
    OpenFile(const std::string& path, int flags) : _file(::open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~OpenFile() { close(); }
    explicit operator bool() const { return _file >= 0; }
    int number() const { return _file; }
    // The number is given up before the call, so the destructor can't close it again after a
    // failed close, when it may already belong to another file.
    bool close() { return _file < 0 || ::close(std::exchange(_file, -1)) == 0; }

private:
    int _file;
};

bool writeAll(int file, ByteSpan bytes) {
    while (!bytes.empty()) {
        const ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes = bytes.subspan(size_t(written));
    }
    return true;
}

bool hasKind(const std::string& path, mode_t kind) {
    struct stat info {};
    return ::stat(path.c_str(), &info) == 0 && (info.st_mode & S_IFMT) == kind;
}

}   // namespace

bool isFile(const std::string& path) {
    return hasKind(path, S_IFREG);
}

bool isFolder(const std::string& path) {
    return hasKind(path, S_IFDIR);
}

Reading read(const std::string& path, Bytes& out, int64_t offset, int64_t length) {
    out.clear();
    const OpenFile file(path, O_RDONLY);
    if (!file) return errno == ENOENT || errno == ENOTDIR ? Reading::missing : Reading::failed;
    struct stat info {};
    // Asked of the open file, not of the path, so the size belongs to the file being read even if
    // the path is replaced meanwhile.
    if (::fstat(file.number(), &info) != 0) return Reading::failed;
    if (!S_ISREG(info.st_mode) || offset < 0 || offset > info.st_size) return errno = EINVAL, Reading::failed;
    const int64_t rest = info.st_size - offset;
    // A length beyond the end is cut: 20 bytes from offset 4 of a 10-byte file become 6.
    out.resize(size_t(length < 0 ? rest : std::min(length, rest)));
    size_t have = 0;
    while (have < out.size()) {
        const ssize_t got = ::pread(file.number(), out.data() + have, out.size() - have, offset + int64_t(have));
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) return out.clear(), Reading::failed;
        if (got == 0) break;   // the file has become shorter meanwhile
        have += size_t(got);
    }
    out.resize(have);
    return Reading::done;
}

bool append(int file, ByteSpan bytes) {
    const off_t end = ::lseek(file, 0, SEEK_END);
    if (end < 0) return false;
    if (writeAll(file, bytes)) return true;
    // Kept because taking the bytes back and logging can change errno, and the caller should see
    // why the write failed.
    const int reason = errno;
    if (::ftruncate(file, end) != 0) log("files: a half-written end can't be taken back: %s", std::strerror(errno));
    errno = reason;
    return false;
}

bool sync(const std::string& path) {
    const OpenFile file(path, O_RDONLY);
    if (file && (::fsync(file.number()) == 0 || errno == EINVAL)) return true;   // EINVAL: it keeps nothing back
    log("files: %s may not outlast a power cut: %s", path.c_str(), std::strerror(errno));
    return false;
}

bool replace(const std::string& path, ByteSpan bytes) {
    static std::mutex saving;   // two threads that save the same file would share its temporary one
    const std::lock_guard lock(saving);
    const std::string temporary = path + ".new";
    const auto fail = [&](const char* step) {
        log("files: %s isn't saved: %s: %s", path.c_str(), step, std::strerror(errno));
        return false;
    };
    OpenFile file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
    if (!file) return fail("open");
    // Each step runs only if the one before it worked. The flush comes before the rename, or a
    // power cut could leave the final name on incomplete contents. So does the close, since it can
    // still report a failed write.
    const char* step = nullptr;
    if (!writeAll(file.number(), bytes)) {
        step = "write";
    } else if (::fsync(file.number()) != 0) {
        step = "flush";
    } else if (!file.close()) {
        step = "close";
    } else if (std::rename(temporary.c_str(), path.c_str()) != 0) {
        step = "rename";
    }
    if (!step) return true;
    // Logged before the unlink, which could change errno.
    fail(step);
    ::unlink(temporary.c_str());
    return false;
}

}   // namespace engine::disk
