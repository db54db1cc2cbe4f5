#include "game/audio/JsonData.h"

#include "engine/files/Files.h"
#include "engine/files/Saves.h"
#include "engine/files/Settings.h"

namespace zv {

using engine::Json;

void JsonData::setup(const std::string& name, bool useFile) {
    _name = name;
    _useFile = useFile;
}

void JsonData::set(int key, int value) {
    _data[std::to_string(key)] = value;
    saveData();
}

int JsonData::get(int key, int defaultValue) const {
    const auto found = _data.find(std::to_string(key));
    return found == _data.end() ? defaultValue : found->second.toInt();
}

bool JsonData::saveData() {
    const std::string text = Json(_data).write();
    if (_useFile) return engine::saves().replace(_name, text);
    if (engine::settings().getText(_name) == text) return true;   // the disk makes the game wait
    engine::settings().setText(_name, text);
    engine::settings().flush();
    return true;
}

std::string JsonData::loadData() {
    const std::string text = _useFile ? engine::saves().read(_name).value_or("") : engine::settings().getText(_name);
    Json::Error error;
    _data = Json::parse(text, &error).toObject();
    return error.reason;
}

void JsonData::deleteData() {
    if (_useFile) {
        engine::files().removeFile(engine::files().getWritablePath() + _name);
    } else {
        engine::settings().setText(_name, "");
        engine::settings().flush();
    }
}

}   // namespace zv
