#include "host/gallery/Gallery.h"

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/files/Files.h"
#include "engine/nodes/Layer.h"
#include "engine/text/Label.h"
#include "engine/textures/SpriteFrames.h"
#include "game/audio/ZyrWise.h"
#include "game/particles/json/QPLParticleSystemQuad.h"
#include "game/particles/plist/QPLCCParticleSystemQuad.h"
#include "game/start/Start.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"
#include "game/zyream/script/ZyrBehaviacTree.h"
#include "host/gallery/Effect.h"

using namespace engine;

namespace gallery {

namespace {

constexpr Color4 kSky{0x9E, 0xD9, 0xF5}, kCream{0xFF, 0xF3, 0xDC};
constexpr Color4 kNight{0x2B, 0x23, 0x50};   // where light shows
constexpr Color3 kInk{0x5B, 0x3A, 0x29};
constexpr char kFont[] = "Quicksand-Bold.ttf";

constexpr char kOpenPopup[] = "初始化面板", kEnterPage[] = "进入页面";
constexpr char kFillIn[] = "初始化程序变量", kPageLeft[] = "退出动画播放完成";

// What the game would fill in.
constexpr struct {
    const char *name, *value;
} kVariables[] = {
    {"P-描述", "A few more stars, and we can go on!"},
};

void startServices() {
    files().addSearchPath("Res_Sound", true);
    ZyrWise::getInstance();
    start::scenes();
}

// Tells authors what their scripts got wrong.
class ScriptErrors : public VorbelTreeDebugDelegate {
    void onTreeRunStart(const std::string&) override {}
    void onTreeRunEnd(const std::string&, int, const std::map<std::string, std::string>&) override {}
    void onTreeStep(const std::string&, const std::string&) override {}
    void onTreeError(const std::string& json) override { log("%s", json.c_str()); }
};

void tellErrorsOf(const zyrutils::ZUVorbelLayer* page) {
    static ScriptErrors errors;
    if (auto* scripts = page->getVorbelZyrManager()) scripts->setDebugDelegate(&errors);
}

class Popup : public zyrutils::VorbelPopupLayer {
public:
    static Popup* create(const std::string& file, const std::function<void()>& closed,
                         zyrutils::ZUVorbelLayer::Notified notified) {
        auto* popup = createRef<Popup>();
        popup->setUp(file, file, closed, std::move(notified));
        return popup;
    }

private:
    void runOpening() override {
        tellErrorsOf(getVorbelLayer());
        VorbelPopupLayer::runOpening();
    }
};

// Null for other files.
Node* readParticles(const std::string& file) {
    const bool isPropertyList = file.ends_with(".plist");
    if (!isPropertyList && !file.ends_with(".json")) return nullptr;
    spriteFrames().addSheet("gameMapUI.plist");   // has their picture
    if (isPropertyList) return QPLCCParticleSystemQuad::create(file);
    auto* particles = QPLParticleSystemQuad::createWithJsonFile(file);
    if (particles) particles->addSpriteFrame("dot.png");   // in the game code chooses it
    return particles;
}

bool hasFunction(const zyream::VorbelZyrManager* scripts, const char* name) {
    if (!scripts) return false;
    const auto functions = scripts->getTreeMap().find("func");
    return functions != scripts->getTreeMap().end() && functions->second.contains(name);
}

}   // namespace

Gallery* Gallery::create(const std::string& sceneFile) {
    return createRef<Gallery>(sceneFile);
}

bool Gallery::init(const std::string& sceneFile) {
    if (!Scene::init()) return false;
    _file = sceneFile;
    const Size size = getContentSize();
    add(GradientLayer::create(kSky, kCream));

    _again = Button::create("Open again", kFont, 44);
    _again->setTitleColor(kInk);
    _again->setPosition({size.width / 2, size.height / 2});
    _again->addTarget(
        this, [this](Ref*, uint32_t) { open(); }, Control::upInside);
    add(_again);

    _told = Label::create("", kFont, 22);
    _told->setColor(kInk);
    _told->setAnchorPoint({0, 0});
    _told->setPosition({20, 20});
    add(_told, 1);

    startServices();
    open();
    return true;
}

void Gallery::open() {
    if (_screen) return;
    _again->setVisible(false);
    _told->setString("");
    if (Node* particles = readParticles(_file)) return openParticles(particles);
    using zyrutils::screenClass;
    if (auto* effect = zyrutils::readScreen<Effect>(
            _file, {screenClass<Effect>("TarnixLoader"), screenClass<Effect>("TarnixLayer")}))
        return openEffect(effect);
    auto* page = zyrutils::ZUVorbelLayer::createVorbelLayer(_file);
    if (hasFunction(page->getVorbelZyrManager(), kOpenPopup))
        openPopup();
    else
        openPage(page);
}

void Gallery::openParticles(Node* particles) {
    _screen = ColorLayer::create(kNight);
    particles->setPosition({getContentSize().width / 2, getContentSize().height / 2});
    _screen->add(particles);
    add(_screen);
}

void Gallery::openEffect(Effect* effect) {
    _screen = effect;
    effect->setPosition({getContentSize().width / 2, getContentSize().height / 2});
    add(effect);
    effect->play([this] {
        _screen->leave();
        closed();
    });
}

void Gallery::openPage(zyrutils::ZUVorbelLayer* page) {
    _screen = page;
    tellErrorsOf(page);
    add(page);
    page->registerOnNotify([this](const zyrutils::VorbelNotifyData& data) {
        answer(data);
        if (data.notifyName != kPageLeft) return;
        _screen->leave();
        closed();
    });
    page->runBehaviacWhitFunName(kEnterPage);
}

void Gallery::openPopup() {
    auto* popup = Popup::create(
        _file, [this] { closed(); }, [this](const zyrutils::VorbelNotifyData& data) { answer(data); });
    _screen = popup;
    add(popup);
    popup->popup();
}

void Gallery::answer(const zyrutils::VorbelNotifyData& data) {
    if (data.notifyName == kFillIn)
        for (const auto& [name, value] : kVariables) data.vorbelManager->setCoderDataVar(name, value);
    _told->setString(_told->getString() + data.notifyName + " " + data.notifyParam + "\n");
}

void Gallery::closed() {
    _screen = nullptr;
    _again->setVisible(true);
}

}   // namespace gallery
