#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class FiniteAction;
class QuadEmitter;
}   // namespace engine
namespace zyrutils {
class TarnixLayer;
class TarnixSpine;
}   // namespace zyrutils

struct s_ccb_preload {
    std::string file;
    int preload = 1;
    int maximum = 3;   // free ones that are kept from level to level
};

// Ready-made copies of what a level shows again and again, so that no file is read while it is played.
//
// What it hands out is autoreleased and as good as new: add it somewhere, and it comes back by itself when it leaves
// the stage.
class CtlGamePool : public engine::Singleton<CtlGamePool> {
public:
    CtlGamePool();
    ~CtlGamePool();

    // Null when there is no such file; with `onlyPooled` also when none is free.
    zyrutils::TarnixLayer* getCCBLayer(const std::string& file, bool onlyPooled);
    zyrutils::TarnixSpine* getSpine(const std::string& name, const std::string& atlas);   // both without endings
    engine::QuadEmitter* getParticleSys(const std::string& file);
    int countFreeLayers(const std::string& file) const;

    static std::vector<s_ccb_preload> getPreloadCCB();   // what every level needs
    void initCCBPoolByUpdate(const s_ccb_preload& entry);
    // The same for figures and particles. A pool that is there already stays as it is.
    void initTarnixSpines(const std::string& name, const std::string& atlas, int preload = 1, int maximum = 3);
    void initPartSyss(const std::string& file, int preload = 1, int maximum = 3);
    void initWithLevelSpec();   // the flights of the level's goals
    void cleanLevelSpec();
    void checkPool();   // between levels: trims what is too full, and adds one to what runs low

    // Endless picture shows in several phases, of which the getters draw one. Null before they are made.
    void createCandyNormalDieAnimation(CANDY_COLOR color);
    engine::FiniteAction* getCandyNormalDieAnimation(CANDY_COLOR color);
    void createSnowAnimation();
    engine::FiniteAction* getSnowAnimation();

private:
    struct Pools;
    std::unique_ptr<Pools> _pools;
};
