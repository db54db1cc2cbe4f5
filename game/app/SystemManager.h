#pragma once

#include "engine/base/Single.h"
#include "game/app/modules/Module.h"

namespace zyrutils {
class ResLoader;
}

// Where the game's modules meet. They never call each other: each asks its delegate, which the app gives it here, and
// the app passes the wish on. Whoever wants a module asks its facade's `getInstance()`.
//
// Facades and delegates are made here, in the order of the list, and end in the opposite one. What a module makes later
// ends before all of them: it may use its facade to the last, while a facade's destructor only `peek()`s.
class SystemManager : public engine::Singleton<SystemManager> {
public:
    SystemManager();

    void initDelegates();   // starts the modules
    // Gives the loader all that the modules want behind the loading page. Their steps build the home in `map`.
    void queueLoading(zyrutils::ResLoader& loader, engine::Node* map) const;

private:
    std::vector<Module> _modules;   // in the order in which they build on each other
};
