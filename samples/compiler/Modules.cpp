#include "samples/compiler/Modules.h"

#include <algorithm>
#include <filesystem>

namespace samples {

namespace fs = std::filesystem;

namespace {

// In samples/, these are no modules.
constexpr std::string_view kOthers[] = {"baker", "compiler", "plain", "scenes", "shapes", "tables", "trees"};

void join(Value& whole, const Value& part) {
    for (const auto& [name, value] : part.members()) {
        const Value* known = whole.find(name);
        if (!known) {
            whole.set(name, value);
        } else if (known->isObject() && value.isObject()) {
            Value both = *known;
            join(both, value);
            whole.set(name, std::move(both));
        } else {
            value.fail("\"" + name + "\" stands in " + *known->place().file + " too");
        }
    }
}

}   // namespace

Modules::Modules(const std::string& sources) : _folders{sources} {
    for (const auto& entry : fs::directory_iterator(sources))
        if (entry.is_directory() && std::ranges::find(kOthers, entry.path().filename().string()) == std::end(kOthers))
            _folders.push_back(entry.path());
    std::ranges::sort(_folders);
}

std::vector<std::string> Modules::files(const std::string& folder) const {
    std::vector<std::string> files;
    for (const std::string& module : _folders) {
        if (!fs::exists(module + "/" + folder)) continue;
        for (const auto& entry : fs::recursive_directory_iterator(module + "/" + folder))
            if (entry.is_regular_file()) files.push_back(entry.path());
    }
    std::ranges::sort(files);
    return files;
}

Value Modules::joined(const std::string& file) const {
    Value whole({std::make_shared<const std::string>(file), 1}, Value::Kind::Object);
    for (const std::string& module : _folders) {
        const std::string path = module + "/" + file;
        if (fs::exists(path)) join(whole, parseSource(readFile(path), path));
    }
    return whole;
}

}   // namespace samples
