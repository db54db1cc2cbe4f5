/*
 * Builds scene files, floor shapes and flight paths as protobuf messages, and reads such bytes
 * back by putting the result on the stage. Each reader starts the engine, turns the bytes into a
 * node or an action, and hands a node to play(), which steps the runner so that drawing and
 * timelines run too. Where a class wants a path instead of bytes, the input goes through a file in
 * fastFolder() under a fixed name.
 */
#include "tests/broken/Scenes.h"

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "game/proto/TriangleInfo.pb.h"
#include "game/zparticle/ZParticleSystem.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/nodes/TiledPolygonSprite.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/ZyreamAnim.h"
#include "tests/broken/Engine.h"
#include "tests/support/TempFolder.h"
#include "tests/zyream/SceneFile.h"

using namespace engine;

namespace {

Bytes bytesOf(const std::string& text) {
    return {text.begin(), text.end()};
}

// Adds the particle system to the scene classes once, before anybody gets the library. Samples and
// reader both come through here, so they know the same classes.
zyream::NodeLoaderLibrary* loaders() {
    [[maybe_unused]] static const bool plugged = (ZRP::ZParticleSystem::addToSceneFiles(), true);
    return zyream::NodeLoaderLibrary::getInstance();
}

// A null root is allowed and leaves the scene empty, as a refused file may give no node. The
// second step of 0.3 seconds passes the first key of the scene sample, at 0.1, and the whole
// sequence of the flight sample.
void play(Node* root) {
    Runner& runner = theEngine();
    Scene* scene = Scene::create();
    if (root) scene->add(root);
    stage().run(scene);
    runner.step();
    runner.step(0.3f);
}

}   // namespace

// A node of every class, with all its properties, moved by a timeline.
std::vector<Bytes> sceneSamples() {
    using namespace zyream;
    SceneFile scene;
    auto& sequence = *scene.file.add_sequences();
    sequence.set_duration(0.5f);
    sequence.set_chainedsequenceid(-1);
    sequence.add_callbackkeyframes()->set_callbacktype(1);
    sequence.add_wisekeyframes()->set_event_name("pop");
    scene.file.set_autoplaysequenceid(0);

    // This reference and node point into the file's messages. They stay good while more nodes are
    // added, because protobuf keeps repeated messages where they are.
    auto& all = scene.add(scene.root(), "QxNode");
    for (const SceneClass& type : kSceneClasses) {
        // Leaves out classes that cannot be made: abstract ones and those without a loader.
        if (type.trait == SceneClass::Abstract || !loaders()->getNodeLoader(std::string(type.name))) continue;
        auto& node = scene.add(all, std::string(type.name));
        scene.key(node, std::string(type.name));
        scene.member(node, "it");
        for (const SceneProperty& property : propertiesOf(type)) {
            // These kinds refer to a further scene file, which this sample does not bring along.
            if (property.kind == PropertyKind::ZYRFile || property.kind == PropertyKind::TableviewZyrFile) continue;
            auto& value = scene.set(node, std::string(property.name), property.kind);
            // Fills one field or so for each kind, which is enough to give it a value of the right
            // form. Kinds not listed keep what set() made.
            switch (property.kind) {
            case PropertyKind::Position: value.mutable_position()->set_x(1); break;
            case PropertyKind::Size: value.mutable_size()->set_width(30); break;
            case PropertyKind::Float:
            case PropertyKind::FloatScale:
            case PropertyKind::Degrees: value.set_floatvalue(20); break;
            case PropertyKind::Point:
            case PropertyKind::FloatVar:
            case PropertyKind::FloatXY:
            case PropertyKind::ScaleLock: value.mutable_vec2()->set_x(2); break;
            case PropertyKind::Text:
            // Text is stored once in the file and referred to by number, so the value is the index
            // that text() returns. Track names below work the same way.
            case PropertyKind::String: value.set_intvalue(scene.text("Words")); break;
            case PropertyKind::Block: value.mutable_block()->set_target(1); break;
            case PropertyKind::BlockControl: value.mutable_block_control()->set_target(2); break;
            case PropertyKind::FrameSet: value.mutable_frameset()->add_frames(); break;
            case PropertyKind::Integer: value.set_intvalue(50); break;
            case PropertyKind::SeparatorCheck: value.set_boolvalue(true); break;
            case PropertyKind::MinMaxCurveData:
                value.mutable_minmaxcurvedata()->set_scalar(2);
                value.mutable_minmaxcurvedata()->mutable_maxcurve()->add_keys()->set_value(3);
                break;
            case PropertyKind::MinMaxGradientData:
                value.mutable_minmaxgradientdata()->mutable_maxgradient()->add_colorkeys()->set_time(9);
                break;
            case PropertyKind::EmissionData: value.mutable_emissiondata()->add_bursts()->set_count(9); break;
            default: break;
            }
        }
        auto& tracks = *node.add_animatedproperties();
        // Each node gets the full list of tracks, whether or not its class has such a property,
        // and each key holds a vec2 whatever the track's kind. Loading therefore has to cope with
        // values that do not suit.
        for (const SceneProperty& track : scene::kTracks) {
            auto& property = *tracks.add_properties();
            property.set_name(scene.text(std::string(track.name)));
            property.set_type(int(track.kind));
            for (const float time : {0.1f, 0.4f}) {
                auto& keyframe = *property.add_keyframes();
                keyframe.set_time(time);
                keyframe.mutable_easing()->set_type(1);
                keyframe.mutable_value()->mutable_vec2()->set_x(3);
            }
        }
    }
    // Also without the many, so that damage hits the few bytes of the frame.
    SceneFile small("QxSprite");
    small.custom(small.embed(small.root(), "itself"), "open", PropertyKind::Check);
    (*small.file.mutable_vorbel()->mutable_vorbeltrees())["a_1"].set_treetype("btn");
    return {bytesOf(scene.bytes()), bytesOf(small.bytes())};
}

void readScene(ByteSpan bytes) {
    theEngine();
    // Gets its own copy of the bytes under shared ownership, so the reader may hold on to them
    // after the caller's span is gone.
    const auto reader = RefPtr<zyream::ZYRReader>::adopt(new zyream::ZYRReader(loaders()));
    play(reader->readNodeGraphFromData(std::make_shared<Bytes>(bytes.begin(), bytes.end()), nullptr, {680, 1200}));
}

// A rectangle of 100 by 50. The eight numbers are x and y of the corners (0,0), (100,0), (100,50)
// and (0,50), and the six indices make two triangles that share the edge from corner 0 to corner
// 2. Damage can leave an index without a corner, or an odd count.
std::vector<Bytes> floorSamples() {
    PrototTriangle::TriangleInfo shape;
    for (const int index : {0, 1, 2, 0, 2, 3}) shape.add_indices(index);
    for (const float v : {0.f, 0.f, 100.f, 0.f, 100.f, 50.f, 0.f, 50.f}) shape.add_vertices(v);
    return {bytesOf(shape.SerializeAsString())};
}

void readFloor(ByteSpan bytes) {
    theEngine();
    auto* floor = createRef<zyream::TiledPolygonSprite>();
    const uint32_t pixel = 0xFFFFFFFF;
    // One white pixel will do as texture, since only the shape is under test.
    floor->setTexture(Texture::fromPixels(&pixel, 1, 1, {10, 10}, true));
    floor->setPbvertsFile(fastFolder().write("floor.pb", asText(bytes)));
    play(floor);
}

// Two tracks with keys at 0, 0.1 and 0.2 seconds, whose x goes 0, 10, 20 by 100 * time.
std::vector<Bytes> flightSamples() {
    SceneFile scene;
    scene.file.add_sequences()->set_duration(0.3f);
    auto& tracks = *scene.add(scene.root(), "QxNode").add_animatedproperties();
    for (const char* name : {"position", "scale"}) {
        auto& track = *tracks.add_properties();
        track.set_name(scene.text(name));
        for (const float time : {0.f, 0.1f, 0.2f}) {
            auto& keyframe = *track.add_keyframes();
            keyframe.set_time(time);
            keyframe.mutable_easing()->set_type(35);
            keyframe.mutable_easing()->mutable_opt()->mutable_easing4fopt()->set_x1(0.3f);
            keyframe.mutable_value()->mutable_vec2()->set_x(100 * time);
            keyframe.add_equalpoints()->set_x(5);
            keyframe.add_equalpoints()->set_y(5);
        }
    }
    return {bytesOf(scene.bytes())};
}

void readFlight(ByteSpan bytes) {
    theEngine();
    // The file below has the same name each time, so a cached copy would hide the new bytes.
    zyream::ZYRReader::releaseAllZYRFileCache();
    auto* flight = zyream::ZyreamAnim::createFromAnimFile(fastFolder().write("way.zyranim", asText(bytes)));
    // Set before getAction(), so that the action is made with the end point known.
    flight->endPoint = {50, 50};
    Node* node = Node::create();
    node->run(flight->getAction());
    play(node);
}
