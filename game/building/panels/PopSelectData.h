#pragma once

#include <string>
#include <vector>

namespace building {

struct PopSelectCellData {
    std::string state, name, icon, iconPlist;
};

// The looks of one thing, as its panel offers them.
struct PopSelectData {
    std::string objectName;
    std::string iconPlist;
    int currentIndex = 0;
    int savedIndex = -1;   // none has been chosen yet
    std::vector<PopSelectCellData> cellDatas;
};

}   // namespace building
