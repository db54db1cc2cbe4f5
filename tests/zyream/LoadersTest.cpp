/*
 * Builds small scene files in memory, reads them with the zyream reader and looks at the nodes
 * that come out. A SceneFile gets a root class and properties; reading it hands each property to
 * the loader of the class, and complaints end up in the shared list "logged". One large table
 * pairs properties with the effect they must have, and other tests plug in node classes that write
 * down the calls they get. The last fixture reads with an owner, a Panel, to check that names in a
 * file become calls to its functions.
 */
#include "engine/app/Stage.h"
#include "engine/controls/Button.h"
#include "engine/controls/Menu.h"
#include "engine/controls/TableView.h"
#include "engine/controls/Widgets.h"
#include "engine/nodes/Scene.h"
#include "engine/particles/QuadEmitter.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/sprites/NineSlice.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Texture.h"
#include "game/zyream/loaders/ZParticleSystemLoader.h"
#include "game/zyream/loaders/ZyrBakeNodeLoader.h"
#include "game/zyream/nodes/QxBlockTouchLayer.h"
#include "game/zyream/nodes/TiledPolygonSprite.h"
#include "game/zyream/nodes/ZGFrameActionSprite.h"
#include "game/zyream/nodes/ZYREditBox.h"
#include "game/zyream/nodes/ZYRNodeButton.h"
#include "game/zyream/timeline/BakedNode.h"
#include "tests/support/ScaleProbe.h"
#include "tests/zyream/SceneTest.h"

#include <functional>

namespace zyream {
namespace {

using engine::Node;
using engine::Ref;
using engine::RefPtr;
using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;
using Wanted = ZyreamInfo::Value;

// Pictures "a" (10 x 20) and "b" (30 x 40) of one sheet.
class LoadersTest : public SceneTest {
protected:
    // The pixels don't matter here, just which frame a node shows and how large it is, so the
    // frames may overlap on the sheet. The engine must be running before a texture is made; the
    // base class has seen to that by now.
    LoadersTest() {
        const std::vector<uint32_t> pixels(64 * 64, 0xFF00FF00);
        engine::Texture* texture = engine::Texture::fromPixels(pixels.data(), 64, 64, {64, 64}, true);
        engine::spriteFrames().put("a", engine::SpriteFrame::create(texture, {0, 0, 10, 20}));
        engine::spriteFrames().put("b", engine::SpriteFrame::create(texture, {10, 0, 30, 40}));
        engine::spriteFrames().put("coin_3.png", engine::SpriteFrame::create(texture, {0, 0, 3, 3}));
    }
    // Gives back the registered object itself, so comparing pointers is enough to tell which
    // picture a node shows.
    static engine::SpriteFrame* frame(const char* name) { return engine::spriteFrames().find(name); }
};

// A property and where it shows.
struct Effect {
    const char* type;
    const char* name;
    PropertyKind kind;
    // Needs the scene file besides the value, because texts are stored in the file and the value
    // just refers to them.
    std::function<void(Wanted&, SceneFile&)> fill;
    // Takes a plain Node, so one table can hold checks for many classes; on() does the cast.
    std::function<bool(Node*)> shows;
};

auto number(float v) {
    return [v](Wanted& value, SceneFile&) { value.set_floatvalue(v); };
}
// Several kinds keep their value in the integer field, among them Byte, Integer, IntegerLabeled
// and Animation, so this one helper serves them all.
auto whole(int v) {
    return [v](Wanted& value, SceneFile&) { value.set_intvalue(v); };
}
auto text(const char* v) {
    // The value holds the number that scene.text() returns for the text, not the characters. A
    // number from one SceneFile must not be used in another.
    return [v](Wanted& value, SceneFile& scene) { value.set_intvalue(scene.text(v)); };
}
auto yes() {
    return [](Wanted& value, SceneFile&) { value.set_boolvalue(true); };
}
auto no() {
    return [](Wanted& value, SceneFile&) { value.set_boolvalue(false); };
}
auto pair(float x, float y) {
    // Captures by value, as the function runs later, when the arguments of pair() are gone.
    return [=](Wanted& value, SceneFile&) {
        value.mutable_vec2()->set_x(x);
        value.mutable_vec2()->set_y(y);
    };
}
auto size(float width, float height) {
    return [=](Wanted& value, SceneFile&) {
        value.mutable_size()->set_width(width);
        value.mutable_size()->set_height(height);
    };
}
// Takes int rather than a byte, so a case can go beyond 255.
auto color(int r, int g, int b) {
    return [=](Wanted& value, SceneFile&) {
        value.mutable_color3()->set_r(r);
        value.mutable_color3()->set_g(g);
        value.mutable_color3()->set_b(b);
    };
}
auto picture(const char* name) {
    return [name](Wanted& value, SceneFile& scene) { value.mutable_spriteframe()->set_framename(scene.text(name)); };
}
auto pictures(std::vector<const char*> names) {
    // The list is copied into the function, since the one passed in doesn't live until the call.
    // The names themselves are string literals and stay valid.
    return [names](Wanted& value, SceneFile& scene) {
        for (const char* name : names) {
            auto* frame = value.mutable_frameset()->add_frames();
            frame->set_framename(scene.text(name));
        }
    };
}

// Turns a check for one class into a check for any node. A node of another class, or none, gives
// false, so a loader that builds the wrong class fails its case instead of crashing the test.
template <class T, class F> std::function<bool(Node*)> on(F f) {
    return [f](Node* node) {
        auto* found = dynamic_cast<T*>(node);
        return found && f(*found);
    };
}

TEST_F(LoadersTest, setWhatEachNameMeans) {
    using enum PropertyKind;
    using namespace engine;
    // PropertyKind has members called SpriteFrame, Size and Color3, and these bare names mean the
    // kinds in this function. The engine's types of the same names need engine:: in front.
    const engine::SpriteFrame* a = frame("a");
    // Some rows pin down odd input. Numbers beyond a byte wrap round instead of stopping at 255:
    // opacity 260 becomes 4, green 300 becomes 44. A progress type of 2 ends as 0, and a font size
    // of 17.9 in an edit box is cut to 17. The number behind the bar in a button's property names
    // the state: 1 normal, 2 highlighted, 3 disabled. A nine-slice takes its size from
    // "preferedSize" and accepts "contentSize" without obeying it, while a scroll view uses
    // "contentSize" for its view.
    const Effect effects[] = {
        {"QxNode", "skew", FloatXY, pair(3, 4),
         on<Node>([](Node& n) { return n.getSkewX() == 3 && n.getSkewY() == 4; })},
        {"QxNode", "scale", ScaleLock, pair(2, 3), on<Node>([](Node& n) { return n.getScaleY() == 3; })},
        {"QxNode", "opacity", Byte, whole(260), on<Node>([](Node& n) { return n.getOpacity() == 4; })},
        {"QxNode", "tag", Animation, whole(5), on<Node>([](Node& n) { return n.getTag() == 5; })},
        {"QxNode", "visible", Check, no(), on<Node>([](Node& n) { return !n.isVisible(); })},
        {"QxNode", "color", Color3, color(1, 300, 3), on<Node>([](Node& n) { return n.getColor().g == 44; })},
        {"QxLayer", "isTouchEnabled", Check, yes(), on<Layer>([](Layer& n) { return n.isTouchEnabled(); })},
        {"QxLayerColor", "isMouseEnabled", Check, yes(), on<ColorLayer>([](ColorLayer&) { return true; })},
        {"QxLayerGradient", "endColor", Color3, color(1, 2, 3), on<GradientLayer>([](GradientLayer& n) {
             return n.getEndColor() == engine::Color3{1, 2, 3};
         })},
        {"QxLayerGradient", "vector", Point, pair(1, 0),
         on<GradientLayer>([](GradientLayer& n) { return n.getVector() == Vec2(1, 0); })},
        {"QxMenu", "tag", Integer, whole(1), on<Menu>([](Menu& n) { return n.getContentSize() == engine::Size(); })},
        {"QxSprite", "displayFrame", SpriteFrame, picture("a"),
         on<Sprite>([a](Sprite& n) { return n.getSpriteFrame() == a; })},
        {"QxSprite", "useMaterial", Check, no(), on<Sprite>([](Sprite& n) { return !n.isMaterialEnable(); })},
        {"QxScale9Sprite", "preferedSize", Size, size(70, 80),
         on<NineSlice>([](NineSlice& n) { return n.getContentSize() == engine::Size(70, 80); })},
        {"QxScale9Sprite", "contentSize", Size, size(70, 80),
         on<NineSlice>([](NineSlice& n) { return n.getContentSize() != engine::Size(70, 80); })},
        {"QxScale9Sprite", "insetTop", Float, number(4),
         on<NineSlice>([](NineSlice& n) { return n.getInsetTop() == 4; })},
        {"QxProgressTimer", "type", IntegerLabeled, whole(1),
         on<ProgressNode>([](ProgressNode& n) { return n.getType() == 1; })},
        {"QxProgressTimer", "type", IntegerLabeled, whole(2),
         on<ProgressNode>([](ProgressNode& n) { return n.getType() == 0; })},
        {"QxProgressTimer", "displayFrame", SpriteFrame, picture("a"),
         on<ProgressNode>([a](ProgressNode& n) { return n.getSprite()->getSpriteFrame() == a; })},
        {"QxLabelTTF", "string", Text, text("Hi"), on<Label>([](Label& n) { return n.getString() == "Hi"; })},
        {"QxLabelTTF", "fontSize", FloatScale, number(31), on<Label>([](Label& n) { return n.getFontSize() == 31; })},
        {"QxLabelTTF", "horizontalAlignment", IntegerLabeled, whole(2),
         on<Label>([](Label& n) { return n.getHorizontalAlignment() == HAlign::right; })},
        {"QxLabelTTF", "dimensions", Size, size(90, 0),
         on<Label>([](Label& n) { return n.getDimensions().width == 90; })},
        {"QxMenuItemImage", "isEnabled", Check, no(), on<ImageItem>([](ImageItem& n) { return !n.isEnabled(); })},
        {"QxControlButton", "title|3", String, text("Off"),
         on<Button>([](Button& n) { return n.getTitle(Control::disabled) == "Off" && n.getTitle().empty(); })},
        {"QxControlButton", "titleColor|1", Color3, color(9, 9, 9),
         on<Button>([](Button& n) { return n.getTitleColor().r == 9; })},
        {"QxControlButton", "backgroundSpriteFrame|2", SpriteFrame, picture("a"),
         on<Button>([a](Button& n) { return n.getBackground(Control::highlighted)->getSpriteFrame() == a; })},
        {"ZYRNodeButton", "preferedSize", Size, size(50, 60),
         on<ZYRNodeButton>([](ZYRNodeButton& n) { return n.getContentSize() == engine::Size(50, 60); })},
        {"ZYRNodeButton", "enabled", Check, no(), on<Control>([](Control& n) { return !n.isEnabled(); })},
        {"QxScrollView", "contentSize", Size, size(50, 60),
         on<ScrollView>([](ScrollView& n) { return n.getViewSize() == engine::Size(50, 60); })},
        {"QxScrollView", "scale", Float, number(3), on<ScrollView>([](ScrollView& n) { return n.getScaleY() == 3; })},
        {"QxTableView", "vordering", IntegerLabeled, whole(1),
         on<TableView>([](TableView& n) { return n.getFillOrder() == 1; })},
        {"QxTableView", "direction", IntegerLabeled, whole(0),
         on<TableView>([](TableView& n) { return n.getDirection() == 0; })},
        {"QxParticleSystemQuad", "speed", FloatVar, pair(100, 20),
         on<QuadEmitter>([](QuadEmitter& n) { return n.getSpeed() == 100 && n.getSpeedVar() == 20; })},
        {"QPLParticleSystem", "displayFrame", SpriteFrame, picture("a"),
         on<QuadEmitter>([a](QuadEmitter& n) { return n.getTexture() == a->getTexture(); })},
        {"SkeletonAnimation", "autoPlay", Check, yes(), on<SkeletonNode>([](SkeletonNode&) { return true; })},
        {"UICheckBox", "isSelected", Check, yes(), on<CheckBox>([](CheckBox& n) { return n.isSelected(); })},
        {"UISlider", "percent", Percent, [](Wanted& v, SceneFile&) { v.mutable_percent()->set_value(40); },
         on<Slider>([](Slider& n) { return n.getPercent() == 40 && !n.isAdaptSize(); })},
        {"UISlider", "visible", Percent, [](Wanted& v, SceneFile&) { v.mutable_percent()->set_value(0); },
         on<Slider>([](Slider& n) { return !n.isVisible(); })},
        {"UIEditBox", "fontSize", FloatScale, number(17.9f),
         on<ZYREditBox>([](ZYREditBox& n) { return dynamic_cast<Label*>(n.getChildren()[0])->getFontSize() == 17; })},
        {"UIEditBox", "password", Check, no(),
         on<EditBox>([](EditBox& n) { return n.getInputFlag() != EditBox::password; })},
        {"UIEditBox", "background", FrameSet, pictures({""}),
         on<ZYREditBox>([](ZYREditBox& n) { return n.getContentSize() == engine::Size(100, 30); })},
    };
    // A fresh file with a single property for each row, so no value can hide or help another.
    for (const Effect& effect : effects) {
        SCOPED_TRACE(std::string(effect.type) + "." + effect.name);
        SceneFile scene(effect.type);
        // set() adds the property under its name and kind and returns its empty value, which the
        // row's function then fills in.
        effect.fill(scene.set(scene.root(), effect.name, effect.kind), scene);
        Node* node = read(scene);
        EXPECT_TRUE(node && effect.shows(node));
        // Matters most for the rows whose check is true for any node of the class, such as
        // "autoPlay": they show that the property is known and taken without complaint.
        EXPECT_THAT(logged, IsEmpty());
        // Keeps a complaint from failing the rows after it as well.
        logged.clear();
    }
}

TEST_F(LoadersTest, keepUnknownValuesForTheOwnerAndLogTheRest) {
    SceneFile scene;
    scene.set(scene.root(), "price", PropertyKind::Integer).set_intvalue(3);
    // The value stays unset, as the kind and the unknown name are enough to bring the message.
    scene.set(scene.root(), "share", PropertyKind::Percent);
    scene.set(scene.root(), "look", PropertyKind::SpriteFrame);
    ASSERT_TRUE(read(scene));
    // An unknown integer isn't an error: the loader keeps it by name, and the owner can ask for it
    // there. It is found at the loader, not at the node. Unknown percentages and pictures can't be
    // kept this way and are logged.
    EXPECT_EQ(NodeLoaderLibrary::getInstance()->getNodeLoader("QxNode")->getCustomProperties()["price"].toInt(), 3);
    EXPECT_THAT(logged, ElementsAre("Unexpected property: 'share'!", "Unexpected property: 'look'!"));
}

TEST_F(LoadersTest, knowEveryClassOfTheFormatAndAllItsProperties) {
    // Their nodes come with particles and baked animations.
    const std::set<std::string_view> elsewhere = {"ZParticleSystem", "ZyrBakeNode"};
    // Goes through the format's own table of classes, so a class added there without a loader, or
    // a property its loader doesn't know, fails here without a new test. Abstract classes can't
    // stand in a file and are skipped.
    for (const SceneClass& type : kSceneClasses) {
        if (type.trait == SceneClass::Abstract || type.base == "QxLayer" || elsewhere.contains(type.name)) continue;
        SCOPED_TRACE(std::string(type.name));
        SceneFile scene{std::string(type.name)};
        // The properties keep their default values; what counts is that the loader knows the
        // names. The two kinds left out name another scene file, and none is written here.
        for (const SceneProperty& property : propertiesOf(type))
            if (property.kind != PropertyKind::ZYRFile && property.kind != PropertyKind::TableviewZyrFile)
                scene.set(scene.root(), std::string(property.name), property.kind);
        // This node stands for another scene file, so there is nothing to read it from.
        if (type.name == "ZYRFile") continue;
        EXPECT_TRUE(read(scene));
        EXPECT_THAT(logged, IsEmpty());
        logged.clear();
    }
}

TEST_F(LoadersTest, keepTheFirstLoaderOfAName) {
    // A library of its own, because the test removes a loader from it. Doing that to the shared
    // instance would break the tests that run later.
    const RefPtr<NodeLoaderLibrary> library = NodeLoaderLibrary::newDefaultNodeLoaderLibrary();
    NodeLoader* first = library->getNodeLoader("QxNode");
    library->registerNodeLoader("QxNode", RefPtr<NodeLoader>::adopt(new NodeLoader));
    // Registering a name twice is harmless: the second loader is dropped and the first stays in
    // use. To replace one, unregister the name first.
    EXPECT_EQ(library->getNodeLoader("QxNode"), first);
    library->unregisterNodeLoader("QxNode");
    EXPECT_FALSE(library->getNodeLoader("QxNode"));
    // Each library makes its own loader objects, so what a loader remembers in one doesn't show up
    // in another.
    EXPECT_NE(NodeLoaderLibrary::getInstance()->getNodeLoader("QxSprite"), library->getNodeLoader("QxSprite"));
}

// A node that writes down what a scene file sets.
class Particles : public Node, public ZRP::SceneSettings {
public:
    bool applySetting(const std::string& name, const ZRP::SettingValue& value) override {
        // False means that the node doesn't want this setting. It then goes the usual way of a
        // node property, which is how the tag still arrives.
        if (name == "tag") return false;
        // Writes down which type the value holds, by its index, and not its content: "StartColor
        // 7" stands for the eighth alternative.
        calls.push_back(name + " " + std::to_string(value.index()));
        return true;
    }
    void setDisplayFrame(engine::SpriteFrame* frame) override { calls.push_back("picture"); }
    std::vector<std::string> calls;
};

// Stands in for a baked animation: it records the file and the animation it is given and counts
// its updates. It never asks for updates itself.
class Figure : public Node, public BakedNode {
public:
    void setBakeDataFile(const std::string& file) override { calls.push_back(file); }
    bool playAnimation(std::string, bool) override { return true; }
    void setBakeFrame(ZyrBakeNodeFrame frame) override { calls.push_back(frame.animationName); }
    void update(float) override { ++updates; }
    std::vector<std::string> calls;
    int updates = 0;
};

TEST_F(LoadersTest, takeLoadersOfOtherLibrariesIn) {
    // LoaderFor joins a loader with the node class it has to create. The scene library can so
    // build nodes of classes it doesn't know, as long as they are plugged in before a file with
    // that class is read.
    NodeLoaderLibrary::plugDefaultNodeLoader<LoaderFor<Particles, ZParticleSystemLoader>>("ZParticleSystem");
    NodeLoaderLibrary::plugDefaultNodeLoader<LoaderFor<Figure, ZyrBakeNodeLoader>>("ZyrBakeNode");

    SceneFile scene("ZParticleSystem");
    scene.set(scene.root(), "LengthInSec", PropertyKind::Float);
    scene.set(scene.root(), "StartColor", PropertyKind::MinMaxGradientData);
    scene.set(scene.root(), "displayFrame", PropertyKind::SpriteFrame);
    scene.set(scene.root(), "tag", PropertyKind::IntegerLabeled).set_intvalue(4);
    auto* particles = readAs<Particles>(scene);
    ASSERT_TRUE(particles);
    // The calls come in the order of the file. The tag is missing here because applySetting turned
    // it down, and the next line finds it set on the node.
    EXPECT_THAT(particles->calls, ElementsAre("LengthInSec 0", "StartColor 7", "picture"));
    EXPECT_EQ(particles->getTag(), 4);

    SceneFile baked("ZyrBakeNode");
    // The data file has to be set before the animation, which is looked up in it; the calls below
    // keep that order.
    baked.set(baked.root(), "bakeDataFile", PropertyKind::BakeDataFile).set_intvalue(baked.text("a.rb"));
    baked.set(baked.root(), "bakeAnimation", PropertyKind::BakeAnimation)
        .mutable_bakeanimation()
        ->set_animationname("walk");
    auto* figure = readAs<Figure>(baked);
    ASSERT_TRUE(figure);
    EXPECT_THAT(figure->calls, ElementsAre("a.rb", "walk"));
    // Nodes get updates just while they are part of the running scene, so the figure is shown
    // first. Two frames must then bring exactly two updates, though Figure itself has asked for
    // none.
    engine::Scene* shown = engine::Scene::create();
    shown->add(figure);
    engine::stage().run(shown);
    runner.step();
    runner.step();
    EXPECT_EQ(figure->updates, 2);
}

TEST_F(LoadersTest, showNumberedFrames) {
    SceneFile scene("ZGFrameActionSprite");
    scene.set(scene.root(), "frameNamePrefix", PropertyKind::String).set_intvalue(scene.text("coin_"));
    scene.set(scene.root(), "frameIndex", PropertyKind::Byte).set_intvalue(3);
    auto* sprite = readAs<ZGFrameActionSprite>(scene);
    // The name is put together from the prefix, the index and ".png": "coin_" and 3 give
    // "coin_3.png".
    EXPECT_EQ(sprite->getSpriteFrame(), frame("coin_3.png"));
    sprite->setFrameIndex(4);
    // There is no "coin_4.png", so the sprite keeps the picture it has instead of losing it.
    EXPECT_EQ(sprite->getSpriteFrame(), frame("coin_3.png"));
}

TEST_F(LoadersTest, giveATableThreeRowsOfItsFile) {
    SceneFile row("QxSprite");
    // The file is written with its ending, but the property below names it without.
    write("row.zyream", row);
    SceneFile scene("QxTableView");
    scene.set(scene.root(), "tableviewZyrFile", PropertyKind::TableviewZyrFile).set_intvalue(scene.text("row"));
    auto* table = readAs<engine::TableView>(scene);
    ASSERT_TRUE(table);
    for (int i = 0; i < 3; ++i) {
        ASSERT_TRUE(table->cellAt(i));
        // The root of the row file becomes the first child of the cell.
        EXPECT_TRUE(dynamic_cast<engine::Sprite*>(table->cellAt(i)->getChildren()[0]));
    }

    // So small that each row gets a cell that has shown another.
    table->setViewSize({200, 20});
    // Counted from the bottom, row 0 lies at the lower end of the content, so a row number follows
    // directly from the offset.
    table->setFillOrder(engine::TableView::fromBottom);
    // Rows are 50 high and the view 20, so one row is in sight at a time. The offsets -10, -110,
    // -60 and -10 show rows 0, 2, 1 and 0 again.
    for (const float offset : {-10.f, -110.f, -60.f, -10.f}) {
        table->setContentOffset({0, offset});
        const engine::TableCell* cell = table->cellAt(int(-offset / 50));
        ASSERT_TRUE(cell);
        // A cell that is used again must not collect rows: were the file's node added each time
        // without a look at the old one, there would be two or more children.
        EXPECT_EQ(cell->getChildren().size(), 1u);
    }
}

// --- Functions behind names ---

// Answers to "press", "change" and "type" itself; the resolver of the reader knows "other".
class Panel : public engine::Layer, public ZYRSelectorResolver {
public:
    // The four resolvers answer to "press" and give null for other names. Each returns a function
    // of the shape its kind of control calls, so the entry in the log shows which way a call has
    // come.
    engine::MenuMember onResolveZYRQxMenuItemSelector(Ref*, const std::string& name) override {
        return name == "press" ? engine::member<engine::MenuMember>(&Panel::press) : nullptr;
    }
    engine::ControlMember onResolveZYRQxControlSelector(Ref*, const std::string& name) override {
        return name == "press" ? engine::member<engine::ControlMember>(&Panel::touched) : nullptr;
    }
    engine::KindMember onResolveZYRUICheckBoxSelector(Ref*, const std::string& name) override {
        return name == "press" ? engine::member<engine::KindMember>(&Panel::changed) : nullptr;
    }
    engine::EditMember onResolveZYRUIEditBoxSelector(Ref*, const std::string& name) override {
        // Uses the same function as the menu item, so both leave "press" in the log.
        return name == "press" ? engine::member<engine::EditMember>(&Panel::press) : nullptr;
    }

    void press(Ref*) { calls.push_back("press"); }
    // Keeps the number of the event, as one function can be bound to several events and must be
    // able to tell them apart.
    void touched(Ref*, uint32_t event) { calls.push_back("event " + std::to_string(event)); }
    void changed(Ref*, int kind) { calls.push_back("kind " + std::to_string(kind)); }
    std::vector<std::string> calls;
};

class BindingTest : public LoadersTest {
protected:
    // The panel is created with new and not by a factory function, so its second step, init(), has
    // to be called here.
    BindingTest() { owner->init(); }

    Node* readFor(SceneFile& scene) {
        write("scene.zyream", scene);
        // Each scene is written to the same name. Without emptying the cache, a second call in one
        // test would get the nodes of the first file.
        ZYRReader::releaseAllZYRFileCache();
        // The owner passed in here is where the reader looks up the names of functions.
        return newReader()->readNodeGraphFromFile("scene", owner);
    }
    void show(Node* node) {
        engine::Scene* stageScene = engine::Scene::create();
        // Puts the node where the tests tap, at (100, 100).
        node->setPosition(100, 100);
        stageScene->add(node);
        engine::stage().run(stageScene);
        // The new scene takes over with the next frame; a touch sent before that could miss the
        // node.
        runner.step();
    }
    // Held by reference, so a test can let go of the panel while nodes bound to it live on.
    RefPtr<Panel> owner = RefPtr<Panel>::adopt(new Panel);
};

TEST_F(BindingTest, aButtonThatLeavesWhilePressedComesBackAtItsOwnSize) {
    // The reference keeps the button alive while it has no parent between leaving and being shown
    // again.
    const RefPtr<ZYRNodeButton> button = ZYRNodeButton::create();
    button->setPreferredSize({40, 40});
    button->setScale(0.8f);
    const ScaleProbe* drawn = ScaleProbe::on(button);
    show(button);
    runner.touchDown(1, {100, 100});
    runner.run(0.1f);
    // A pressed button grows by a tenth of its own scale: 0.8 * 1.1 = 0.88.
    EXPECT_FLOAT_EQ(drawn->scale.x, 0.88f);
    button->leave();
    show(button);
    // The button never saw the finger lift. If it took the 0.88 for its own size on the way back,
    // it would grow with every such round.
    EXPECT_FLOAT_EQ(drawn->scale.x, 0.8f);
}

TEST_F(BindingTest, tellsTheOwnerOfPresses) {
    SceneFile scene("ZYRNodeButton");
    size(40, 40)(scene.set(scene.root(), "preferedSize", PropertyKind::Size), scene);
    auto* control = scene.set(scene.root(), "qxControl", PropertyKind::BlockControl).mutable_block_control();
    control->set_selectorname(scene.text("press"));
    // With target 2 the name is looked up at the owner given to the reader.
    control->set_target(2);
    // The events are single bits, and 255 has the lowest eight set, so the events from 1 to 32
    // that come up below are all reported.
    control->set_controlevents(255);
    const RefPtr<Node> button = readFor(scene);
    ASSERT_TRUE(button);
    const ScaleProbe* drawn = ScaleProbe::on(button);
    show(button);

    runner.touchDown(1, {100, 100});
    runner.step();
    runner.run(0.1f);
    EXPECT_FLOAT_EQ(drawn->scale.x, 1.1f);
    // The button is 40 wide around x = 100, so 300 is far outside. Two moves outside and two
    // inside tell crossing the edge from moving on the same side.
    runner.touchMove(1, {300, 100});
    runner.touchMove(1, {310, 100});
    runner.touchMove(1, {100, 100});
    runner.touchMove(1, {101, 100});
    runner.touchUp(1, {101, 100});
    runner.run(0.1f);
    // In order: down (1), out over the edge (16), moved outside (4), back in (8), moved inside
    // (2), and lifted inside (32).
    EXPECT_THAT(owner->calls, ElementsAre("event 1", "event 16", "event 4", "event 8", "event 2", "event 32"));
    EXPECT_FLOAT_EQ(drawn->scale.x, 1);

    owner->calls.clear();
    // Hides the parent, not the button: whether a button can be pressed depends on the nodes above
    // it too.
    button->getParent()->setVisible(false);
    runner.tap({100, 100});
    EXPECT_THAT(owner->calls, IsEmpty());
}

TEST_F(BindingTest, bindsMenusBoxesAndTextFields) {
    SceneFile item("QxMenuItemImage"), box("UICheckBox"), field("UIEditBox");
    auto* block = item.set(item.root(), "block", PropertyKind::Block).mutable_block();
    block->set_selectorname(item.text("press"));
    block->set_target(2);
    // The check box and the text field use the same kind of property under different names, so one
    // loop fills both.
    for (auto [scene, name] : {std::pair{&box, "clickEvent"}, {&field, "returnEvent"}}) {
        auto* callback = scene->set(scene->root(), name, PropertyKind::Callbacks).mutable_callbacks();
        callback->set_callbackname(scene->text("press"));
        callback->set_target(2);
    }
    // Held by references, because the nodes have no parent to keep them and must outlast the later
    // reads.
    const RefPtr<Node> itemNode = readFor(item), boxNode = readFor(box), fieldNode = readFor(field);
    auto* menuItem = dynamic_cast<engine::ImageItem*>(itemNode.get());
    auto* edit = dynamic_cast<ZYREditBox*>(fieldNode.get());
    ASSERT_TRUE(menuItem && edit && edit->getDelegate());
    // Called directly, as neither the item nor the field has to be on the screen to pass its call
    // on.
    menuItem->activate();
    edit->getDelegate()->editBoxReturn(edit);
    EXPECT_THAT(owner->calls, ElementsAre("press", "press"));
    // The file gives the box no pictures and so no area to hit; a tap needs one.
    boxNode->setContentSize({40, 40});
    show(boxNode);
    runner.tap({100, 100});
    EXPECT_THAT(owner->calls, ElementsAre("press", "press", "kind 0"));

    // Whoever is bound isn't kept.
    owner = nullptr;
    // The panel is gone now. Both calls must end in nothing instead of reaching a deleted object,
    // and getting through them without a crash is the check.
    menuItem->activate();
    edit->getDelegate()->editBoxReturn(edit);
}

TEST_F(BindingTest, blocksTouchesOnlyWhileShown) {
    SceneFile scene("ZYRNodeButton");
    size(40, 40)(scene.set(scene.root(), "preferedSize", PropertyKind::Size), scene);
    auto* control = scene.set(scene.root(), "qxControl", PropertyKind::BlockControl).mutable_block_control();
    control->set_selectorname(scene.text("press"));
    control->set_target(2);
    // Reports just the lift inside, 32, so one tap that gets through leaves exactly one entry.
    control->set_controlevents(32);
    const RefPtr<Node> button = readFor(scene);
    show(button);
    Node* popUp = Node::create();
    auto* block = engine::createRef<QxBlockTouchLayer>();
    block->setTouchEnabled(false);   // as a scene file may say
    popUp->add(block);
    // Placed above the button among its siblings, so the blocking layer gets the tap first.
    button->getParent()->add(popUp, 1);
    runner.tap({100, 100});
    EXPECT_THAT(owner->calls, IsEmpty());
    // Hides the layer's parent and leaves the layer itself visible. Blocking must follow what is
    // really shown, or a closed popup would go on swallowing touches.
    popUp->setVisible(false);
    runner.tap({100, 100});
    EXPECT_THAT(owner->calls, ElementsAre("event 32"));
}

}   // namespace
}   // namespace zyream
