/*
 * Hooks the behaviour tree workspace up to the engine. startGame() sets up the files and registers
 * for frames, after which update() passes on a rising frame count with the summed seconds.
 * updateTime() adds to the same sum but leaves the count alone.
 */
#include "game/zyream/script/BTManger.h"

#include "engine/base/Log.h"
#include "engine/schedule/Scheduler.h"
#include "game/zyream/script/vorbelBtLoader.h"
#include "kits/behaviac/Log.h"
#include "kits/behaviac/Workspace.h"

#include <utility>

using namespace engine;

namespace {

constexpr int kXml = 1;

}   // namespace

BTManger::BTManger() {
    behaviac::setLog([](const std::string& line) { log("%s", line.c_str()); });
}

BTManger::~BTManger() {
    scheduler().stopUpdates(this);
    behaviac::Workspace::get().setClock(0, 0);   // agents that ended in the last frame go while there is an engine
    behaviac::setLog({});
}

void BTManger::startGame() {
    // The flag is set before anything else runs, so a second call leaves without registering
    // again.
    if (std::exchange(_isStarted, true)) return;
    setRootPath("");
    behaviac::vorbelBtLoader::addMetaToZyrLader();
    behaviac::Workspace::get().setFiles("", kXml);
    scheduler().updateEachFrame(this);
}

void BTManger::update(float seconds) {
    // Frames of 0.5 and 0.25 seconds give (1, 0.5), then (2, 0.75).
    behaviac::Workspace::get().setClock(++_frame, _seconds += seconds);
}

void BTManger::updateTime(float seconds) {
    behaviac::Workspace::get().setTime(_seconds += seconds);
}

std::string BTManger::getGlobalDataVar(const std::string& name, VorbelErrorInfo& error) const {
    const auto found = _globals.find(name);
    // A variable that holds "" is found too and leaves the error untouched, which tells it from an
    // unknown one.
    if (found != _globals.end()) return found->second;
    error = {2, "没有找到全局变量[" + name + "]"};
    return "";
}
