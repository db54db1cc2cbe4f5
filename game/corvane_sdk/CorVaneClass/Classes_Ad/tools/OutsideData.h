#pragma once

#include "engine/base/Json.h"

#include <functional>
#include <map>
#include <string>

// The door through which files and servers' replies reach the ads.
namespace ad {

// Dollars for a thousand shows, by ad key.
using Prices = std::map<std::string, float>;

// One line in the game's log, whatever the log mode; the same complaint is made once in a run.
void complain(const std::string& source, const std::string& reason);

// Null for a file that is missing, and after a complaint for one that is huge or holds no object.
engine::Json readJsonFile(const std::string& name);

// `take` gets the body in a later frame, if the server says 200 and keeps it short; else `failed` runs.
void fetch(const std::string& address, std::function<void(const std::string& body)> take,
           std::function<void()> failed = {});

// Whether anybody might pay that for a thousand shows; below 0 means "not for sale".
bool isPrice(double value);

// What is no price reads 0.
Prices toPrices(const engine::Json& object);
std::string writePrices(const Prices& prices);

}   // namespace ad
