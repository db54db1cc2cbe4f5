#pragma once

#include "engine/base/RefPtr.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include <functional>

// The page that greets the player, with the tick under the privacy policy. It stays until the player goes on to the
// map.
class LaunchWelcomePageController : public engine::Ref {
public:
    static LaunchWelcomePageController* create();
    bool init() { return true; }
    ~LaunchWelcomePageController() override;   // the page and its pictures go too
    static void dropPictures();                // for a launch without the page

    // `done` runs once, when the player has gone on. It may drop this object.
    void popLaunchWelcomePage(engine::Node* parent, std::function<void()> done);

private:
    void _createLaunchWelcomePage();
    void _showLaunchAd();
    void _reportEnd();
    void _updateVorbelProgrameVars();
    void _openPrivacyPolicyURL();
    void _changePrivacyPolicySelectStatus();

    engine::RefPtr<zyrutils::ZUVorbelLayer> _page;
    std::function<void()> _done;
};
