#pragma once

#include "tests/support/TempFolder.h"

#include <map>
#include <string>
#include <zip.h>

// The bytes of a zip archive with these files, by their paths in it. Needs PkgConfig::NET.
inline std::string archiveOf(const std::map<std::string, std::string>& files, const std::string& password) {
    const TempFolder folder;
    zip_t* zip = zip_open((folder / "a.zip").c_str(), ZIP_CREATE, nullptr);
    for (const auto& [name, bytes] : files) {
        const auto index = zip_file_add(zip, name.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), 0);
        if (!password.empty()) zip_file_set_encryption(zip, zip_uint64_t(index), ZIP_EM_TRAD_PKWARE, password.c_str());
    }
    zip_close(zip);
    return folder.read("a.zip");
}
