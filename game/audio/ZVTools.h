#pragma once

#include <string>
#include <vector>

namespace zv {

// Paths and the lines of name tables.
struct ZVTools {
    static std::string removeExtension(const std::string& path);
    static std::string removeLastPathComponent(const std::string& path);
    static std::string getLastPathComponent(const std::string& path);

    // Cuts `text` itself at its first carriage return, then adds what lies between the separators and isn't empty.
    static void splitString(std::string& text, char separator, std::vector<std::string>& out);
};

}   // namespace zv
