#pragma once

#include <string>

// The statistics' form of texts on their way.
class GameToolNet {
public:
    static GameToolNet* getInstance();
    std::string encrypt(const std::string& text);
};
