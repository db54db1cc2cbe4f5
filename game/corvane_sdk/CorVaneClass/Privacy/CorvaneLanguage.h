#pragma once

#include "engine/base/Single.h"

#include <string>

// The texts of a privacy prompt in the player's language, else in English. This game has no screen that shows them.
class CorvaneLanguage : public engine::Singleton<CorvaneLanguage> {
public:
    enum class Text { privacyTitle, privacyQuestion, agree, readMore };
    std::string get(Text text) const;
};
