#pragma once

#include "engine/math/Vec.h"
#include "game/audio/BankCache.h"
#include "game/audio/JsonData.h"
#include "game/audio/Playing.h"
#include "game/audio/ZVBankInfo.h"
#include "game/audio/ZVReturn.h"
#include "kits/sound/Types.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

// How a sound fades out, in the sound engine's numbers.
enum class ZVCurveType { linear = 4 };

// All sound that the game makes by name: "Play_pop" pops. It knows the events of every sound bank by the table beside
// the bank, loads banks when they are needed, and keeps the player's switches for music and effects.
//
// The first `getInstance()` starts the sound engine. When that fails, the game is silent and goes on. Unknown names are
// harmless: they leave a line in the log. An end callback runs on the engine thread, in a later frame, at most once;
// none comes after `clearAndReset`.
class ZyrWise {
public:
    using Callback = std::function<void()>;
    using EventCache = zv::EventCache;
    using EmitterCache = zv::EmitterCache;
    using BankCache = zv::BankCache;

    // Hears everything, and makes all sounds that come from no node.
    static constexpr uint64_t kListener = 1;
    // As a playing id: all that plays.
    static constexpr uint32_t kNoInstance = 14;

    static ZyrWise* getInstance();
    ZyrWise() = default;   // getInstance starts it
    ~ZyrWise();

    bool _init();
    bool initWwise();
    void update(float dt);
    ZVReturn clearAndReset();   // this object is gone; the next `getInstance` starts anew
    void terminateWwise();
    void applicationDidEnterBackground();
    void applicationWillEnterForeground();
    void applicationWillTerminate();

    // --- The player's switches; they outlive the game ---
    void setBGMEnable(bool on);
    void setSFXEnable(bool on);
    bool isBGMEnable() const;
    bool isSFXEnable() const;
    void setBGMStatus(bool on) { setBGMEnable(on); }
    void setSFXStatus(bool on) { setSFXEnable(on); }
    void stashBGMStatus();
    void stashSFXStatus();
    void applyStashedBGMStatus();
    void applyStashedSFXStatus();

    // --- Folders. The sound engine names those of packaged files without "assets/" ---
    std::string getResourceDirFor_EngineIO_In_MAC_IOS();
    std::string getResourceDirFor_WwiseIO();
    std::string getDirForEngineIO(const std::string& path) const;
    std::string getDirForWwiseIO(const std::string& path) const;
    void addSearchPath(const std::string& path);   // the folder of this file, for both

    // --- What banks hold ---
    void readBankInfo();
    std::shared_ptr<ZVBankInfo> readOneBank(const std::string& bankName);
    std::vector<std::string> getAllBanksName(const std::string& dir) const;
    bool verifyBankInfo();
    void verifyOwnerEventsExist(const ZVBankInfo& bank) const;   // one line in the engine's log when some are missing
    ZVZyreamInfo getEventsByBnk(const std::string& bankPath);
    bool searchEventByID(const uint32_t& id, const ZVEventInfo*& out) const;
    bool searchSwitch(const std::string& switchName, std::string& ownerEvent, std::string& group,
                      std::string& last) const;
    bool searchState(const std::string& stateName, std::string& ownerEvent, std::string& group, std::string& bank,
                     std::string& last) const;
    bool searchParameter(const std::string& paramName, std::string& ownerEvent) const;

    // --- Banks in memory, by count ---
    void loadBank(const std::string& bankName) { _bankCache.load(bankName); }
    int retainBank(const std::string& bankName, Callback onLoaded) {
        return _bankCache.retain(bankName, std::move(onLoaded));
    }
    int releaseBank(const std::string& bankName, Callback onUnloaded) {
        return _bankCache.release(bankName, std::move(onUnloaded));
    }

    // --- Events. Without `force` an event that still plays isn't posted again ---
    ZVReturn postEvent(const std::string& eventName, bool force, Callback onEnd);
    ZVReturn postEvent(uint32_t eventID, uint64_t gameObject, bool force, Callback onEnd);
    ZVReturn postEventByBnk(const std::string& bankPath, const std::string& eventName, Callback onEnd);
    ZVReturn postEventByBnk(const std::string& bankPath, const std::string& eventName,
                            const std::vector<ZVZyreamParam>& params, bool force);
    bool post3DEvent(const std::string& eventName, engine::Node* node, Callback onEnd);   // it follows the node

    // Equal sounds that start together add up to a bang, so whoever plays what many may want asks first. False when
    // the same name was due less than so long ago.
    bool isDue(const std::string& name, int milliseconds);

    // A switch or a state is set, then its group's first owner event is posted.
    bool postEventBySwitch(const std::string& switchName, bool force, Callback onEnd);
    bool setSwitch(const std::string& switchName, bool force);
    bool setSwitchBySerialNum(const std::string& prefix, long number);
    bool setSwitch(const std::string& group, const std::string& switchName, uint64_t gameObject);
    bool postEventByState(const std::string& stateName, bool force, Callback onEnd);
    bool setState(const std::string& stateName, bool force);
    bool setState(const std::string& group, const std::string& stateName);
    bool setState(const std::string& group, const char* stateName) {   // else a literal would count as `force`
        return setState(group, std::string(stateName));
    }

    ZVReturn setParameter(const std::string& paramName, float value);
    ZVReturn setParameter(const std::string& eventName, uint32_t playingID, const std::string& paramName, float value,
                          bool postOwner, bool force);
    ZVReturn setParameterByEvent(const std::string& eventName, const std::string& paramName, float value);

    void stop(const std::string& eventName);
    void stop(const ZVReturn& posted, int fadeMs = 0, ZVCurveType curve = ZVCurveType::linear);
    void stopAllEvent();

    // From world points to points from the middle of the screen.
    void EngineWorldPosToAkWorldPos(const engine::Vec3& world, engine::Vec3& out);
    void AkWorldPosToAkSoundPos(const engine::Vec3& position, AkTransform& out) const;

    EventCache& getEventCache() { return _eventCache; }
    EmitterCache& getEmitterCache() { return _emitterCache; }
    BankCache& getBankCache() { return _bankCache; }
    ZVLog& getLog() { return _log; }

private:
    const ZVEventInfo* findEvent(const std::string& name) const;
    void reportUnknown(const std::string& eventName);
    bool makeKnown(const std::string& bankPath);

    std::unordered_map<std::string, std::shared_ptr<ZVBankInfo>> _banks;
    EmitterCache _emitterCache;
    EventCache _eventCache;
    BankCache _bankCache;
    std::unordered_map<std::string, double> _lastDue;
    zv::JsonData _settings;
    ZVLog _log;
    std::string _engineDir, _soundEngineDir;
    bool _effectsDefault = true, _musicDefault = true;
    std::optional<engine::Vec3> _middle;   // of the screen
};

ZyrWise* _zyrwise();
