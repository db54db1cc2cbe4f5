#include "kits/java/JavaSide.h"

#include "engine/app/Device.h"
#include "engine/app/Runner.h"
#include "kits/java/Names.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <csignal>
#include <cstdlib>
#include <ctime>
#include <optional>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;
using javaside::JavaSide;
using testing::ElementsAre;

namespace {

java::Result ask(std::string_view method, std::string_view shortSignature, std::vector<Value> arguments = {}) {
    return java::call(javaside::kPlatform, method, javaside::signature(shortSignature), arguments);
}

StartOptions savingIn(const TempFolder& folder) {
    StartOptions options;
    options.graphics = false;
    options.assets = folder.path();
    options.saves = folder.path();
    return options;
}

TEST(JavaSide, keepsEachWriteOfAKilledGame) {
    const TempFolder folder;
    const pid_t game = fork();
    if (game == 0) {
        JavaSide side(folder / "java.settings");
        ask("setIntForKey", "(SI)V", {"level", 7});
        ask("setBoolForKey", "(SZ)V", {"seen", true});
        ask("setStringForKey", "(SS)V", {"name", "Pia"});
        ask("setLongForKey", "(SI)V", {"day", -2147483647});
        kill(getpid(), SIGKILL);
    }
    int state = 0;
    waitpid(game, &state, 0);
    ASSERT_TRUE(WIFSIGNALED(state));

    JavaSide side(folder / "java.settings");
    EXPECT_EQ(ask("getIntForKey", "(SI)I", {"level", 0}).value.toInt(), 7);
    EXPECT_TRUE(ask("getBoolForKey", "(S)Z", {"seen"}).value.toBool());
    EXPECT_EQ(ask("getStringForKey", "(S)S", {"name"}).value.toText(), "Pia");
    EXPECT_EQ(ask("getLongForKey", "(SI)I", {"day", 0}).value.toInt(), -2147483647);
    // What was never written.
    EXPECT_EQ(ask("getIntForKey", "(SI)I", {"other", -1}).value.toInt(), -1);
    EXPECT_FALSE(ask("getBoolForKey", "(S)Z", {"other"}).value.toBool());
    EXPECT_EQ(ask("getStringForKey", "(S)S", {"other"}).value.toText(), "");
}

TEST(JavaSide, tellsTheZoneOnBothSidesOfTheDateLine) {
    const TempFolder folder;
    JavaSide side(folder / "java.settings");
    const char* const zone = std::getenv("TZ");
    const std::optional<std::string> before = zone ? std::optional<std::string>(zone) : std::nullopt;
    struct Case {
        const char* zone;   // the sign says how far it lies west
        int hours;
    };
    for (const Case& c : {Case{"UTC0", 0}, Case{"IST-5:30", 5}, Case{"NZDT-13", 13}, Case{"LINT-14", 14},
                          Case{"NST3:30", -3}, Case{"SST11", -11}}) {
        SCOPED_TRACE(c.zone);
        setenv("TZ", c.zone, 1);
        tzset();
        EXPECT_EQ(ask("getLocalTimeZoneHour", "()I").value.toInt(), c.hours);
    }
    if (before)
        setenv("TZ", before->c_str(), 1);
    else
        unsetenv("TZ");
    tzset();
}

TEST(JavaSide, answersInALaterFrameOnly) {
    const TempFolder folder;
    Runner runner(savingIn(folder));
    JavaSide side(folder / "java.settings");
    std::vector<std::string> heard;
    const auto listen = [&](std::string_view name, std::string_view signature) {
        java::provide(javaside::kPlatform, name, javaside::signature(signature), [&heard, name](const auto& a) {
            heard.push_back(std::string(name) + (a.empty() ? "" : " " + a.back().toText()));
            return java::Result{true, {}, {}};
        });
    };
    listen(javaside::native::kRemoteConfigFetched, "()V");
    listen(javaside::native::kDeviceIdFound, "(S)V");
    listen(javaside::native::kSendMessage, "(SS)V");

    ask("remoteConfigFetchAndActivate", "()V");
    ask("requestDeviceId", "()V");
    side.setOnline(false);
    side.setOnline(false);   // no news
    EXPECT_TRUE(heard.empty());
    runner.step();
    EXPECT_THAT(heard, ElementsAre("nativeRemoteConfigFetchComplete",
                                   "nativeCorvaneRequestInterstitialAdMapCallback " + side.getDeviceId(),
                                   "nativeSendMessage2Cpp 0"));
    EXPECT_FALSE(ask("isNetworkAvailable", "()Z").value.toBool());
    EXPECT_EQ(side.getDeviceId().size(), 32u);

    java::withdraw(javaside::kPlatform, javaside::native::kRemoteConfigFetched, "()V");
    java::withdraw(javaside::kPlatform, javaside::native::kDeviceIdFound, javaside::signature("(S)V"));
    java::withdraw(javaside::kPlatform, javaside::native::kSendMessage, javaside::signature("(SS)V"));
}

TEST(JavaSide, switchesFurtherFingersOff) {
    const TempFolder folder;
    Runner runner(savingIn(folder));
    JavaSide side(folder / "java.settings");
    ask("setMultipleTouchEnabled", "(Z)V", {false});
    EXPECT_FALSE(device().isMultiTouch());
}

TEST(JavaSide, readsPartsOfPackagedFiles) {
    const TempFolder folder;
    folder.write("cat.rb", std::string("walk!index") + std::string("\x05\0\0\0\x05\0\0\0", 8));
    folder.write("short.rb", "1234567");
    Runner runner(savingIn(folder));
    JavaSide side(folder / "java.settings");
    const auto trailer = [](const char* name) {
        return java::call(javaside::kBinaryFiles, "getLastTwoIntegers", javaside::signature("(S)[I"), {name})
            .value.toList();
    };
    EXPECT_THAT(trailer("cat.rb"), ElementsAre(Value(5), Value(5)));
    EXPECT_TRUE(trailer("short.rb").empty());
    EXPECT_TRUE(trailer("missing.rb").empty());
    const java::Result index =
        java::call(javaside::kBinaryFiles, "loadData", javaside::signature("(SII)[B"), {"cat.rb", 5, 5});
    EXPECT_EQ(asText(index.bytes), "index");
}

TEST(JavaSide, letsItsWitnessAsk) {
    const TempFolder folder;
    JavaSide side(folder / "java.settings");
    std::vector<std::string> heard;
    side.setWitness([&](const std::string& call) {
        heard.push_back(call + " " + side.getDeviceId().substr(32));
        side.setWitness([&](const std::string& next) { heard.push_back(next); });
        ask("getAppVersion", "()I");
    });
    ask("getTotalMemory", "()I");
    EXPECT_THAT(heard, ElementsAre("getTotalMemory() ", "getAppVersion()"));
}

TEST(JavaSide, takesItsMethodsAway) {
    const TempFolder folder;
    { JavaSide side(folder / "java.settings"); }
    EXPECT_FALSE(ask("getAppVersion", "()I"));
}

}   // namespace
