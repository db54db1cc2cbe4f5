#pragma once

#include <string>
#include <vector>

// What one moment of the game needs in memory.
struct M3ResourceGroup {
    using Names = std::vector<std::string>;

    std::string loaderKey;
    Names plists;   // sheets, by their picture
    Names imgs;
    Names sounds;                 // events; they come with the module's bank
    std::vector<Names> shaders;   // vertex file ("": the built-in one), fragment file, key
};

extern const M3ResourceGroup M3_CORE;    // every level
extern const M3ResourceGroup M3_LVPOP;   // the pop-up before it
extern const M3ResourceGroup M3_ALL;     // what may come later in it
extern const M3ResourceGroup M3_WIN, M3_FAIL;
