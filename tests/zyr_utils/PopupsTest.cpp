/*
 * Checks the order in which popups open, wait and close. The fixture is the manager's delegate, so
 * starts ("+"), ends ("-") and the popups' own close callbacks go into one log that the tests
 * compare. The manager is a singleton and outlives a test, so each fixture puts itself in as the
 * delegate anew.
 */
#include "engine/app/Runner.h"
#include "game/zyr_utils/popups/BasePopup.h"
#include "game/zyr_utils/popups/PopupMgr.h"

#include <gmock/gmock.h>
#include <map>

using namespace zyrutils;
using testing::ElementsAre;

namespace {

class PopupsTest : public testing::Test, public PopupDelegate {
protected:
    class Popup : public BasePopup {
    public:
        Popup(PopupsTest& test, const std::string& name) : _test(test) {
            _windowName = name;
            _closeCb = [&test, name] { test.log.push_back("closed " + name); };
        }
        void _open() override {}
        void _close() override {
            // With closesAtOnce off, the popup stays in its closing state until a test reports the
            // end or destroys it.
            if (_test.closesAtOnce) PopupMgr::getInstance()->popupLayerClosed(_windowName);
        }

    private:
        PopupsTest& _test;
    };

    PopupsTest() { PopupMgr::getInstance()->setPopupDelegate(this); }
    void onStartPopup(const std::string& name) override { log.push_back("+" + name); }
    void onEndPopup(const std::string& name) override { log.push_back("-" + name); }

    // The map holds the reference. A second popup of the same name replaces the first, which dies
    // unless somebody else holds it.
    BasePopup* popup(const std::string& name) {
        return popups[name] = engine::RefPtr<BasePopup>::adopt(new Popup(*this, name));
    }
    // Empties the log, so the next check sees just what happened since.
    std::vector<std::string> take() { return std::exchange(log, {}); }

    engine::Runner runner{{.graphics = false}};
    PopupMgr* manager = PopupMgr::getInstance();
    std::map<std::string, engine::RefPtr<BasePopup>> popups;
    std::vector<std::string> log;
    bool closesAtOnce = true;
};

TEST_F(PopupsTest, openOneAfterAnother) {
    popup("shop")->popup();
    popup("5")->popupByQueue(5);
    popup("1")->popupByQueue(1);
    popup("3")->popupByQueue(3);
    popup("newer 3")->popupByQueue(3);
    // The lowest number opens first, and of equal numbers the newer one, hence 1, newer 3, 3, 5.
    // This popup would lead with 0, but the queue doesn't keep it alive.
    popup("gone")->popupByQueue(0);
    popups.erase("gone");
    EXPECT_TRUE(manager->_existWindowName("5"));
    EXPECT_FALSE(manager->_existWindowName("gone"));
    for (const char* name : {"shop", "1", "newer 3", "3", "5"}) manager->closePopup(name);
    EXPECT_THAT(take(), ElementsAre("+shop", "closed shop", "-shop", "+1", "closed 1", "-1", "+newer 3",
                                    "closed newer 3", "-newer 3", "+3", "closed 3", "-3", "+5", "closed 5", "-5"));
    manager->popupLayerClosed("5");
    EXPECT_THAT(take(), ElementsAre("-5"));   // its callback ran once
}

TEST_F(PopupsTest, leaveAnotherOfTheirNameOpenWhenTheyClose) {
    const engine::RefPtr<BasePopup> first = popup("looks"), second = popup("looks");
    first->popup();
    second->popup();
    // Closes by pointer, since the name would fit both.
    manager->popupLayerClosed(second);
    EXPECT_TRUE(manager->_existWindowName("looks"));
    take();
    second->_execCloseCb();
    EXPECT_THAT(take(), ElementsAre());   // it has run
    manager->popupLayerClosed(first);
    EXPECT_THAT(take(), ElementsAre("closed looks", "-looks"));
}

TEST_F(PopupsTest, giveWayToAForcedOne) {
    closesAtOnce = false;
    popup("shop")->popup();
    popup("map")->popup();
    popup("waiting")->popupByQueue(1);
    manager->closePopup("nobody");
    manager->closePopup("shop");
    take();
    manager->forcePopup(popup("update"));
    EXPECT_THAT(take(), ElementsAre());   // one is closing

    popups.erase("shop");   // it ends without a word
    manager->forcePopup(popup("update"));
    EXPECT_THAT(take(), ElementsAre("-map", "+update"));
    // "waiting" doesn't start after this: the forced popup has ended its turn in the queue.
    manager->popupLayerClosed("update");
    EXPECT_THAT(take(), ElementsAre("closed update", "-update"));
}

}   // namespace
