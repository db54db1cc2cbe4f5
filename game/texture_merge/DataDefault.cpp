#include "game/texture_merge/DataDefault.h"

#include "engine/files/Settings.h"

using namespace engine;

namespace tp {

DataDefault::DataDefault(std::string mainDataKey, std::function<void()> toBackground) :
    _mainDataKey(std::move(mainDataKey)), _data(Json::parse(settings().getText(_mainDataKey))),
    _backgroundListener(events().listen(kAppEnterBackground, std::move(toBackground))) {}

DataDefault::~DataDefault() {
    events().remove(_backgroundListener);
}

void DataDefault::set(const std::string& key, Json value) {
    if (_data[key] == value) return;
    Json::Object members = _data.toObject();
    members[key] = std::move(value);
    _data = std::move(members);
    settings().setText(_mainDataKey, _data.write());
}

}   // namespace tp
