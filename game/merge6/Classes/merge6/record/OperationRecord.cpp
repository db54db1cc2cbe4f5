/*
 * Holds one attempt in two parts, named values and a list of operations, and turns both into a
 * single JSON text and back. In the text the operations sit among the values under a key of their
 * own.
 */
#include "game/merge6/Classes/merge6/record/OperationRecord.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

using engine::Json;

namespace {

constexpr const char* kOperations = "m6OperationData";
constexpr const char* kMarkOfPlainText = "_levelSlotPosType";

}   // namespace

void OperationRecord::startLevelInitData() {
    _values.clear();
    _operations.clear();
}

Json OperationRecord::get(const std::string& key) const {
    const auto found = _values.find(key);
    return found == _values.end() ? Json() : found->second;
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
    // playNextStep counts up before it reads, so operation 0 is the first to play.
    _step = -1;
    _stopped = false;
    if (text.empty()) return;
    if (text.find(kMarkOfPlainText) == text.npos) text = CorvaneTool::getInstance()->decompress(text);
    const Json record = Json::parse(text);
    _values = record.toObject();
    _operations = record[kOperations].toList();
    // The list now lives in `_operations` alone, so get() doesn't answer it as one of the level's
    // values.
    _values.erase(kOperations);
}
