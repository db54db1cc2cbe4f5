#pragma once

#include <functional>
#include <string>

namespace tp {

// Makes smaller copies of sprite sheets, on a thread of its own.
class TPUtils {
public:
    static TPUtils* getInstance();

    // `done` runs on the engine thread once both files lie in the folder, and never when that fails.
    void scalePlistAndWebpAsync(const std::string& texture, const std::string& plist, float scale,
                                const std::function<void()>& done, const std::string& targetFolder);
};

}   // namespace tp
