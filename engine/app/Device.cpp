/*
 * Answers what the game asks about the device: its language, the gyroscope through the Java
 * helper, and opening addresses through SDL. device() gives the running engine's Device, or an
 * idle one that keeps its own separate state.
 */
#include "engine/app/Device.h"

#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/java/Java.h"
#include "engine/render/Surface.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <string_view>

namespace engine {

namespace {

// In the order of `Language`.
constexpr std::array<std::string_view, 25> kLanguageCodes = {"en", "zh", "fr", "it", "de", "es", "nl", "ru", "ko",
                                                             "ja", "hu", "pt", "ar", "nb", "pl", "tr", "uk", "ro",
                                                             "bg", "th", "hi", "ms", "id", "vi", "fil"};

// Older and wider names of the same languages.
std::string_view plain(std::string_view code) {
    if (code == "no" || code == "nn") return "nb";
    if (code == "in") return "id";
    if (code == "tl") return "fil";
    return code;
}

}   // namespace

Language Device::getLanguage() const {
    const std::string_view full = _languageCode;
    // "no_NO" is cut to "no", becomes "nb" and is found at 13, which is Language::norwegian.
    // Without a separator the search gives npos and the whole code is kept.
    const std::string_view code = plain(full.substr(0, full.find_first_of("-_")));
    const auto found = std::find(kLanguageCodes.begin(), kLanguageCodes.end(), code);
    return found == kLanguageCodes.end() ? Language::english : Language(found - kLanguageCodes.begin());
}

std::string Device::getLanguageCode() const {
    return _languageCode;
}

void Device::setGyroScopeEnabled(bool enabled) {
    java::call(java::kHelper, enabled ? "enableGyroScope" : "disableGyroScope", "()V");
}

void Device::setGyroScopeInterval(float interval) {
    java::call(java::kHelper, "setGyroScopeInterval", "(F)V", {interval});
}

void Device::openAddress(const std::string& address) {
    // Noted before any attempt, so the list also holds addresses that failed to open.
    _opened.push_back(address);
    const Surface* surface = Surface::current();
    if (!surface || !surface->getWindow()) return;
    if (SDL_OpenURL(address.c_str()) != 0) log("Not opened: %s (%s)", address.c_str(), SDL_GetError());
}

Device& device() {
    if (services() && services()->device) return *services()->device;
    // Made on first need and never deleted, so references to it last as long as the process.
    static auto* idle = new Device;   // for what is asked while no engine runs
    return *idle;
}

}   // namespace engine
