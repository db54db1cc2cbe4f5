#pragma once

#include <string>
#include <vector>

namespace engine {
class Node;
}

// The steps behind the loading page, in their order.
enum class LoadStep { lastWin, people, tables, oldSaves, map, headUpDisplay, storyTexts, sorting, match3, smallSheets };

// All that the app has to know of a module to bring it into the game. `SystemManager` walks these records.
struct Module {
    struct Step {
        LoadStep when;
        void (*run)(engine::Node* map);   // the node that the home map is built in, on no stage yet
    };

    // Describes its script agents, makes its facade and gives it its delegate.
    void (*start)() = nullptr;

    // Loaded behind the loading page: all modules' pictures, then their sheets (by the picture's name), then the steps.
    std::vector<std::string> pictures, sheets;
    std::vector<Step> steps;

    // The file that lists the textures which a small machine drops when the player leaves the module.
    std::string unloadList;
};

namespace modules {

Module shell();   // the app's own screens
Module world();
Module stories();
Module home();
Module miniGames();
Module matchThree();
Module sorting();
Module entryStories();

}   // namespace modules
