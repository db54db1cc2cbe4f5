#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Files;
class Settings;

// The player's save files below the writable folder, and one promise about them: all that a frame changes in them and
// in `settings()` is saved together or not at all. So a star and what it paid for never part in a kill, and nobody
// thinks about the order of saves. Engine thread only.
//
// A save that can't be read is never taken for an empty one. The run plays on without it, and keeps nothing of all this
// from then on: when the disk answers again, the next start has everything.
//
// New contents first go into the settings' log, in one piece with the frame's settings, and only then into their files.
// A start that finds them in the log finishes the job. What couldn't be written is tried again. The log keeps them
// until the files are sure to outlast a power cut, which the disk isn't asked for while somebody plays.
class Saves {
public:
    Saves(Files& files, Settings& settings);
    ~Saves();   // writes what is open, and settles

    // The newest contents, whether they have reached their file or not. Nothing when there is no such file, or none
    // that can be read.
    std::optional<std::string> read(const std::string& name) const;
    void put(const std::string& name, std::string contents);
    // At once and by itself, for a file that has no part in the player's progress. False, with a log line, when it
    // isn't saved. Not for a file that `put` writes, too: a start after a kill may bring back what that wrote before.
    bool replace(const std::string& name, std::string_view contents);

    // For owners that change often: `handOver` runs once before the next write, and calls `put`.
    void beforeNextWrite(const void* owner, std::function<void()> handOver);
    void forget(const void* owner);

    // The Runner calls it at the end of each frame and on the way into the background.
    void write();
    // When no frame waits: empties the log of what has reached its file.
    void settle();

private:
    void moveIntoFiles();

    struct Owner {
        const void* address;
        std::function<void()> handOver;
    };

    Files& _files;
    Settings& _settings;
    std::vector<Owner> _changed;
    bool _hasNews = false;            // since the files were last tried
    std::set<std::string> _inFiles;   // of the log's contents, by their keys
};

Saves& saves();

}   // namespace engine
