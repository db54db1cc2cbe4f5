#pragma once

#include <string>

// Texts as parts of an address: letters, digits and "-._~" stay, a blank becomes "+", any other byte "%XX".
class UrlEncodeHelper {
public:
    static std::string url_encode(const std::string& text);
    static std::string url_decode(const std::string& text);
};

unsigned char ToHex(unsigned char digit);   // 0 to 15
unsigned char FromHex(unsigned char letter);
