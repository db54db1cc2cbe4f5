#include "game/texture_merge/DataDefault.h"

#include "engine/app/Runner.h"
#include "engine/files/Settings.h"

#include <gmock/gmock.h>

namespace tp {
namespace {

using testing::ElementsAre;

constexpr const char* kStore = "store";

class Store : public testing::Test {
protected:
    engine::Runner runner{{.graphics = false}};
};

TEST_F(Store, givesBackWhatWasSet) {
    const engine::Bytes bytes{0, 255, 7, 0};
    DataDefault written(kStore, {});
    written.setBoolForKey("bool", true);
    written.setIntegerForKey("integer", -5);
    written.setFloatForKey("float", 0.1f);
    written.setDoubleForKey("double", 0.1);
    written.setStringForKey("string", "\"text\"");
    written.setDataForKey("data", bytes);
    written.setIntArrayForKey("list", {3, 1, 2});
    written.setMultIntArrayForKey("rows", {{1, 2}, {}});

    const DataDefault read(kStore, {});
    EXPECT_TRUE(read.getBoolForKey("bool", false));
    EXPECT_EQ(read.getIntegerForKey("integer", 0), -5);
    EXPECT_EQ(read.getFloatForKey("float", 0), 0.1f);
    EXPECT_EQ(read.getDoubleForKey("double", 0), 0.1);
    EXPECT_EQ(read.getStringForKey("string", ""), "\"text\"");
    EXPECT_EQ(read.getDataForKey("data", {}), bytes);
    std::vector<int> numbers{9};
    read.getIntArrayForKey("list", numbers);
    EXPECT_THAT(numbers, ElementsAre(3, 1, 2));
    std::vector<std::vector<int>> rows{{9}};
    read.getMultIntArrayForKey("rows", rows);
    EXPECT_THAT(rows, ElementsAre(ElementsAre(9), ElementsAre(1, 2), ElementsAre()));
}

TEST_F(Store, givesTheCallersDefaultForWhatIsMissingOrOfAnotherKind) {
    engine::settings().setText(kStore, R"({"text": "1", "number": 1, "list": [1.9, "2"]})");
    const DataDefault store(kStore, {});
    std::vector<int> numbers{9};
    for (const char* key : {"missing", "text", "number"}) store.getIntArrayForKey(key, numbers);
    EXPECT_THAT(numbers, ElementsAre(9));
    store.getIntArrayForKey("list", numbers);
    EXPECT_THAT(numbers, ElementsAre(1, 0));
    for (const char* key : {"missing", "text", "list"}) {
        EXPECT_TRUE(store.getBoolForKey(key, true)) << key;
        EXPECT_EQ(store.getIntegerForKey(key, 7), 7) << key;
        EXPECT_EQ(store.getDoubleForKey(key, 0.5), 0.5) << key;
    }
    for (const char* key : {"missing", "number", "list"}) {
        EXPECT_EQ(store.getStringForKey(key, "none"), "none") << key;
        EXPECT_EQ(store.getDataForKey(key, {1}), engine::Bytes{1}) << key;
    }
}

}   // namespace
}   // namespace tp
