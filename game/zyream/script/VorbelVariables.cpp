/*
 * Looks up variables and edits lists, all of them stored as text by name. Variables are searched
 * without being created, and their numbers are parsed anew at each reading. The list calls check
 * an index with isInside before they touch an entry, and describe a bad one through outside. On
 * success the error is left as the caller passed it, so it should be fresh for each call.
 */
#include "game/zyream/script/VorbelVariables.h"

#include "game/zyream/script/ScriptNumbers.h"

#include <algorithm>

namespace zyream {

namespace {

bool isInside(const VorbelVariables::List& list, int index) {
    // The sign is tested before the cast, which would turn -1 into a huge number. In an empty list
    // no index is inside.
    return index >= 0 && size_t(index) < list.size();
}

VorbelErrorInfo outside(const char* deed, int index, const std::string& name, const VorbelVariables::List& list) {
    // The inner brackets join a literal with a std::string first, as two C strings can't be added.
    // The number at the end is the list's size, one more than its last index.
    return {2, deed + ("下标【" + std::to_string(index)) + "】超出的全局数组【" + name + "】的上限【" +
                   std::to_string(list.size()) + "】"};
}

}   // namespace

std::string VorbelVariables::getCoderString(const std::string& name, VorbelErrorInfo& error) const {
    return find(_coderVars, name, error);
}

std::string VorbelVariables::getCustomString(const std::string& name, VorbelErrorInfo& error) const {
    return find(_customVars, name, error);
}

float VorbelVariables::getCoderFloat(const std::string& name, VorbelErrorInfo& error) const {
    // A missing variable comes back as "", which readNumber turns into 0; the error tells it from
    // a stored 0.
    return readNumber(getCoderString(name, error));
}

float VorbelVariables::getCustomFloat(const std::string& name, VorbelErrorInfo& error) const {
    return readNumber(getCustomString(name, error));
}

std::string VorbelVariables::find(const Variables& variables, const std::string& name, VorbelErrorInfo& error) const {
    // find is used rather than [], which would add the name and can't be called on a const map.
    const auto found = variables.find(name);
    if (found != variables.end()) return found->second;
    error = {2, "[" + _id + "]中的没有找到[" + name + "]变量"};
    return "";
}

void VorbelVariables::listVarDeleteOne(const std::string& name, int index, VorbelErrorInfo& error) {
    List& list = _lists[name];
    if (isInside(list, index)) {
        // Later entries move down by one: deleting 0 from a, b, c leaves b at 0.
        list.erase(list.begin() + index);
    } else {
        error = outside("删除的", index, name, list);
    }
}

std::string VorbelVariables::listVarIndexValue(const std::string& name, int index, VorbelErrorInfo& error) {
    const List& list = _lists[name];
    if (isInside(list, index)) return list[size_t(index)];
    error = outside("取值时", index, name, list);
    return "";
}

void VorbelVariables::listVarInsertBefore(const std::string& name, int index, const std::string& value,
                                          VorbelErrorInfo& error) {
    List& list = _lists[name];
    // An index equal to the size is refused, so this can't append or fill an empty list;
    // listVarAdd does that.
    if (isInside(list, index)) {
        list.insert(list.begin() + index, value);
    } else {
        error = outside("插入时，", index, name, list);
    }
}

void VorbelVariables::listVarReplace(const std::string& name, int index, const std::string& value,
                                     VorbelErrorInfo& error) {
    List& list = _lists[name];
    if (isInside(list, index)) {
        // The list keeps its size and the other entries their indexes.
        list[size_t(index)] = value;
    } else {
        error = outside("替换时，", index, name, list);
    }
}

int VorbelVariables::listVarFindValueID(const std::string& name, const std::string& value, VorbelErrorInfo& error) {
    const List& list = _lists[name];
    // Compares whole texts, not numbers: "1" doesn't match "1.000000". Of equal entries the first
    // is found.
    const auto found = std::find(list.begin(), list.end(), value);
    if (found != list.end()) return int(found - list.begin());
    error = {2, "数组【" + name + "】中没有找到【" + value + "】"};
    // 0 is also the index of the first entry, so only the error shows that nothing was found.
    return 0;
}

bool VorbelVariables::listVarHasValue(const std::string& name, const std::string& value) {
    const List& list = _lists[name];
    return std::find(list.begin(), list.end(), value) != list.end();
}

}   // namespace zyream
