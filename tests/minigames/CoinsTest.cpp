/*
 * Lets coins fly for a gain and checks that the parts told along the way add up to it, even when
 * another scene covers them in mid-flight. Each case writes a scene file with its number of coins
 * and shows it under the same name.
 */
#include "engine/app/Stage.h"
#include "game/minigames/room/AddGoldUI.h"
#include "tests/zyream/SceneTest.h"

using ministory2::AddGoldUI;

namespace {

using Coins = SceneTest;

TEST_F(Coins, addUpToTheGain) {
    struct Case {
        const char* what;
        int coins, gain;
        std::vector<int> told;
    };
    engine::stage().run(engine::Scene::create());
    for (const Case& c : {
             // Each coin tells gain / coins in whole numbers and the rest comes last: 5 / 3 gives
             // 1, 1, 1 and then 2. With 2 / 3 the coins tell 0 and the rest is the whole gain.
             Case{"with a rest", 3, 5, {1, 1, 1, 2}},
             Case{"more coins than there is to share", 3, 2, {0, 0, 0, 2}},
             Case{"no coins", 0, 4, {4}},
         }) {
        SCOPED_TRACE(c.what);
        SceneFile file("TarnixLayer");
        for (int i = 0; i < c.coins; ++i) file.add(file.root(), "QxNode");
        write(c.what + std::string(".zyream"), file);

        std::vector<int> told;
        int ends = 0;
        const auto end = [&] { ++ends; };
        AddGoldUI::show(c.gain, c.what, {0, 0}, {300, 400}, engine::stage().scene(),
                        {[&](int value) { told.push_back(value); }, end, end, end});
        // A level lies over them for a while.
        runner.run(0.2f);
        engine::stage().push(engine::Scene::create());
        runner.run(1);
        engine::stage().pop();
        runner.run(1);
        EXPECT_EQ(told, c.told);
        // The same function is given for three callbacks, and each must be called once.
        EXPECT_EQ(ends, 3);
        EXPECT_TRUE(engine::stage().scene()->getChildren().empty());
    }
}

}   // namespace
