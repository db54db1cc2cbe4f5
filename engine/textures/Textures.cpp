/*
 * Keeps loaded textures in one map by key, with a second map from the names asked for to those
 * keys. A request looks in both, then finds the file, decodes it and files the texture. addImage
 * does this within the call; addImageAsync gives the decoding to the loader's workers and gets its
 * answer back through handover on the engine thread. A load under way is shared: a synchronous
 * request for the same file takes it over or waits for it, and complete() makes the texture once.
 * The maps have no lock, so workers touch only the loader and its loads.
 */
#include "engine/textures/Textures.h"

#include "engine/app/EngineConfig.h"
#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/images/Image.h"
#include "engine/threads/Tasks.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

namespace engine {

namespace {

constexpr std::string_view kNoPicture = "(null).tiff";   // asked for by who wants nothing at all

// One file on its way into the cache. What workers touch is guarded by the loader's lock.
struct Load {
    std::string path;
    bool premultiplyPng;

    // Moves forward only, under the lock. Whoever takes a load out of `_waiting` decodes it, so
    // one load is decoded once.
    enum class Stage { waiting, decoding, done } stage = Stage::waiting;
    RefPtr<Image> image;   // null when it is none
    struct Answer {
        handover::Ticket ticket;
        std::function<void()> f;
    };
    // Requests that came before the picture was done. Each function holds its load, a circle that
    // decode() breaks by taking the list out.
    std::vector<Answer> answers;

    // Engine thread only.
    bool complete = false;
    // Kept here as well as in the cache, so that answers which come after a removal still get it.
    RefPtr<Texture> texture;
};
using LoadPtr = std::shared_ptr<Load>;

// Decodes pictures, one or two at a time.
class Loader {
public:
    ~Loader() {
        end();
        for (const LoadPtr& load : _waiting) load->answers.clear();   // they hold the load in turn
    }

    // What is being decoded is finished, the rest waits for nobody.
    void end() {
        {
            // Set under the lock: a worker between its test and its sleep would otherwise miss the
            // wake-up, and join() would hang.
            std::lock_guard lock(_mutex);
            _ending = true;
        }
        _changed.notify_all();
        for (std::thread& worker : _workers) worker.join();
        _workers.clear();
    }

    // Workers start with the first load. After end() none is started; the load only lies in the
    // list, where finish() can still take it.
    void add(const LoadPtr& load) {
        const size_t wanted = _ending ? 0 : EngineConfig::isAddImageAsyncWith2Threads() ? 2 : 1;
        while (_workers.size() < wanted) _workers.emplace_back([this] { work(); });
        std::lock_guard lock(_mutex);
        _waiting.push_back(load);
        _changed.notify_all();
    }

    // `f` runs in a later frame, once the picture is decoded.
    void answer(const LoadPtr& load, std::function<void()> f) {
        // Drawn before the stage is looked at, so that on a virtual clock the answers keep the
        // order of the requests, whichever picture is ready first.
        const handover::Ticket ticket = handover::begin();
        {
            std::lock_guard lock(_mutex);
            // decode() sets the stage and takes the list under one lock. So either this function
            // is in the list it takes, or the stage reads done here and the answer goes out below.
            if (load->stage != Load::Stage::done) {
                load->answers.push_back({ticket, std::move(f)});
                return;
            }
        }
        handover::finish(ticket, std::move(f));
    }

    // Comes back when the picture is decoded; does it here when no worker has begun.
    void finish(const LoadPtr& load) {
        std::unique_lock lock(_mutex);
        const auto waiting = std::find(_waiting.begin(), _waiting.end(), load);
        if (waiting != _waiting.end()) {
            _waiting.erase(waiting);
            // Returns with the lock held and the stage done, so the wait below ends at once. Only
            // a load that a worker has begun is really waited for.
            decode(load, lock);
        }
        _changed.wait(lock, [&] { return load->stage == Load::Stage::done; });
    }

private:
    void work() {
        std::unique_lock lock(_mutex);
        while (true) {
            _changed.wait(lock, [this] { return _ending || !_waiting.empty(); });
            // Tested before the list, so what still waits at the end stays undecoded.
            if (_ending) return;
            const LoadPtr load = std::move(_waiting.front());
            _waiting.pop_front();
            decode(load, lock);
        }
    }

    // Called with the lock held and returns with it held. It is open while the file is read and
    // decoded, so other requests go on meanwhile.
    void decode(const LoadPtr& load, std::unique_lock<std::mutex>& lock) {
        load->stage = Load::Stage::decoding;
        lock.unlock();
        RefPtr<Image> image = Image::decode(files().bytes(load->path), load->path, load->premultiplyPng);
        if (image) image->stage();
        lock.lock();
        load->image = std::move(image);
        load->stage = Load::Stage::done;
        auto answers = std::exchange(load->answers, {});
        lock.unlock();
        _changed.notify_all();
        for (Load::Answer& answer : answers) handover::finish(answer.ticket, std::move(answer.f));
        lock.lock();
    }

    std::mutex _mutex;
    // Serves idle workers and finish() alike, hence notify_all: waking just one could pick the
    // wrong sleeper.
    std::condition_variable _changed;
    std::deque<LoadPtr> _waiting;
    std::vector<std::thread> _workers;
    bool _ending = false;
};

}   // namespace

struct Textures::State {
    // Every key that `names` leads to has its entry here. remove() and put() keep that so, and
    // find() relies on it when it uses operator[].
    std::map<std::string, RefPtr<Texture>, std::less<>> textures;   // by full path, or by the key of `put`
    std::map<std::string, std::string, std::less<>> names;          // names asked for, to the keys above
    std::unordered_map<std::string, LoadPtr> loads;                 // under way, by full path
    std::string placeholder;                                        // key of the last one that was handed out
    bool reportsMissing = true;
    Loader loader;   // last, so that its workers end first

    // The key of a cached texture; "" when there is none.
    std::string keyOf(std::string_view name) const {
        // Known names come first and cost no search for the file. After "a.png" was loaded from
        // "/res/a.png", `names` leads the one to the other, while the full path matches in
        // `textures` itself.
        if (const auto named = names.find(name); named != names.end()) return named->second;
        if (textures.contains(name)) return std::string(name);
        const std::string path = files().fullPath(name);
        return !path.empty() && textures.contains(path) ? path : "";
    }

    // With the switch on, a picture that isn't there is looked for once more as webp: "ui/bg.png"
    // then gives the path of "ui/bg.webp".
    std::string findFile(const std::string& name) const {
        const std::string path = files().fullPath(name);
        if (!path.empty() || !EngineConfig::isPictureReplaceWebp() || name.empty()) return path;
        return files().fullPath(paths::withoutEnding(name) + ".webp");
    }

    void reportMissing(const std::string& name) const {
        if (reportsMissing) log("No picture \"%s\"", name.c_str());
    }

    // Shown in place of a missing picture, and filed under its own name only.
    Texture* placeholderFor(const std::string& name) {
        const std::string empty = EngineConfig::getDefaultEmptyPic();
        if (name == kNoPicture || empty.empty()) return nullptr;
        const std::string path = findFile(empty);
        if (path.empty()) return nullptr;
        // Loaded by its own name, so the missing name stays unknown and the next request looks for
        // its file again.
        Texture* texture = load(empty, path);
        if (texture) placeholder = path;
        return texture;
    }

    // Three cases: filed already, under way in the loader, or not begun. The last is decoded here
    // and never enters `loads`, since nobody can join it before the call ends.
    Texture* load(const std::string& name, const std::string& path) {
        if (const auto cached = textures.find(path); cached != textures.end()) {
            remember(name, path);
            return cached->second;
        }
        const auto underWay = loads.find(path);
        const LoadPtr load = underWay != loads.end() ? underWay->second
                                                     : std::make_shared<Load>(Load{path, Image::isPngPremultiplied()});
        if (underWay != loads.end()) {
            loader.finish(load);
        } else {
            load->image = Image::decode(files().bytes(path), path, load->premultiplyPng);
        }
        return complete(load, name);
    }

    // Files a decoded picture, once for all who wait for it.
    Texture* complete(const LoadPtr& load, const std::string& name) {
        // The first to come makes the texture, be it a synchronous request or an answer. Later
        // ones take what it left, which is null when no texture could be made.
        if (!load->complete) {
            load->complete = true;
            loads.erase(load->path);
            load->texture = Texture::fromImage(load->image);
            load->image = nullptr;
            if (load->texture) textures[load->path] = load->texture;
        }
        const auto filed = textures.find(load->path);
        // Before a late answer comes, its texture may have been removed or replaced. The name must
        // not lead to a missing entry or to another picture then.
        if (filed != textures.end() && filed->second == load->texture) remember(name, load->path);
        return load->texture;
    }

    void remember(const std::string& name, const std::string& key) {
        if (name != key) names[name] = key;
    }

    void remove(const std::string& key) {
        const auto found = textures.find(key);
        if (found == textures.end()) return;
        // Keeps the texture until the function returns, so that it can't end before both maps are
        // in order.
        const RefPtr<Texture> held = std::move(found->second);
        textures.erase(found);
        std::erase_if(names, [&](const auto& name) { return name.second == key; });
    }
};

Textures::Textures() : _state(std::make_shared<State>()) {}
Textures::~Textures() = default;

void Textures::endLoading() {
    // Synchronous requests still work afterwards, as Loader::finish decodes on the calling thread
    // what no worker has begun.
    _state->loader.end();
}

Texture* Textures::addImage(const std::string& name) {
    if (Texture* texture = find(name)) return texture;
    const std::string path = _state->findFile(name);
    if (!path.empty()) return _state->load(name, path);
    _state->reportMissing(name);
    return _state->placeholderFor(name);
}

void Textures::addImageAsync(const std::string& name, Loaded f) {
    if (Texture* texture = find(name)) {
        // `f` may remove the texture from the cache; this reference keeps it until `f` is through.
        const RefPtr<Texture> held = texture;
        if (f) f(texture);
        return;
    }
    const std::string path = _state->findFile(name);
    if (path.empty()) {
        _state->reportMissing(name);
        if (f) f(nullptr);
        return;
    }
    LoadPtr& load = _state->loads[path];
    if (!load) {
        load = std::make_shared<Load>(Load{path, Image::isPngPremultiplied()});
        _state->loader.add(load);
    }
    // Holds the state weakly, since the state owns the loader, the loader the load and the load
    // this function. While `f` runs, the locked pointer keeps the state alive.
    _state->loader.answer(load, [weak = std::weak_ptr(_state), load = load, name, f = std::move(f)] {
        const std::shared_ptr<State> state = weak.lock();
        if (!state) return;
        Texture* texture = state->complete(load, name);
        if (f) f(texture);
    });
}

Texture* Textures::find(std::string_view name) const {
    const std::string key = _state->keyOf(name);
    return key.empty() ? nullptr : _state->textures[key].get();
}

Texture* Textures::put(const Image* image, const std::string& key) {
    const RefPtr<Texture> texture = Texture::fromImage(image);
    if (!texture) return nullptr;
    // keyOf() asks `names` first, so an old entry for this name would hide the new texture.
    _state->names.erase(key);
    const RefPtr<Texture> old = std::exchange(_state->textures[key], texture);
    return texture;
}

void Textures::remove(std::string_view name) {
    _state->remove(_state->keyOf(name));
}

void Textures::remove(const Texture* texture) {
    for (const auto& [key, cached] : _state->textures) {
        // The key is copied, since the original lies in the map node that remove() erases before
        // it goes through the names.
        if (cached == texture) return _state->remove(std::string(key));
    }
}

void Textures::removeUnused() {
    // Collected first, because remove() erases from the map that the loop walks through. A count
    // of 1 is the cache's own reference.
    std::vector<std::string> unused;
    for (const auto& [key, texture] : _state->textures)
        if (texture->getReferenceCount() == 1) unused.push_back(key);
    for (const std::string& key : unused) _state->remove(key);
}

void Textures::removeUnused(const std::set<std::string>& names) {
    for (const std::string& name : names) {
        const std::string key = _state->keyOf(name);
        if (!key.empty() && _state->textures[key]->getReferenceCount() == 1) _state->remove(key);
    }
}

bool Textures::reportMissing(bool on) {
    return std::exchange(_state->reportsMissing, on);
}

bool Textures::isPlaceholder(const Texture* texture) const {
    const auto found = _state->textures.find(_state->placeholder);
    return texture && found != _state->textures.end() && found->second == texture;
}

Textures& textures() {
    return *services()->textures;
}

}   // namespace engine
