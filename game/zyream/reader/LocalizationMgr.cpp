#include "game/zyream/reader/LocalizationMgr.h"

#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/files/Files.h"

#include <string_view>

namespace zyream {

namespace {
constexpr const char* kCommonTable = "ZyrLocalization.plist";
}

void LocalizationMgr::init() {
    const engine::Application* application = engine::Application::getInstance();
    _language = application ? application->getCurrentLanguageFullCode() : engine::device().getLanguageCode();
}

std::string LocalizationMgr::getString(const engine::LocalizationModel& model) {
    return getString(model.key, model.useCustomFile ? model.customFilePath : kCommonTable);
}

std::string LocalizationMgr::getString(const std::string& key, const std::string& file) {
    const std::string path = engine::files().fullPath(file);
    if (path.empty()) return key;
    const engine::Dict& table = tableAt(path);
    const auto found = table.find(key);
    if (found == table.end()) return key;

    const engine::Value& texts = found->second;
    const std::string_view language = std::string_view(_language).substr(0, 2);
    if (const engine::Value& text = texts[_language]; !text.isNone()) return text.toText();
    if (const engine::Value& text = texts[language]; !text.isNone()) return text.toText();
    // Keys are written in English.
    if (const engine::Value& text = texts["en"]; language != "en" && !text.isNone()) return text.toText();
    return key;
}

const engine::Dict& LocalizationMgr::tableAt(const std::string& fullPath) {
    const auto found = _tables->find(fullPath);
    if (found != _tables->end()) return found->second;
    return (*_tables)[fullPath] = engine::plist::read(fullPath);
}

}   // namespace zyream
