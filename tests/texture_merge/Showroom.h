#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/textures/Textures.h"
#include "game/texture_merge/MergeHelper.h"
#include "game/texture_merge/SheetFiles.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/reader/ZYRReader.h"
#include "tests/texture_merge/Sheets.h"
#include "tests/zyream/SceneFile.h"

#include <optional>

// One area of a map, as far as the merger sees it: things, each a scene file that shows the frames of one sheet.
class Showroom : public tp::MergeDataSource, public tp::MergeDelegate {
public:
    static constexpr const char* kArea = "hall";

    explicit Showroom(engine::StartOptions options) : _options(std::move(options)) {
        _options.assets = assets.path();
        _options.saves = saves.path();
    }
    virtual ~Showroom() = default;

    // Its frames stand in a row, a little off the pixels. Things are made before the game starts.
    void makeThing(const std::string& name, const std::vector<sheets::Frame>& frames, float spacing = 36) {
        sheets::write(assets, name, frames);
        SceneFile scene;
        float x = 20.3f;
        for (const sheets::Frame& frame : frames) {
            auto& node = scene.add(scene.root(), "QxSprite");
            scene.set(node, "position", zyream::PropertyKind::Position).mutable_position()->set_x(x);
            auto* picture = scene.set(node, "displayFrame", zyream::PropertyKind::SpriteFrame).mutable_spriteframe();
            picture->set_framename(scene.text(frame.name));
            picture->set_spritesheet(scene.text(name + ".plist"));
            x += spacing;
        }
        assets.write(name + ".zyream", scene.bytes());
        things.push_back(name);
    }

    void start() {
        runner.reset();
        runner.emplace(_options);
        engine::stage().run(engine::Scene::create());
        merger().addDataSource(this);
        merger().addDelegate(this);
        atlases.clear();
        reports.clear();
        _ownSheets.clear();
    }

    // From the atlases once there are any, else each from its own sheet.
    void showThings(float spacing = 36) {
        engine::stage().scene()->clear();
        float y = 20.6f;
        for (const std::string& thing : things) {
            const std::string sheet = thing + ".plist";
            const bool isMerged = !atlases.empty() && merger().IsMergedInArea(kArea, thing, sheet);
            if (!isMerged && engine::spriteFrames().addSheet(sheet)) _ownSheets.insert(sheet);
            const auto reader = engine::RefPtr<zyream::ZYRReader>::adopt(
                new zyream::ZYRReader(zyream::NodeLoaderLibrary::getInstance()));
            reader->batchMode = true;
            reader->setPlist(isMerged ? atlases : tp::NameSet{sheet}, atlases);
            engine::Node* node = reader->readNodeGraphFromFile(thing);
            node->setPositionY(y);
            engine::stage().scene()->add(node);
            y += spacing;
        }
    }

    static tp::MergeHelper& merger() { return *tp::MergeHelper::getInstance(); }

    tp::SceneFrames mergeDataInfoById(const std::string&) override {
        ++questions;
        tp::SceneFrames frames;
        for (const std::string& thing : things) frames[thing].try_emplace(thing + ".plist");
        return frames;
    }
    tp::NameSet needClearPlist(const std::string&) override { return _ownSheets; }
    tp::NameSet needClearTexturePath(const std::string&) override {
        tp::NameSet pictures;
        for (const std::string& sheet : _ownSheets) pictures.insert(tp::getExistTextureFullPathOfPlistName(sheet));
        return pictures;
    }
    void finishMergeTexture(const std::string&, const tp::NameSet& plists, bool merged) override {
        atlases = plists;
        reports.push_back(merged ? "merged" : "loaded");
        _ownSheets.clear();
    }

    TempFolder assets, saves;
    std::optional<engine::Runner> runner;
    std::vector<std::string> things;
    tp::NameSet atlases;
    std::vector<std::string> reports;
    int questions = 0;

private:
    engine::StartOptions _options;
    tp::NameSet _ownSheets;
};
