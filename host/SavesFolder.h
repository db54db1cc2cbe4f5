#pragma once

#include <string>

namespace host {

// Where progress is kept, for one game at a time: two would write over what the other's player has earned. A game that
// was killed leaves it free.
class SavesFolder {
public:
    explicit SavesFolder(const std::string& path);   // makes it if need be
    ~SavesFolder();
    SavesFolder(const SavesFolder&) = delete;
    SavesFolder& operator=(const SavesFolder&) = delete;

    // Why no game can be played there, "" when one can. No save has been touched yet.
    const std::string& problem() const { return _problem; }

private:
    std::string _problem;
    int _lock = -1;
};

}   // namespace host
