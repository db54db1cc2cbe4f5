#pragma once

#include <functional>
#include <string>

// What a story may ask of the screens over the map.
class StoryEventManager {
public:
    using Done = std::function<void()>;

    // `done` runs once; for an unknown event at once.
    void responseStoryEvent(const std::string& event, const Done& done);
    // A whole story may leave the map's buttons hidden for a later one to show. One that was broken off gives them
    // back.
    void onStoryLeft(bool whole);

private:
    void askName(const Done& done);
    void openTasks(const Done& done);
    void openMiniGames(const Done& done);
    void showButtons(const Done& done);
    void hideButtons(const Done& done);

    int _hidings = 0;   // of the story that plays, and not yet followed by a showing
};
