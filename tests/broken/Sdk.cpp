/*
 * Makes and reads the SDK's texts: packed payloads, server parameters and the app's switches.
 * Payloads pass through one shared tool in both directions, while each config text gets a config
 * object of its own, so no setting carries over between inputs.
 */
#include "tests/broken/Sdk.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneServerConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"

#include <cstdlib>

using namespace engine;

namespace {

Bytes bytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

CorvaneTool& tool() {
    // Built on first use and then shared, so the reader decrypts with the same tool that encrypted
    // the sample.
    static CorvaneTool tool;
    return tool;
}

}   // namespace

std::vector<Bytes> payloadSamples() {
    const std::string text = R"({"ad":{"pages":[1,2,3]},"parameters":"{\"LSR\":\"1000\"}","名":"星"})";
    return {bytesOf(tool().encrypt(text)), bytesOf(tool().compress(text))};
}

void readPayload(ByteSpan bytes) {
    const std::string text(asText(bytes));
    const std::string read = tool().decrypt(text);
    // Whatever text came out must survive being encrypted and decrypted again; text with a zero
    // byte is exempt.
    if (read.find('\0') == read.npos && tool().decrypt(tool().encrypt(read)) != read) std::abort();
    (void)tool().decompress(text);
    (void)UrlEncodeHelper::url_decode(text);
}

// "parameters" is JSON inside a JSON string, so it takes a second parse after the quotes are
// unescaped.
std::vector<Bytes> serverTextSamples() {
    return {bytesOf(R"({"ad":{"version":"7"},"parameters":"{\"LSR\":\"1000\",\"GTSR\":\"20\",\"GV\":\"3\"}"})")};
}

void readServerText(ByteSpan bytes) {
    CorvaneServerConfig config;
    config.updateJsonParameters(std::string(asText(bytes)));
    (void)config.getParametersForKey("LSR");
}

// Covers a key before any section, spaces around '=', both kinds of line end, and a list with a
// repeat and a non-number.
std::vector<Bytes> appTextSamples() {
    return {bytesOf("; switches\nfirst=1\n[ad]\nisUseAdSdk=true\n[FacebookBid]\nrefreshTime = 12.5\n\n[ab_test]\n"
                    "group=3,1,3,x\n[hosts]\r\nretention=https://example.com:8443\r\n")};
}

void readAppText(ByteSpan bytes) {
    CorvaneAppConfig config{std::string(asText(bytes))};
    (void)config.isUseAdSdk();
    (void)config.getFacebookRefreshTime();
    (void)config.getAdTestGroup();
    (void)config.getTestInt("many");
    (void)config.getConfigStringValue("hosts", "retention", "");
}
