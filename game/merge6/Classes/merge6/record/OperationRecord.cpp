#include "game/merge6/Classes/merge6/record/OperationRecord.h"

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <cstdlib>

using engine::Json;

namespace {

constexpr const char* kOperations = "m6OperationData";
constexpr const char* kMarkOfPlainText = "_levelSlotPosType";

Json toJson(int value) {
    return value;
}

template <class T> Json toJson(const std::vector<T>& values) {
    Json::List list;
    list.reserve(values.size());
    for (const T& value : values) list.push_back(toJson(value));
    return list;
}

template <class T> Json toJson(const std::map<int, T>& values) {
    Json::Object object;
    for (const auto& [key, value] : values) object.emplace(std::to_string(key), toJson(value));
    return object;
}

void read(const Json& json, int& value) {
    value = json.toInt();
}

template <class T> void read(const Json& json, std::vector<T>& values) {
    values.resize(json.toList().size());
    for (size_t i = 0; i < values.size(); ++i) read(json[i], values[i]);
}

template <class T> void read(const Json& json, std::map<int, T>& values) {
    for (const auto& [key, value] : json.toObject()) read(value, values[std::atoi(key.c_str())]);
}

template <class T> T valueOf(const Json::Object& values, const std::string& key) {
    T value{};
    if (const auto found = values.find(key); found != values.end()) read(found->second, value);
    return value;
}

}   // namespace

OperationRecord* OperationRecord::getInstance() {
    return engine::Single<OperationRecord>::get();
}

void OperationRecord::startLevelInitData() {
    _values.clear();
    _operations.clear();
}

void OperationRecord::setIntegerForKey(const std::string& key, int value) {
    _values[key] = value;
}
void OperationRecord::setVectorIntForKey(const std::string& key, const std::vector<int>& value) {
    _values[key] = toJson(value);
}
void OperationRecord::setVVectorIntForKey(const std::string& key, const std::vector<std::vector<int>>& value) {
    _values[key] = toJson(value);
}
void OperationRecord::setMapIntIntForKey(const std::string& key, const std::map<int, int>& value) {
    _values[key] = toJson(value);
}
void OperationRecord::setMapIntVectorIntForKey(const std::string& key, const std::map<int, std::vector<int>>& value) {
    _values[key] = toJson(value);
}
void OperationRecord::setMapIntMapIntIntForKey(const std::string& key, const std::map<int, std::map<int, int>>& value) {
    _values[key] = toJson(value);
}
void OperationRecord::setMapIntMapIntVectorIntForKey(const std::string& key,
                                                     const std::map<int, std::map<int, std::vector<int>>>& value) {
    _values[key] = toJson(value);
}

int OperationRecord::getIntegerForKey(const std::string& key) const {
    return valueOf<int>(_values, key);
}
std::vector<int> OperationRecord::getVectorIntForKey(const std::string& key) const {
    return valueOf<std::vector<int>>(_values, key);
}
std::vector<std::vector<int>> OperationRecord::getVVectorIntForKey(const std::string& key) const {
    return valueOf<std::vector<std::vector<int>>>(_values, key);
}
std::map<int, int> OperationRecord::getMapIntIntForKey(const std::string& key) const {
    return valueOf<std::map<int, int>>(_values, key);
}
std::map<int, std::vector<int>> OperationRecord::getMapIntVectorIntForKey(const std::string& key) const {
    return valueOf<std::map<int, std::vector<int>>>(_values, key);
}
std::map<int, std::map<int, int>> OperationRecord::getMapIntMapIntIntForKey(const std::string& key) const {
    return valueOf<std::map<int, std::map<int, int>>>(_values, key);
}
std::map<int, std::map<int, std::vector<int>>>
OperationRecord::getMapIntMapIntVectorIntForKey(const std::string& key) const {
    return valueOf<std::map<int, std::map<int, std::vector<int>>>>(_values, key);
}

void OperationRecord::setOperationRecord(m6OperationType type, const std::vector<int>& ints) {
    Json::List operation{int(type)};
    operation.insert(operation.end(), ints.begin(), ints.end());
    _operations.push_back(std::move(operation));
}

std::string OperationRecord::getDataStringDump() const {
    Json::Object all = _values;
    if (!_operations.empty()) all[kOperations] = _operations;
    return Json(std::move(all)).write();
}

void OperationRecord::initScreenPlayjsonData(std::string text) {
    startLevelInitData();
    _step = -1;
    _stopped = false;
    if (text.empty()) return;
    if (text.find(kMarkOfPlainText) == text.npos) text = CorvaneTool::getInstance()->decompress(text);
    const Json record = Json::parse(text);
    _values = record.toObject();
    _operations = record[kOperations].toList();
    _values.erase(kOperations);
}
