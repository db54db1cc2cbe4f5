#pragma once

#include <string>

namespace engine {
class Node;
}
namespace zyrutils {
class BasePopup;
}

// What the player sees of an area that is still on its way: a badge over it on the map, and behind that a page with
// progress and speed. Only the areas that have a badge drawn have these screens; for others both are null.
class DownloadingUIController {
public:
    static engine::Node* getDownloadingTipsUI(const std::string& area);
    static zyrutils::BasePopup* getDownloadingPageUI(const std::string& area);

    static std::string speedText(double bytesPerSecond);   // such as "12 KBps"
};
