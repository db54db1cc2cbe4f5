#pragma once

#include "engine/base/Json.h"

#include <string>

namespace zv {

// A few numbers by number that outlive the game: one JSON text, in the settings or in a file of its own. Every change
// is written at once.
class JsonData {
public:
    void setup(const std::string& name, bool useFile);   // loads nothing
    void set(int key, int value);
    int get(int key, int defaultValue) const;

    bool saveData();
    std::string loadData();   // why it can't be read, or ""; then there are no numbers
    void deleteData();        // what is stored; the numbers stay

private:
    std::string _name;
    bool _useFile = false;
    engine::Json::Object _data;
};

}   // namespace zv
