#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Value.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// The way to the Java side. Stand-ins provide the methods; any thread may call.
namespace engine::java {

struct Result {
    bool found = false;
    Value value;   // int, int64, bool, float, double, text, or a list of ints
    Bytes bytes;   // for methods that give bytes

    explicit operator bool() const { return found; }
};

// A method is known by class, name and signature together. Not found: nothing is called and one line is logged.
Result call(std::string_view className, std::string_view method, std::string_view signature,
            const std::vector<Value>& arguments = {});

using Method = std::function<Result(const std::vector<Value>& arguments)>;
void provide(std::string_view className, std::string_view method, std::string_view signature, Method f);
void withdraw(std::string_view className, std::string_view method, std::string_view signature);

// The engine's own class on the Java side: gyroscope switches, language, and the package identifier.
inline constexpr std::string_view kHelper = "com/plumvale/engine/Helper";
inline constexpr std::string_view kPackageIdentifier = "com.plumvale.game";

// Opaque and never null: what a sound engine wants to see at its start.
void* machine();
void* activity();
// The packaged files; lists the bare file names of one folder.
class PackagedFiles {
public:
    std::vector<std::string> list(const std::string& folder) const;
};
PackagedFiles* packagedFiles();

}   // namespace engine::java
