/*
 * Gives a test an engine whose assets come from a temporary folder, and collects the log lines. A
 * test describes its scene with a SceneFile; read() then writes it to the folder, drops the cached
 * files and lets a fresh ZYRReader load it.
 */
#pragma once

#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"
#include "tests/support/TempFolder.h"
#include "tests/zyream/SceneFile.h"

#include <gmock/gmock.h>
#include <string>
#include <vector>

// An engine without pictures, a folder of scene files, and what was logged.
class SceneTest : public testing::Test {
protected:
    explicit SceneTest(bool graphics = false) : runner({.graphics = graphics, .assets = folder.path()}) {
        engine::files().addSearchPath(folder.path());   // sees files that are written later
        engine::setLogSink([this](const std::string& line) { logged.push_back(line); });
    }
    // The sink holds this fixture's address, so it is replaced before the members it writes to are
    // destroyed.
    ~SceneTest() override { engine::setLogSink({}); }

    void write(const std::string& name, const SceneFile& scene) { folder.write(name, scene.bytes()); }

    engine::RefPtr<zyream::ZYRReader> newReader(zyream::ZYRMemberVariableAssigner* assigner = nullptr,
                                                zyream::ZYRSelectorResolver* resolver = nullptr,
                                                zyream::NodeLoaderListener* listener = nullptr) {
        return engine::RefPtr<zyream::ZYRReader>::adopt(
            new zyream::ZYRReader(zyream::NodeLoaderLibrary::getInstance(), assigner, resolver, listener));
    }
    engine::Node* read(const std::string& name) { return newReader()->readNodeGraphFromFile(name); }
    engine::Node* read(const SceneFile& scene) {
        write("scene.zyream", scene);
        // Scenes share one file name here, so a cached copy of an earlier scene must not answer
        // for the new one.
        zyream::ZYRReader::releaseAllZYRFileCache();
        return read("scene");
    }
    // Null when the scene's root is of another class than T, and also when read() gave null.
    template <class T> T* readAs(const SceneFile& scene) { return dynamic_cast<T*>(read(scene)); }

    // The order counts: the runner is built with the folder's path, and it is destroyed before the
    // folder and the log.
    TempFolder folder;
    std::vector<std::string> logged;
    engine::Runner runner;
};
