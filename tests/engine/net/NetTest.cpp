/*
 * Runs real transfers against a server in the same process and checks what comes back and when. A
 * test starts its requests, then runUntil turns frames of the handover until the callbacks have
 * noted their results. The handover opens before each test body and closes after it, so a
 * Downloads object local to a test is gone before the handover closes. Downloads note their ends
 * as short texts, which lets one comparison of maps judge them together.
 */
#include "engine/net/Downloads.h"
#include "engine/net/Http.h"
#include "engine/threads/Tasks.h"
#include "tests/support/LocalServer.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <map>
#include <optional>

using namespace engine;

namespace {

class NetTest : public testing::Test {
protected:
    void SetUp() override { handover::open(); }
    void TearDown() override { handover::close(); }

    // Frames at real speed until it is so.
    static bool runUntil(const std::function<bool()>& isSo, double seconds = 30) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        // The condition is asked before the clock, so one that already holds costs no frame.
        while (!isSo()) {
            if (std::chrono::steady_clock::now() > end) return false;
            handover::beginFrame();
            handover::run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
};

class HttpTest : public NetTest {
protected:
    // Sends one request and waits for its answer. The callback fails the test if it is called
    // twice, and after a timeout the caller gets an empty response.
    HttpResponse ask(HttpRequest request) {
        std::optional<HttpResponse> response;
        http.send(std::move(request), [&](const HttpResponse& r) {
            EXPECT_FALSE(response);
            response = r;
        });
        EXPECT_FALSE(response);   // never inside the call
        EXPECT_TRUE(runUntil([&] { return response.has_value(); }));
        return response.value_or(HttpResponse());
    }

    Http http;
};

class DownloadsTest : public NetTest {
protected:
    DownloadsTest() :
        server([](const LocalServer::Request& request) -> LocalServer::Reply {
            // /broken and /hangs promise 5000 bytes and send 1000; then the one ends and the other
            // falls still. A target not named here is echoed, so /a brings the text "/a".
            const std::string& target = request.target;
            if (target == "/missing") return {.code = 404, .body = "no such file"};
            if (target == "/broken") return {.body = std::string(5000, 'b'), .stopAfter = 1000};
            if (target == "/hangs") return {.body = std::string(5000, 'h'), .stopAfter = 1000, .hangs = true};
            if (target == "/endless") return {.body = std::string(100000, 'e'), .tellsLength = false};
            return {.body = target};
        }) {}

    // Notes each end as "fine", "code/inner" or "offline". The handlers refer to the fixture,
    // which therefore has to outlive the object.
    void listen(Downloads& downloads) {
        downloads.success = [&](const DownloadTask& task) {
            EXPECT_TRUE(std::filesystem::exists(task.path));
            ends[task.identifier] = "fine";
        };
        downloads.error = [&](const DownloadTask& task, int code, int inner, const std::string& text) {
            EXPECT_FALSE(text.empty());
            ends[task.identifier] = std::to_string(code) + "/" + std::to_string(inner);
            if (text == Downloads::kOffline) ends[task.identifier] = "offline";
        };
        downloads.progress = [&](const DownloadTask& task, int64_t now, int64_t received, int64_t expected) {
            // Each call brings the bytes since the one before, so their sum has to match the
            // total.
            EXPECT_EQ(sums[task.identifier] += now, received);
            lengths[task.identifier] = expected;
        };
    }

    LocalServer server;
    TempFolder folder;
    std::map<std::string, std::string> ends;
    std::map<std::string, int64_t> sums, lengths;
};

}   // namespace

TEST(Http, encodesOnlyWhatAnAddressMustNotHold) {
    // Brackets, +, # and a %20 that is already there stay, so nothing is encoded twice. The star
    // becomes its three UTF-8 bytes.
    EXPECT_EQ(Http::encodeAddress("http://a/b?data=[{\"n\":1, \"x\":\"星\"}]&c=%20+#d"),
              "http://a/b?data=[%7B%22n%22:1,%20%22x%22:%22%E6%98%9F%22%7D]&c=%20+#d");
}

TEST_F(HttpTest, sendsAndAnswers) {
    const LocalServer server([](const LocalServer::Request& request) -> LocalServer::Reply {
        if (request.target == "/old") return {.code = 302, .headers = "Location: /new\r\n"};
        if (request.target == "/fails") return {.code = 503, .body = "later"};
        const bool isForm = request.head.find("application/x-www-form-urlencoded") != std::string::npos;
        const bool hasHeader = request.head.find("X-Game: 1") != std::string::npos;
        return {.body = request.method + request.target + request.body + (isForm ? " form" : "") +
                        (hasHeader ? " header" : "")};
    });
    EXPECT_EQ(ask({.address = server.address("/a?b=[1 2]"), .headers = {"X-Game: 1"}}).text(),
              "GET/a?b=[1%202] header");
    EXPECT_EQ(ask({.address = server.address("/p"), .post = true, .body = "n=1"}).text(), "POST/pn=1 form");
    // A Content-Type of the request's own replaces the form type that a post gets by default.
    EXPECT_EQ(
        ask({.address = server.address("/p"), .post = true, .body = "{}", .headers = {"Content-Type: a/b"}}).text(),
        "POST/p{}");
    EXPECT_EQ(ask({.address = server.address("/old")}).text(), "GET/new");

    const HttpResponse failed = ask({.address = server.address("/fails"), .tag = 7});
    // A status such as 503 counts as a failure, yet its code, its body and the request come back
    // with it.
    EXPECT_FALSE(failed.ok);
    EXPECT_EQ(failed.code, 503);
    EXPECT_EQ(failed.text(), "later");
    EXPECT_EQ(failed.request.tag, 7);

    // "GET/1" is 5 bytes and just fits the limit; "GET/12" has 6, fails and leaves no body.
    EXPECT_TRUE(ask({.address = server.address("/1"), .limit = 5}).ok);
    const HttpResponse tooLong = ask({.address = server.address("/12"), .limit = 5});
    EXPECT_FALSE(tooLong.ok);
    EXPECT_TRUE(tooLong.body.empty());
}

TEST_F(HttpTest, answersAlsoWithoutAServer) {
    std::string gone;
    {
        const LocalServer server([](const LocalServer::Request&) { return LocalServer::Reply(); });
        // The server ends with this scope, so nobody listens at the address afterwards.
        gone = server.address();
    }
    for (const std::string& address : {gone, std::string("file:///etc/passwd"), std::string("")}) {
        const HttpResponse response = ask({.address = address});
        EXPECT_FALSE(response.ok) << address;
        // Code 0 means that no HTTP answer came; the reason is in the error text.
        EXPECT_EQ(response.code, 0) << address;
        EXPECT_NE(response.error, "") << address;
        EXPECT_TRUE(response.body.empty()) << address;
    }
}

TEST_F(DownloadsTest, bringWholeFilesOnly) {
    Downloads downloads(2, 3);   // a busy machine lets nobody but "hangs" wait that long
    listen(downloads);
    folder.write("old", "old");
    for (const char* name : {"hangs", "a", "b", "missing", "broken", "endless", "c"}) {
        downloads.file(server.address(std::string("/") + name), folder / name, name);
    }
    // These three need identifiers of their own. A transfer that fails must leave the old file
    // whole, a missing folder isn't made, and names ending in .invalid are reserved and don't
    // resolve.
    downloads.file(server.address("/broken"), folder / "old", "old");
    downloads.file(server.address("/a"), folder / "nowhere/a", "nowhere");
    downloads.file("http://plumvale.invalid/", folder / "d", "offline");
    ASSERT_TRUE(runUntil([&] { return ends.size() == 10; }));
    // The first number is 2 where the transfer goes wrong and 1 where the target's folder is
    // missing. For /missing the second is the HTTP status.
    EXPECT_EQ(ends, (std::map<std::string, std::string>{{"a", "fine"},
                                                        {"b", "fine"},
                                                        {"c", "fine"},
                                                        {"endless", "fine"},
                                                        {"missing", "2/404"},
                                                        {"broken", "2/18"},
                                                        {"old", "2/18"},
                                                        {"hangs", "2/28"},
                                                        {"nowhere", "1/2"},
                                                        {"offline", "offline"}}));
    EXPECT_EQ(folder.read("a"), "/a");
    EXPECT_EQ(folder.read("old"), "old");
    EXPECT_EQ(sums["endless"], 100000);
    // The server told no length here, which is reported as 0.
    EXPECT_EQ(lengths["endless"], 0);
    EXPECT_EQ(lengths["hangs"], 5000);
    size_t count = 0;
    for ([[maybe_unused]] const auto& file : std::filesystem::directory_iterator(folder.path())) ++count;
    EXPECT_EQ(count, 5u);   // a, b, c, endless, old: no parts
}

TEST_F(DownloadsTest, endInSilenceAlsoFromInsideAHandler) {
    auto downloads = std::make_unique<Downloads>(3, 30);
    listen(*downloads);
    // Longer than the small-string buffers of common libraries, so the text lies on the heap and
    // would be lost if the handler were freed while it runs.
    const std::string note = "still here after the object has gone";
    downloads->success = [&, note](const DownloadTask& task) {
        // Destroys the object in the middle of its own call, so both this handler and the task
        // have to live on until it returns.
        downloads.reset();
        ends[task.identifier] = note;
    };
    downloads->file(server.address("/hangs"), folder / "hangs", "hangs");
    downloads->file(server.address("/a"), folder / "a", "a");
    downloads->file(server.address("/b"), folder / "b", "b");
    ASSERT_TRUE(runUntil([&] { return !downloads; }));
    // Gives the other downloads time to report, which they must not. The timeout is wanted, so the
    // result goes unused.
    runUntil([] { return false; }, 0.05);
    EXPECT_EQ(ends.size(), 1u);
    EXPECT_EQ(ends.begin()->second, note);
    EXPECT_FALSE(std::filesystem::exists(folder / "hangs.tmp"));
}
