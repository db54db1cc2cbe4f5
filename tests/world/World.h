/*
 * Builds tables in memory, writes them to a temporary folder and runs the game's own world code
 * over them. The constructor fills in a map and one asset; callers add things and edit rows, and
 * then open() writes, starts, parses and shows the map in that order. The same object is the
 * game's delegate and object factory, so the game calls back here for file names, scales, the
 * group and new objects, and its events end up in heard. Changes to the tables take effect after
 * the next write and parse.
 */
#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/DefineVar.h"
#include "game/base_world/behaviors/AssetAgent.h"
#include "game/base_world/behaviors/BaseWorldBtLoader.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/nodes/AssetVorbelDelegate.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/base_world/touches/AssetTouchMgr.h"
#include "game/proto/AssetConfig.pb.h"
#include "game/proto/MapObjects.pb.h"
#include "game/start/Start.h"
#include "game/zyr_utils/machines/DelegateFactory.h"
#include "game/zyr_utils/machines/StateMachineLoader.h"
#include "kits/java/JavaSide.h"
#include "samples/compiler/Scene.h"
#include "tests/support/TempFolder.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// A small home of boxes, for tests and benchmarks: its tables in the making, the game around it, and an engine.
//
// A box is 100 x 100 round its anchor and runs by the game's machine "furniture", whose states wait for their pictures.
// Its scene moves the node "mark" to x = 1, 2, 3 in the timelines "a" (0.5 s), "b" and "c" (0.25 s each).
class World : public bworld::BaseWorldDelegate, private bworld::ObjectFactory {
public:
    using Vec2 = engine::Vec2;
    using Words = std::vector<std::string>;

    // A thing's tree, if the table names one, runs on this.
    struct Agent : bworld::AssetAgent {
        // Keeps the data for the caller to look at and does nothing else with it.
        void setData(const Data& given) override { data = given; }
        Data data;
    };
    // Takes its machine and tree from its table row and does without either if the row names none.
    struct Thing : bworld::BaseObject {
        zyrutils::StateMachine* _createStateMachine(const std::string& name) override {
            if (name.empty()) return nullptr;
            // Player casts the user object back to BaseObject*, so it has to be handed over as
            // exactly that type.
            return zyrutils::StateMachineLoader::getInstance()->createStateMachine(name,
                                                                                   static_cast<BaseObject*>(this));
        }
        zyrutils::ZUBehaviacTree* _createBehaviacTree() override {
            if (getObjectInfo()->getBehaviorTrees().empty()) return nullptr;
            agent = behaviac::Agent::Create<Agent>();
            // Once a row names trees at all, one of them must be filed under "base", as addBlock
            // does for blocks.
            agent->loadBt(getObjectInfo()->getBehaviorTrees().at("base"));
            return agent;
        }
        // The same agent that the game receives, remembered under its own type; null as long as
        // there is no tree.
        Agent* agent = nullptr;
    };

    explicit World(float side = 4000) {
        // Objects whose row says "家装" are made by createObject below. The entry is made here
        // because _initObjectFactorys adds none.
        _objectFactorys["家装"] = this;
        objectproto::MapInfo& map = *objects.mutable_map_info();
        put(map.mutable_map_size(), side, side);
        put(map.mutable_visible_grid_size(), 100, 100);
        put(map.mutable_character_grid_size(), 100, 50);
        addLayer("地毯层", 0, 500);
        addLayer("things", 1000, 3000);
        objectproto::Area* area = map.add_areas();
        area->set_id("home");
        area->set_zorder(20000);
        put(area->add_grids(), {6, 11});

        assetproto::Asset& box = (*assets.mutable_assets())["box"];
        // A reach of 50 makes the 100 x 100 square that takes taps; the foot on the floor is just
        // 20 x 20.
        putSquare(box.add_click_area(), 50);
        putSquare(box.add_bottom_area(), 10);
        putSquare(box.add_obstacle_area(), 10);
        addBehavior("样式1", "seq", {"a"});
        // Two timelines in a row of 0.25 s each, so this look lasts as long as the 0.5 s of "a".
        addBehavior("样式2", "seq", {"b", "c"});
        // Plays the same timeline as the first look but from another file, so that a change of
        // look can also be a change of scene file.
        addBehavior("样式3", "seq", {"a"}).set_res("other.zyream");
        for (const char* name : {"box", "other"}) writeScene(name, kScene);
    }
    // Members die after this body, so the engine is gone before the tables, folders and callbacks
    // that it uses.
    virtual ~World() { stop(); }

    // --- The tables ---
    assetproto::Behavior& addBehavior(const std::string& name, const std::string& type, const Words& timelines) {
        // An existing entry is reused: a second call for a name sets type and file again but adds
        // its timelines to those already there.
        assetproto::Behavior& behavior = (*(*assets.mutable_assets())["box"].mutable_behaviors())[name];
        behavior.set_type(type);
        behavior.set_res_type("zyream");
        behavior.set_res("box.zyream");
        for (const std::string& timeline : timelines) behavior.add_timelines()->set_tl(timeline);
        return behavior;
    }

    // With one block of its own name.
    objectproto::Object& addThing(const std::string& name, Vec2 place) {
        objectproto::Object& object = (*objects.mutable_objects())[name];
        object.set_desc("家装");
        object.set_area("home");
        // Must come before addBlock, which works out the block's cells from the object's position.
        put(object.mutable_position(), place);
        object.set_scale_x(1);
        object.set_scale_y(1);
        object.set_state_machine("furniture");
        // Things in this group are seen by a player without any group as well.
        object.add_groups("默认分组");
        addBlock(object, name, {}, {"样式1", "样式2", "样式3"});
        return object;
    }

    // It is filed under the display cell of its anchor, and stands on the floor's cell there.
    objectproto::Block& addBlock(objectproto::Object& object, const std::string& name, Vec2 offset,
                                 const Words& looks) {
        objectproto::Block& block = (*object.mutable_blockpool())[name];
        block.set_asset_id("box");
        block.set_layer("things");
        block.set_scale_x(1);
        block.set_scale_y(1);
        put(block.mutable_offset(), offset);
        (*block.mutable_behaviortrees())["base"] = "block_base";
        const Vec2 place = Vec2(object.position().x(), object.position().y()) + offset;
        // The sofa at (350, 650) gives 3.5 and 6.5, cut to the display cell (3, 6). The result is
        // stored, so a later change of position or offset in the table does not move it.
        put((*block.mutable_grids())["default"].add_points(), {std::trunc(place.x / 100), std::trunc(place.y / 100)});
        // The floor's cells step by half the character grid of 100 x 50, hence 50 and 25: (350,
        // 650) stands on (7, 26).
        put(block.add_obstacle_grids(), {std::trunc(place.x / 50), std::trunc(place.y / 25)});
        for (const std::string& look : looks) {
            // Lists the block in the state of that look and ties its key "show" to the asset's
            // behaviour of the same name. A look left out of the list does not show the block.
            objectproto::BlockInfo* use = shownIn(object, look).add_blocks();
            use->set_block_id(name);
            (*use->mutable_behaviors())["show"] = look;
        }
        return block;
    }

    static objectproto::SubStateMachineBlock& shownIn(objectproto::Object& object, const std::string& look) {
        // Creates both levels of the state path if they are absent, so asking for an unknown look
        // adds it to the table.
        return (*(*object.mutable_statemachineblocks())[look].mutable_substatemachineblocks())["显示"];
    }

    void writeScene(const std::string& name, const std::string& source) const {
        const samples::Value root = samples::parseSource(source, name);
        samples::Names names;
        // The compiler needs the names of a scene before it can compile it, so they are collected
        // in a first pass.
        names.scenes[name] = samples::namesOfScene(root);
        const samples::CompiledScene scene = samples::compileScene(name, root, names);
        folder.write(name + ".zyream", scene.file.SerializeAsString());
        // A scene may bring trees of its own; they are separate files and have to lie beside it.
        for (const auto& [file, tree] : scene.trees) folder.write(file, tree);
    }

    void writeTables() const {
        // These names must match what getObjectConfigFileName and getAssetConfigFileName return,
        // or the game looks for other files.
        folder.write("boxes.pb", objects.SerializeAsString());
        folder.write("box_assets.pb", assets.SerializeAsString());
    }

    // --- The game ---
    // Anew, with the saves of the last run.
    void startEngine() {
        // The old engine has to be gone before the next one starts. The saves folder is left
        // alone, which is how progress gets into the next run.
        stop();
        _phone.emplace(saves / "java");
        // Without graphics and with a fixed seed, so that runs can be repeated.
        runner.reset(new engine::Runner({.graphics = false, .assets = ASSETS, .saves = saves.path(), .seed = 1}));
        engine::files().addSearchPath(folder.path(), true);
        start::scenes();
        join();
        // openMap adds the map to the running scene, so there must be one, even if empty.
        engine::stage().run(engine::Scene::create());
    }

    // With whatever engine runs.
    void join() {
        behaviac::BaseWorldBtLoader::addMetaToZyrLader();
        // The creator is called for each delegate wanted, so machines do not share a Player.
        zyrutils::DelegateFactory::getInstance()->registerStateDelegateCreator(
            "家装物件", [] { return std::make_unique<Player>(); });
        // The game keeps calling this object, so it must outlive the engine; for an engine begun
        // by startEngine the destructor takes care of that.
        bworld::BaseWorldSys::getInstance()->setBaseWorldDelegate(this);
        bworld::BaseWorldSys::getInstance()->setMergeTextureEnable(false);
    }

    bworld::BlockLayer* openMap() {
        bworld::BlockLayer* map = bworld::BlockLayer::create();
        bworld::AssetTouchMgr* gestures = bworld::AssetTouchMgr::getInstance();
        gestures->addAssetTouchDetect("asset_touch_single_click", 0);
        gestures->addAssetTouchDetect("asset_touch_long_press", 1);
        // Gestures go to the map opened last.
        gestures->setDelegate(map);
        engine::stage().scene()->add(map);
        return map;
    }

    // All the way to a map at rest, whose lower left corner is the window's.
    void open() {
        // The order matters: the files must exist before the parse, and the engine must run before
        // its singletons are asked.
        writeTables();
        startEngine();
        bworld::ObjectSys::getInstance()->parseFile();
        openMap();
        // Longer than the 0.5 s of timeline "a", so the first look has played to its end.
        runner->run(0.7f);
        // Drops "enter" and whatever the start caused, so a test sees just the events it brings
        // about.
        heard.clear();
    }

    void stop() {
        // The runner goes first, while the phone it was started with still exists. Stopping twice,
        // or before any start, is harmless, as both holders may be empty.
        runner = nullptr;
        _phone.reset();
        // A static outlives the engine, so it is set back for whatever runs next in the process.
        bworld::DefineVar::UseMergeTextureFeature = true;
    }

    // Fits any message with x and y. The point's type is fixed and not deduced, so callers can
    // pass a braced pair such as {3, 14}.
    template <class Message> static void put(Message* target, Vec2 point) {
        target->set_x(point.x);
        target->set_y(point.y);
    }
    static void put(objectproto::Size* target, float width, float height) {
        target->set_width(width);
        target->set_height(height);
    }

    objectproto::MapObjects objects;
    assetproto::AssetConfig assets;
    // Handed to the game as the object group; set it before the tables are parsed.
    std::string group;
    float defaultScale = 1;
    Words heard;   // "start sofa SELECT2", "end sofa SELECT2", "refused sofa SELECT2", "enter", "exit"
    // Both last over restarts: the first holds tables and scenes, the second what the game stores.
    TempFolder folder, saves;
    std::unique_ptr<engine::Runner> runner;

    // --- As the world's delegate ---
    void playStory(std::string, std::function<void()> success, std::function<void()>) override { success(); }
    // playStory reports success at once, so there is no story under way to stop.
    void stopStory() override {}
    float getMapMinScale() override { return 0.5f; }
    float getMapMaxScale() override { return 2; }
    float getMapDefaultScale() override { return defaultScale; }
    void onObjectHandleEventStart(const std::string& object, const std::string& event) override {
        heard.push_back("start " + object + " " + event);
    }
    void onObjectHandleEventEnd(const std::string& object, const std::string& event, bool done) override {
        heard.push_back((done ? "end " : "refused ") + object + " " + event);
    }
    void mapOnEnter() override { heard.push_back("enter"); }
    void mapOnExit() override { heard.push_back("exit"); }
    // A story is about the object of its name.
    Words getObjectList(const std::string& story) override { return story.empty() ? Words() : Words{story}; }
    // An empty node stands in for the tips, so the caller gets something it can add.
    engine::Node* getAreaResDownloadTipsUI(const std::string&) override { return engine::Node::create(); }
    std::string getObjectConfigFileName() override { return "boxes.pb"; }
    std::string getAssetConfigFileName() override { return "box_assets.pb"; }
    std::string getTaskConfigFileName() override { return {}; }
    std::string getTaskChainAbTestGroupId() override { return {}; }
    void getTaskChainAbTestGroupList(Words&) override {}
    std::string getObjectAbTestGroupId() override { return group; }
    void _initObjectFactorys() override {}
    void _initAssetVorbelDelegateCreators() override {}

private:
    // Each timeline has a single key at time 0, so the mark jumps at the start and stays there.
    // Its x therefore tells which timeline was started last.
    static constexpr const char* kScene = R"({
        "root": {"class": "TarnixLayer", "children": [{"class": "QxNode", "id": "mark", "member": "mark"}]},
        "sequences": {"a": {"length": 0.5, "mark.position": [[0, [1, 0]]]},
                      "b": {"length": 0.25, "mark.position": [[0, [2, 0]]]},
                      "c": {"length": 0.25, "mark.position": [[0, [3, 0]]]}}})";

    struct Player : zyrutils::StateDelegate {
        void execStateAct(zyrutils::State* state, const zyrutils::_StateActInfo* action,
                          const zyrutils::Callback& done) override {
            // A state without an action has nothing to wait for; unless done is called here, the
            // machine would wait on.
            if (!action) return zyrutils::call(done);
            auto* object = static_cast<bworld::BaseObject*>(getUserObject());
            // done goes along with the behaviour, so the state ends when its blocks have finished.
            object->runBlockBehavior(state->getBindingStatePath4Blocks(), object->getBehaviorKey(*action), done);
        }
    };

    bworld::BaseObject* createObject(int index, std::unique_ptr<bworld::ObjectInfo> info) override {
        auto* thing = new Thing;
        // Hands the first reference to the engine's pool: the receiver has to retain the object to
        // keep it.
        thing->autorelease();
        thing->load(index, std::move(info));
        return thing;
    }

    void addLayer(const std::string& name, int begin, int end) {
        objectproto::Layer* layer = objects.mutable_map_info()->add_layers();
        layer->set_id(name);
        layer->set_zorder_begin(begin);
        layer->set_zorder_end(end);
    }

    static void putSquare(assetproto::Polygon* polygon, float reach) {
        // The corners run counter-clockwise round the anchor, and reach is half a side.
        for (const Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)})
            put(polygon->add_vertices(), corner * reach);
    }

    // Declared last, this would be destroyed before the runner; stop() in the destructor puts the
    // order right.
    std::optional<javaside::JavaSide> _phone;   // knows the version of the app, which the atlases of areas bear
};
