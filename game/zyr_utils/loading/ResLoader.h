#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <string>
#include <vector>

namespace zyrutils {

// Fills the engine's caches before a screen needs them, at once or over several frames behind a loading bar.
//
// A loader is known by its name and lives as long as the program. It loads step by step only once; what is queued later
// waits for `startLoad`. A file that can't be read counts like any other: nothing stops a load.
class ResLoader : public engine::Ref {
public:
    static ResLoader* instance(const std::string& name);

    void addImgs2Load(const std::vector<std::string>& images);
    void addPlists2Load(const std::vector<std::string>& sheetImages);   // the frame list lies beside the picture
    void addAudios2Load(const std::vector<std::string>& sounds);
    // Each: vertex shader (empty: the built-in one), fragment shader, key of the program.
    void addShaders2Compile(const std::vector<std::vector<std::string>>& shaders);
    void addFuncs2Load(const std::vector<std::function<void()>>& steps);   // one a frame

    void startLoad();   // everything now, without reports
    // `progress` gets 0 to 100. Only the first start counts.
    void startLoadAsync(std::function<void(float percent)> progress, std::function<void()> finish);
    bool isFinished() const { return _state == State::finished; }
    void pauseLoading();   // after the step under way
    void resumeLoading();

private:
    enum class State { idle, loading, paused, finished };
    struct Shader {
        std::string vertexFile, fragmentFile, key;
    };

    void _loadNextResourceAsyns();
    void pictureLoaded();
    void addSheets() const;
    void loadSound();
    void loadShader();
    void runStep();
    void stepDone(int weight);   // counts, reports, and takes the next step
    void count(int weight);
    static void build(const Shader& shader, const std::string& vertexText, const std::string& fragmentText);

    std::string _name;
    std::function<void()> _finishCallback;
    std::function<void(float)> _progressCallback;
    std::vector<std::string> _imgs, _plists, _audios;
    std::vector<Shader> _shaders;
    std::vector<std::function<void()>> _funcs;
    size_t _picturesWanted = 0, _picturesLoaded = 0, _audioIdx = 0, _shaderIdx = 0, _funcIdx = 0;
    State _state = State::idle;
    bool _isBusy = false;   // a step is under way and will take the next one
    int _totalWeight = 0, _loadedWeight = 0;
};

}   // namespace zyrutils
