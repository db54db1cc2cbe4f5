#pragma once

#include <string>
#include <vector>

// Where the downloaded files of the map lie, and how they get there.
namespace bworld::areafiles {

std::string folder();          // the files of all areas, side by side
std::string archiveFolder();   // while areas are under way

// Unpacks the archive that came from `url` and moves its files into the map's folder, over older ones. Answers their
// names; none unless all of them are in place. Any thread.
std::vector<std::string> install(const std::string& url, const std::string& password);

// These have taken the place of older ones: what was read from those is read anew the next time.
void forgetOlder(const std::vector<std::string>& names);

}   // namespace bworld::areafiles
