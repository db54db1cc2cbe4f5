#include "game/texture_merge/DataDefault.h"

#include "engine/files/Codec.h"
#include "engine/files/Settings.h"

using namespace engine;

namespace tp {

namespace {

std::vector<int> toInts(const Json& list) {
    std::vector<int> numbers;
    for (const Json& number : list.toList()) numbers.push_back(number.toInt());
    return numbers;
}

}   // namespace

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

bool DataDefault::getBoolForKey(std::string_view key, bool otherwise) const {
    return get(key).isBool() ? get(key).toBool() : otherwise;
}

int DataDefault::getIntegerForKey(std::string_view key, int otherwise) const {
    return get(key).isNumber() ? get(key).toInt() : otherwise;
}

float DataDefault::getFloatForKey(std::string_view key, float otherwise) const {
    return float(getDoubleForKey(key, otherwise));
}

double DataDefault::getDoubleForKey(std::string_view key, double otherwise) const {
    return get(key).isNumber() ? get(key).toDouble() : otherwise;
}

std::string DataDefault::getStringForKey(std::string_view key, const std::string& otherwise) const {
    return get(key).isText() ? get(key).toText() : otherwise;
}

Bytes DataDefault::getDataForKey(std::string_view key, const Bytes& otherwise) const {
    Bytes bytes = codec::fromBase64(get(key).toText());
    return bytes.empty() ? otherwise : bytes;
}

void DataDefault::getIntArrayForKey(std::string_view key, std::vector<int>& numbers) const {
    if (get(key).isList()) numbers = toInts(get(key));
}

void DataDefault::getMultIntArrayForKey(std::string_view key, std::vector<std::vector<int>>& numbers) const {
    for (const Json& row : get(key).toList()) numbers.push_back(toInts(row));
}

void DataDefault::setDataForKey(const std::string& key, ByteSpan value) {
    set(key, codec::toBase64(value));
}

}   // namespace tp
