#include "game/app/SystemManager.h"

#include "engine/nodes/Node.h"
#include "game/zyr_utils/loading/ResLoader.h"

#include <algorithm>

SystemManager::SystemManager() :
    _modules{modules::shell(),     modules::world(),      modules::stories(),      modules::home(),
             modules::miniGames(), modules::matchThree(), modules::entryStories(), modules::sorting()} {}

void SystemManager::initDelegates() {
    for (const Module& module : _modules)
        if (module.start) module.start();
}

void SystemManager::queueLoading(zyrutils::ResLoader& loader, engine::Node* map) const {
    std::vector<Module::Step> steps;
    for (const Module& module : _modules) {
        loader.addImgs2Load(module.pictures);
        loader.addPlists2Load(module.sheets);
        steps.insert(steps.end(), module.steps.begin(), module.steps.end());
    }
    std::ranges::stable_sort(steps, {}, &Module::Step::when);
    for (const Module::Step& step : steps)
        loader.addFuncs2Load({[run = step.run, map = engine::RefPtr(map)] { run(map); }});
}
