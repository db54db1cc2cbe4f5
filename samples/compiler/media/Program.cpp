#include "samples/compiler/media/Program.h"

#include <cerrno>
#include <cstring>
#include <spawn.h>
#include <stdexcept>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace samples {

namespace {

// A file in memory. Other than through pipes, a program can't be blocked by us, nor we by it.
class MemoryFile {
public:
    MemoryFile() : _handle(memfd_create("program", MFD_CLOEXEC)) {
        if (_handle < 0) throw std::runtime_error("no memory for a program's output");
    }
    ~MemoryFile() { close(_handle); }
    MemoryFile(const MemoryFile&) = delete;
    MemoryFile& operator=(const MemoryFile&) = delete;

    int handle() const { return _handle; }

    void fill(std::string_view bytes) {
        while (!bytes.empty()) {
            ssize_t count = write(_handle, bytes.data(), bytes.size());
            if (count < 0) throw std::runtime_error("no memory for a program's input");
            bytes.remove_prefix(size_t(count));
        }
        lseek(_handle, 0, SEEK_SET);
    }

    std::string text() const {
        std::string bytes(size_t(lseek(_handle, 0, SEEK_END)), '\0');
        if (pread(_handle, bytes.data(), bytes.size(), 0) != ssize_t(bytes.size()))
            throw std::runtime_error("a program's output can't be read");
        return bytes;
    }

private:
    int _handle;
};

}   // namespace

std::string runProgram(const std::vector<std::string>& command, std::string_view input) {
    MemoryFile in, out, complaints;
    in.fill(input);
    std::vector<char*> arguments;
    for (const auto& word : command) arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, in.handle(), STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, out.handle(), STDOUT_FILENO);
    posix_spawn_file_actions_adddup2(&files, complaints.handle(), STDERR_FILENO);
    pid_t child = 0;
    int error = posix_spawnp(&child, arguments[0], &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    if (error) throw std::runtime_error(command[0] + " can't be started: " + std::strerror(error));

    int status = 0;
    while (waitpid(child, &status, 0) < 0 && errno == EINTR) {
    }
    if (!WIFEXITED(status) || WEXITSTATUS(status) != 0)
        throw std::runtime_error(command[0] + " failed: " + complaints.text());
    return out.text();
}

}   // namespace samples
