#pragma once

#include "kits/sound/Types.h"

#include <mutex>
#include <string>
#include <vector>

// The folders with sound banks. Relative ones lie among the packaged files, without "assets/" in front.
class CAkFileHelpers {
public:
    void InitAndroidIO(void* javaMachine, void* activity) {}   // packaged files need no more here
    void SetBasePath(const std::string& folder);               // instead of all others
    void AddBasePath(const std::string& folder);

    // The full path in the first folder that has the file; "" when none has. Any thread.
    std::string find(const std::string& file) const;

private:
    mutable std::mutex _mutex;
    std::vector<std::string> _folders;
};

// Reads sounds for the sound engine between Init and Term; one at a time.
class CAkDefaultIOHookBlocking : public CAkFileHelpers {
public:
    CAkDefaultIOHookBlocking() = default;
    CAkDefaultIOHookBlocking(const CAkDefaultIOHookBlocking&) = delete;
    ~CAkDefaultIOHookBlocking() { Term(); }

    AKRESULT Init(const AkDeviceSettings& settings, bool openLater);
    void Term();

    static const CAkFileHelpers* current();   // null when there is none
};

class CAkFilePackageLowLevelIOBlocking : public CAkDefaultIOHookBlocking {};
