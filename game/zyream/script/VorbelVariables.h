#pragma once

#include "game/zyream/script/VorbelErrorInfo.h"

#include <map>
#include <string>
#include <vector>

namespace zyream {

// What the scripts of one scene file know by name, for as long as the scene is there.
//
// Coder variables come from game code, custom variables from the scripts themselves; neither sees the other's. A list
// that is asked for exists from then on. A failure is noted in the error and changes nothing.
class VorbelVariables {
public:
    // Names the file in error texts.
    void setVorbelId(std::string id) { _id = std::move(id); }
    const std::string& getVorbelId() const { return _id; }

    void setCoderDataVar(const std::string& name, const std::string& value) { _coderVars[name] = value; }
    void setCustomDataVar(const std::string& name, const std::string& value) { _customVars[name] = value; }
    std::string getCoderString(const std::string& name, VorbelErrorInfo& error) const;
    std::string getCustomString(const std::string& name, VorbelErrorInfo& error) const;
    // The number that the text begins with, else 0.
    float getCoderFloat(const std::string& name, VorbelErrorInfo& error) const;
    float getCustomFloat(const std::string& name, VorbelErrorInfo& error) const;

    using List = std::vector<std::string>;
    void setList(const std::string& name, const List& values) { _lists[name] = values; }
    List& getGlobalVector(const std::string& name) { return _lists[name]; }
    float listVarCount(const std::string& name) { return float(_lists[name].size()); }
    void listVarAdd(const std::string& name, const std::string& value) { _lists[name].push_back(value); }
    void listVarDeleteAll(const std::string& name) { _lists[name].clear(); }
    void listVarDeleteOne(const std::string& name, int index, VorbelErrorInfo& error);
    std::string listVarIndexValue(const std::string& name, int index, VorbelErrorInfo& error);
    void listVarInsertBefore(const std::string& name, int index, const std::string& value, VorbelErrorInfo& error);
    void listVarReplace(const std::string& name, int index, const std::string& value, VorbelErrorInfo& error);
    int listVarFindValueID(const std::string& name, const std::string& value, VorbelErrorInfo& error);   // 0: absent
    bool listVarHasValue(const std::string& name, const std::string& value);

private:
    using Variables = std::map<std::string, std::string>;
    std::string find(const Variables& variables, const std::string& name, VorbelErrorInfo& error) const;

    std::string _id;
    Variables _coderVars, _customVars;
    std::map<std::string, List> _lists;
};

}   // namespace zyream
