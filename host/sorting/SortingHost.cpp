/*
 * Shows a plain scene from which merge6 levels are started, and serves as the game system's
 * delegate for as long as the scene lives. init builds the backdrop and the label, starts the
 * services, and then registers the scene before it asks the system for anything. The counters and
 * the level are read from the settings, and the label repeats them on each entry.
 */
#include "host/sorting/SortingHost.h"

#include "engine/controls/Button.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/nodes/Layer.h"
#include "engine/text/Label.h"
#include "engine/textures/SpriteFrames.h"
#include "game/audio/ZyrWise.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/start/Start.h"

using namespace engine;
using merge6::Merge6GameSystem;

namespace sorting {

namespace {

constexpr Color4 kSky{0x9E, 0xD9, 0xF5}, kCream{0xFF, 0xF3, 0xDC};
constexpr Color3 kInk{0x5B, 0x3A, 0x29};
constexpr char kFont[] = "Quicksand-Bold.ttf";

void startServices() {
    files().addSearchPath("Res_Sound", true);
    ZyrWise::getInstance();
    start::scenes();
    for (const char* sheet : {"gameMapUI.plist", "gameUI.plist"}) spriteFrames().addSheet(sheet);
}

}   // namespace

SortingHost* SortingHost::create(const std::string& record) {
    return createRef<SortingHost>(record);
}

SortingHost::~SortingHost() {
    // The system was given a plain pointer to this scene, so it must be cleared before the scene
    // is gone.
    Merge6GameSystem::getInstance()->setMerge6GameDelegate(nullptr);
}

bool SortingHost::init(const std::string& record) {
    if (!Scene::init()) return false;
    const Vec2 middle = getContentSize().toVec() / 2;
    add(GradientLayer::create(kSky, kCream));
    _told = Label::create("", kFont, 44);
    _told->setColor(kInk);
    _told->setPosition(middle + Vec2(0, 120));
    add(_told);

    startServices();
    Merge6GameSystem::getInstance()->setMerge6GameDelegate(this);
    Merge6GameSystem::getInstance()->bookWinOfLastRun();
    Button* play = Button::create("Play", kFont, 56);
    play->setTitleColor(kInk);
    play->setPosition(middle);
    play->setName("playBtn");
    play->addTarget(
        this, [](Ref*, uint32_t) { Merge6GameSystem::getInstance()->startMerge6Game(); }, Control::upInside);
    add(play);
    // The delay of 0 leaves the replay to the scheduler, so no game starts while init is still
    // building the scene. The lambda copies the record, because the reference may not outlive this
    // call.
    if (!record.empty())
        once("replay", 0, [record](float) { Merge6GameSystem::getInstance()->playRecordedGame(record); });
    return true;
}

void SortingHost::onEnter() {
    // The text is written here and not in init, so that coming back to this scene shows the
    // numbers as they are by then.
    Scene::onEnter();
    _told->setString("Level " + std::to_string(getMaxLevel()) +
                     ", stars: " + std::to_string(getPropNum(merge6::kStars)));
}

int SortingHost::getPropNum(const std::string& name) {
    return settings().getInt(name);
}

void SortingHost::addPropNum(const std::string& name, const int& delta) {
    // A negative delta takes away: 5 stars with a delta of -2 are stored as 3. No lower limit is
    // kept here.
    settings().setInt(name, getPropNum(name) + delta);
}

int SortingHost::getMaxLevel() {
    // The 1 is the answer while nothing is stored, so a new player begins at level 1.
    return settings().getInt(merge6::kHomeLevelKey, 1);
}

}   // namespace sorting
