#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"

#include <string_view>

unsigned char ToHex(unsigned char digit) {
    return (unsigned char)(digit < 10 ? digit + '0' : digit - 10 + 'A');
}

unsigned char FromHex(unsigned char letter) {
    if (letter >= 'A' && letter <= 'Z') return (unsigned char)(letter - 'A' + 10);
    if (letter >= 'a' && letter <= 'z') return (unsigned char)(letter - 'a' + 10);
    return (unsigned char)(letter - '0');
}

std::string UrlEncodeHelper::url_encode(const std::string& text) {
    static constexpr std::string_view kFree = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string encoded;
    for (const char letter : text) {
        const auto byte = (unsigned char)letter;
        if (kFree.find(letter) != kFree.npos) {
            encoded += letter;
        } else if (letter == ' ') {
            encoded += '+';
        } else {
            encoded += '%';
            encoded += char(ToHex(byte >> 4));
            encoded += char(ToHex(byte & 15));
        }
    }
    return encoded;
}

std::string UrlEncodeHelper::url_decode(const std::string& text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size()) {
            decoded += char(FromHex((unsigned char)text[i + 1]) * 16 + FromHex((unsigned char)text[i + 2]));
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}
