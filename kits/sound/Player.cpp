/*
 * Plays the events of loaded banks for registered objects. post() makes an entry in _playing,
 * _decoder fetches its sound, and goOn() moves it forward, called by fill() when there is a sound
 * device and by render() when there is none. Whatever ends a sound only sets isOver; render()
 * later removes the entry and hands its callback to _reporter. So render() has to be called
 * regularly, even with a device. _mutex guards the shared maps and the state of the media, and is
 * not held while files are read or sounds decoded.
 */
#include "kits/sound/Player.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/time/Clock.h"
#include "kits/sound/NameHash.h"
#include "kits/sound/SoundFolders.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace sound {

namespace {

constexpr int kMusicFadeMilliseconds = 400;   // it makes room for the next one
constexpr float kFarAside = 340;              // points from the middle
constexpr float kFarthestSide = 0.7f;         // of the loudness goes from the other side there

// Callers take 14 for "nothing plays". Numbers go on after a new start, so that a late end can't be taken for another.
constexpr uint32_t kFirstPlaying = 1000;
uint32_t nextPlaying = kFirstPlaying;

// The ending is dropped and nameHash() ignores case, so "Music.bnk" and "music" are the same bank.
uint32_t bankID(std::string_view file) {
    return nameHash(engine::paths::withoutEnding(file));
}

// Returns a copy, or an empty value for a missing key. This lets calls be nested, as in
// getSwitch(), where the inner result is a temporary that is gone after the statement.
template <class Map, class Key> typename Map::mapped_type valueAt(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

// Unlike valueAt(), this tells a missing number from a stored 0.
template <class Key> std::optional<float> numberAt(const std::map<std::string, float>& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? std::nullopt : std::optional(found->second);
}

}   // namespace

Player::Player() : _time(engine::clock().steadySeconds()), _hasDevice(engine::hasSoundDevice()) {
    if (_hasDevice) engine::setMixerInput([this](float* samples, int frames) { fill(samples, frames); });
}

Player::~Player() {
    // The mixer lets go of fill() first, before the entries it walks through are cleared.
    if (_hasDevice) engine::setMixerInput({});
    _decoder.drop();
    std::vector<Post> ended;
    {
        const std::lock_guard lock(_mutex);
        for (const auto& [id, playing] : _playing) ended.push_back(playing.post);
        _playing.clear();
    }
    // Sounds that are still playing get their end reported too, which has to be added before
    // _reporter is finished.
    report(std::move(ended));
    _reporter.finish();
}

// --- Banks ---

AKRESULT Player::load(const std::string& file, uint32_t& id) {
    // The id is set before anything can fail, so the caller has it in every case.
    id = bankID(file);
    {
        const std::lock_guard lock(_mutex);
        if (_banks.contains(id)) return AKRESULT::success;
    }
    const CAkFileHelpers* folders = CAkDefaultIOHookBlocking::current();
    const std::string path = folders ? folders->find(file) : "";
    if (path.empty()) return AKRESULT::failure;
    // Read without the lock, so that fill() needn't wait for a file.
    auto bank = Bank::parse(engine::files().text(path), engine::paths::folderOf(path));
    if (!bank) {
        engine::log("The sound bank \"%s\" can't be read", path.c_str());
        return AKRESULT::failure;
    }
    const std::lock_guard lock(_mutex);
    // If the same bank was loaded by another call in the meantime, emplace keeps that one and
    // drops this; the result is a success either way.
    _banks.emplace(id, std::move(bank));
    return AKRESULT::success;
}

AKRESULT Player::unload(const std::string& file) {
    const std::lock_guard lock(_mutex);
    const auto found = _banks.find(bankID(file));
    if (found == _banks.end()) return AKRESULT::failure;
    // The entries stay until render() takes them out. Each shares ownership of its bank, so its
    // pointer to the event holds after the erase below.
    for (auto& [id, playing] : _playing) playing.isOver |= playing.bank == found->second;
    _banks.erase(found);
    return AKRESULT::success;
}

uint32_t Player::loadLater(const std::string& file, BankCallback callback, void* cookie) {
    _reporter.add([this, file, callback, cookie] {
        uint32_t id = 0;
        const AKRESULT result = load(file, id);
        callback(id, result, cookie);
    });
    // The id is known from the name alone and is returned whether or not the load will succeed.
    return bankID(file);
}

void Player::unloadLater(const std::string& file, BankCallback callback, void* cookie) {
    _reporter.add([this, file, callback, cookie] { callback(bankID(file), unload(file), cookie); });
}

bool Player::hasBank(const std::string& name) const {
    const std::lock_guard lock(_mutex);
    // The name is hashed as it stands, so it has to come without the file's ending.
    return _banks.contains(nameHash(name));
}

// --- Objects ---

void Player::addObject(Object object) {
    const std::lock_guard lock(_mutex);
    // An object added twice keeps its switches, listeners and position.
    _emitters.try_emplace(object);
}

bool Player::removeObject(Object object) {
    const std::lock_guard lock(_mutex);
    // Its sounds are ended as well, and their callbacks still follow through render().
    for (auto& [id, playing] : _playing) playing.isOver |= playing.post.event.object == object;
    return _emitters.erase(object) > 0;
}

void Player::setDefaultListeners(std::set<Object> listeners) {
    const std::lock_guard lock(_mutex);
    _defaultListeners = std::move(listeners);
}

bool Player::addListener(Object object, Object listener) {
    const std::lock_guard lock(_mutex);
    const auto found = _emitters.find(object);
    return found != _emitters.end() && found->second.listeners.insert(listener).second;
}

bool Player::removeListener(Object object, Object listener) {
    const std::lock_guard lock(_mutex);
    const auto found = _emitters.find(object);
    return found != _emitters.end() && found->second.listeners.erase(listener) > 0;
}

bool Player::setPosition(Object object, const AkSoundPosition& position) {
    const std::lock_guard lock(_mutex);
    const auto found = _emitters.find(object);
    if (found == _emitters.end()) return false;
    found->second.position = position;
    return true;
}

std::optional<AkSoundPosition> Player::getPosition(Object object) const {
    const std::lock_guard lock(_mutex);
    // Empty both for an unknown object and for one that was never given a position.
    return valueAt(_emitters, object).position;
}

// --- Events ---

uint32_t Player::post(uint32_t event, Object object, EventCallback callback, void* cookie) {
    const std::lock_guard lock(_mutex);
    const auto emitter = _emitters.find(object);
    if (emitter == _emitters.end()) return 0;
    for (const auto& [bankID, bank] : _banks) {
        const auto found = bank->events.find(event);
        if (found == bank->events.end()) continue;
        // Comes before the new entry is made, so a stop event can only reach sounds that were
        // already there.
        act(found->second);

        if (nextPlaying < kFirstPlaying) nextPlaying = kFirstPlaying;   // after four billion sounds
        const uint32_t id = nextPlaying++;
        // Stop and mute events get an entry as well. Having no media they are over at once, and
        // the next render() that isn't suspended reports their end like any other.
        Playing& playing = _playing[id];
        playing.post = {{object, id, event}, callback, cookie};
        playing.bank = bank;
        // Points into the bank, which `playing.bank` keeps alive.
        playing.event = &found->second;
        playing.voice.loop = found->second.loop;
        // The switch is looked at only now; setting it later doesn't change a sound that has
        // begun.
        playing.media = found->second.mediaFor(valueAt(emitter->second.switches, found->second.group));
        playing.isOver = !playing.media;
        if (playing.media) decode(playing.media);
        return id;
    }
    return 0;
}

void Player::act(const Bank::Event& event) {
    switch (event.action) {
    case Bank::Action::play: break;
    case Bank::Action::stop:
        // Reaches the event's sounds on all objects, not just on the one the stop was posted for.
        for (auto& [id, playing] : _playing)
            if (playing.post.event.eventID == event.stopped)
                fadeOut(playing, playing.event->bus == Bus::music ? kMusicFadeMilliseconds : 0);
        break;
    case Bank::Action::mute: _muted[size_t(event.bus)] = true; break;
    case Bank::Action::unmute: _muted[size_t(event.bus)] = false; break;
    }
}

void Player::decode(const std::shared_ptr<Media>& media) {
    // One job per file: a second post while it is decoding just waits for the same data, and a
    // broken file isn't tried again.
    if (media->state != Media::State::asleep) return;
    media->state = Media::State::decoding;
    _decoder.add([this, media] {
        auto data = engine::decodeSound(media->file);
        // Taken only after the slow part. State and data change under one lock, so nobody sees
        // "ready" without the data.
        const std::lock_guard lock(_mutex);
        media->state = data ? Media::State::ready : Media::State::broken;
        media->data = std::move(data);
    });
}

// Music is big, even packed, and much of it is heard once.
void Player::forgetUnlessPlayed(Media& media) {
    const auto playsIt = [&](const auto& each) { return each.second.media.get() == &media; };
    // A file still being decoded is left alone, since its job will write to it. The caller has
    // already erased the ended sound, which would otherwise count as playing it.
    if (media.state != Media::State::ready || std::ranges::any_of(_playing, playsIt)) return;
    media.state = Media::State::asleep;
    media.data = nullptr;
}

void Player::stop(uint32_t id, int fadeMilliseconds) {
    const std::lock_guard lock(_mutex);
    const auto found = _playing.find(id);
    if (found != _playing.end()) fadeOut(found->second, fadeMilliseconds);
}

void Player::fadeOut(Playing& playing, int fadeMilliseconds) {
    if (fadeMilliseconds <= 0) {
        // Without a fade the sound ends at once, even in the middle of an earlier fade. Otherwise
        // the first fade wins, and a second call neither restarts nor lengthens it.
        playing.isOver = true;
    } else if (!playing.fade) {
        // Counted in frames: 400 milliseconds are four tenths of kRate.
        playing.fade = playing.fadeLeft = long(fadeMilliseconds) * engine::SoundData::kRate / 1000;
    }
}

void Player::stopAll(Object object) {
    const std::lock_guard lock(_mutex);
    for (auto& [id, playing] : _playing) playing.isOver |= playing.post.event.object == object;
}

// --- Values ---

bool Player::setSwitch(const std::string& group, const std::string& value, Object object) {
    const std::lock_guard lock(_mutex);
    const auto found = _emitters.find(object);
    if (found == _emitters.end()) return false;
    found->second.switches[group] = value;
    return true;
}

void Player::setState(const std::string& group, const std::string& value) {
    const std::lock_guard lock(_mutex);
    _states[group] = value;
}

bool Player::setParameter(const std::string& name, float value, Object object) {
    const std::lock_guard lock(_mutex);
    const auto found = _emitters.find(object);
    if (found == _emitters.end()) return false;
    found->second.parameters[name] = value;
    return true;
}

bool Player::setParameterOf(uint32_t id, const std::string& name, float value) {
    const std::lock_guard lock(_mutex);
    // A sound's own values last as long as its entry; once render() has removed it, this returns
    // false.
    const auto found = _playing.find(id);
    if (found == _playing.end()) return false;
    found->second.parameters[name] = value;
    return true;
}

std::string Player::getSwitch(const std::string& group, Object object) const {
    const std::lock_guard lock(_mutex);
    return valueAt(valueAt(_emitters, object).switches, group);
}

std::string Player::getState(const std::string& group) const {
    const std::lock_guard lock(_mutex);
    return valueAt(_states, group);
}

std::optional<float> Player::getParameter(const std::string& name, Object object) const {
    const std::lock_guard lock(_mutex);
    return numberAt(valueAt(_emitters, object).parameters, name);
}

std::optional<float> Player::getParameterOf(uint32_t id, const std::string& name) const {
    const std::lock_guard lock(_mutex);
    const auto found = _playing.find(id);
    return found == _playing.end() ? std::nullopt : numberAt(found->second.parameters, name);
}

bool Player::isMuted(Bus bus) const {
    const std::lock_guard lock(_mutex);
    return _muted[size_t(bus)];
}

// --- Time ---

void Player::render() {
    const double now = engine::clock().steadySeconds();
    std::vector<Post> ended;
    {
        const std::lock_guard lock(_mutex);
        // Leaves before _time is touched; wake() sets it anew.
        if (_isSuspended) return;
        _owed += (now - std::exchange(_time, now)) * engine::SoundData::kRate;
        // The rounding error is carried over, so the sounds don't drift from the clock. From 735.4
        // owed frames 735 are played and 0.4 stay; from 735.6 it is 736, and -0.4 stays.
        const long frames = std::lround(_owed);
        _owed -= double(frames);
        for (auto each = _playing.begin(); each != _playing.end();) {
            // With a device fill() moves the sounds, and doing it here too would run them twice as
            // fast.
            if (!_hasDevice && frames > 0) goOn(each->second, nullptr, size_t(frames));
            if (!each->second.isOver) {
                ++each;
                continue;
            }
            // Moved out before the erase: `over` keeps the bank alive, and with it the event that
            // is read below.
            Playing over = std::move(each->second);
            each = _playing.erase(each);
            // The voice goes on without its entry, so that fill() can still let it die away. It
            // has its own hold on the data, which may be forgotten right after this.
            _leaving.add(std::move(over.voice));
            ended.push_back(over.post);
            if (over.media && over.event->bus == Bus::music) forgetUnlessPlayed(*over.media);
        }
    }
    report(std::move(ended));
}

void Player::fill(float* samples, int frames) {
    const std::lock_guard lock(_mutex);
    _leaving.fill(samples, size_t(frames));
    int heard = 0;
    for (auto& [id, playing] : _playing) {
        // A suspended sound fades from hearing but isn't marked as over, and as goOn() isn't
        // called, its fade stands still as well.
        if (_isSuspended || playing.isOver)
            playing.voice.fadeAway(samples, size_t(frames));
        else
            goOn(playing, ++heard > engine::kMostHeard ? nullptr : samples, size_t(frames));
    }
}

void Player::goOn(Playing& playing, float* samples, size_t frames) {
    // Also keeps entries without media away from the line below.
    if (playing.isOver) return;
    const Media& media = *playing.media;
    // Empty until the file is decoded, so it is asked for again at each call.
    if (!playing.voice.data) playing.voice.data = media.data;
    // Shortened before the loudness is worked out. A fade of 1000 frames in blocks of 400 has 600,
    // 200 and 0 left, giving 0.6, 0.2 and silence, and the sound is over with the third block.
    if (playing.fade) playing.fadeLeft = std::max(playing.fadeLeft - long(frames), 0L);
    const bool goesOn = playing.voice.play(samples, frames, loudnessOf(playing));
    playing.isOver = !goesOn || media.state == Media::State::broken || (playing.fade && playing.fadeLeft == 0);
}

engine::Loudness Player::loudnessOf(const Playing& playing) const {
    const auto emitter = _emitters.find(playing.post.event.object);
    if (_muted[size_t(playing.event->bus)] || emitter == _emitters.end()) return {0, 0};
    // Somebody has to listen: one default listener or one of the object's own is enough.
    if (_defaultListeners.empty() && emitter->second.listeners.empty()) return {0, 0};
    engine::Loudness loudness;
    if (const auto& position = emitter->second.position) {
        // Only the far side gets quieter. At x = 170 `aside` is 0.35 and the result {0.65, 1}; at
        // -340 or beyond it is -0.7 and gives {1, 0.3}.
        const float aside = std::clamp(position->position.x / kFarAside, -1.f, 1.f) * kFarthestSide;
        loudness = {1 - std::max(aside, 0.f), 1 + std::min(aside, 0.f)};
    }
    const float faded = playing.fade ? float(playing.fadeLeft) / float(playing.fade) : 1;
    return loudness * (playing.event->volume * faded);
}

void Player::report(std::vector<Post> ended) {
    // Posts without a callback have nobody to tell, and if none is left no job is added.
    std::erase_if(ended, [](const Post& post) { return !post.callback; });
    if (ended.empty()) return;
    _reporter.add([ended = std::move(ended)] {
        // Runs as a job of _reporter and takes no lock, so a callback may post or stop sounds
        // itself.
        for (const Post& post : ended) post.callback(AK_EndOfEvent, post.event, post.cookie);
    });
}

void Player::suspend() {
    const std::lock_guard lock(_mutex);
    _isSuspended = true;
}

void Player::wake() {
    const std::lock_guard lock(_mutex);
    _isSuspended = false;
    // Without this the next render() would count the whole pause as owed time, and with no device
    // would run all sounds forward by it at one go.
    _time = engine::clock().steadySeconds();
}

}   // namespace sound
