#pragma once

#include "engine/base/Life.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {
class Texture;
}

// Warms the caches before a level opens, so that the first drag neither waits for a picture nor for a sound.
//
// It follows a packaged list: a file in each line, sounds (".mp3"), sheets (".plist") and single pictures.
class ProController : public CorvaneDelegate {
public:
    // Nothing waits: pictures and sounds arrive later. `onProgress` hears which part of the list has been asked for.
    void preloadResourcesWithLoading(const std::string& fileName, bool, const std::function<void(float)>& onProgress);
    // Files the pictures of all sheets that were listed so far.
    void plistImageAsyncCallbackForAllPlistFile();

    float getLoadedCount() const { return _loadedCount; }
    int getLineCount() const { return _lineCount; }   // of the last list
    const std::vector<std::string>& getPlistFiles() const { return _plistFiles; }

    void corvaneInterstitialAdCallback(std::string) override {}
    void corvaneInterstitialAdOpen() override {}
    void corvaneInterstitialAdClose() override {}

private:
    void preload(const std::string& line);
    void plistImageAsyncCallback(engine::Texture* texture);

    float _loadedCount = 0;   // sounds asked for, pictures that have come
    int _lineCount = 0;
    std::vector<std::string> _plistFiles;   // each once
    engine::Life _life;
};
