/*
 * Answers calls that name a Java class, method and signature with C++ functions kept in one table.
 * A few are there from the start; others are provided and withdrawn at run time, from any thread,
 * under one mutex. A call holds the mutex only for the lookup and shares ownership of the
 * function, which therefore outlives its removal until the call is done.
 */
#include "engine/java/Java.h"

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"

#include <map>
#include <memory>
#include <mutex>
#include <tuple>

namespace engine::java {

namespace {

using Name = std::tuple<std::string, std::string, std::string>;

// The signature is part of the key, so overloads of one method are separate entries. The strings
// are copied because the table outlives the views.
Name nameOf(std::string_view className, std::string_view method, std::string_view signature) {
    return {std::string(className), std::string(method), std::string(signature)};
}

struct Methods {
    std::mutex mutex;
    std::map<Name, std::shared_ptr<const Method>> all;

    Methods() {
        const auto nothing = [](const std::vector<Value>&) { return Result{true, {}, {}}; };
        own("enableGyroScope", "()V", nothing);   // this platform has none
        own("disableGyroScope", "()V", nothing);
        own("setGyroScopeInterval", "(F)V", nothing);
        own("getCurrentLanguageFullCode", "()Ljava/lang/String;", [](const std::vector<Value>&) {
            return Result{true, device().getLanguageCode(), {}};
        });
        own("Java_reportLog", "(Ljava/lang/String;)V", [](const std::vector<Value>& arguments) {
            if (!arguments.empty()) logDebug("%s", arguments[0].toText().c_str());
            return Result{true, {}, {}};
        });
        own("getPackageName", "()Ljava/lang/String;", [](const std::vector<Value>&) {
            return Result{true, kPackageIdentifier, {}};
        });
    }
    // Takes no lock: it runs only from the constructor, inside the initialization of a function's
    // static, where other threads have to wait.
    void own(std::string_view method, std::string_view signature, Method f) {
        all[nameOf(kHelper, method, signature)] = std::make_shared<const Method>(std::move(f));
    }
};
Methods& methods() {
    static auto* methods = new Methods;   // single objects may withdraw theirs after the static ones have ended
    return *methods;
}

}   // namespace

Result call(std::string_view className, std::string_view method, std::string_view signature,
            const std::vector<Value>& arguments) {
    std::shared_ptr<const Method> f;
    {
        // The lock ends before the function runs. The mutex isn't recursive, so a function that
        // itself calls, provides or withdraws would otherwise hang.
        const std::lock_guard lock(methods().mutex);
        const auto found = methods().all.find(nameOf(className, method, signature));
        if (found != methods().all.end()) f = found->second;
    }
    if (!f) {
        log("java: there is no %.*s.%.*s%.*s", int(className.size()), className.data(), int(method.size()),
            method.data(), int(signature.size()), signature.data());
        return {};
    }
    Result result = (*f)(arguments);
    // Set here whatever the function answered, so false tells the caller only that no such
    // function exists.
    result.found = true;
    return result;
}

void provide(std::string_view className, std::string_view method, std::string_view signature, Method f) {
    auto shared = std::make_shared<const Method>(std::move(f));
    const std::lock_guard lock(methods().mutex);
    // After the swap `shared` holds the replaced function, if there was one. It was declared
    // before the lock and so is destroyed after unlocking, when the function's captures may call
    // back in here.
    methods().all[nameOf(className, method, signature)].swap(shared);
}

void withdraw(std::string_view className, std::string_view method, std::string_view signature) {
    // Declared before the lock for the same reason as in `provide`. A call that has already
    // fetched the function may still be running when this returns, so what the function refers to
    // must last until then.
    std::shared_ptr<const Method> gone;
    const std::lock_guard lock(methods().mutex);
    const auto found = methods().all.find(nameOf(className, method, signature));
    if (found == methods().all.end()) return;
    gone.swap(found->second);
    methods().all.erase(found);
}

// Gives an address that is not null, stays the same from call to call and differs from that of
// `activity`. There is only a single byte behind it.
void* machine() {
    static char machine;
    return &machine;
}

void* activity() {
    static char activity;
    return &activity;
}

std::vector<std::string> PackagedFiles::list(const std::string& folder) const {
    std::vector<std::string> names;
    for (const std::string& path : files().list("assets/" + folder)) {
        // Paths with a slash at the end are folders and are left out.
        if (!path.ends_with('/')) names.push_back(paths::fileOf(path));
    }
    return names;
}

PackagedFiles* packagedFiles() {
    static PackagedFiles files;
    return &files;
}

}   // namespace engine::java
