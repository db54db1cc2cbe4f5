#include "game/minigames/MiniGame2System.h"

#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "game/minigames/room/HelpGirlR1Layer.h"
#include "game/minigames/room/HelpGirlR1VorbelStory.h"
#include "game/minigames/rounds/Backdrop.h"
#include "game/minigames/rounds/MiniGameSystem2.h"
#include "game/minigames/rounds/SystemVorbelStoryCtrl.h"
#include "game/zyream/nodes/QxBlockTouchLayer.h"

#include <ranges>

using namespace engine;

namespace ministory2 {

namespace {

constexpr char kSheet[] = "storyvorbel_img.plist";
constexpr const char* kSheetPictures[] = {"storyvorbel_img.webp", "storyvorbel_img.png"};
constexpr int kInFront = 2;

void unloadPictures() {
    spriteFrames().removeSheet(kSheet);
    for (const char* picture : kSheetPictures) textures().remove(picture);
    backdrop::forget();
}

}   // namespace

struct MiniGame2System::Stories {
    MiniGameSystem2 first;
    SystemVorbelStoryCtrl second;
    HelpGirlR1VorbelStory room;

    std::array<StoryRound*, 3> inOrder() { return {&first, &second, &room}; }
};

MiniGame2System::MiniGame2System() : _stories(std::make_unique<Stories>()) {}

MiniGame2System::~MiniGame2System() = default;

bool MiniGame2System::isMiniStoryAllFinished() const {
    return !nextStory();
}

void MiniGame2System::skipStories(size_t from) {
    Stories stories;
    for (StoryRound* story : stories.inOrder() | std::views::drop(from)) story->markOver();
}

void MiniGame2System::preloadPictures() const {
    if (nextStory()) textures().addImageAsync(kSheetPictures[0]);
}

void MiniGame2System::startEntryMiniStory(Scene* scene) {
    StoryRound* story = nextStory();
    if (!story) return;
    _scene = scene;
    scene->clear();
    spriteFrames().addSheet(kSheet);
    if (!story->enter(scene)) leaveStories();
}

void MiniGame2System::leaveStories() {
    Scene* scene = std::exchange(_scene, nullptr);
    if (!scene) return;
    for (StoryRound* story : _stories->inOrder()) story->close();
    // The last picture stays until the scene goes. Its timer waits while a level lies on top.
    scene->add(createRef<zyream::QxBlockTouchLayer>(), kInFront);
    scene->once("miniStoryAllFinished", 0, [this](float) {
        unloadPictures();
        _delegate->miniStoryAllFinished();
    });
}

void MiniGame2System::finishStory4Round1(int levelId) {
    auto& [first, second, room] = *_stories;
    if (first.waitsForLevel())
        first.subGameLevelOver(first.getWantedLevel());
    else if (second.waitsForLevel())
        second.mainSystemSetStoryGameOverByType(second.getWantedLevel() - MiniGameSystem2::kLevelCount);
    else if (levelId <= MiniGameSystem2::kLevelCount)
        first.subGameLevelOver(levelId);
    else
        second.mainSystemSetStoryGameOverByType(levelId - MiniGameSystem2::kLevelCount);
}

void MiniGame2System::finishLevel4Round2(int stars) {
    if (HelpGirlR1Layer* layer = _stories->room.getTaskLayer())
        layer->onBlockGameOver(stars);
    else
        _delegate->changeStarNum(stars);
}

HelpGirlR1VorbelStory* MiniGame2System::getHgr1StoryCtrlSystem() const {
    return &_stories->room;
}

StoryRound* MiniGame2System::nextStory() const {
    for (StoryRound* story : _stories->inOrder())
        if (!story->isStoryOver()) return story;
    return nullptr;
}

void MiniGame2System::handOver() {
    if (_scene && nextStory())
        startEntryMiniStory(_scene);
    else
        leaveStories();
}

}   // namespace ministory2
