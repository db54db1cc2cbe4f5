#pragma once

#include <string>

// The player's goods, as the games ask for them. There is one kind: stars.
namespace playerprops {

int count(const std::string& name);   // 0 for what nobody has
void change(const std::string& name, int delta);
void changeStars(int delta);   // and the map's counter with them

int maxLevel();
void setMaxLevel(int level);

}   // namespace playerprops
