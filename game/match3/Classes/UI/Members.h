#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <functional>
#include <string>

// What match-3's screens do with the members of their files. A member that is missing costs a log line, nothing more.
namespace m3::member {

void showNumber(const zyrutils::TarnixLayer& screen, const std::string& label, int number);
void setVisible(const zyrutils::TarnixLayer& screen, const std::string& node, bool visible);
void play(const zyrutils::TarnixLayer& screen, const std::string& layer, const std::string& timeline);

// The button is deaf after a click, unless it is one that `repeats`.
enum class Clicks { once, repeat };
void onClick(const zyrutils::TarnixLayer& screen, const std::string& button, std::function<void()> f,
             Clicks clicks = Clicks::once);

// The node; where the file has none, a plain one that is made there and then.
engine::Node* findOrAdd(zyrutils::TarnixLayer& screen, const std::string& node);

}   // namespace m3::member
