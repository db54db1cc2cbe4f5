/*
 * Checks the reader that turns scene files into trees of nodes: whom it tells about members,
 * custom properties and loaded nodes, how it works out positions and sizes, how it joins files
 * embedded in others, and what it leaves after a failure. Most tests build a SceneFile, write it
 * to the test's folder and read it back by name, then look at the nodes, the reader's managers and
 * the log. A Diary stands in for the game's objects and keeps the calls in the order they came.
 * File bytes are cached by name across readers, which matters wherever a test writes the same name
 * twice.
 */
#include "engine/app/Stage.h"
#include "engine/nodes/Layer.h"
#include "engine/nodes/Scene.h"
#include "engine/sprites/Sprite.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "tests/zyream/SceneTest.h"

#include <functional>

namespace zyream {
namespace {

using engine::Node;
using engine::Ref;
using engine::RefPtr;
using engine::Value;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Writes down what it is told, and takes what it is told to take.
class Diary : public ZYRMemberVariableAssigner, public NodeLoaderListener {
public:
    std::vector<std::string> lines;
    // The one name for which the answer is true, which means that nobody else needs to be asked.
    // Empty by default, so every named member or property is declined.
    std::string takes;

    bool onAssignZYRMemberVariable(Ref*, const std::string& name, Node*) override {
        lines.push_back("member " + name);
        return name == takes;
    }
    // Has no answer to give, so it is told about the member even when the call before it took it.
    void onAssignZYRMemberVariableWithClass(Ref*, const std::string& name, Node*, const std::string& type) override {
        lines.push_back(type + " " + name);
    }
    bool onAssignZYRCustomProperty(Ref*, const std::string& name, const Value& value) override {
        lines.push_back(name + "=" + value.toText());
        return name == takes;
    }
    // The tag identifies the node; -1 is what a node without a tag in its file reports.
    void onNodeLoaded(Node* node, NodeLoader*) override { lines.push_back("loaded " + std::to_string(node->getTag())); }
};

// Can be the root of a file or the owner handed to the reader, and in both roles it hears of
// members by itself.
class Screen : public engine::Layer, public Diary {};

class ReadingTest : public SceneTest {};

// A node's member and custom properties are told before its children are read, and its loading
// after them, so "b" is announced after "a" but loaded before it.
TEST_F(ReadingTest, tellsTheOwnerInTheOrderOfTheFile) {
    SceneFile scene("Screen");
    auto& a = scene.add(scene.root(), "QxNode");
    scene.set(a, "tag", PropertyKind::Integer).set_intvalue(1);
    scene.member(a, "a");
    scene.custom(a, "price", PropertyKind::Float).set_floatvalue(2.5f);
    auto& b = scene.add(a, "QxNode");
    scene.set(b, "tag", PropertyKind::Integer).set_intvalue(2);
    scene.member(b, "b");
    write("screen.zyream", scene);

    // The standard library knows no "Screen", so a loader has to be registered before the reading,
    // or nothing would make the root.
    auto* library = NodeLoaderLibrary::newDefaultNodeLoaderLibrary();
    library->registerNodeLoader("Screen", RefPtr<NodeLoader>::adopt(new LoaderFor<Screen, NodeLoader>));
    Diary others;
    // Adopting takes over the reference that new returns; an ordinary RefPtr would add a second
    // one and the reader would not be freed.
    const auto reader = RefPtr<ZYRReader>::adopt(new ZYRReader(library, &others, nullptr, &others));
    auto* screen = dynamic_cast<Screen*>(reader->readNodeGraphFromFile("screen"));
    ASSERT_TRUE(screen);

    // The root declines the members, so they are passed on and appear in both diaries. Its own
    // loading is told to itself alone, and the custom property goes to the reader's assigner
    // alone.
    EXPECT_THAT(screen->lines, ElementsAre("member a", "QxNode a", "member b", "QxNode b", "loaded -1"));
    EXPECT_THAT(others.lines,
                ElementsAre("member a", "QxNode a", "price=2.5000000", "member b", "QxNode b", "loaded 2", "loaded 1"));
    EXPECT_THAT(logged, IsEmpty());
}

// The owner is asked first. It answers true for "taken", which ends the matter, and false for
// "left", which then goes to the reader's assigner as well.
TEST_F(ReadingTest, asksTheReadersAssignerOnlyForWhatTheOwnerLeaves) {
    SceneFile scene;
    // With 2 the member is offered to the owner handed in with the reading, not to the file's
    // root.
    scene.member(scene.add(scene.root(), "QxNode"), "taken", 2);
    scene.member(scene.add(scene.root(), "QxNode"), "left", 2);
    write("a.zyream", scene);
    const auto owner = RefPtr<Screen>::adopt(new Screen);
    owner->takes = "taken";
    Diary others;
    newReader(&others)->readNodeGraphFromFile("a", owner);
    EXPECT_THAT(owner->lines, ElementsAre("member taken", "QxNode taken", "member left", "QxNode left"));
    EXPECT_THAT(others.lines, ElementsAre("member left", "QxNode left"));
}

// A callback may start another reading while the outer one is halfway through a node. Loaders are
// shared between the two, so what they hold for the outer node must survive the inner one.
TEST_F(ReadingTest, letsWhoIsToldReadOtherFilesMeanwhile) {
    struct Reader : Diary {
        std::function<void()> readAnother;
        bool onAssignZYRMemberVariable(Ref* target, const std::string& name, Node* node) override {
            readAnother();
            return Diary::onAssignZYRMemberVariable(target, name, node);
        }
        bool onAssignZYRCustomProperty(Ref* node, const std::string& name, const Value& value) override {
            readAnother();
            return Diary::onAssignZYRCustomProperty(node, name, value);
        }
    } told;
    told.readAnother = [&] { EXPECT_TRUE(read("other")); };   // with the same loaders
    write("other.zyream", SceneFile());
    SceneFile scene;
    scene.member(scene.root(), "root");
    // Three properties put an inner reading between one and the next. If it wiped the list being
    // worked through, "b" or "c" would be missing. No values are set, so they read 0.
    for (const char* name : {"a", "b", "c"}) scene.custom(scene.root(), name, PropertyKind::Integer);
    write("scene.zyream", scene);
    EXPECT_TRUE(newReader(&told)->readNodeGraphFromFile("scene"));
    EXPECT_THAT(told.lines, ElementsAre("member root", "QxNode root", "a=0", "b=0", "c=0"));
}

// A missing file still gives a scene, only an empty one, so the caller gets no null here.
TEST_F(ReadingTest, opensAFileAsASceneOfItsOwn) {
    write("a.zyream", SceneFile("QxSprite"));
    EXPECT_EQ(newReader()->createSceneWithNodeGraphFromFile("a")->getChildren().size(), 1u);
    EXPECT_TRUE(newReader()->createSceneWithNodeGraphFromFile("missing")->getChildren().empty());
}

// Reads the picture names without building nodes: the root's class is one that nothing makes, and
// the call succeeds all the same.
TEST_F(ReadingTest, tellsWhichPicturesABatchFileWantsMerged) {
    SceneFile scene("Unheard");   // no node is made
    scene.file.add_sequences()->set_name(scene.text("in"));
    auto& batch = *scene.file.mutable_batchzyr();
    auto& groups = *batch.mutable_frames();
    groups["lamp"].add_texturename("on.png");
    groups["lamp"].add_texturename("off.png");
    // The same name also stands in the plain list below, and the plain entry wins: "tree.png" ends
    // up holding just itself, not "replaced.png".
    groups["tree.png"].add_texturename("replaced.png");
    batch.mutable_textures()->add_texturename("tree.png");
    write("area.batchzyream", scene);

    const auto reader = newReader();
    // This call wants the name with its ending, unlike readNodeGraphFromFile, which tries the
    // endings itself. The two failures must not spoil the reader for the third call.
    EXPECT_FALSE(reader->readFrameNamesFromFile("area"));
    EXPECT_FALSE(reader->readFrameNamesFromFile("missing.batchzyream"));
    ASSERT_TRUE(reader->readFrameNamesFromFile("area.batchzyream"));
    EXPECT_TRUE(reader->batchMode);
    EXPECT_EQ(reader->getFrameNames(),
              (ZYRReader::FrameNames{{"lamp", {"on.png", "off.png"}}, {"tree.png", {"tree.png"}}}));
    // The timelines are read along with the names. The file sets no id for "in", so it is 0.
    EXPECT_EQ(reader->getAnimationManager()->getSequenceId("in"), 0);
}

// The parent measures 100 x 200. From the upper left, y = 20 becomes 200 - 20 = 180; from the
// right, x = 10 becomes 100 - 10 = 90. In percent, 50 of 100 and 25 of 200 both give 50. A unit
// the reader doesn't know gives 0.
TEST_F(ReadingTest, placesNodesByUnitsAndCorners) {
    struct Case {
        const char* what;
        float x, y;
        int corner, unit;
        engine::Vec2 expected;
    };
    for (const Case& c : {
             Case{"points", 10, 20, 0, 0, {10, 20}},
             Case{"from the upper left", 10, 20, 1, 0, {10, 180}},
             Case{"from the upper right", 10, 20, 2, 0, {90, 180}},
             Case{"from the lower right", 10, 20, 3, 1, {90, 20}},
             Case{"percent", 50, 25, 0, 2, {50, 50}},
             Case{"unknown unit", 50, 25, 0, 5, {0, 0}},
         }) {
        SCOPED_TRACE(c.what);
        SceneFile scene;
        // The root needs a size, since corners and percentages of the child's position are
        // measured against it.
        auto* size = scene.set(scene.root(), "contentSize", PropertyKind::Size).mutable_size();
        size->set_width(100);
        size->set_height(200);
        auto* position =
            scene.set(scene.add(scene.root(), "QxNode"), "position", PropertyKind::Position).mutable_position();
        position->set_x(c.x);
        position->set_y(c.y);
        position->set_referencecorner(c.corner);
        position->set_xunit(c.unit);
        position->set_yunit(c.unit);
        EXPECT_EQ(read(scene)->getChildren()[0]->getPosition(), c.expected);
    }
}

// The root has no parent node yet, so the size passed in takes that place: the width is 300 - 10 =
// 290, the height 50 percent of 80 = 40.
TEST_F(ReadingTest, measuresTheRootAgainstTheParentGiven) {
    SceneFile scene;
    auto* size = scene.set(scene.root(), "contentSize", PropertyKind::Size).mutable_size();
    size->set_width(10);
    size->set_widthunit(3);   // less than the parent's
    size->set_height(50);
    size->set_heightunit(2);   // percent
    write("a.zyream", scene);
    EXPECT_EQ(newReader()->readNodeGraphFromFile("a", nullptr, {300, 80})->getContentSize(), engine::Size(290, 40));
}

// A width of 10 points doubles to 20. The height is a share of the parent, 50 percent of 80, and
// stays 40; scaling it too would count the factor twice.
TEST_F(ReadingTest, scalesPointsButNotPercentages) {
    // The factor belongs to the class and not to one reader, so it is set before the reader is
    // made.
    ZYRReader::setResolutionScale(2);
    SceneFile scene;
    auto* size = scene.set(scene.root(), "contentSize", PropertyKind::Size).mutable_size();
    size->set_width(10);
    size->set_height(50);
    size->set_heightunit(2);
    write("a.zyream", scene);
    EXPECT_EQ(newReader()->readNodeGraphFromFile("a", nullptr, {300, 80})->getContentSize(), engine::Size(20, 40));
}

// The second class is used quietly: the unknown first name is no error as long as the other one
// can be made.
TEST_F(ReadingTest, takesTheSecondClassWhenNobodyKnowsTheFirst) {
    SceneFile scene("LyShop");
    scene.root().set_fallbackclassname(scene.text("QxSprite"));
    EXPECT_TRUE(readAs<engine::Sprite>(scene));
    EXPECT_THAT(logged, IsEmpty());
}

// Carries one sequence through the reader: its name and length, a sound event, and tracks of
// several kinds, one of which holds a value of the wrong kind. The reading must get through all of
// them.
TEST_F(ReadingTest, handsKeyframesToTheTimeline) {
    SceneFile scene("QxSprite");
    auto& sequence = *scene.file.add_sequences();
    // The sequence's id links it to the tracks below, which carry the same 4. Its place in the
    // file, 0, differs, so mixing up id and place would show.
    sequence.set_sequenceid(4);
    sequence.set_name(scene.text("in"));
    sequence.set_duration(2);
    sequence.set_chainedsequenceid(-1);
    auto& event = *sequence.add_wisekeyframes();
    event.set_bnk_file_name("ui.bnk");
    event.set_event_name("pop");
    event.add_params()->set_value(0.5f);

    auto& tracks = *scene.root().add_animatedproperties();
    tracks.set_sequenceid(4);
    // Adds a track with one keyframe and returns that keyframe's value to be filled in. Protobuf
    // keeps repeated messages by pointer, so the reference stays good when more tracks are added.
    const auto track = [&](const char* name, PropertyKind kind) -> ZyreamInfo::Value& {
        auto& property = *tracks.add_properties();
        property.set_name(scene.text(name));
        property.set_type(int(kind));
        return *property.add_keyframes()->mutable_value();
    };
    auto& color = *track("color", PropertyKind::Color3).mutable_color3();
    color.set_r(255);
    color.set_g(300);
    track("string", PropertyKind::Text).set_intvalue(scene.text("Hello"));
    track("opacity", PropertyKind::Byte).set_floatvalue(7);   // of another kind: reads 0
    // Property 0 is the "color" track, the first one added.
    auto& easing = *tracks.mutable_properties(0)->mutable_keyframes(0)->mutable_easing();
    easing.set_type(2);
    easing.mutable_opt()->mutable_easing1fopt()->set_value(1.5f);

    // The plain property beside the animated one is the value at rest, which the manager keeps as
    // the base value.
    auto* rest = scene.set(scene.root(), "color", PropertyKind::Color3).mutable_color3();
    rest->set_b(9);

    write("a.zyream", scene);
    const auto reader = newReader();
    Node* root = reader->readNodeGraphFromFile("a");
    ASSERT_TRUE(root);
    const ZYRAnimationManager* manager = reader->getAnimationManager();
    // The manager hangs on the root as its user object, and that is how it can be found again from
    // the node.
    EXPECT_EQ(root->getUserObject(), manager);
    EXPECT_EQ(manager->getSequenceDuration("in"), 2);
    const Value sound = manager->getSequence(4)->getWiseChannel()->getKeyframes()[0]->getValue();
    // A sound keyframe is a list: the event's name is at 1 and the parameters at 3, each of them a
    // list with its value at 1.
    EXPECT_EQ(sound[1].toText(), "pop");
    EXPECT_EQ(sound[3][0][1].toFloat(), 0.5f);
    // A file without callback keyframes gets no such channel, so whoever asks for it must expect
    // null.
    EXPECT_FALSE(manager->getSequence(4)->getCallbackChannel());
    EXPECT_EQ(manager->getBaseValue(root, "color")["b"].toInt(), 9);
}

// --- Files in files ---

class SubFileTest : public SceneTest {};

// The embedded root replaces the placeholder and takes over its properties: tag 7 wins over 1.
// Custom properties pass only if the embedded root has one of the same name, so "allowed" is told
// again and "forbidden" is not.
TEST_F(SubFileTest, putsTheEmbeddedRootInThePlaceholdersPlace) {
    SceneFile inner("QxSprite");
    inner.set(inner.root(), "tag", PropertyKind::Integer).set_intvalue(1);
    inner.custom(inner.root(), "allowed", PropertyKind::Check).set_boolvalue(false);
    inner.add(inner.root(), "QxNode");
    write("ui/inner.zyream", inner);

    SceneFile outer;
    auto& place = outer.embed(outer.root(), "inner.png");   // any ending
    outer.set(place, "tag", PropertyKind::Integer).set_intvalue(7);
    outer.set(place, "rotation", PropertyKind::Degrees).set_floatvalue(30);
    outer.custom(place, "forbidden", PropertyKind::Check).set_boolvalue(true);
    outer.custom(place, "allowed", PropertyKind::Check).set_boolvalue(true);
    write("ui/outer.zyream", outer);

    Diary diary;
    const auto reader = newReader(&diary, nullptr, &diary);
    // The folder is put before the names of embedded files; the outer file is asked for with its
    // folder written out.
    reader->setZYRRootPath("ui/");
    Node* root = reader->readNodeGraphFromFile("ui/outer");
    ASSERT_TRUE(root);
    Node* embedded = root->getChildren()[0];
    EXPECT_TRUE(dynamic_cast<engine::Sprite*>(embedded));
    EXPECT_EQ(embedded->getTag(), 7);
    EXPECT_EQ(embedded->getRotation(), 30);
    EXPECT_EQ(embedded->getChildren().size(), 1u);
    EXPECT_TRUE(ZYRAnimationManager::fromNode(embedded));
    // Each file's root has an animation manager of its own, while ordinary nodes inside a file
    // have none.
    EXPECT_NE(embedded->getUserObject(), root->getUserObject());
    EXPECT_FALSE(embedded->getChildren()[0]->getUserObject());
    // The embedded file is finished first, so its root is reported loaded with its own tag 1,
    // before the placeholder's properties arrive. The two -1 are the inner child and the outer
    // root.
    EXPECT_THAT(diary.lines, ElementsAre("allowed=false", "loaded -1", "loaded 1", "allowed=true", "loaded -1"));
    EXPECT_THAT(logged, IsEmpty());
}

// The dot is in the folder's name. Cutting the name at its last dot to drop an ending would leave
// just "ui".
TEST_F(SubFileTest, liesInAnyFolder) {
    write("ui.v2/inner.zyream", SceneFile("QxSprite"));
    SceneFile outer;
    outer.embed(outer.root(), "ui.v2/inner");
    EXPECT_TRUE(read(outer));
}

// Sequences that don't animate the property put it back there.
TEST_F(SubFileTest, restsAsItsPlaceholderSays) {
    SceneFile inner("QxSprite");
    inner.custom(inner.root(), "opacity", PropertyKind::Byte).set_intvalue(255);
    write("inner.zyream", inner);

    // The placeholder gives the embedded root a rotation and an opacity, and also the tracks that
    // animate them. The values at rest must be the placeholder's, 100 for opacity and not the
    // inner file's 255.
    SceneFile outer;
    auto& place = outer.embed(outer.root(), "inner");
    outer.set(place, "rotation", PropertyKind::Degrees).set_floatvalue(30);
    outer.custom(place, "opacity", PropertyKind::Byte).set_intvalue(100);
    auto& tracks = *place.add_animatedproperties();
    for (const char* name : {"rotation", "opacity"}) tracks.add_properties()->set_name(outer.text(name));
    write("outer.zyream", outer);

    const auto reader = newReader();
    Node* root = reader->readNodeGraphFromFile("outer");
    ASSERT_TRUE(root);
    const Node* embedded = root->getChildren()[0];
    const ZYRAnimationManager* manager = reader->getAnimationManager();
    EXPECT_EQ(manager->getBaseValue(embedded, "rotation").toFloat(), 30);
    EXPECT_EQ(manager->getBaseValue(embedded, "opacity").toInt(), 100);
    // The placeholder's tracks are filed under the node that replaced it, so they can be looked up
    // with the embedded root.
    EXPECT_EQ(manager->getNodeSequences(embedded).size(), 1u);
}

// The outer root is itself a placeholder, so the node returned comes from the inner file, and the
// outer file's manager must take that node as its root.
TEST_F(SubFileTest, mayBeNothingButAnotherFile) {
    SceneFile inner("QxSprite");
    auto& sequence = *inner.file.add_sequences();
    sequence.set_duration(0.1f);
    // The sequence above sets no id, so it has the default 0 and is the one played at the start.
    inner.file.set_autoplaysequenceid(0);
    write("inner.zyream", inner);
    SceneFile outer("ZYRFile");
    outer.set(outer.root(), "zyrFile", PropertyKind::ZYRFile).set_intvalue(outer.text("inner"));
    write("outer.zyream", outer);

    const auto reader = newReader();
    const RefPtr<Node> root = reader->readNodeGraphFromFile("outer");
    EXPECT_TRUE(dynamic_cast<engine::Sprite*>(root.get()));
    EXPECT_EQ(reader->getAnimationManager()->getRootNode(), root);
    engine::Scene* shown = engine::Scene::create();
    shown->add(root);
    engine::stage().run(shown);
    // Longer than the 0.1 seconds of the sequence, so that its end falls within the run.
    runner.run(0.3f);   // the inner file's timeline ends well, too
    EXPECT_THAT(logged, IsEmpty());
}

// Properties are told once for the file that declares them and once for the placeholder that
// changes them. The placeholder in "top" sets none, so the ones from the level below must not be
// told again on its behalf.
TEST_F(SubFileTest, givesEachPlaceholderItsOwnCustomProperties) {
    SceneFile leaf;
    leaf.custom(leaf.root(), "deep", PropertyKind::Integer);
    write("leaf.zyream", leaf);
    SceneFile middle;
    middle.custom(middle.embed(middle.root(), "leaf"), "deep", PropertyKind::Integer).set_intvalue(1);
    write("middle.zyream", middle);
    SceneFile top;
    top.embed(top.root(), "middle");
    write("top.zyream", top);

    Diary diary;
    newReader(&diary)->readNodeGraphFromFile("top");
    EXPECT_THAT(diary.lines, ElementsAre("deep=0", "deep=1"));
}

// Each file with scripts has a manager, and an embedded one also knows the managers of the files
// around it, each under the path of placeholder keys that leads from that file down to it.
TEST_F(SubFileTest, linksScriptsByPathsOfKeys) {
    SceneFile leaf, middle, top;
    for (SceneFile* file : {&leaf, &middle, &top}) file->file.mutable_vorbel()->set_vorbelenabled(true);
    // The file lists trees by id; the manager turns this round and finds the id by type and then
    // name, so "btn" and "start" lead to "top_1".
    auto& tree = (*top.file.mutable_vorbel()->mutable_vorbeltrees())["top_1"];
    tree.set_treetype("btn");
    tree.set_treename("start");
    (*top.file.mutable_vorbel()->mutable_funcparamindexs())["open"].add_stringkeys("page");
    middle.embed(middle.root(), "leaf", "B");
    top.embed(top.root(), "middle", "A");
    write("leaf.batchzyream", leaf);   // the second ending is tried too
    write("middle.zyream", middle);
    write("top.zyream", top);

    const auto reader = newReader();
    const RefPtr<Node> root = reader->readNodeGraphFromFile("top");
    ASSERT_TRUE(root);
    VorbelZyrManager* outermost = reader->getVorbelZyrManager();
    EXPECT_EQ(outermost->getTreeMap().at("btn").at("start"), "top_1");
    EXPECT_THAT(outermost->getFuncParamKeys().at("open").at("stringKeys"), ElementsAre("page"));
    ASSERT_EQ(reader->getVorbelZyrManagerMapPtr()->size(), 3u);
    Node* middleRoot = root->getChildren()[0];
    Node* leafRoot = middleRoot->getChildren()[0];
    // The map is looked up by the root node of each file, which is why the nodes are fetched
    // first.
    VorbelZyrManager* inMiddle = reader->getVorbelZyrManagerMapPtr()->find(middleRoot);
    VorbelZyrManager* inLeaf = reader->getVorbelZyrManagerMapPtr()->find(leafRoot);
    EXPECT_TRUE(leafRoot->getBatchNode());

    // Copies the owners into a list, so that their order is compared too: the outermost file
    // first, the manager itself last with an empty path.
    const auto ownersOf = [](VorbelZyrManager* manager) {
        std::vector<std::pair<std::string, VorbelZyrManager*>> owners;
        for (const auto& [path, owner] : manager->getOwners()) owners.emplace_back(path, owner);
        return owners;
    };
    using Owner = std::pair<std::string, VorbelZyrManager*>;
    EXPECT_THAT(ownersOf(outermost), ElementsAre(Owner("", outermost)));
    EXPECT_THAT(ownersOf(inMiddle), ElementsAre(Owner("A", outermost), Owner("", inMiddle)));
    // From the outermost file the way down is "A" and then "B", joined as "A::B"; from the middle
    // file it is just "B".
    EXPECT_THAT(ownersOf(inLeaf), ElementsAre(Owner("A::B", outermost), Owner("B", inMiddle), Owner("", inLeaf)));
}

// --- What can go wrong ---

class BrokenSceneTest : public SceneTest {};

// A failed reading returns null, logs exactly the lines given, drops the managers it had made and
// leaves as many objects as before. The same reader must then read a good file as if nothing had
// happened.
TEST_F(BrokenSceneTest, givesNoNodeTellsWhyAndLeavesNothingBehind) {
    // A new copy on each call, with a child and a sequence, so that a failure comes after
    // something has been made that has to be cleared away.
    const auto good = [] {
        SceneFile scene;
        scene.add(scene.root(), "QxSprite");
        scene.file.add_sequences();
        return scene;
    };
    write("good.zyream", good());
    folder.write("noise.zyream", "\xff\xff not a scene");

    SceneFile kind = good(), lost = good(), noise = good(), type("Unheard"), picture = good(), itself = good();
    // Type 47 is one the reader has no case for. It sits on the first child, and a sub-file
    // follows after it.
    kind.set(kind.root().mutable_children()->at(0), "x", PropertyKind(47));
    kind.embed(kind.root(), "good");
    // A good sub-file comes first, so its nodes and manager already exist when the second one
    // can't be found.
    lost.embed(lost.root(), "good");
    lost.member(lost.embed(lost.root(), "nowhere"), "badge");
    noise.embed(noise.root(), "noise");
    picture.set(picture.add(picture.root(), "QxParticleSystemQuad"), "texture", PropertyKind::Texture);
    // The bytes are saved as scene.zyream, so the file embeds itself. Only a limit on depth ends
    // this, and the whole chain is told in one line.
    itself.embed(itself.root(), "scene");

    struct Case {
        const char* what;
        std::string bytes, told;
    };
    for (const Case& c : {
             Case{"nothing", "", "\"scene.zyream\" is missing or no scene file"},
             Case{"noise", "\x1f\x8b\x08", "\"scene.zyream\" is missing or no scene file"},
             Case{"cut short", good().bytes().substr(0, 11), "\"scene.zyream\" is missing or no scene file"},
             Case{"unknown root", type.bytes(), "\"scene.zyream\": nothing makes a \"Unheard\""},
             Case{"unknown kind", kind.bytes(), "文件【scene.zyream】vorbelName【】无法解析的属性类型【47】"},
             Case{"lost sub-file", lost.bytes(),
                  "\"nowhere.zyream\" is missing\n文件【scene.zyream】节点名字【badge】vorbelName【】加载失败了"},
             Case{"broken sub-file", noise.bytes(), "文件【scene.zyream】节点名字【】vorbelName【】加载失败了"},
             Case{"lost picture", picture.bytes(), "QPLCCParticleSystemQuadLoader得到一个空的Texture2D"},
             Case{"itself", itself.bytes(), "\"scene.zyream\" lies too deep in other files, or in itself"},
         }) {
        SCOPED_TRACE(c.what);
        // A frame runs before each of the two counts, so that both are taken at the same point.
        runner.step();
        const auto before = runner.counts();
        logged.clear();
        // Every case writes the same file name. Without emptying the cache the reader would get
        // the bytes of the case before.
        ZYRReader::releaseAllZYRFileCache();
        folder.write("scene.zyream", c.bytes);
        const auto reader = newReader();
        EXPECT_FALSE(reader->readNodeGraphFromFile("scene"));
        std::string told;
        // Joins the lines with line breaks, as a lost sub-file tells two: the file that is
        // missing, then the place that wanted it.
        for (const std::string& line : logged) told += (told.empty() ? "" : "\n") + line;
        EXPECT_EQ(told, c.told);
        EXPECT_TRUE(reader->getAnimationManagers()->empty());
        runner.step();
        EXPECT_EQ(runner.counts(), before);

        // Reuses the reader that just failed. A sequence left over from the broken file would make
        // the count 2.
        const Node* next = reader->readNodeGraphFromFile("good");
        EXPECT_EQ(reader->getAnimationManager()->getRootNode(), next);
        EXPECT_EQ(reader->getAnimationManager()->getSequences().size(), 1u);
    }
}

// An unknown class is fatal for the root only. A child that nothing makes is left out together
// with what is below it, and its sibling stays.
TEST_F(BrokenSceneTest, leavesOutChildrenThatNobodyMakes) {
    SceneFile scene;
    scene.add(scene.add(scene.root(), "Unheard"), "QxNode");
    scene.add(scene.root(), "QxSprite");
    const Node* root = read(scene);
    ASSERT_TRUE(root);
    EXPECT_EQ(root->getChildren().size(), 1u);
    EXPECT_THAT(logged, ElementsAre("\"scene.zyream\": nothing makes a \"Unheard\""));
}

// Neither 99 nor -5 has a text in the file. The reading goes on with empty texts and logs a single
// line, about -5, the node's key.
TEST_F(BrokenSceneTest, readsMissingTextsAsNothing) {
    SceneFile scene("QxLabelTTF");
    scene.set(scene.root(), "string", PropertyKind::Text).set_intvalue(99);
    scene.root().set_nodekey(-5);
    EXPECT_TRUE(read(scene));
    EXPECT_THAT(logged, ElementsAre(HasSubstr("lacks its text -5")));
}

// Bytes are normally kept after the first reading, so a changed file still gives "first". Names
// that begin with one of two words are read from the disk each time; "MyCorvaneTableViewCell" only
// contains the word and is kept like the rest.
TEST_F(BrokenSceneTest, readsOnlyHouseAdsAnew) {
    for (const auto& [name, isAnew] : {std::pair{"ZyrInterstitialAd.old", true},
                                       {"CorvaneTableViewCell.old", true},
                                       {"MyCorvaneTableViewCell.old", false},
                                       {"panel.old", false}}) {
        SCOPED_TRACE(name);
        for (const std::string text : {"first", "second"}) {
            folder.write(name, text);
            EXPECT_EQ(engine::asText(*ZYRReader::getBytesFromSceneFileByName(name)), isAnew ? text : "first");
        }
    }
}

// A failed search must not be remembered, or a file that arrives while the game is running would
// stay missing.
TEST_F(BrokenSceneTest, findsAFileThatArrivesLater) {
    EXPECT_FALSE(read("late"));
    write("late.zyream", SceneFile());
    EXPECT_TRUE(read("late"));
    std::filesystem::remove(folder / "late.zyream");
    EXPECT_FALSE(read("late"));   // no longer on the disk, so it has no path
}

}   // namespace
}   // namespace zyream
