#pragma once

#include <string>

// Where the game's privacy policy stands, for whoever has a button that opens it.
extern std::string androidPrivacyUrl;

// Asks the player at the first launch whether the privacy policy is fine.
class CorvanePrivacy {
public:
    static CorvanePrivacy* getInstance();

    // The prompt is due in the first run, and no banner shows as long as it is.
    void init(const std::string& address);
};
