/*
 * Checks calls made by Java class, method and signature: a handler provided from C++ answers them,
 * and a call nobody answers comes back as not found with one log line. Some answers depend on the
 * Runner, so the second test asks both while one lives and after it has gone.
 */
#include "engine/java/Java.h"

#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Java, callsOnlyWhatIsProvided) {
    int lines = 0;
    setLogSink([&](const std::string& line) {
        ++lines;
        EXPECT_NE(line.find("a/B.add(II)I"), line.npos) << line;
    });
    java::provide("a/B", "add", "(II)I",
                  [](const std::vector<Value>& n) { return java::Result{.value = n[0].toInt() + n[1].toInt()}; });
    const java::Result sum = java::call("a/B", "add", "(II)I", {2, 3});
    EXPECT_TRUE(sum.found);
    EXPECT_EQ(sum.value.toInt(), 5);
    EXPECT_EQ(lines, 0);
    java::withdraw("a/B", "add", "(II)I");
    EXPECT_FALSE(java::call("a/B", "add", "(II)I", {2, 3}));
    EXPECT_EQ(lines, 1);
    // The sink refers to the local counter, so it has to go before the test returns.
    setLogSink({});
}

TEST(Java, knowsTheRunningEngine) {
    const TempFolder package;
    package.write("ui/a.png", "");
    package.write("ui/deep/b.png", "");
    {
        const Runner runner({.graphics = false, .assets = package.path(), .language = "pt-BR"});
        // Only what lies directly in the folder is listed, so ui/deep/b.png stays out.
        EXPECT_EQ(java::packagedFiles()->list("ui/"), std::vector<std::string>{"a.png"});
        EXPECT_EQ(java::call(java::kHelper, "getCurrentLanguageFullCode", "()Ljava/lang/String;").value.toText(),
                  "pt-BR");
    }
    EXPECT_TRUE(java::packagedFiles()->list("ui/").empty());
    EXPECT_EQ(java::call(java::kHelper, "getPackageName", "()Ljava/lang/String;").value.toText(), "com.plumvale.game");
}
