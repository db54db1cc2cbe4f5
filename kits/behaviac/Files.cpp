/*
 * Hands out the file manager constructed last, or null once that one is destroyed.
 */
#include "kits/behaviac/Files.h"

namespace behaviac {

namespace {
CFileManager* newest = nullptr;
}

CFileManager::CFileManager() {
    newest = this;
}

CFileManager::~CFileManager() {
    if (newest == this) newest = nullptr;
}

CFileManager* CFileManager::current() {
    return newest;
}

}   // namespace behaviac
