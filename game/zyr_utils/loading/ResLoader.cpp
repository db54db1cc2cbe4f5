/*
 * Loads queued pictures, sheets, sounds, shaders and steps into the engine's caches, either in one
 * loop or as a chain of callbacks. The chain asks for all pictures together, then takes the
 * sounds, shaders and steps one at a time; each that ends calls _loadNextResourceAsyns for the
 * next. _state says whether the chain may go on, _isBusy whether something under way will continue
 * it. Weights added while queueing make up the total for the bar.
 */
#include "game/zyr_utils/loading/ResLoader.h"

#include "engine/audio/Audio.h"
#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/render/Program.h"
#include "engine/schedule/Scheduler.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "engine/threads/Tasks.h"

#include <map>
#include <utility>

namespace zyrutils {

namespace {

// What each kind adds to the bar, about by what it costs.
constexpr int kPictureWeight = 100, kSoundWeight = 5, kShaderWeight = 10, kStepWeight = 50;

constexpr float kStepInterval = 1 / 60.f;

// Nothing here takes a loader out again, which is why the callbacks below can hold a bare `this`.
struct Loaders {
    std::map<std::string, engine::RefPtr<ResLoader>> byName;
};

std::string textOf(const std::string& file) {
    return file.empty() ? "" : engine::files().text(file);
}

}   // namespace

ResLoader* ResLoader::instance(const std::string& name) {
    engine::RefPtr<ResLoader>& loader = engine::Single<Loaders>::get()->byName[name];
    if (!loader) {
        loader = engine::RefPtr<ResLoader>::adopt(new ResLoader);
        loader->_name = name;
    }
    return loader;
}

void ResLoader::addImgs2Load(const std::vector<std::string>& images) {
    _imgs.insert(_imgs.end(), images.begin(), images.end());
    _totalWeight += kPictureWeight * int(images.size());
}

void ResLoader::addPlists2Load(const std::vector<std::string>& sheetImages) {
    _plists.insert(_plists.end(), sheetImages.begin(), sheetImages.end());
    _totalWeight += kPictureWeight * int(sheetImages.size());
}

void ResLoader::addAudios2Load(const std::vector<std::string>& sounds) {
    _audios.insert(_audios.end(), sounds.begin(), sounds.end());
    _totalWeight += kSoundWeight * int(sounds.size());
}

void ResLoader::addShaders2Compile(const std::vector<std::vector<std::string>>& shaders) {
    // Paths are resolved while queueing, so the worker in loadShader only has to read the files.
    const auto pathOf = [](const std::string& file) { return file.empty() ? "" : engine::files().fullPath(file); };
    for (const auto& texts : shaders) _shaders.push_back({pathOf(texts.at(0)), pathOf(texts.at(1)), texts.at(2)});
    _totalWeight += kShaderWeight * int(shaders.size());
}

void ResLoader::addFuncs2Load(const std::vector<std::function<void()>>& steps) {
    _funcs.insert(_funcs.end(), steps.begin(), steps.end());
    _totalWeight += kStepWeight * int(steps.size());
}

// The lists aren't emptied: another call goes through them again and repeats the steps. The finish
// callback isn't called from here.
void ResLoader::startLoad() {
    for (const std::string& image : _imgs) engine::textures().addImage(image);
    addSheets();
    for (const std::string& sound : _audios) engine::audio().preload(sound);
    for (const Shader& shader : _shaders) build(shader, textOf(shader.vertexFile), textOf(shader.fragmentFile));
    const auto steps = _funcs;   // a step may queue more
    for (const auto& step : steps) step();
    _state = State::finished;
}

void ResLoader::addSheets() const {
    for (const std::string& image : _plists) engine::spriteFrames().addSheet(engine::paths::sheetOfPicture(image));
}

void ResLoader::build(const Shader& shader, const std::string& vertexText, const std::string& fragmentText) {
    engine::Programs& programs = engine::programs();
    // The first program under a key stays; a later shader with the same key isn't built.
    if (!programs.find(shader.key)) programs.put(shader.key, programs.build(vertexText, fragmentText));
}

// --- Step by step ---

void ResLoader::startLoadAsync(std::function<void(float)> progress, std::function<void()> finish) {
    // After any earlier start, also startLoad, both new callbacks are dropped and finish is not
    // called.
    if (_state != State::idle) return;
    _state = State::loading;
    _loadedWeight = 0;
    _progressCallback = std::move(progress);
    _finishCallback = std::move(finish);

    std::vector<std::string> pictures = _imgs;
    pictures.insert(pictures.end(), _plists.begin(), _plists.end());
    // Set before the first request, as pictureLoaded compares with it to find the last picture.
    _picturesWanted = pictures.size();
    if (pictures.empty()) return _loadNextResourceAsyns();
    _isBusy = true;
    for (const std::string& picture : pictures)
        engine::textures().addImageAsync(picture, [this](engine::Texture*) { pictureLoaded(); });
}

void ResLoader::pictureLoaded() {
    ++_picturesLoaded;
    const bool isLast = _picturesLoaded == _picturesWanted;   // a report may change much
    count(kPictureWeight);
    if (!isLast) return;
    addSheets();   // their pictures are all here
    // Cleared even when paused: the next call then returns at once, and resumeLoading sees that it
    // has to restart the chain itself.
    _isBusy = false;
    _loadNextResourceAsyns();
}

void ResLoader::pauseLoading() {
    if (_state == State::loading) _state = State::paused;
}

void ResLoader::resumeLoading() {
    if (_state != State::paused) return;
    _state = State::loading;
    // If something is still under way, its end continues the chain. Starting here as well would
    // make two chains run side by side.
    if (!_isBusy) _loadNextResourceAsyns();
}

void ResLoader::_loadNextResourceAsyns() {
    if (_state == State::paused) return;
    // A load at once in between has left nothing to do but to tell the end.
    if (_state == State::loading) {
        if (_audioIdx < _audios.size()) return loadSound();
        if (_shaderIdx < _shaders.size()) return loadShader();
        if (_funcIdx < _funcs.size()) return runStep();
    }
    _state = State::finished;
    // Emptied before the call, so it runs once even if the chain comes here again.
    if (const auto finish = std::exchange(_finishCallback, {})) finish();
}

void ResLoader::loadSound() {
    _isBusy = true;
    // The index moves on before the sound is asked for, so the callback finds the next one. Its
    // bool is ignored: a failed sound counts too.
    engine::audio().preload(_audios[_audioIdx++], [this](bool) { stepDone(kSoundWeight); });
}

void ResLoader::loadShader() {
    _isBusy = true;
    struct Texts {
        std::string vertex, fragment;
    };
    const auto texts = std::make_shared<Texts>();
    // A copy, because queueing more shaders may move the list while the worker reads.
    const Shader shader = _shaders[_shaderIdx++];
    // The worker only reads the texts; the program is built in the closing callback.
    engine::tasks().add(
        engine::Queue::files,
        [texts, shader] {
            *texts = {textOf(shader.vertexFile), textOf(shader.fragmentFile)};
        },
        [this, texts, shader] {
            build(shader, texts->vertex, texts->fragment);
            stepDone(kShaderWeight);
        });
}

void ResLoader::runStep() {
    _isBusy = true;
    const auto step = _funcs[_funcIdx++];   // it may queue more
    step();
    // The next step comes from a timer, not from a direct call, which leaves room for a frame
    // between two steps.
    engine::scheduler().once(this, _name, kStepInterval, [this](float) {
        _isBusy = false;
        _loadNextResourceAsyns();
    });
    count(kStepWeight);
}

void ResLoader::stepDone(int weight) {
    // Reported while _isBusy is still set: a progress callback that pauses and resumes at once
    // doesn't start a second chain.
    count(weight);
    _isBusy = false;
    _loadNextResourceAsyns();
}

void ResLoader::count(int weight) {
    _loadedWeight += weight;
    // With two pictures and a sound the total is 205, so the first picture brings the bar to 48.8.
    // Steps queued during the load raise the total and can move it back.
    if (_progressCallback) _progressCallback(float(_loadedWeight * 100.0 / _totalWeight));
}

}   // namespace zyrutils
