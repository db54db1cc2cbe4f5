#pragma once

#include "engine/nodes/Node.h"

#include <functional>

namespace zyrutils {
class TarnixSpine;
}

enum ResLoadType { kLoadMap, kLoadLevel };

// The curtain behind which a level is built, or left for the map. It takes all touches, and goes by itself.
class AppLoading : public engine::Node {
public:
    static constexpr int kTag = 1988;

    static AppLoading* Layer(ResLoadType type);
    static AppLoading* open(ResLoadType type);   // on the running scene; null while there is one already
    static bool isOpen();

    void setResType(ResLoadType type) { _resType = type; }
    void setPopLevelId(int levelId) { _popLevelId = levelId; }
    int getPopLevelId() const { return _popLevelId; }

    void onEnter() override;

private:
    void play(const std::string& animation, std::function<void()> then);
    void onCovered();
    void onLoadEnd();
    void enterLevel();
    void leaveLevel();

    ResLoadType _resType = kLoadLevel;
    int _popLevelId = 0;
    bool _started = false;
    zyrutils::TarnixSpine* _curtain = nullptr;   // a child; null without its files
};
