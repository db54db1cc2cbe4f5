/*
 * Cuts texts at the place behind their last slash, which one helper finds for all the functions
 * here.
 */
#include "engine/files/Paths.h"

namespace engine::paths {

namespace {

size_t startOfFile(std::string_view path) {
    return path.rfind('/') + 1;   // 0 without a folder
}

}   // namespace

std::string folderOf(std::string_view path) {
    return std::string(path.substr(0, startOfFile(path)));
}

std::string fileOf(std::string_view path) {
    return std::string(path.substr(startOfFile(path)));
}

std::string withoutEnding(std::string_view path) {
    const size_t dot = path.rfind('.');
    // Without a dot, `dot` is npos, which is never below the start, and substr keeps everything.
    // In "v1.2/shop" the dot at 2 lies before the file's start at 5, so it is no ending.
    return std::string(dot < startOfFile(path) ? path : path.substr(0, dot));
}

std::string sheetOfPicture(std::string_view path) {
    // Looks for the file's first dot, unlike withoutEnding, since a picture may have two endings.
    return std::string(path.substr(0, path.find('.', startOfFile(path)))) + ".plist";
}

bool haveSameFile(std::string_view a, std::string_view b) {
    return a.substr(startOfFile(a)) == b.substr(startOfFile(b));
}

}   // namespace engine::paths
