/*
 * Runs scripts through the manager and compares what they say, what they do to nodes and which
 * errors they report. Many scripts end in "say done": a test step that fails stops its tree, so
 * the word proves that the comparisons before it held. Waiting, starting, changing nodes,
 * variables and arithmetic have their own tests, and showAds() with play() stands in for the
 * platform's ads.
 */
#include "engine/controls/Control.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "engine/time/Clock.h"
#include "tests/support/Pictures.h"
#include "tests/zyream/script/Scripts.h"

using namespace engine;
using namespace zyream;

namespace {

class ScriptRuns : public ScriptTest {
protected:
    // "2" frames, "answer" the notification that waits, "wrap" the video's reward, "close" the ad.
    void play(const std::string& events) {
        // The events are words split at white space: "answer", "reward", "close" or a number of
        // frames. With "2 answer 1" the script "say a, ask b, say c" gives "a b | c | |": nothing
        // new in two frames, c with the answer, nothing in the last frame. Other words make
        // std::stoi throw.
        std::istringstream words(events);
        for (std::string word; words >> word;) {
            if (word == "answer")
                asked->notifyDevelopmentEnd();
            else if (word == "reward")
                std::exchange(reward, {})();
            else if (word == "close")
                std::exchange(close, {})();
            else
                frames(std::stoi(word));
            // Marks the end of an event, so the expected text also tells in which event a word was
            // said.
            said += " |";
        }
    }

    void showAds() {
        ScriptPort::plug().showInterstitial = [this](const std::string& page, ScriptPort::Callback closed) {
            said += " ad:" + page;
            close = std::move(closed);
        };
        // A video has two callbacks, and the cancelling one is kept under the same name as an
        // interstitial's closing. "close" in the events therefore serves both kinds of ad.
        ScriptPort::plug().showVideo = [this](const std::string& page, ScriptPort::Callback rewarded,
                                              ScriptPort::Callback cancelled) {
            said += " video:" + page;
            reward = std::move(rewarded);
            close = std::move(cancelled);
        };
    }

    ScriptPort::Callback reward, close;
};

TEST_F(ScriptRuns, waitForWhatTheyAskFor) {
    showAds();
    // The loop ends itself in the pass in which getLoopTimes reads 3, so "pass" is heard three
    // times.
    const std::string three = tree("say pass\n<if var=\"getLoopTimes\" Equal=\"3\"><call name=\"onLoopEnd\"/></if>");
    // Its last step asks for a variable that nobody passes and so fails. The calling tree must go
    // on to "after" all the same.
    const std::string slow = tree("say in\nask inner\nsay out\n<test var=\"getFunBoolVar no\"/>");
    const std::string param = tree("<call name=\"storageTemporaryVariablesString\" p0=\"w\" p1=\"var getFunStringVar "
                                   "what\"/>\n<call name=\"notifyDevelopment\" p1=\"w\"/>");
    const auto video = R"(<call name="showRewardVideoAds" p1="Gift"/><call name="getRewardVideoAdsState"/>
        <if var="videoIsSuccess">
        say paid
        <else>
        say unpaid
        </else></if>)";
    struct Case {
        const char* what;
        std::string script, events, said;
    };
    // The ads differ in when the script goes on. An interstitial's "close" lets it speak within
    // that event, while a video's result is picked up in the next frame. A reward alone doesn't
    // end the wait for a video: "paid" comes after the closing too. An unreadable tree called with
    // getSubZyrTreeState as a plain step ends its caller, whereas a wait for anything but
    // BT_RUNNING lets it go on.
    for (const Case& c : {
             Case{"nothing", "say a\nsay b", "1", "a b |"},
             Case{"an answer", "say a\nask b\nsay c", "2 answer 1", "a b | c | |"},
             Case{"another tree, however it ends",
                  "<call name=\"customFunc\" p1=\"" + slow + "\"/><call name=\"getSubZyrTreeState\"/>\nsay after",
                  "1 answer 1", "in inner | out after | |"},
             Case{"a tree that can't be read",
                  "<call name=\"customFunc\" p1=\"nowhere\"/><call name=\"getSubZyrTreeState\"/>\nsay after", "1",
                  " |"},
             Case{"a tree in a missing file",
                  "<call name=\"zyrCustomFunc\" p1=\"nowhere\" p2=\"" + slow +
                      "\"/><wait until=\"getSubZyrTreeState\" NotEqual=\"BT_RUNNING\"/>\nsay after",
                  "1", "after |"},
             Case{"a loop", "<call name=\"startLoop\" p0=\"" + three + "\"/><call name=\"getLoopState\"/>\nsay after",
                  "1", "pass pass pass after |"},
             Case{"parameters",
                  "<call name=\"addFunLocalStringToMap\" p0=\"what\" p1=\"sun\"/><call name=\"customFunc\" p1=\"" +
                      param + "\"/>",
                  "1", "sun |"},
             Case{
                 "an interstitial",
                 "<call name=\"showInterstitialAds\" p1=\"After\"/><call name=\"getInterstitialAdsState\"/>\nsay after",
                 "1 close 1", " ad:After | after | |"},
             Case{"a video that is watched and then closed", video, "1 reward close 1", " video:Gift | | | paid |"},
             Case{"a video that is left", video, "1 close 1", " video:Gift | | unpaid |"},
             Case{"a query without a wait", "<call name=\"getTreeState\"/>\nsay a", "1", "a |"},
             Case{"no loop", "<call name=\"onLoopEnd\"/><test var=\"getLoopTimes\" Equal=\"0\"/>\nsay a", "1", "a |"},
         }) {
        SCOPED_TRACE(c.what);
        // Cleared before run(), since a script may speak there before the first event.
        said.clear();
        run(c.script);
        play(c.events);
        EXPECT_EQ(said, c.said);
    }
}

TEST_F(ScriptRuns, waitWhileTheGameIsSeen) {
    run("<wait seconds=\"0.1\"/>\nsay on");
    frames(2);
    runner.enterBackground();
    // The long step in the background must not count towards the wait, so nothing is said two
    // frames after the return.
    runner.step(60);
    runner.enterForeground();
    frames(2);
    EXPECT_EQ(said, "");
    // Sets the clock back in the middle of the wait, which must still end after the remaining
    // frames.
    engine::clock().setNow(0);
    frames(8);
    EXPECT_EQ(said, "on");
}

TEST_F(ScriptRuns, startWithTapsMessagesAndCalls) {
    auto* outerRoot = Node::create();
    stage().scene()->add(outerRoot);
    const auto outer = newManager(outerRoot);
    auto* button = Control::create();
    root->add(button);

    // Trees are filed by kind and then by name: "btn" for taps, "msg" for messages, "func" for
    // calls by name. The outer file names the embedded file's button by its path, "panel::ok".
    manager->setTreeMap({{"btn", {{"ok", tree("say own")}}},
                         {"func", {{"打开", tree("say open\n<test var=\"getFunBoolVar quick\"/>\nsay quickly")}}}});
    outer->setTreeMap({{"btn", {{"panel::ok", tree("say outer")}}},
                       {"msg",
                        {{"done", tree("<call name=\"storageTemporaryVariablesString\" p0=\"w\" p1=\"var "
                                       "getFunStringVar 消息参数\"/><call name=\"notifyDevelopment\" "
                                       "p1=\"w\"/>")}}}});
    // Links both ways: the inner manager learns its owner under the name "panel", and below the
    // outer one learns the inner under the same path. One tap can then run a tree in both files,
    // the inner file's first.
    manager->setOwners({{"panel", outer}, {"", manager}});
    manager->onAssignZYRVorbelZyrManagerVorbelName(manager, "ok", "ok", button);
    outer->onAssignZYRVorbelZyrManagerVorbelPath(outer, "panel", manager);
    outer->parseTreeMapAndStartUpdate();
    runner.step();

    button->sendEvents(Control::upInside);
    EXPECT_EQ(said, "own outer");
    VorbelErrorInfo error;
    EXPECT_EQ(outer->getNodeByKey("panel", error), root) << "an embedded file's root is known by its path";

    said.clear();
    // Sent by the inner manager but handled by a tree of the outer, which reads the text as the
    // parameter 消息参数. "undone" has no tree, so "eight" is never heard.
    manager->messageSend("done", "seven");
    manager->messageSend("undone", "eight");
    EXPECT_EQ(said, "seven");

    said.clear();
    // The map's entries become parameters of the tree, so the test of "quick" passes and "quickly"
    // follows. A name without a tree gives back an empty name and starts nothing.
    EXPECT_THAT(manager->runBehaviacWhitFunName("打开", {{"quick", true}}), testing::EndsWith("::2"));
    EXPECT_EQ(manager->runBehaviacWhitFunName("关闭"), "");
    EXPECT_EQ(said, "open quickly");
}

TEST_F(ScriptRuns, standStillOffStage) {
    run("<wait frames=\"1\"/>\nsay late");
    // A tree gets no updates while its root is off the stage. Putting the root back lets the wait
    // go on from where it stood.
    root->detach();
    frames(5);
    EXPECT_EQ(said, "");
    stage().scene()->add(root);
    frames(3);
    EXPECT_EQ(said, "late");
}

TEST_F(ScriptRuns, changeNodesAndTellWhatIsMissing) {
    auto* label = Label::create();
    auto* box = Node::create();
    // Moved so that local and global positions differ: the box at x 12 in a root at 100 must
    // report 112.
    root->setPosition(100, 0);
    root->add(label);
    root->add(box);
    manager->onAssignZYRVorbelZyrManagerVorbelName(manager, "title", "title", label);
    manager->onAssignZYRVorbelZyrManagerVorbelName(manager, "box", "box", box);
    // The scale takes y for the width and x for the height, which gives 3 and 12. Setting a title
    // on the box, which is no label, passes without an error.
    run(R"(<call name="setLabelTitle" p1="title" p2="第一天"/>
        <call name="setLabelTitle" p1="box" p2="no label"/>
        <call name="storageTemporaryVariables" p0="x" p1="12"/>
        <call name="storageTemporaryVariables" p0="y" p1="3"/>
        <call name="nodeSetPos" p1="box" p2="x" p3="y"/>
        <call name="setNodeScale" p1="box" p2="y" p3="x"/>
        <test var="nodeGetGlobalPosX box" Equal="112"/>
        <call name="hiddenNode" p1="box"/>
        <test var="isHiddenNode box"/>
        <call name="showNode" p0="b7" p1="nobody"/>
        <call name="sceneNodeGetPosX" p0="nowhere" p1="box"/>
        <call name="nodeSetPos" p1="nobody" p2="never read" p3="never read"/>
        say done)");
    EXPECT_EQ(label->getString(), "第一天");
    EXPECT_EQ(box->getPosition(), Vec2(12, 3));
    EXPECT_EQ(box->getScaleY(), 12);
    EXPECT_FALSE(box->isVisible());
    EXPECT_EQ(said, "done");
    // The errors come from showNode, sceneNodeGetPosX and the last nodeSetPos, and none of them
    // stops the script. That nodeSetPos gives one error, not three, because the missing node is
    // found out before its unknown variables are read.
    ASSERT_EQ(errors.size(), 3u);
    EXPECT_THAT(errors[0],
                testing::AllOf(testing::HasSubstr(R"("blockId":"b7","errorDes":"没找到【】中的【nobody】节点")"),
                               testing::HasSubstr(R"("errorType":2,"treeName":"scripts/)")));
    EXPECT_THAT(errors[1], testing::HasSubstr("找不到这个路径[nowhere]对应的zyr文件"));

    // The key is still registered, but the node has left, and a later script gets the same kind of
    // error as for an unknown key.
    box->leave();
    runner.step();
    errors.clear();
    run("<call name=\"showNode\" p1=\"box\"/>");
    EXPECT_EQ(errors.size(), 1u) << "a node that has gone is missing";
}

// Each word for a node has a twin for those of an embedded file.
TEST_F(ScriptRuns, reachTheSameInTheirOwnFileAndInEmbeddedOnes) {
    // The picture is two pixels wide and the frame "red" covers one of them, so the sizes (2, 1)
    // and (1, 1) below tell a whole image from a sheet's frame.
    folder.write("dots.png", pictures::png(pictures::fromLetters({"rg"})));
    folder.write("dots.plist",
                 plist::write(Dict{{"frames", Dict{{"red", Dict{{"frame", "{{0,0},{1,1}}"}, {"sourceSize", "{1,1}"}}}}},
                                   {"metadata", Dict{{"format", 2}, {"textureFileName", "dots.png"}}}}));
    struct Word {
        const char *own, *embedded;
        std::vector<std::string> parameters;
        // Null for a command. Otherwise the word is a query, and this is the value it must give.
        const char* answer = nullptr;
    };
    // The order matters, because queries check the commands before them: hide, then hidden is
    // true; show, then it is false. The position (3, 4) in a file root at (10, 20) must read 13
    // and 24 globally.
    const Word words[] = {
        {"hiddenNode", "hiddenZyrNode", {"box"}},
        {"isHiddenNode", "isHiddenZyrNode", {"box"}, "true"},
        {"showNode", "showZyrNode", {"box"}},
        {"isHiddenNode", "isHiddenZyrNode", {"box"}, "false"},
        {"nodeSetPos", "sceneNodeSetPos", {"box", "x", "y"}},
        {"nodeGetPosX", "sceneNodeGetPosX", {"box"}, "3"},
        {"nodeGetPosY", "sceneNodeGetPosY", {"box"}, "4"},
        {"nodeGetGlobalPosX", "sceneNodeGetGlobalPosX", {"box"}, "13"},
        {"nodeGetGlobalPosY", "sceneNodeGetGlobalPosY", {"box"}, "24"},
        {"setNodeScale", "setSubzyrNodeScale", {"box", "x", "y"}},
        {"setNodeRotation", "setSubzyrNodeRotation", {"box", "30"}},
        {"setButtonEnable", "setSubzyrButtonEnable", {"button", "false"}},
        {"zyrProgressBar", "sceneProgressBar", {"bar", "40"}},
        {"setSpriteImage", "setSubzyrSpriteImage", {"photo", "image"}},
        {"setSpritePlist", "setSubzyrSpritePlist", {"icon", "sheet", "frame"}},
    };
    // Fresh nodes and a fresh manager are made in each pass, so the second can't succeed on what
    // the first has left behind.
    for (const bool isOwn : {true, false}) {
        SCOPED_TRACE(isOwn);
        auto *fileRoot = Node::create(), *box = Node::create();
        auto* button = Control::create();
        auto* bar = ProgressNode::create(Sprite::create());
        auto *photo = Sprite::create(), *icon = Sprite::create();
        fileRoot->setPosition(10, 20);
        root->add(fileRoot);
        const auto file = newManager(fileRoot);
        for (const auto& [key, node] : std::initializer_list<std::pair<const char*, Node*>>{
                 {"box", box}, {"button", button}, {"bar", bar}, {"photo", photo}, {"icon", icon}}) {
            fileRoot->add(node);
            file->onAssignZYRVorbelZyrManagerVorbelName(file, key, key, node);
        }
        manager->onAssignZYRVorbelZyrManagerVorbelPath(manager, "file", file);

        std::string script = R"(<call name="storageTemporaryVariables" p0="x" p1="3"/>
            <call name="storageTemporaryVariables" p0="y" p1="4"/>
            <call name="storageTemporaryVariablesString" p0="image" p1="dots.png"/>
            <call name="storageTemporaryVariablesString" p0="sheet" p1="dots.plist"/>
            <call name="storageTemporaryVariablesString" p0="frame" p1="red"/>
        )";
        for (const Word& word : words) {
            script += word.answer ? "<test var=\"" : "<call name=\"";
            script += isOwn ? word.own : word.embedded;
            // Parameters count from p0 in a query and from p1 in a command. An embedded word takes
            // the file's path first, which moves the others up by one: the box is p1 for
            // nodeSetPos and p2 for sceneNodeSetPos.
            int number = word.answer ? 0 : 1;
            const auto pass = [&](const std::string& parameter) {
                // Closes the quote before it and leaves its own open, which the next piece or the
                // final "/> closes.
                script += "\" p" + std::to_string(number++) + "=\"" + parameter;
            };
            if (!isOwn) pass("file");
            for (const std::string& parameter : word.parameters) pass(parameter);
            if (word.answer) script += "\" Equal=\"" + std::string(word.answer);
            script += "\"/>\n";
        }
        said.clear();
        (isOwn ? file : manager)->runBehaviacTree(tree(script + "say done"));
        EXPECT_EQ(said, "done");
        EXPECT_EQ(Vec2(box->getScaleX(), box->getScaleY()), Vec2(3, 4));
        EXPECT_EQ(box->getRotation(), 30);
        EXPECT_FALSE(button->isEnabled());
        EXPECT_EQ(bar->getPercentage(), 40);
        EXPECT_EQ(photo->getContentSize(), Size(2, 1));
        EXPECT_EQ(icon->getContentSize(), Size(1, 1));

        file->runBehaviacTree(tree("<call name=\"hiddenSelf\"/>"));
        EXPECT_FALSE(fileRoot->isVisible());
        file->runBehaviacTree(tree("<call name=\"showSelf\"/>"));
        EXPECT_TRUE(fileRoot->isVisible());
    }
    // Checked after both passes, so no word in either form may have reported an error.
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(ScriptRuns, obeyGameCode) {
    auto* box = Node::create();
    box->setVisible(false);
    root->add(box);
    manager->onAssignZYRVorbelZyrManagerVorbelName(manager, "box", "box", box);
    VorbelErrorInfo error;
    manager->showNode("box", error);
    EXPECT_TRUE(box->isVisible());
    // The list is handed out by reference, so an entry added here counts for the scripts as well.
    manager->getGlobalVector("list").push_back("a");
    EXPECT_EQ(manager->listVarCount("list"), 1);

    // A script that hasn't noticed the end of its wait goes on when it is called by its name.
    const std::string first = run("ask other\nsay answered");
    frames(2);
    // Cuts the waiter off from its tree, so its end wakes nobody. The tree has to be updated by
    // name to notice the answer, and a name that no tree has is passed over.
    asked->setFatherTree(nullptr);
    asked->notifyDevelopmentEnd();
    EXPECT_EQ(said, "other");
    manager->updateTreeWithName("nobody");
    manager->updateTreeWithName(first);
    EXPECT_EQ(said, "other answered");
}

TEST_F(ScriptRuns, reachIntoEmbeddedFiles) {
    auto* panelRoot = Node::create();
    auto* label = Label::create();
    panelRoot->setPosition(10, 0);
    panelRoot->add(label);
    root->add(panelRoot);
    const auto panel = newManager(panelRoot);
    panel->onAssignZYRVorbelZyrManagerVorbelName(panel, "title", "title", label);
    manager->onAssignZYRVorbelZyrManagerVorbelPath(manager, "panel", panel);
    // The label gets its title through the file's path and reports x 10, the position of the
    // panel's root. Switching it as if it were a button does nothing and gives no error. A missing
    // file and a missing node give one error each, in that order.
    run(R"(<call name="setSceneLabelTitle" p1="panel" p2="title" p3="第二天"/>
        <test var="sceneNodeGetGlobalPosX" p0="panel" p1="title" Equal="10"/>
        <call name="setSubzyrButtonEnable" p1="panel" p2="title" p3="false"/>
        <call name="setSubzyrButtonEnable" p1="nowhere" p2="title" p3="false"/>
        <call name="sceneProgressBar" p1="panel" p2="nobody" p3="50"/>
        say done)");
    EXPECT_EQ(label->getString(), "第二天");
    EXPECT_EQ(said, "done");
    EXPECT_THAT(errors, testing::ElementsAre(testing::HasSubstr("[nowhere] 子zyr不存在"),
                                             testing::HasSubstr("没找到【】中的【nobody】节点")));
}

TEST_F(ScriptRuns, keepVariablesInTheirPlaces) {
    // Variables from code, custom ones and global ones are kept apart: "n" reads 3.75 as a code
    // variable but 0 as a custom one, with an error. Text after the number is ignored, and " 0x10"
    // is read as hexadecimal 16.
    manager->setCoderDataVar("n", "3.75kg");
    manager->setList("list", {"a", "b", "b"});
    BTManger::getInstance()->setGlobalDataVar("star", " 0x10");
    // Adding 1.5 and 2 to the custom "n" gives 3.500000. The list starts as a b b. Inserting
    // before 3 is refused, as the list has three entries; x at 0 makes x a b b, y at 1 makes x y b
    // b, deleting -1 is refused and deleting 2 leaves x y b.
    run(R"(<test var="getCoderFloat n" Equal="3.75"/>
        <test var="getCustomFloat n" Equal="0"/>
        <test var="getGlobalFloat star" Equal="16"/>
        <call name="addCustomDataVar" p1="n" p2="1.5"/>
        <call name="addCustomDataVar" p1="n" p2="2"/>
        <test var="getCustomString n" Equal="3.500000"/>
        <test var="globalListVarFindValueID" p0="list" p1="b" Equal="1"/>
        <call name="globalListVarInsertBefore" p1="list" p2="3" p3="x"/>
        <call name="globalListVarInsertBefore" p1="list" p2="0" p3="x"/>
        <call name="globalListVarReplace" p1="list" p2="1" p3="y"/>
        <call name="globalListVarDeleteOne" p1="list" p2="-1"/>
        <call name="globalListVarDeleteOne" p1="list" p2="2"/>
        <test var="globalListVarCount list" Equal="3"/>
        say done)");
    EXPECT_EQ(said, "done");
    EXPECT_THAT(manager->getGlobalVector("list"), testing::ElementsAre("x", "y", "b"));
    ASSERT_EQ(errors.size(), 4u);
    EXPECT_THAT(errors[0], testing::HasSubstr("[]中的没有找到[n]变量"));
    EXPECT_THAT(errors[2], testing::HasSubstr("插入时，下标【3】超出的全局数组【list】的上限【3】"));
    EXPECT_THAT(errors[3], testing::HasSubstr("删除的下标【-1】超出的全局数组【list】的上限【4】"));
}

TEST_F(ScriptRuns, compute) {
    zyr::ZyrBehaviacTree* script = manager->createBehaviacTree(tree(""), {}, {});
    // Stores the operands under the names that the operators look up. Initializer lists are
    // evaluated from left to right, so each row computes with its own values before the next row
    // overwrites them.
    const auto with = [&](float a, float b = 0) {
        script->storageTemporaryVariables("a", a);
        script->storageTemporaryVariables("b", b);
        return script;
    };
    // floatFormat cuts digits off and doesn't round: 2.9 with no decimals is 2, and 0.1234567 with
    // four is 0.1234. numRandOperator adds a half and cuts towards zero, so 2.5 gives 3 and -2.6
    // gives -2. Too large a value stops at the greatest int, and NaN gives 0.
    for (const auto& [expected, text] : std::vector<std::pair<std::string, std::string>>{
             {"100.000000", script->floatToString(100)},
             {"inf", script->floatToString(INFINITY)},
             {"3.14", script->floatFormat(3.14159f, 2)},
             {"2", script->floatFormat(2.9f, 0)},
             {"-0", script->floatFormat(-0.5f, -1)},
             {"1.50000000", script->floatFormat(1.5f, 8)},
             {"0.1234", script->floatFormat(0.1234567f, 4)},
             {"3", with(2.5f)->numRandOperator("a")},
             {"-2", with(-2.6f)->numRandOperator("a")},
             {"2147483647", with(1e20f)->numRandOperator("a")},
             {"0", with(NAN)->numRandOperator("a")},
         })
        EXPECT_EQ(text, expected);
    // stringToFloat skips leading white space and takes the number at the front; without one, or
    // beyond the range of float, it gives 0. The remainder keeps the sign of the dividend, so -7
    // by 3 is -1. A zero divisor and the unknown operation 14 both give 0 and an error.
    for (const auto& [expected, value] : std::vector<std::pair<float, float>>{
             {12.5f, script->stringToFloat(" \n+12.5kg")},
             {-10, script->stringToFloat("-0xA")},
             {0, script->stringToFloat("abc")},
             {0, script->stringToFloat("--1")},
             {0, script->stringToFloat("1e99")},
             {INFINITY, script->stringToFloat("inf")},
             {-1, with(-7, 3)->numModOperator("a", "b")},
             {0, with(-7, 0)->numModOperator("a", "b")},
             {100, with(2)->numberOperator("a", 13)},
             {-3, with(-2.5f)->numberOperator("a", 1)},
             {0, with(2)->numberOperator("a", 14)},
             {4, with(4, 4)->randOperator("a", "b")},
         })
        EXPECT_EQ(value, expected);
    for (int i = 0; i < 100; ++i) {
        // The bounds are passed with the larger one first, and draws must still fall between 1 and
        // 5, ends included.
        const float drawn = with(5, 1)->randOperator("a", "b");
        EXPECT_TRUE(drawn >= 1 && drawn <= 5) << drawn;
    }
    EXPECT_THAT(errors, testing::ElementsAre(testing::HasSubstr("被除数不能是0，亲"),
                                             testing::HasSubstr("数学处理类型[14]，我不认识")));
}

}   // namespace
