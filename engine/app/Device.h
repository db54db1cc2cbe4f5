#pragma once

#include <string>
#include <vector>

namespace engine {

enum class Language {
    english,
    chinese,
    french,
    italian,
    german,
    spanish,
    dutch,
    russian,
    korean,
    japanese,
    hungarian,
    portuguese,
    arabic,
    norwegian,
    polish,
    turkish,
    ukrainian,
    romanian,
    bulgarian,
    thai,
    hindi,
    malay,
    indonesian,
    vietnamese,
    filipino,
};

class Device {
public:
    int getDotsPerInch() const { return 160; }

    Language getLanguage() const;          // english when unknown
    std::string getLanguageCode() const;   // full, such as "pt-BR"
    void setLanguageCode(std::string code) { _languageCode = std::move(code); }

    // In the system's browser; without a window it is only written down.
    void openAddress(const std::string& address);
    const std::vector<std::string>& openedAddresses() const { return _opened; }

    // Off refuses further fingers; those that are down go on to their end.
    void setMultiTouch(bool on) { _multiTouch = on; }
    bool isMultiTouch() const { return _multiTouch; }

    // By the Java side.
    void setGyroScopeEnabled(bool enabled);
    void setGyroScopeInterval(float interval);

private:
    std::string _languageCode = "en-US";
    std::vector<std::string> _opened;
    bool _multiTouch = true;
};

Device& device();

}   // namespace engine
