#pragma once

#include "engine/base/Life.h"
#include "engine/files/Settings.h"
#include "engine/java/Java.h"
#include "kits/java/Names.h"

#include <array>
#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <vector>

namespace javaside {

// The two methods of kAdLayer that ask for the player's consent.
inline constexpr std::string_view kHasConsent = "nativeCanRequestAds",
                                  kRequestConsent = "nativeRequestConsentInfoUpdate";

// What the game is told about the machine and itself.
struct Device {
    int apiLevel = 30;
    std::string systemVersion = "11";
    std::string name = "desktop";
    std::string resolution = "1080x1920";
    std::string orientation = "portrait";
    std::string packageName{engine::java::kPackageIdentifier};
    int appVersion = 1;   // the version code; never 0
    std::string country = "US";
    int memory = 8192;      // in megabytes; the game grades its pictures by it
    bool isOnline = true;   // at the start
    std::map<std::string, std::string> remoteConfig;
    std::string advertisingId;   // "" when the player gives none

    // The advertisement that brought the player here; "" when he came by himself.
    struct Source {
        std::string channel, place, picture, country;
        float price = 0;
        int priority = 1;
    } source;
};

// The Java side of the app on a machine that has none. It answers every method that the game asks for and keeps the
// game's counters in a store of its own, each write at once.
//
// One at a time. It outlives the Runner, for the game may speak to it until its last object is gone.
class JavaSide {
public:
    explicit JavaSide(const std::string& storePath, Device device = {});
    ~JavaSide();
    JavaSide(const JavaSide&) = delete;
    JavaSide& operator=(const JavaSide&) = delete;

    // The game hears of a change.
    void setOnline(bool online);
    bool isOnline() const { return _isOnline; }

    // A named event for the game, in a later frame.
    void send(const std::string& event, const std::string& message);

    // For its parts, such as the AdLayer: a method that the game may call, in the place of an earlier one of its name;
    // and a call into the game, in a later frame. Names are literals.
    void provide(std::string_view className, std::string_view name, std::string_view shortSignature,
                 engine::java::Method answer);
    void callNative(std::string_view className, std::string_view name, std::string_view shortSignature,
                    std::vector<engine::Value> arguments = {});

    // Hears each call as a line, such as `setIntForKey("isNewUser_1", 1)`; on the caller's thread, one at a time. A
    // call into the game begins with "< ". The witness may call the Java side, too.
    using Witness = std::function<void(const std::string& call)>;
    void setWitness(Witness witness);

    const Device device;
    engine::Settings store;

    std::string getDeviceId();   // the same for the whole life of the store

private:
    void witness(std::string_view name, const std::vector<engine::Value>& arguments);

    std::atomic<bool> _isOnline{device.isOnline};
    std::recursive_mutex _mutex;   // of the two below
    Witness _witness;
    std::vector<std::array<std::string, 3>> _provided;   // class, name, signature
    engine::Life _life;
};

}   // namespace javaside
