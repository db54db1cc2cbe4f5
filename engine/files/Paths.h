#pragma once

#include <string>
#include <string_view>

// The parts of a path or address, as texts: no file is looked at. A dot in a folder's name starts no ending.
namespace engine::paths {

std::string folderOf(std::string_view path);        // "ui/" of "ui/shop.png", "" without a folder
std::string fileOf(std::string_view path);          // "shop.png"
std::string withoutEnding(std::string_view path);   // "ui/shop"
// "ui/shop.plist" for "ui/shop.png", and for "ui/shop.pvr.gz".
std::string sheetOfPicture(std::string_view path);

bool haveSameFile(std::string_view a, std::string_view b);   // in whatever folders

}   // namespace engine::paths
