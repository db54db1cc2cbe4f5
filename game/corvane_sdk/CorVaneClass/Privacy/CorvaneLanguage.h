#pragma once

#include <string>

// The texts of the SDK's own prompts, in the player's language, else in English.
class CorvaneLanguage {
public:
    static CorvaneLanguage* getInstance();

    enum class Text { privacyTitle, privacyQuestion, agree, readMore };
    std::string get(Text text) const;
};
