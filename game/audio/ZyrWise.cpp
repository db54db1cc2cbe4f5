/*
 * Starts, drives and ends the sound facade, and looks after the player's switches, the folders and
 * the positions. `getInstance` makes the object and then runs `_init`, which starts the sound
 * engine, reads the bank tables, applies the stored switches and connects the scene ports. After
 * that `update` runs each frame until the destructor takes it all down. Folders come in two
 * spellings, one for the game engine's files and one for the sound engine, and the helpers here
 * turn the first into the second.
 */
#include "game/audio/ZyrWise.h"

#include "engine/app/Stage.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/java/Java.h"
#include "engine/schedule/Scheduler.h"
#include "game/audio/PloxWwise.h"
#include "game/audio/ScenePorts.h"
#include "game/audio/SoundRoad.h"
#include "game/audio/ZVTools.h"

#include <algorithm>

using engine::Single;
using zv::ZVTools;

namespace {

constexpr const char* kSettingsKey = "_2021_02_27_ZyrWise";
// The settings are stored under these numbers, so changing one would lose what the player has
// chosen.
enum SettingsKey { kEffects = 1, kMusic = 2, kStashedEffects = 3, kStashedMusic = 4 };

constexpr std::string_view kPackage = "assets";

// "assets/sound" becomes "sound" and "assets" becomes empty; a folder outside the package stays as
// it is.
std::string withoutPackage(std::string folder) {
    if (!folder.starts_with(kPackage)) return folder;
    folder.erase(0, kPackage.size());
    if (folder.starts_with('/')) folder.erase(0, 1);
    return folder;
}

std::string withoutEndSlash(std::string folder) {
    if (folder.ends_with('/')) folder.pop_back();
    return folder;
}

}   // namespace

// --- Start and end ---

ZyrWise* ZyrWise::getInstance() {
    // Calls from within `_init` have to end here, or they would start it again.
    if (ZyrWise* running = Single<ZyrWise>::peek()) return running;
    ZyrWise* wise = Single<ZyrWise>::get();
    wise->_init();   // posts events, which ask for the instance
    return wise;
}

ZyrWise* _zyrwise() {
    return ZyrWise::getInstance();
}

bool ZyrWise::_init() {
    _emitterCache.wise = _bankCache.wise = this;
    // Before the engine starts, since `send` drops whatever comes while the road is closed.
    zv::road::open();
    initWwise();
    engine::scheduler().updateEachFrame(this, engine::Scheduler::kFirstPriority);
    AK::SoundEngine::RegisterGameObj(kListener);
    readBankInfo();
    verifyBankInfo();
    _settings.setup(kSettingsKey, false);
    _settings.loadData();
    // Applies the stored choice to the sound engine and the plain audio buses. The mute events are
    // looked up by name, so the bank tables have to be read by now.
    setBGMEnable(isBGMEnable());
    setSFXEnable(isSFXEnable());
    zv::connectScenePorts();
    return true;
}

bool ZyrWise::initWwise() {
    return PloxWwise::GetInstance()->Initialize(engine::java::packagedFiles(), getResourceDirFor_WwiseIO());
}

void ZyrWise::update(float) {
    // Positions first, so that this frame's rendering already uses them.
    _emitterCache.update();
    PloxWwise::UpdateWwise();
}

ZVReturn ZyrWise::clearAndReset() {
    Single<ZyrWise>::end();
    return {};
}

ZyrWise::~ZyrWise() {
    AK::SoundEngine::UnregisterGameObj(kListener);
    // From here on no frame may call `update` on an object that is going away.
    engine::scheduler().cancelAll(this);
    _eventCache.clear();
    _emitterCache.clear();
    _bankCache.clear();
    // Before the engine ends: callbacks still queued no longer match the counter, and new ones
    // aren't sent.
    zv::road::close();
    PloxWwise::TerminateWwise();
}

void ZyrWise::terminateWwise() {
    PloxWwise::TerminateWwise();
}

void ZyrWise::applicationDidEnterBackground() {
    // Android may kill a process in the background without another call, so the settings have to
    // be saved by now.
    _settings.saveData();
    AK::SoundEngine::Suspend(false);
}

void ZyrWise::applicationWillEnterForeground() {
    AK::SoundEngine::WakeupFromSuspend();
}

void ZyrWise::applicationWillTerminate() {
    // The facade itself stays alive here. When its destructor closes the road again, that does
    // nothing.
    zv::road::close();
    PloxWwise::TerminateWwise();
}

// --- The player's switches ---

void ZyrWise::setBGMEnable(bool on) {
    // Forced, because otherwise the event would be refused while an earlier one of the same name
    // still plays.
    postEvent(on ? "unmuteBGM" : "muteBGM", true, {});
    engine::audio().setMuted(engine::Bus::music, !on);   // plain files, too
    _settings.set(kMusic, on);
}

void ZyrWise::setSFXEnable(bool on) {
    postEvent(on ? "unmuteSFX" : "muteSFX", true, {});
    engine::audio().setMuted(engine::Bus::effects, !on);
    _settings.set(kEffects, on);
}

bool ZyrWise::isBGMEnable() const {
    return _settings.get(kMusic, _musicDefault);
}

bool ZyrWise::isSFXEnable() const {
    return _settings.get(kEffects, _effectsDefault);
}

void ZyrWise::stashBGMStatus() {
    _settings.set(kStashedMusic, isBGMEnable());
}

void ZyrWise::stashSFXStatus() {
    _settings.set(kStashedEffects, isSFXEnable());
}

void ZyrWise::applyStashedBGMStatus() {
    // With nothing stashed the music goes on. The stash isn't used up and can be applied again.
    setBGMEnable(_settings.get(kStashedMusic, true));
}

void ZyrWise::applyStashedSFXStatus() {
    setSFXEnable(_settings.get(kStashedEffects, true));
}

// --- Folders ---

std::string ZyrWise::getResourceDirFor_EngineIO_In_MAC_IOS() {
    // The folder is wherever the file search finds "Init.bnk". It is kept after that; an empty
    // result is looked up again next time.
    if (_engineDir.empty()) _engineDir = getDirForEngineIO("Init.bnk");
    engine::logDebug("__zv_2d__ ResourceDirForEngineIO:%s", _engineDir.c_str());
    return _engineDir;
}

std::string ZyrWise::getResourceDirFor_WwiseIO() {
    if (_soundEngineDir.empty()) _soundEngineDir = withoutPackage(getResourceDirFor_EngineIO_In_MAC_IOS());
    engine::logDebug("__zv_2d__ ResourceDirForWwiseIO:%s", _soundEngineDir.c_str());
    return _soundEngineDir;
}

std::string ZyrWise::getDirForEngineIO(const std::string& path) const {
    return ZVTools::removeLastPathComponent(engine::files().fullPath(path));
}

std::string ZyrWise::getDirForWwiseIO(const std::string& path) const {
    return withoutPackage(getDirForEngineIO(path));
}

void ZyrWise::addSearchPath(const std::string& path) {
    const std::string folder = getDirForWwiseIO(path);
    PloxWwise::GetInstance()->AddSearchPath(folder);
    const auto known = engine::files().getSearchPaths();
    // The known folders may be written either way, so "assets/sound/" and "sound" have to count as
    // the same.
    const bool isKnown = std::ranges::any_of(
        known, [&](const std::string& each) { return withoutEndSlash(withoutPackage(each)) == folder; });
    if (!isKnown) engine::files().addSearchPath(getDirForEngineIO(path));
}

// --- Places ---

void ZyrWise::EngineWorldPosToAkWorldPos(const engine::Vec3& world, engine::Vec3& out) {
    // Worked out at first use and then kept, so a later change of the visible size has no effect.
    // With 1280 x 720 the middle is (640, 360), and the point (740, 300, 0) becomes (100, -60, 0).
    if (!_middle) {
        const engine::Size visible = engine::stage().getVisibleSize();
        _middle = engine::Vec3(visible.width / 2, visible.height / 2, 0);
    }
    out = {world.x - _middle->x, world.y - _middle->y, world.z};
}

void ZyrWise::AkWorldPosToAkSoundPos(const engine::Vec3& position, AkTransform& out) const {
    // Front and top are the same for each sound and have to be unit vectors at right angles; only
    // the position differs.
    out = {{0, 1, 0}, {0, 0, 1}, position};
}
