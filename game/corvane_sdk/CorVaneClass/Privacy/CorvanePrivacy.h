#pragma once

#include "engine/base/Single.h"

#include <string>

// Where the game's privacy policy stands, for whoever has a button that opens it.
extern std::string androidPrivacyUrl;

// Notes whether the player has yet to meet the privacy policy, which the welcome page shows him. It opens no screen.
class CorvanePrivacy : public engine::Singleton<CorvanePrivacy> {
public:
    // That is so in the first run, in which no banner shows before a full-screen ad has.
    void init(const std::string& address);
};
