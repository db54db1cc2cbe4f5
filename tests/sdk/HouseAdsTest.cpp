/*
 * Plays the game's own ads from their lists to the player's taps, with real layers on a stage
 * without graphics. A list is put into CorvaneFile under an ad's id or fetched from a local
 * server; controllers and layers then pick entries from it, and button presses are sent through
 * the layers' behaviour managers. What comes of it is gathered in events, where the adapter's
 * callbacks and the Java side's market calls stand in the order they happened, or in the server's
 * requests.
 */
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "engine/text/Label.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAdController.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/zyr_utils/CorvaneAd/CorvaneGameOverIconAdLayer.h"
#include "game/zyr_utils/CorvaneAd/ZyrAdLayerController.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"
#include "game/zyream/script/BTManger.h"
#include "kits/java/JavaSide.h"
#include "kits/java/Names.h"
#include "tests/support/LocalServer.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <atomic>
#include <mutex>

using engine::Json;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The first entry has no package, so it can't be shown. It keeps its place in the list, though:
// One has index 1 and Two index 2.
constexpr char kList[] = R"([{"packname":"","name":"broken"},{"packname":"com.one","name":"One"},)"
                         R"({"packname":"com.two","name":"Two"}])";

class HouseAdsTest : public testing::Test {
protected:
    HouseAdsTest() {
        BTManger::getInstance()->startGame();
        engine::stage().run(engine::Scene::create());
        // Of all the calls to the Java side only those that open the market are kept, so that
        // other calls don't disturb the exact lists the tests expect.
        java.setWitness([this](const std::string& call) {
            if (call.starts_with("showMarket")) events.push_back(call);
        });
    }

    // Writes the SDK's callbacks into the fixture's list, among the market calls, so that one
    // comparison checks the order of both.
    struct Adapter : ad::AdAdapterCorvane {
        explicit Adapter(std::vector<std::string>& e) : events(e) {}
        void sdkCallbackOnAdShow() override { events.push_back("show"); }
        void sdkCallbackOnAdClicked() override { events.push_back("click"); }
        void sdkCallbackOnAdClosed() override { events.push_back("closed"); }
        std::vector<std::string>& events;
    };

    // All the given keys lead to one server, which can tell the services apart by path. The hosts
    // stand in an app.txt in the test's own folder, added as a search path beside the game's
    // assets.
    void setHosts(const std::vector<std::string>& keys, const LocalServer& server) {
        std::string text = "[hosts]\n";
        for (const std::string& key : keys) text += key + '=' + server.address("") + '\n';
        folder.write("app.txt", text);
        engine::files().addSearchPath(folder.path(), true);
    }

    static std::string textOf(zyrutils::ZUVorbelLayer* layer, const char* key) {
        VorbelErrorInfo error;
        // If there is no node or it isn't a label, the cast gives null, and the text returned says
        // so in the failed comparison instead of crashing the test.
        const auto* label = dynamic_cast<engine::Label*>(layer->getVorbelZyrManager()->getNodeByKey(key, error));
        return label ? label->getString() : "no such label";
    }

    // The order of these fields matters. The folder comes first because the others keep their
    // files in it, and events comes before java, whose witness writes into it; they are destroyed
    // the other way round.
    TempFolder folder;
    std::vector<std::string> events;
    javaside::JavaSide java{folder / "java.settings"};
    engine::Runner runner{{.graphics = false, .assets = ASSETS, .saves = folder.path()}};
};

TEST_F(HouseAdsTest, takeTurnsAndSkipWhatCantBeShown) {
    CorvaneFile::getInstance()->setAdDataArrayString("7", kList);
    CorvaneInterstitialAd ad("7");
    std::vector<std::string> names;
    for (int i = 0; i < 3; ++i) {
        // Each call moves on to the next entry that can be shown: it passes over index 0, gives 1
        // and 2, then goes round to 1 again.
        names.push_back(ad.getValidAdResData()["name"].toText());
        EXPECT_EQ(ad.getAdResData(ad.getCurShowAdIndex())["name"].toText(), names.back()) << "it is the one to show";
    }
    EXPECT_THAT(names, ElementsAre("One", "Two", "One"));
    // An id without a list gives null rather than an entry.
    EXPECT_TRUE(CorvaneInterstitialAd("8").getValidAdResData().isNull());
    EXPECT_FALSE(CorvaneAdController::getInstance()->isHasAd("nobody"));
}

TEST_F(HouseAdsTest, openOverTheGameAndTellWhatThePlayerDoes) {
    CorvaneFile::getInstance()->setAdDataArrayString("7", kList);
    CorvaneInterstitialAd ad("7");
    const engine::RefPtr<Adapter> adapter = engine::RefPtr<Adapter>::adopt(new Adapter(events));
    auto* controller = ZyrAdLayerController::getInstance();
    // The list has three entries, so index 9 is past its end. The adapter still hears "closed",
    // without a "show" before it, and so learns that the ad is over.
    controller->openInterstitialAdLayer(CORVANE_AD_INTERSTITIAL, &ad, 9, adapter);
    EXPECT_THAT(std::exchange(events, {}), ElementsAre("closed"));   // there is no such ad

    // Index 1 is One, since the broken entry holds index 0.
    controller->openInterstitialAdLayer(CORVANE_AD_INTERSTITIAL, &ad, 1, adapter);
    runner.run(0.5f);
    EXPECT_TRUE(ad::AdConditionGameResume::shared()->nativeAdShowing);
    ASSERT_EQ(engine::stage().overlay()->getChildren().size(), 1u);
    auto* layer = dynamic_cast<zyrutils::ZUVorbelLayer*>(engine::stage().overlay()->getChildren().begin()->get());
    ASSERT_TRUE(layer && layer->getVorbelZyrManager());
    EXPECT_EQ(textOf(layer, "words"), "One");
    // The tap tells the adapter first and then opens the market. The ad stays open until its own
    // close button is pressed, which is why "closed" comes last.
    layer->getVorbelZyrManager()->runBehaviacWithButtonClick("playBtn");
    runner.run(0.1f);
    layer->getVorbelZyrManager()->runBehaviacWithButtonClick("closeBtn");
    runner.run(0.5f);
    EXPECT_THAT(events, ElementsAre("show", "click", R"(showMarketForCorvane("com.one"))", "closed"));
    EXPECT_THAT(engine::stage().overlay()->getChildren(), testing::SizeIs(0));
    EXPECT_FALSE(ad::AdConditionGameResume::shared()->nativeAdShowing);
}

TEST_F(HouseAdsTest, fillTheRowAfterAGame) {
    using zyrutils::CorvaneGameOverIconAdLayer;
    // Without a list the row is empty; with one it gets an icon for each entry that can be shown,
    // two of the three.
    EXPECT_EQ(engine::createRef<CorvaneGameOverIconAdLayer>()->getChildren().size(), 0u);
    CorvaneFile::getInstance()->setAdDataArrayString("272", kList);
    CorvaneTableViewAdController::getInstance()->init("272");
    EXPECT_EQ(engine::createRef<CorvaneGameOverIconAdLayer>()->getChildren().size(), 2u);
}

TEST_F(HouseAdsTest, tellTheMakersOfEachShowAndTap) {
    std::mutex mutex;
    std::vector<std::string> reports;
    const LocalServer server([&](const LocalServer::Request& request) -> LocalServer::Reply {
        const std::lock_guard lock(mutex);
        reports.push_back(request.target);
        return {.body = R"({"status":1})"};
    });
    setHosts({"ad_push", "ad_track"}, server);
    // A name far too long for its label, to see it cut: 31 letters and the ellipsis make 32
    // characters.
    const Json list = Json::List{Json::Object{{"packname", "com.one"}, {"name", std::string(500, 'x')}}};
    CorvaneFile::getInstance()->setAdDataArrayString("272", list.write());
    CorvaneTableViewAdController::getInstance()->init("272");
    auto* row = engine::createRef<zyrutils::CorvaneGameOverIconAdLayer>();
    // The row has to be on the stage and run for a moment before its showing is reported and its
    // icon can be tapped.
    engine::stage().overlay()->add(row);
    runner.run(0.1f);
    auto* icon = dynamic_cast<zyrutils::ZUVorbelLayer*>(row->getChildren().begin()->get());
    EXPECT_EQ(textOf(icon, "gameName"), std::string(31, 'x') + "…");
    icon->getVorbelZyrManager()->runBehaviacWithButtonClick("gameBtn");

    // Reads the reports without taking them off, as it is called again and again while the test
    // waits. The fields are encrypted behind "data=", five characters long, and the line keeps
    // only the first part of the path with the event and the package.
    const auto told = [&] {
        const std::lock_guard lock(mutex);
        std::vector<std::string> lines;
        for (const std::string& target : reports) {
            const size_t data = target.find("data=");
            const Json fields = Json::parse(CorvaneTool::getInstance()->decrypt(target.substr(data + 5)));
            lines.push_back(target.substr(0, target.find('/', 1)) + ' ' + fields["event"].toText() + ' ' +
                            fields["adPackname"].toText());
        }
        return lines;
    };
    // A show goes to one service and a tap to both, which makes three. If they don't all come in
    // time, the comparison below shows which did.
    runner.runUntil([&] { return told().size() == 3; }, 10);
    EXPECT_THAT(told(), testing::UnorderedElementsAre("/newPush show com.one", "/newPush click com.one",
                                                      "/adtrack click com.one"));
    EXPECT_THAT(events, ElementsAre(R"(showMarketForCorvane("com.one"))"));
}

// The Java side finds the device's id, and with it the lists are asked for.
TEST_F(HouseAdsTest, bringTheirListsWithTheDevicesId) {
    // Counted in the server's handler and read by the test's loop, hence atomic.
    std::atomic<int> requests{0};
    const LocalServer server([&](const LocalServer::Request&) -> LocalServer::Reply {
        // The first reply is none, so the game asks again.
        if (++requests == 1) return {.body = R"({"status":"1","data":[]})"};
        return {.body = std::string(R"({"status":1,"data":)") + kList + "}"};
    });
    setHosts({"ad_push"}, server);

    // The list kept from the last run must be usable at once, before any server has answered.
    CorvaneFile::getInstance()->setAdDataArrayString("271", R"([{"packname":"com.old","name":"Old"}])");
    CorvaneIconAdController* icon = CorvaneIconAdController::getInstance();
    icon->init("271");
    EXPECT_EQ(icon->getAd()->getValidAdResData()["name"].toText(), "Old") << "the list of the last run";
    CorvanePlatform::getInstance()->requestDeviceId();
    // The Java side's answer is handled in a step of the runner, and only then is the id stored.
    runner.step();
    EXPECT_EQ(CorvaneFile::getInstance()->getDeviceId(), java.getDeviceId());
    // Five seconds of the game's time lie between two tries; the servers answer in ours.
    for (int i = 0; i < 100 && requests < 2; ++i) {
        // Each round gives the server up to 0.05 seconds of real time and then moves the game on
        // by a second, so the five seconds between tries pass quickly. A hundred rounds are the
        // limit if no second request comes.
        runner.runUntil([&] { return requests == 2; }, 0.05);
        runner.run(1);
    }
    // Looks at the current entry without moving on, so it can be asked repeatedly. The new list
    // must lead to One by itself, though the entry before it is broken.
    const auto toShow = [&] { return icon->getAd()->getAdResData(icon->getAd()->getCurShowAdIndex()); };
    EXPECT_TRUE(runner.runUntil([&] { return toShow()["name"].toText() == "One"; }, 10));
    // A good reply ends the asking: no third request was made.
    EXPECT_EQ(requests, 2);
}

}   // namespace
