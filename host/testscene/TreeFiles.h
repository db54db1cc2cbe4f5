#pragma once

#include "kits/behaviac/Files.h"

namespace testscene {

// Lets behaviour trees find their files among the game's.
class TreeFiles : public behaviac::CFileManager {
public:
    behaviac::IFile* FileOpen(const char* name, int mode) override;
    void FileClose(behaviac::IFile* file) override;
    bool FileExists(const char* name) override;
    uint32_t FileGetSize(const char* name) override;
};

}   // namespace testscene
