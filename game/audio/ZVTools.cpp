#include "game/audio/ZVTools.h"

#include <sstream>

namespace zv {

std::string ZVTools::removeExtension(const std::string& path) {
    return path.substr(0, path.rfind('.'));
}

std::string ZVTools::removeLastPathComponent(const std::string& path) {
    return path.substr(0, path.rfind('/'));
}

std::string ZVTools::getLastPathComponent(const std::string& path) {
    return path.substr(path.rfind('/') + 1);
}

void ZVTools::splitString(std::string& text, char separator, std::vector<std::string>& out) {
    text.resize(std::min(text.size(), text.find('\r')));
    std::istringstream pieces(text);
    for (std::string piece; std::getline(pieces, piece, separator);)
        if (!piece.empty()) out.push_back(piece);
}

}   // namespace zv
