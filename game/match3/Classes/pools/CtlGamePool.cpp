#include "game/match3/Classes/pools/CtlGamePool.h"

#include "engine/actions/act.h"
#include "engine/particles/QuadEmitter.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/time/Random.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pools/NodePools.h"
#include "game/match3/Classes/tables/GoalScenes.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"

#include <cstdio>

using namespace engine;
using zyrutils::TarnixLayer;
using zyrutils::TarnixSpine;

namespace {

struct Preload {
    const char* file;   // "#" stands for each colour
    int preload, maximum;
};

constexpr Preload kOfEachColor[] = {
    {"Candy_Init_1_#", 3, 20},       {"Candy_he_1_#", 3, 20},     {"Candy_Die_1_#_0", 3, 20},
    {"Candy_Die_1_#_1", 3, 20},      {"Candy_Die_2_#", 2, 15},    {"Candy_Die_3_#", 2, 15},
    {"Candy_Die_4_#", 2, 15},        {"Candy_Die_5_#", 2, 15},    {"efxCrush_L_Cross_Hor#", 1, 1},
    {"efxCrush_L_Cross_Ver#", 1, 1}, {"Candy_Init_2_#_1", 3, 20}, {"Candy_Init_3_#_1", 3, 20},
    {"Candy_Init_5_#_1", 3, 20},     {"Candy_Init_4_#_1", 3, 20}, {"Candy_Init_24_#_1", 3, 20},
};
constexpr Preload kOthers[] = {
    {"Candy_Die_5di", 2, 15},  {"Candy_Die_4_0", 2, 15},     {"efxCrush_S_Cross", 1, 1},
    {"efxCrush_L_Bomb", 1, 1}, {"Candy_Die_6_circle", 1, 1}, {"Candy_Die_6_candy_hit", 3, 20},
};
constexpr int kFlightsPreloaded = 10, kFlightsKept = 20;

// A picture show without end, in phases that begin about three pictures apart.
struct Phases {
    std::string name;
    int phases, pictures;
    float secondsPerPicture;

    void make(const std::function<std::string(int picture)>& frameName) const {
        for (int phase = 0; phase < phases; ++phase) {
            const int start = engine::random().uniform(3 * phase, 3 * phase + 2);
            std::vector<SpriteFrame*> frames;
            for (int i = 0; i < pictures; ++i)
                if (SpriteFrame* frame = spriteFrames().find(frameName((start + i) % pictures)))
                    frames.push_back(frame);
            spriteFrames().putAnimation(name + std::to_string(phase),
                                        FrameAnimation::create(frames, secondsPerPicture, ~1u));
        }
    }

    FiniteAction* draw() const {
        FrameAnimation* animation =
            spriteFrames().findAnimation(name + std::to_string(engine::random().uniform(0, phases - 1)));
        return animation ? act::animate(animation) : nullptr;
    }
};

Phases deathOf(CANDY_COLOR color) {
    return {"normal_die_" + std::to_string(color) + "_", 10, 35, 1 / 300.f};
}
Phases snow() {
    return {"snow_drop_", 17, 38, 0.05f};
}

void renew(Node& node) {
    node.setVisible(true);
    node.setPosition({});
    node.setScale(1);
    node.setRotation(0);
    node.setOpacity(255);
    node.setLocalZ(0);
}

}   // namespace

struct CtlGamePool::Pools {
    NodePools<TarnixLayer> layers;
    NodePools<TarnixSpine> spines;
    NodePools<QuadEmitter> particles;
    std::vector<std::string> flights;   // the layers of this level only
};

CtlGamePool::CtlGamePool() : _pools(std::make_unique<Pools>()) {}
CtlGamePool::~CtlGamePool() = default;

TarnixLayer* CtlGamePool::getCCBLayer(const std::string& file, bool onlyPooled) {
    if (!_pools->layers.has(file)) initCCBPoolByUpdate({file});
    TarnixLayer* layer = _pools->layers.take(file, onlyPooled);
    if (!layer) return nullptr;
    renew(*layer);
    layer->cancelAll();
    layer->setAnimationSpeed(1);
    layer->registerCompletedAniCallBack({});
    return layer;
}

TarnixSpine* CtlGamePool::getSpine(const std::string& name, const std::string& atlas) {
    initTarnixSpines(name, atlas);
    TarnixSpine* spine = _pools->spines.take(name, false);
    if (!spine) return nullptr;
    renew(*spine);
    spine->resetVar();
    spine->stopTracks();
    return spine;
}

QuadEmitter* CtlGamePool::getParticleSys(const std::string& file) {
    initPartSyss(file);
    QuadEmitter* effect = _pools->particles.take(file, false);
    if (effect) effect->resetSystem();
    return effect;
}

int CtlGamePool::countFreeLayers(const std::string& file) const {
    return _pools->layers.countFree(file);
}

std::vector<s_ccb_preload> CtlGamePool::getPreloadCCB() {
    std::vector<s_ccb_preload> list;
    const auto add = [&](const Preload& entry, char color) {
        std::string file = entry.file;
        std::ranges::replace(file, '#', color);
        list.push_back({file + ".zyream", entry.preload, entry.maximum});
    };
    for (char color = '1'; color <= '6'; ++color)
        for (const Preload& entry : kOfEachColor) add(entry, color);
    for (const Preload& entry : kOthers) add(entry, 0);
    return list;
}

void CtlGamePool::initCCBPoolByUpdate(const s_ccb_preload& entry) {
    _pools->layers.open(entry.file, entry.preload, entry.maximum,
                        [file = entry.file] { return TarnixLayer::Layer(file); });
}

void CtlGamePool::initTarnixSpines(const std::string& name, const std::string& atlas, int preload, int maximum) {
    _pools->spines.open(name, preload, maximum,
                        [=] { return TarnixSpine::createWithBinaryFile(name + ".skel", atlas + ".atlas"); });
}

void CtlGamePool::initPartSyss(const std::string& file, int preload, int maximum) {
    _pools->particles.open(file, preload, maximum, [=] { return QuadEmitter::create(file); });
}

void CtlGamePool::initWithLevelSpec() {
    for (const s_win_condition& goal : CtlLevelData::getInstance()->getWinCondition()) {
        const std::string& file = FLY_MATCH_CCBI[goal.type];
        if (file.empty()) continue;
        initCCBPoolByUpdate({file, std::min(goal.count, kFlightsPreloaded), kFlightsKept});
        _pools->flights.push_back(file);
    }
}

void CtlGamePool::cleanLevelSpec() {
    for (const std::string& file : std::exchange(_pools->flights, {})) _pools->layers.close(file);
}

void CtlGamePool::checkPool() {
    _pools->layers.balance();
    _pools->spines.balance();
    _pools->particles.balance();
}

void CtlGamePool::createCandyNormalDieAnimation(CANDY_COLOR color) {
    deathOf(color).make([color](int picture) {
        char name[48];
        std::snprintf(name, sizeof name, "efx_1_%d_die_%03d.png", color, picture);
        return std::string(name);
    });
}

FiniteAction* CtlGamePool::getCandyNormalDieAnimation(CANDY_COLOR color) {
    return deathOf(color).draw();
}

void CtlGamePool::createSnowAnimation() {
    snow().make([](int picture) { return "efx_snowflower_" + std::to_string(picture) + ".png"; });
}

FiniteAction* CtlGamePool::getSnowAnimation() {
    return snow().draw();
}
