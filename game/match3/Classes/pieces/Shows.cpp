#include "game/match3/Classes/pieces/Shows.h"

#include "engine/actions/act.h"
#include "engine/sprites/Streak.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/effects/light/ParticleTool.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/pools/CtlGamePool.h"
#include "game/zyr_utils/tools/Chance.h"

using namespace engine;

namespace shows {

namespace {

Scene* orEmpty(Scene* scene) {
    return scene ? scene : createRef<Scene>();
}

}   // namespace

Node* layer(Layer which) {
    const IG_TileMap* view = M3GVar::_IG_TileMap;
    const LyGame* screen = M3GVar::_lyGame;
    if (which == Layer::marks) return view ? view->getLyStaticObj() : nullptr;
    if (which == Layer::candy) return view ? view->getLyCandy() : nullptr;
    if (!screen) return nullptr;
    switch (which) {
    case Layer::efxDown: return screen->getLyEfxDown();
    case Layer::efxDownOne: return screen->getLyEfxDownOne();
    case Layer::efxUpOne: return screen->getLyEfxUpOne();
    case Layer::flights: return screen->getLyCol();
    default: return screen->getLyEfx();
    }
}

Scene* scene(const std::string& file) {
    return orEmpty(CtlGamePool::getInstance()->getCCBLayer(file + ".zyream", false));
}

Scene* ownScene(const std::string& file) {
    return orEmpty(Scene::Layer(file + ".zyream"));
}

Scene* memberScene(Scene* scene, const std::string& member) {
    return orEmpty(scene->getCoreLayer(member));
}

Figure* figure(const std::string& skeleton, const std::string& atlas, float scale) {
    Figure* figure = Figure::createWithBinaryFile(skeleton + ".skel", atlas + ".atlas", scale);
    return figure ? figure : createRef<Figure>();
}

Node* carrier(Node* carried) {
    Node* node = Node::create();
    node->setCascadeOpacityEnabled(true);
    put(carried, node);
    return node;
}

void leaveAfter(Node* node, float seconds) {
    node->once("leave", seconds, [node](float) { node->leave(); });
}

Scene* playOnce(Scene* scene, const std::string& timeline) {
    scene->playAnim(timeline);
    leaveAfter(scene, scene->getAnimTime(timeline));
    return scene;
}

void playAt(LogicPos cell, const std::string& file, const std::string& timeline) {
    playOnce(put(scene(file), Layer::efx, cells::pointOf(cell), kHits), timeline);
}

void idleAtRandom(Scene* scene) {
    const auto next = [scene](const std::string&) { scene->playAnim(named(zyrutils::randomInt(1, 3))); };
    next({});
    scene->registerCompletedAniCallBack(next);
}

void burst(Node* parent, Vec2 point, const std::vector<std::string>& stems) {
    for (const std::string& stem : stems)
        put(ParticleTool::getSingleCustomParticle(stem + ".json", stem + ".png"), parent, point);
}

void burst(Vec2 point, const std::vector<std::string>& stems) {
    burst(layer(Layer::efx), point, stems);
}

Node* streak(const std::string& image) {
    Streak* streak = Streak::create(0.3f, 5, 80, Color3(), image + ".png");
    if (!streak) return Node::create();
    streak->setBlendFunc({1, 1});
    return streak;
}

void fadeIn(Node* node, float delay, float seconds) {
    node->setCascadeOpacityEnabled(true);
    node->setOpacity(0);
    node->run(act::sequence(act::delay(delay), act::fadeIn(seconds)));
}

void fadeOut(Node* node, float delay) {
    node->setCascadeOpacityEnabled(true);
    node->run(act::sequence(act::delay(delay), act::fadeOut(0.5f)));
}

void shake(SHAKE_TYPE kind) {
    if (LyGame* screen = M3GVar::_lyGame) screen->shakePlay(kind);
}

void sound(const std::string& event, int quietMilliseconds) {
    CtlAudioMgr::getInstance()->playEffect(event, quietMilliseconds);
}

}   // namespace shows
