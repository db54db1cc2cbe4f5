#include "tests/broken/Worlds.h"

#include "engine/base/Single.h"
#include "engine/files/Saves.h"
#include "game/base_world/saves/UserData.h"
#include "game/proto/WorldUserData.pb.h"
#include "tests/broken/Engine.h"
#include "tests/world/World.h"

using namespace engine;

namespace {

World& theWorld() {
    static World* const world = [] {
        theEngine();
        static World made;
        made.addBlock(made.addThing("sofa", {350, 650}), "cushion", {40, 0}, {"样式2"});
        made.addBehavior("样式1", "ran", {"b"}).set_is_loop(true);
        for (const std::string file : {"furniture.fsm", "furniture_show.fsm", "block_base.xml"})
            made.folder.write(file, files().text(ASSETS "/" + file));
        files().addSearchPath(made.folder.path());
        start::scenes();
        made.join();
        return &made;
    }();
    return *world;
}

Bytes bytesOf(const google::protobuf::MessageLite& message) {
    const std::string text = message.SerializeAsString();
    return {text.begin(), text.end()};
}

// With these bytes in one file: every thing is seen, moved, and sent an event, which ends exactly once.
void visit(const std::string& file, ByteSpan bytes) {
    theWorld().writeTables();
    if (!file.empty()) theWorld().folder.write(file, asText(bytes));
    bworld::ObjectSys* objects = bworld::ObjectSys::getInstance();
    for (const std::string& name : objects->getAllObjectNames()) objects->removeObject(name);
    releaseList::drain();
    Single<bworld::AssetMgr>::end();
    objects->parseFile();

    bworld::BlockLayer* map = bworld::BlockLayer::create();
    stage().overlay()->add(map);
    int open = 0;
    for (const std::string& name : objects->getAllObjectNames()) {
        theEngine().step();
        (void)map->getAssetTouchReceiver("single_click", objects->getObjectPosition(name));
        objects->setObjectRotate(name, 30);
        ++open;
        objects->sendEventToObject(name, "SELECT2", {}, [&open](bool) { --open; });
    }
    theEngine().step();
    map->leave();
    theEngine().step();
    theEngine().step();
    if (open != 0) std::abort();
    theWorld().heard.clear();
}

}   // namespace

std::vector<Bytes> objectTableSamples() {
    return {bytesOf(theWorld().objects)};
}

void readObjectTable(ByteSpan bytes) {
    visit("boxes.pb", bytes);
}

std::vector<Bytes> assetTableSamples() {
    return {bytesOf(theWorld().assets)};
}

void readAssetTable(ByteSpan bytes) {
    visit("box_assets.pb", bytes);
}

std::vector<Bytes> worldSaveSamples() {
    bwuserdataproto::UserData data;
    data.set_user_name("Ann");
    for (const char* state : {"样式2", "显示"}) (*data.mutable_objects())["sofa"].add_state(state);
    (*data.mutable_tasks())["t_sofa"] = true;
    return {bytesOf(data)};
}

void readWorldSave(ByteSpan bytes) {
    theWorld();
    Single<bworld::UserData>::end();
    saves().put("world_sys_userdata.dat", std::string(asText(bytes)));
    visit("", {});
}
