/*
 * Checks how texts are translated, how nodes take new pictures when their atlas is merged, and how
 * a textured polygon repeats its tile. The label and batch tests build scene files in memory and
 * read them back into nodes. LocalizationMgr, ZYRBatchNodeManager and spriteFrames() are shared
 * objects, so frames have to be put in place before a scene that names them is read, and an event
 * reaches the nodes that are alive at that moment. Two of the floor tests draw a frame on the
 * stage and judge its pixels; the third looks only at the vertices and the log.
 */
#include "engine/app/Device.h"
#include "engine/app/Stage.h"
#include "engine/images/Image.h"
#include "engine/nodes/Scene.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/text/Label.h"
#include "game/proto/TriangleInfo.pb.h"
#include "game/zyream/nodes/TiledPolygonSprite.h"
#include "game/zyream/reader/LocalizationMgr.h"
#include "game/zyream/reader/ZYRBatchNode.h"
#include "tests/zyream/SceneTest.h"

namespace zyream {
namespace {

using engine::Node;
using engine::SpriteFrame;
using engine::spriteFrames;
using engine::Texture;

class LocalizationTest : public SceneTest {};

// The search goes from the full code to the language without its region, then to English, and ends
// with the key itself. So "pt-BR" finds "Bora" under "region" but "Jogar" under "both", which has
// no regional text. A text in some other language is no substitute: "french" stays "french" for
// "de".
TEST_F(LocalizationTest, takesTheNearestLanguage) {
    folder.write("ZyrLocalization.plist", engine::plist::write(engine::Dict{
                                              {"both", engine::Dict{{"pt", "Jogar"}, {"en", "Play"}}},
                                              {"region", engine::Dict{{"pt-BR", "Bora"}, {"pt", "Jogar"}}},
                                              {"english", engine::Dict{{"en", "Play"}}},
                                              {"french", engine::Dict{{"fr", "Jouer"}}},
                                          }));
    struct Case {
        const char *language, *key, *text;
    };
    for (const Case& c : {
             Case{"pt-BR", "both", "Jogar"},
             Case{"pt-BR", "region", "Bora"},
             Case{"pt-BR", "english", "Play"},
             Case{"de", "english", "Play"},
             Case{"de", "french", "french"},
             Case{"en-US", "french", "french"},
             Case{"en-US", "english", "Play"},
             Case{"de", "nowhere", "nowhere"},
         }) {
        SCOPED_TRACE(std::string(c.language) + " " + c.key);
        LocalizationMgr::getInstance()->setCurrentLanguageCode(c.language);
        EXPECT_EQ(LocalizationMgr::getInstance()->getString({.localized = true, .key = c.key}), c.text);
    }
    // No file of this name was written, so the key comes back although the default file knows it.
    EXPECT_EQ(LocalizationMgr::getInstance()->getString("both", "other.plist"), "both");
}

// No translation file is written here, so a translated label shows its key, "Start". That tells it
// apart from the drawn text, and the model keeps the key in both cases.
TEST_F(LocalizationTest, translatesOnlyWhatIsMarked) {
    for (const bool localized : {true, false}) {
        SceneFile scene("QxLabelTTF");
        scene.set(scene.root(), "string", PropertyKind::Text).set_intvalue(scene.text("as drawn"));
        auto* model = scene.set(scene.root(), "localization", PropertyKind::Localization).mutable_localization();
        model->set_localized(localized);
        model->set_key("Start");
        auto* label = readAs<engine::Label>(scene);
        EXPECT_EQ(label->getString(), localized ? "Start" : "as drawn");
        EXPECT_EQ(label->getLocalizationModel().key, "Start");
    }
}

// --- Merged atlases ---

class BatchTest : public SceneTest {
protected:
    // Puts a new frame of one white pixel under the name, in place of an earlier one. Calling it
    // twice with one name stands for a merge: nodes made before still hold the old frame until
    // they are told.
    SpriteFrame* put(const std::string& name) {
        const uint32_t pixel = 0xFFFFFFFF;
        SpriteFrame* frame =
            SpriteFrame::create(Texture::fromPixels(&pixel, 1, 1, {1, 1}, true), engine::Rect(0, 0, 1, 1));
        spriteFrames().put(name, frame);
        return frame;
    }
    // The file refers to texts by number: scene.text() gives the number for the name, and that is
    // what the property stores.
    static void show(SceneFile& scene, ZyreamInfo::Node& node, const char* frame) {
        scene.set(node, "displayFrame", PropertyKind::SpriteFrame)
            .mutable_spriteframe()
            ->set_framename(scene.text(frame));
    }
};

// An event named after a file reaches the nodes made from that file, in each copy still alive.
// Nodes from an embedded file belong to that file's own name and keep their picture.
TEST_F(BatchTest, bringsNewPicturesToAllCopiesOfTheFile) {
    SceneFile inner("QxSprite");
    show(inner, inner.root(), "tree");
    write("inner.batchzyream", inner);
    SceneFile scene;
    show(scene, scene.add(scene.root(), "QxSprite"), "tree");
    show(scene, scene.add(scene.root(), "QxProgressTimer"), "tree");
    scene.embed(scene.root(), "inner");
    write("scene.batchzyream", scene);

    // The frame must exist before the reading, since the nodes look it up by name while they are
    // made.
    SpriteFrame* old = put("tree");
    // Both roots are held until the end of the test, so two living copies are there to receive the
    // event.
    const engine::RefPtr<Node> first = read("scene.batchzyream"), second = read("scene.batchzyream");
    ASSERT_TRUE(first && second);
    SpriteFrame* merged = put("tree");
    ASSERT_NE(merged, old);
    ZYRBatchNodeManager::getInstance()->dispatchEvent("scene.batchzyream");
    for (Node* root : {first.get(), second.get()}) {
        const auto& children = root->getChildren();
        EXPECT_EQ(dynamic_cast<engine::Sprite*>(children[0])->getSpriteFrame(), merged);
        // A progress node has no frame of its own here; the one to replace sits in the sprite
        // inside it.
        EXPECT_EQ(dynamic_cast<engine::ProgressNode*>(children[1])->getSprite()->getSpriteFrame(), merged);
        // This child comes from inner.batchzyream, for which no event was sent.
        EXPECT_EQ(dynamic_cast<engine::Sprite*>(children[2])->getSpriteFrame(), old);
    }
}

// Guards the list of listeners against changes during a dispatch. The first listener takes the
// second off the list before its turn, and the second must then not be called, as it might already
// be gone.
TEST_F(BatchTest, listenersMayGoWhileTheyAreCalled) {
    struct Other : ZYRBatchNodeListener {
        int calls = 0;
        // Whom to take off "a" from within the call; null leaves the list alone.
        ZYRBatchNodeListener* removes = nullptr;
        void onListener(const engine::SpriteFrames::Sheets&) override {
            ++calls;
            if (removes) ZYRBatchNodeManager::getInstance()->removeListener("a", removes);
        }
    } first, second;
    first.removes = &second;
    ZYRBatchNodeManager* manager = ZYRBatchNodeManager::getInstance();
    manager->addListener("a", &first);
    manager->addListener("a", &second);
    manager->dispatchEvent("a");
    manager->addListener("b", &first);
    // Without a name the listener is taken off all the names it was added to, here "a" and "b", so
    // the two dispatches that follow leave its count at 1.
    manager->removeListener(&first);
    manager->dispatchEvent("a");
    manager->dispatchEvent("b");
    EXPECT_EQ(first.calls, 1);
    EXPECT_EQ(second.calls, 0);
}

// --- Floors ---

class FloorTest : public SceneTest {
protected:
    FloorTest() : SceneTest(true) {}

    // Two triangles, 100 x 50.
    static PrototTriangle::TriangleInfo square() {
        // Vertices are a flat list of x and y, so the eight numbers make four corners: (0,0),
        // (100,0), (100,50) and (0,50). The indices 0 1 2 and 0 2 3 share the diagonal between
        // corners 0 and 2.
        PrototTriangle::TriangleInfo shape;
        for (const int index : {0, 1, 2, 0, 2, 3}) shape.add_indices(index);
        for (const float v : {0.f, 0.f, 100.f, 0.f, 100.f, 50.f, 0.f, 50.f}) shape.add_vertices(v);
        return shape;
    }
    // 50 x 50 points: the left half red, the right half green.
    static SpriteFrame* tile() {
        // Two pixels spread over 50 x 50 points, so each colour covers a strip 25 points wide.
        const uint32_t pixels[] = {0xFF0000FF, 0xFF00FF00};
        Texture* texture = Texture::fromPixels(pixels, 2, 1, {50, 50}, true);
        // With smoothing the two colours would blend where they meet, and a sample could be
        // neither clearly red nor clearly green.
        texture->setSmooth(false);
        return SpriteFrame::create(texture, engine::Rect(0, 0, 50, 50));
    }
};

// Texture coordinates count tiles from the upper left corner. Corner 1 at (100,0) lies 100/50 = 2
// tiles to the right and 50/50 = 1 tile down, hence (2,1); corner 3 at (0,50) is the origin.
TEST_F(FloorTest, repeatsItsPictureFromTheUpperLeft) {
    folder.write("floor.pb", square().SerializeAsString());
    engine::Scene* scene = engine::Scene::create();
    // Shape and picture may arrive in either order, and the vertices have to come out the same, so
    // whichever comes second must complete them.
    for (const bool shapeFirst : {true, false}) {
        auto* floor = engine::createRef<TiledPolygonSprite>();
        if (shapeFirst) floor->setPbvertsFile("floor.pb");
        floor->setSpriteFrame(tile());
        if (!shapeFirst) floor->setPbvertsFile("floor.pb");
        ASSERT_EQ(floor->getVertices().size(), 4u);
        EXPECT_EQ(floor->getVertices()[1].uv, engine::Vec2(2, 1));
        EXPECT_EQ(floor->getVertices()[3].uv, engine::Vec2(0, 0));
        floor->setPosition(100, shapeFirst ? 100 : 300);
        scene->add(floor);
    }
    auto* turned = engine::createRef<TiledPolygonSprite>();   // as in a sheet: its right side is the picture's top
    // The tile's right half is green, so the turned picture is green above and red below.
    turned->setSpriteFrame(SpriteFrame::create(tile()->getTexture(), engine::Rect(0, 0, 50, 50), true, {}, {50, 50}));
    turned->setPbvertsFile("floor.pb");
    turned->setPosition(100, 500);
    scene->add(turned);
    engine::stage().run(scene);
    runner.step();
    const engine::Image* picture = runner.picture();
    ASSERT_TRUE(picture);
    const auto colorAt = [&](int x, int y) {
        // Rows are stored from the top while y counts from the bottom, so y = 0 is the last row.
        // The cast to size_t comes first so that the product is not computed as int.
        const uint8_t* pixel =
            picture->getPixels().data() +
            (size_t(picture->getHeight() - 1 - y) * picture->getWidth() + x) * picture->getBytesPerPixel();
        // Equal amounts of red and green mean background, shown as a dash.
        return pixel[0] > pixel[1] ? 'r' : pixel[1] > pixel[0] ? 'g' : '-';
    };
    for (const int y : {110, 310}) {
        std::string row;
        // The floor spans x from 100 to 200. So 90 and 210 miss it, 110 and 160 lie 10 points into
        // a tile and are red, 140 and 190 lie 40 points into one and are green.
        for (const int x : {90, 110, 140, 160, 190, 210}) row += colorAt(x, y);
        EXPECT_EQ(row, "-rgrg-");
    }
    EXPECT_EQ(colorAt(110, 540), 'g');
    EXPECT_EQ(colorAt(140, 510), 'r');
}

// Repeating must stay within the frame's part of the sheet. The red square is surrounded by green,
// so a single sample taken outside the frame would show.
TEST_F(FloorTest, showsNothingOfWhatLiesBesideItsTile) {
    folder.write("floor.pb", square().SerializeAsString());
    constexpr uint32_t kRed = 0xFF0000FF, kGreen = 0xFF00FF00;
    std::vector<uint32_t> sheet(16 * 16, kGreen);
    // Rows 4 to 11 and columns 4 to 11 turn red, just the 8 x 8 pixels that the frame covers.
    for (size_t row = 4; row < 12; ++row) std::fill_n(&sheet[row * 16 + 4], 8, kRed);
    Texture* texture = Texture::fromPixels(sheet.data(), 16, 16, {16, 16}, true);
    engine::Scene* scene = engine::Scene::create();
    for (const bool isTurned : {false, true}) {
        auto* floor = engine::createRef<TiledPolygonSprite>();
        floor->setSpriteFrame(SpriteFrame::create(texture, engine::Rect(4, 4, 8, 8), isTurned, {}, {8, 8}));
        floor->setPbvertsFile("floor.pb");
        floor->setPosition(100, isTurned ? 100 : 300);
        // An uneven scale puts the tile borders between screen pixels, where rounding would most
        // easily reach into the green.
        floor->setScale(1.37f);
        scene->add(floor);
    }
    engine::stage().run(scene);
    runner.step();
    const engine::Image* picture = runner.picture();
    ASSERT_TRUE(picture);
    int red = 0, green = 0;
    for (size_t at = 0; at < picture->getPixels().size(); at += size_t(picture->getBytesPerPixel())) {
        // Even the faintest trace of a colour counts, since the test is for more than zero.
        red += picture->getPixels()[at] > 0;
        green += picture->getPixels()[at + 1] > 0;
    }
    // Each floor covers 100 x 1.37 by 50 x 1.37, or 137 x 68.5 pixels, and there are two. The
    // margin allows for pixels along the edges; green has no margin.
    EXPECT_NEAR(red, 2 * 137 * 68.5, 500);
    EXPECT_EQ(green, 0);
}

// A shape is refused as a whole: when its bytes can't be parsed, when an index points past the
// last vertex (4, with vertices 0 to 3), or when the seven indices don't divide into triangles.
// Each refusal logs one line.
TEST_F(FloorTest, drawsNothingForABrokenShape) {
    PrototTriangle::TriangleInfo outside = square(), uneven = square();
    outside.set_indices(4, 4);
    uneven.add_indices(0);
    for (const std::string& bytes : {std::string("noise"), outside.SerializeAsString(), uneven.SerializeAsString()}) {
        folder.write("floor.pb", bytes);
        auto* floor = engine::createRef<TiledPolygonSprite>();
        floor->setSpriteFrame(tile());
        floor->setPbvertsFile("floor.pb");
        EXPECT_TRUE(floor->getVertices().empty());
    }
    EXPECT_EQ(logged.size(), 3u);
}

}   // namespace
}   // namespace zyream
