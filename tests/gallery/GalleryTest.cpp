#include "host/gallery/Gallery.h"

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "game/audio/ZyrWise.h"

#include <gmock/gmock.h>

// A scene on its own sounds as in the game, and tells what its scripts got wrong: here a text that only the game sets.
TEST(Gallery, letsAuthorsHearTheirScenes) {
    std::string told;
    engine::setLogSink([&told](const std::string& line) { told += line + "\n"; });
    engine::Runner runner({.graphics = false, .assets = ASSETS});
    engine::stage().run(gallery::Gallery::create("popupLayer_exitGame"));
    runner.run(0.5f);
    EXPECT_NE(ZyrWise::getInstance()->postEvent("Play_button", true, {}).playingID, 0u);
    EXPECT_THAT(told, testing::HasSubstr("P-标题多语言"));
    engine::setLogSink({});
}
