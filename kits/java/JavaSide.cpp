/*
 * Answers the game's Java calls from plain data: a table of functions that read the `device`
 * facts, use the `store`, log a line or do nothing. The constructor registers them with the bridge
 * through `provide`, which puts `witness` in front of each, and the destructor withdraws them.
 * Calls in the other direction go through `callNative`, which hands them to the engine thread.
 * `_mutex` covers the witness and the making of the device id, and `_isOnline` is atomic, so these
 * can be used from several threads.
 */
#include "kits/java/JavaSide.h"

#include "engine/app/Device.h"
#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/threads/Tasks.h"
#include "engine/time/Clock.h"
#include "engine/time/Random.h"
#include "kits/java/Names.h"

#include <chrono>
#include <cstring>

using namespace engine;

namespace javaside {

namespace {

using Arguments = std::vector<Value>;

// A row of the table below. `answer` is a plain function pointer, so the lambdas there can't
// capture anything and get the JavaSide as a parameter. `signature` is in the short form that the
// function signature() expands.
struct Method {
    std::string_view name, signature;
    Value (*answer)(JavaSide& side, const Arguments& arguments);
};

Value nothing(JavaSide&, const Arguments&) {
    return {};
}
Value noText(JavaSide&, const Arguments&) {
    return "";
}
Value no(JavaSide&, const Arguments&) {
    return false;
}

// What would leave the game is only told to whoever watches.
Value tell(const char* what, const Arguments& arguments) {
    // Each argument follows after a space, so showMarket with "abc" logs "java: store page of
    // abc"; without arguments the line ends after `what`.
    std::string all;
    for (const Value& argument : arguments) all += " " + argument.toText();
    log("java: %s%s", what, all.c_str());
    return {};
}

Value timeZoneHour(JavaSide&, const Arguments&) {
    // The local calendar read as if it were that of UTC: what it is ahead is the zone.
    const int64_t now = engine::clock().seconds();
    const LocalTime local = engine::clock().local(now);
    const std::chrono::sys_days day{std::chrono::year(local.year) / local.month / local.day};
    // The day is counted in because the local date may differ from that of UTC. The result is cut
    // to whole hours towards zero: 5:30 ahead is 330 minutes and gives 5, 3:30 behind is -210 and
    // gives -3.
    const int64_t minutes = day.time_since_epoch().count() * 24 * 60 + local.hour * 60 + local.minute;
    return int((minutes - now / 60) / 60);
}

// A killed game loses nothing: each write goes to the file at once.
Value keep(JavaSide& side, const Arguments& arguments) {
    // The value is passed on as it came, so this one function serves the setters for ints, longs,
    // bools and texts.
    side.store.set(arguments[0].toText(), arguments[1]);
    side.store.write();
    return {};
}
// Serves getIntForKey and the getLongForKey with two arguments, which both return an int. The
// getLongForKey with one argument has a row of its own and reads 64 bits.
Value keptInt(JavaSide& side, const Arguments& arguments) {
    return side.store.getInt(arguments[0].toText(), arguments[1].toInt());
}

constexpr Method kMethods[] = {
    // The device and the app
    {"getAndroidAPIVersion", "()I", [](JavaSide& s, const Arguments&) -> Value { return s.device.apiLevel; }},
    {"getAndroidVersion", "()S", [](JavaSide& s, const Arguments&) -> Value { return s.device.systemVersion; }},
    {"getDeviceName", "()S", [](JavaSide& s, const Arguments&) -> Value { return s.device.name; }},
    {"getDeviceResolution", "()S", [](JavaSide& s, const Arguments&) -> Value { return s.device.resolution; }},
    {"getScreenOrientation", "()S", [](JavaSide& s, const Arguments&) -> Value { return s.device.orientation; }},
    {"getPackageName", "()S", [](JavaSide& s, const Arguments&) -> Value { return s.device.packageName; }},
    {"getAppVersion", "()I", [](JavaSide& s, const Arguments&) -> Value { return s.device.appVersion; }},
    {"getCountryCode", "()S", [](JavaSide& s, const Arguments&) -> Value { return s.device.country; }},
    {"getDeviceCountryCode", "()S", [](JavaSide& s, const Arguments&) -> Value { return s.device.country; }},
    {"isNetworkAvailable", "()Z", [](JavaSide& s, const Arguments&) -> Value { return s.isOnline(); }},
    {"isInstalledApp", "(S)Z", no},
    {"getUserChannel", "()S", noText},
    {"getUserSubChannel", "()S", noText},
    {"getSubChannel", "()S", noText},
    {"getGoogleS2SAgent", "()S", noText},
    {"getTotalMemory", "()I", [](JavaSide& s, const Arguments&) -> Value { return s.device.memory; }},
    {"getLocalSharedDeviceId", "()S", [](JavaSide& s, const Arguments&) -> Value { return s.getDeviceId(); }},
    {"getAdvertisingId", "()S", [](JavaSide& s, const Arguments&) -> Value { return s.device.advertisingId; }},
    {"getLocalTimeZoneHour", "()I", timeZoneHour},

    // Actions
    {"setCanShowAdXall", "()V", nothing},
    {"setLoadingFinished", "()V", nothing},
    {"setGameLaunchFinished", "()V", nothing},
    {"setReturnUserGroup", "(I)V", nothing},
    {"setLogMode", "(Z)V", nothing},
    {"setMultipleTouchEnabled", "(Z)V",
     [](JavaSide&, const Arguments& a) -> Value {
         // This object outlives the Runner, so a call may come while there are no services; it is
         // then ignored.
         if (services()) engine::device().setMultiTouch(a[0].toBool());
         return {};
     }},
    {"showUpdateGameDialog", "(S)V", [](JavaSide&, const Arguments& a) { return tell("an update is there:", a); }},
    {"forceUpdateGame", "(S)V", [](JavaSide&, const Arguments& a) { return tell("the game must be updated:", a); }},
    {"showMarket", "(S)V", [](JavaSide&, const Arguments& a) { return tell("store page of", a); }},
    {"showMarketForCorvane", "(S)V", [](JavaSide&, const Arguments& a) { return tell("store page of", a); }},
    {"showSelfMarket", "()V", [](JavaSide&, const Arguments& a) { return tell("the game's store page", a); }},
    {"sendMail", "(SSS)V", [](JavaSide&, const Arguments& a) { return tell("a mail to", {a[0]}); }},
    {"requestDeviceId", "()V",
     [](JavaSide& s, const Arguments&) -> Value {
         // The method itself returns nothing; the id travels back as a separate call into the
         // game.
         s.callNative(kPlatform, native::kDeviceIdFound, "(S)V", {s.getDeviceId()});
         return {};
     }},
    {"requestInstallSource", "()V",
     [](JavaSide& s, const Arguments&) -> Value {
         const Device::Source& source = s.device.source;
         // Without a source the game gets no callback at all, not one with empty texts.
         if (source.channel.empty()) return {};
         // The order must follow the signature: four texts, then the float price, then the int
         // priority.
         s.callNative(kPlatform, native::kSourceFound, "(SSSSFI)V",
                      {source.channel, source.place, source.picture, source.country, source.price, source.priority});
         return {};
     }},
    {"showPrivacySettings", "()V", [](JavaSide&, const Arguments& a) { return tell("the consent settings", a); }},
    {"isPrivacySettingsButtonEnabled", "()Z", no},

    // Remote configuration
    {"remoteConfigFetchAndActivate", "()V",
     [](JavaSide& s, const Arguments&) -> Value {
         // Nothing is fetched, for the values already lie in `device.remoteConfig`; the game is
         // only told that they are ready.
         s.callNative(kPlatform, native::kRemoteConfigFetched, "()V");
         return {};
     }},
    {"getGoogleRemoteConfigString", "(S)S",
     [](JavaSide& s, const Arguments& a) -> Value {
         // A key that isn't there gives "". This is the only getter that looks into the map: those
         // for long, bool and double below answer 0, false and 0.0 whatever it holds.
         const auto found = s.device.remoteConfig.find(a[0].toText());
         return found == s.device.remoteConfig.end() ? "" : found->second;
     }},
    {"getGoogleRemoteConfigLong", "(S)J", [](JavaSide&, const Arguments&) -> Value { return int64_t(0); }},
    {"getGoogleRemoteConfigBool", "(S)Z", no},
    {"getGoogleRemoteConfigDouble", "(S)D", [](JavaSide&, const Arguments&) -> Value { return 0.0; }},

    // Analytics and conversions
    {"EventUserDay0Mins20", "()V", nothing},
    {"EventUserDay0Mins40", "()V", nothing},
    {"EventUserDay0Mins60", "()V", nothing},
    {"EventUserDay1Mins120", "()V", nothing},
    {"EventUserEvery10Mins", "()V", nothing},
    {"EventUserDay1Login", "()V", nothing},
    {"EventUserAdWorthGet0005", "()V", nothing},
    {"sendEventUserAdWorthTest11111", "()V", nothing},
    {"sendEventUserAdWorthTest22222", "()V", nothing},
    {"sendEventUserAdWorthTest33333", "()V", nothing},
    {"sendEventUserAdWorthTest44444", "()V", nothing},
    {"sendEventUserAdWorthTest55555", "()V", nothing},
    {"EventUserAdWorthChanged", "(F)V", nothing},
    {"EventUserAdWorthLogCustomerEvent", "(SS)V", nothing},
    {"EventUserLogCustomerEvent", "(SS)V", nothing},
    {"EventUserAdWorthEventAllIn1", "(IF)V", nothing},
    {"sendFacebookIAAEvent", "(F)V", nothing},
    {"logFacebookCustomEvent", "(SFS)V", nothing},
    {"SendGoogleAnalyticsEventLog", "(SS)V", nothing},
    {"SetGoogleAnalyticsUserID", "(S)V", nothing},

    // The store
    {"setIntForKey", "(SI)V", keep},
    {"getIntForKey", "(SI)I", keptInt},
    {"setLongForKey", "(SI)V", keep},
    {"getLongForKey", "(SI)I", keptInt},
    {"getLongForKey", "(S)J", [](JavaSide& s, const Arguments& a) -> Value { return s.store.getInt64(a[0].toText()); }},
    {"setBoolForKey", "(SZ)V", keep},
    {"getBoolForKey", "(S)Z", [](JavaSide& s, const Arguments& a) -> Value { return s.store.getBool(a[0].toText()); }},
    {"setStringForKey", "(SS)V", keep},
    {"getStringForKey", "(S)S",
     [](JavaSide& s, const Arguments& a) -> Value { return s.store.getText(a[0].toText()); }},
};

// The last eight bytes of a file: where its index lies and how long it is. Empty for a missing or shorter file.
java::Result lastTwoIntegers(const Arguments& arguments) {
    const std::string name = arguments[0].toText();
    const int64_t size = files().size(name);
    // A file of 100 bytes is read from offset 92. The size is tested first so that the offset
    // can't be negative, and the length afterwards, since memcpy below needs all eight bytes.
    const Bytes bytes = size < 8 ? Bytes() : files().range(name, size - 8, 8);
    if (bytes.size() != 8) return {true, ValueList(), {}};
    int32_t numbers[2];   // little-endian like the machine
    std::memcpy(numbers, bytes.data(), sizeof numbers);
    return {true, ValueList{numbers[0], numbers[1]}, {}};
}

java::Result loadData(const Arguments& arguments) {
    // The arguments are name, offset and length. The bytes go into the third field of the result,
    // and the value stays empty.
    return {true, {}, files().range(arguments[0].toText(), arguments[1].toInt(), arguments[2].toInt())};
}

// Writes an argument for the witness. Texts get quotes, so the text "1" and the number 1 look
// different. Reals are cut to six significant digits, so the float 0.1, which is 0.10000000149 as
// a double, shows as 0.1.
std::string written(const Value& argument) {
    if (argument.kind() == Value::Kind::text) return '"' + argument.toText() + '"';
    if (argument.kind() != Value::Kind::real) return argument.toText();
    char digits[32];
    std::snprintf(digits, sizeof digits, "%g", argument.toDouble());
    return digits;
}

}   // namespace

// `device` is declared before `_isOnline`, which takes its first value from it; changing the order
// of these fields would read `device` before it exists.
JavaSide::JavaSide(const std::string& storePath, Device facts) : device(std::move(facts)), store(storePath) {
    for (const Method& method : kMethods) {
        // The pointer is copied into the closure, but `this` is kept as it is, so the object must
        // stay at its address; the class can't be copied for that reason, too.
        provide(kPlatform, method.name, method.signature, [this, answer = method.answer](const Arguments& arguments) {
            return java::Result{true, answer(*this, arguments), {}};
        });
    }
    provide(kFirebase, "sendOnAdShowEvent", "(SSSF)V", [](const Arguments&) { return java::Result{true, {}, {}}; });
    provide(kBinaryFiles, "getLastTwoIntegers", "(S)[I", lastTwoIntegers);
    provide(kBinaryFiles, "loadData", "(SII)[B", loadData);

    // Until an AdLayer answers instead.
    provide(kAdLayer, kHasConsent, "()Z", [](const Arguments&) { return java::Result{true, false, {}}; });
    provide(kAdLayer, kRequestConsent, "()V", [](const Arguments&) { return java::Result(); });
}

JavaSide::~JavaSide() {
    // The registered closures hold `this`, so they are withdrawn here, while all fields still
    // exist. The full signature was kept because it has to match the one used to register.
    for (const auto& [className, name, signature] : _provided) java::withdraw(className, name, signature);
}

// Puts the witness before the answer, so a call is heard even if its answer makes further calls,
// and those are heard after it. The closure keeps `name` as a view, which is why it must be a
// literal; `_provided` keeps copies.
void JavaSide::provide(std::string_view className, std::string_view name, std::string_view shortSignature,
                       java::Method answer) {
    const std::string full = signature(shortSignature);
    java::provide(className, name, full, [this, name, answer = std::move(answer)](const Arguments& arguments) {
        witness(name, arguments);
        return answer(arguments);
    });
    _provided.push_back({std::string(className), std::string(name), full});
}

// The closure runs after this function may have returned. The arguments are therefore moved into
// it, while the three names are kept as views and must be literals. The witness hears the call
// when it is made, not when it is queued.
void JavaSide::callNative(std::string_view className, std::string_view name, std::string_view shortSignature,
                          Arguments arguments) {
    runOnEngineThread(_life.guard([this, className, name, shortSignature, arguments = std::move(arguments)] {
        witness("< " + std::string(name), arguments);
        java::call(className, name, signature(shortSignature), arguments);
    }));
}

void JavaSide::setOnline(bool online) {
    // The exchange gives back the old value in one step, so setting the same state twice sends
    // nothing, and of two threads that report the same change only one sends it.
    if (_isOnline.exchange(online) != online) send("NetworkOnChange", online ? "1" : "0");
}

void JavaSide::send(const std::string& event, const std::string& message) {
    callNative(kPlatform, native::kSendMessage, "(SS)V", {event, message});
}

// Waits for a witness that is running on another thread, because witness() holds the lock during
// the call. Once this returns, the old one is no longer running there. An empty function ends the
// listening.
void JavaSide::setWitness(Witness witness) {
    const std::lock_guard lock(_mutex);
    _witness = std::move(witness);
}

void JavaSide::witness(std::string_view name, const Arguments& arguments) {
    const std::lock_guard lock(_mutex);
    // The copy keeps the running function alive if it replaces itself through setWitness. The lock
    // stays held during the call, so lines come one at a time; it is recursive because a witness
    // that calls the Java side comes back here on the same thread.
    const Witness witness = _witness;   // it may name another
    if (!witness) return;
    std::string line = std::string(name) + '(';
    for (const Value& argument : arguments) {
        // Only before the first argument does the line end in a bracket; a text that ends in one
        // is followed by its quote.
        if (line.back() != '(') line += ", ";
        line += written(argument);
    }
    witness(line + ')');
}

std::string JavaSide::getDeviceId() {
    // Outside the keys that the game uses.
    static constexpr std::string_view kKey = "java.deviceId";
    // Held from the read to the write, so two threads that ask for the first time get the same id.
    const std::lock_guard lock(_mutex);
    std::string id = store.getText(kKey);
    if (!id.empty()) return id;
    for (int i = 0; i < 4; ++i) {
        char digits[9];
        // Eight digits with leading zeros, so 0x1f gives "0000001f" and the four rounds always
        // make 32 characters. The ninth char is for the closing null.
        std::snprintf(digits, sizeof digits, "%08x", entropy32());
        id += digits;
    }
    store.setText(kKey, id);
    store.write();
    return id;
}

}   // namespace javaside
