#pragma once

#include "engine/base/Single.h"

#include <string>

// The statistics' form of texts on their way.
class GameToolNet : public engine::Singleton<GameToolNet> {
public:
    std::string encrypt(const std::string& text);
};
