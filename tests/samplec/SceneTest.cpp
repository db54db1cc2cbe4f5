#include "samples/compiler/Scene.h"
#include "samples/compiler/Parts.h"
#include "tests/samplec/Decode.h"

#include <gmock/gmock.h>

using namespace samples;

namespace {

Names gameNames() {
    Names names;
    names.sheets = {{"star.png", "gameUI.plist"}, {"alone.png", ""}};
    names.files = {"Quicksand-Bold.ttf", "glow.material", "lists.xml"};
    names.texts = {"continue"};
    names.events = {{"sample", {"Play_pop"}}};
    names.scenes["btnBig"] = {{{"face", {"QxControlButton", ""}}}, {"tap", "release"}};
    return names;
}

CompiledScene compile(const std::string& source) {
    return compileScene("page", parseSource(source, "page.json"), gameNames());
}

std::string mistakeIn(const std::string& source) {
    try {
        compile(source);
    } catch (const SourceError& error) {
        return error.what();
    }
    return "";
}

// The tree that these script lines become, without its first and last line.
std::string tree(const std::string& lines) {
    std::string source = R"({"root": {"class": "QxLayer", "children": [
        {"class": "QxLabelTTF", "key": "words"}, {"class": "QxSprite", "key": "icon"},
        {"class": "QxProgressTimer", "key": "bar"}, {"class": "QxControlButton", "key": "go"}]},
        "sequences": {"in": {"length": 1}, "out now": {"length": 1}},
        "script": {"func run": )" +
                         lines + R"(, "func other": []}})";
    std::string xml = compile(source).trees.at("page_1.xml");
    size_t first = xml.find('\n') + 1;
    return xml.substr(first, xml.rfind("</tree>") - first);
}

}   // namespace

TEST(Scene, storesEachKindOfProperty) {
    struct Case {
        const char* type;
        const char* property;
        const char* stored;
    };
    for (const auto& c : {
             Case{"QxNode", R"("position": ["50%", 240])", "position { x: 50 y: 240 xunit: 2 }"},
             Case{"QxNode", R"("position": [10, 20, "TR"])", "position { x: 10 y: 20 referencecorner: 2 }"},
             Case{"QxNode", R"("contentSize": ["100%", "-40"])",
                  "size { width: 100 height: 40 widthunit: 2 heightunit: 3 }"},
             Case{"QxNode", R"("scale": [1, 0.5])", "vec2 { x: 1 y: 0.5 }"},
             Case{"QxNode", R"("color": "#102030")", "color3 { r: 16 g: 32 b: 48 }"},
             Case{"QxSprite", R"("displayFrame": "star.png")", "spriteframe { spritesheet: S framename: F }"},
             Case{"QxSprite", R"("displayFrame": "alone.png")", "spriteframe { framename: F }"},
             Case{"QxSprite", R"("blendFunc": "add")", "mode { src: 770 dst: 1 }"},
             Case{"QxSprite", R"("materialBall": ["glow.material", {"speed": 2}])",
                  R"(materialball { materialBallPath: "glow.material" params { key: "speed" value: 2 } })"},
             Case{"QxScrollView", R"("scale": 2)", "floatvalue: 2"},
             Case{"QxLabelTTF", R"("localization": "continue")", R"(localization { localized: true key: "continue" })"},
             Case{"QxControlButton", R"("qxControl": "tapped")",
                  "block_control { selectorname: N target: 1 controlevents: 255 }"},
             Case{"UISlider", R"("bar": ["star.png", "alone.png"])",
                  "frameset { frames { spritesheet: S framename: F } frames { framename: F } }"},
             Case{"QPLParticleSystem", R"("startColor": ["#FF0000", "#00000000"])", "color4fvar { r: 1 a: 1 }"},
             Case{"ZyrBakeNode", R"("bakeAnimation": ["walk", 0, true])",
                  R"(bakeanimation { animationName: "walk" loop: true })"},
         }) {
        SCOPED_TRACE(c.property);
        CompiledScene scene = compile(std::string(R"({"root": {"class": ")") + c.type + "\", " + c.property + "}}");
        std::string stored = decode(scene.file.root().properties(0).value().SerializeAsString(), "ZyreamInfo.Value",
                                    "game/proto/Value.proto");
        // Indexes of texts: the table shows which text instead.
        for (auto [text, sign] :
             {std::pair{"gameUI.plist", "S"}, {"star.png", "F"}, {"alone.png", "F"}, {"tapped", "N"}}) {
            auto& cache = scene.file.stringcache();
            auto found = std::find(cache.begin(), cache.end(), text);
            std::string index = ": " + std::to_string(found - cache.begin()) + " ";
            for (size_t at; found != cache.end() && (at = stored.find(index)) != std::string::npos;)
                stored.replace(at, index.size(), std::string(": ") + sign + " ");
        }
        EXPECT_EQ(stored, c.stored);
    }
}

TEST(Scene, addsWhatTheReaderNeeds) {
    ZyreamInfo::ZyrFile file = compile(R"({
        "root": {"class": "LyGameWin", "fallback": "QxLayer", "children": [
            {"class": "QxLabelTTF", "member": "score", "fontSize": 30, "fontName": "Quicksand-Bold.ttf"},
            {"class": "ZYRFile", "key": "big", "zyrFile": "btnBig", "position": ["50%", 10], "custom": {"price": 3}}]},
        "sequences": {
            "rest": {"length": 1, "next": "rest", "big.position": [[0, [50, 10], "backOut"], [1, ["60%", 10]]]},
            "in": {"length": 1, "score.scale": [[0, [0, 0], [0, 0.5, 1, 1]], [0.5, [1, 1], "jump"]],
                   "score.string": [[0, "0"], [0.5, "100"]], "big.animation": [[0, "release"]], "calls": [[0.2, "done"]], "sounds": [[0.1, "Play_pop", "sample"]]}},
        "play": "in"})")
                                   .file;
    auto text = [&](int index) { return file.stringcache(index); };

    EXPECT_EQ(text(0), "");
    EXPECT_EQ(file.autoplaysequenceid(), 1);
    EXPECT_EQ(file.sequences(0).chainedsequenceid(), 0);
    EXPECT_EQ(file.sequences(1).chainedsequenceid(), -1);
    EXPECT_EQ(file.sequences(1).callbackkeyframes(0).callbacktype(), 1);
    EXPECT_EQ(file.sequences(1).wisekeyframes(0).bnk_file_name(), "sample.bnk");
    EXPECT_TRUE(file.sequences(1).wisekeyframes(0).forcepostevent());
    EXPECT_FALSE(file.vorbel().vorbelenabled());
    EXPECT_EQ(text(file.root().fallbackclassname()), "QxLayer");

    const ZyreamInfo::Node& score = file.root().children(0);
    EXPECT_EQ(score.membervarassignmenttype(), 1);
    EXPECT_EQ(text(score.membervarassignmentname()), "score");
    EXPECT_EQ(text(score.vorbelname()), "");
    std::vector<std::string> properties;
    for (const auto& property : score.properties()) properties.push_back(text(property.name()));
    // Scale and text are animated, so their rest has to be known; a font's size relies on its name.
    EXPECT_THAT(properties, testing::ElementsAre("scale", "fontName", "fontSize", "string"));
    const auto& scale = score.animatedproperties(0).properties(0);
    EXPECT_EQ(scale.keyframes(0).easing().type(), 35);
    EXPECT_EQ(scale.keyframes(0).easing().opt().easing4fopt().y1(), 0.5f);
    EXPECT_EQ(scale.keyframes(1).easing().type(), 0);

    const ZyreamInfo::Node& big = file.root().children(1);
    EXPECT_EQ(text(big.nodekey()), "big");
    EXPECT_EQ(text(big.vorbelname()), "big");
    EXPECT_EQ(text(big.properties(1).value().intvalue()), "btnBig.zyream");
    EXPECT_EQ(big.customproperties(0).type(), 6);
    const auto& position = big.animatedproperties(0).properties(0);
    EXPECT_EQ(position.keyframes(0).easing().type(), 12);
    EXPECT_EQ(position.keyframes(1).easing().type(), 1);
    EXPECT_EQ(position.keyframes(1).value().vec2().x(), 60);
    EXPECT_EQ(big.animatedproperties(1).properties(0).keyframes(0).value().intvalue(), 1);
}

TEST(Scene, laysNodesOverTheirParts) {
    Value parts = parseSource(R"({"board": {"class": "QxNode", "opacity": 9, "children": [{"class": "QxLayer"}]},
                                  "big": {"use": "board", "tag": 1}, "endless": {"use": "endless"}})",
                              "parts.json");
    Value node =
        withParts(parseSource(R"({"use": "big", "opacity": 5, "children": [{"use": "board"}]})", "a.json"), parts);
    EXPECT_EQ(toJson(node), R"({"class":"QxNode","opacity":5,"children":[{"class":"QxLayer"},)"
                            R"({"class":"QxNode","opacity":9,"children":[{"class":"QxLayer"}]}],"tag":1})");
    EXPECT_THROW(withParts(parseSource(R"({"use": "endless"})", "a.json"), parts), SourceError);
    EXPECT_THROW(withParts(parseSource(R"({"use": "bord"})", "a.json"), parts), SourceError);
}

TEST(Scene, turnsScriptLinesIntoTrees) {
    struct Case {
        const char* lines;
        const char* tree;
    };
    for (const auto& c : {
             Case{R"(["notify done"])", R"(  <call name="storageTemporaryVariablesString" p0="name" p1="done"/>
  <call name="notifyDevelopment" p1="name"/>
)"},
             Case{R"(["notify spot {x go},{arg n} @icon"])",
                  R"(  <call name="storageTemporaryVariablesString" p0="name" p1="spot"/>
  <call name="storageTemporaryVariablesString" p0="value" p1="var floatToString var nodeGetGlobalPosX go"/>
  <call name="storageTemporaryVariablesString" p0="piece" p1=","/>
  <set var="temporaryVariablesString" to="var stringLink" p0="value" p1="piece"/>
  <call name="storageTemporaryVariablesString" p0="value" p1="var temporaryVariablesString"/>
  <call name="storageTemporaryVariablesString" p0="piece" p1="var getFunStringVar n"/>
  <set var="temporaryVariablesString" to="var stringLink" p0="value" p1="piece"/>
  <call name="storageTemporaryVariablesString" p0="value" p1="var temporaryVariablesString"/>
  <call name="notifyDevelopmentWithParamAndNode" p1="name" p2="value" p3="icon"/>
)"},
             Case{R"(["ask 进入关卡 1"])", R"(  <call name="storageTemporaryVariablesString" p0="name" p1="进入关卡"/>
  <call name="storageTemporaryVariablesString" p0="value" p1="1"/>
  <call name="notifyDevelopmentWithParamWait" p1="name" p2="value"/>
  <call name="getNotifyDevelopmentState"/>
)"},
             Case{R"(["play in", "stop", "play out now wait", "wait 0.3"])", R"(  <call name="playTimeLine" p1="0"/>
  <call name="stopTimeLine"/>
  <call name="playTimeLineWait" p1="1"/>
  <wait until="getTimeLineState" NotEqual="BT_RUNNING"/>
  <wait seconds="0.3"/>
)"},
             Case{R"(["text words 1 < 2 \"yes\"", "bar bar {var P-done}", "hide go", "enable go no"])",
                  R"(  <call name="setLabelTitle" p1="words" p2="1 &lt; 2 &quot;yes&quot;"/>
  <call name="zyrProgressBar" p1="bar" p2="var getCoderFloat P-done"/>
  <call name="hiddenNode" p1="go"/>
  <call name="setButtonEnable" p1="go" p2="false"/>
)"},
             Case{R"(["frame icon star.png"])",
                  R"(  <call name="storageTemporaryVariablesString" p0="frame" p1="star.png"/>
  <call name="storageTemporaryVariablesString" p0="sheet" p1="gameUI.plist"/>
  <call name="setSpritePlist" p1="icon" p2="sheet" p3="frame"/>
)"},
             Case{R"(["keep level {arg n}", "text words {var level}"])",
                  R"(  <call name="setCoderDataVar" p1="level" p2="var getFunStringVar n"/>
  <call name="setLabelTitle" p1="words" p2="var getCoderString level"/>
)"},
             Case{R"(["do other", "sound sample Play_pop"])", R"(  <call name="customFunc" p1="page_2"/>
  <wait until="getSubZyrTreeState" NotEqual="BT_RUNNING"/>
  <call name="storageTemporaryVariablesString" p0="event" p1="Play_pop"/>
  <call name="storageTemporaryVariablesString" p0="bank" p1="sample.bnk"/>
  <call name="playWiseSound" p1="bank" p2="event"/>
)"},
             Case{R"([["if {global stars} < {var P-cost}", ["stop"]],
                      ["if {flag open}", ["show go"], [["if {arg a} = ", ["hide go"]]]]])",
                  R"(  <if var="getGlobalFloat stars" Less="var getCoderFloat P-cost">
    <call name="stopTimeLine"/>
  </if>
  <if var="getFunBoolVar open">
    <call name="showNode" p1="go"/>
    <else>
      <if var="getFunStringVar a" Equal="">
        <call name="hiddenNode" p1="go"/>
      </if>
    </else>
  </if>
)"},
         }) {
        EXPECT_EQ(tree(c.lines), c.tree);
    }
}

TEST(Scene, tellsWhatStartsATree) {
    ZyreamInfo::Vorbel script = compile(R"({
        "root": {"class": "QxLayer", "children": [{"class": "ZYRFile", "key": "big", "zyrFile": "btnBig"}]},
        "script": {"func move": ["notify go {arg from}", ["if {flag fast}", ["notify now {arg to}{arg from}"]]],
                   "btn big::face": ["stop"], "msg lists": ["tree lists"]}})")
                                    .file.vorbel();
    EXPECT_TRUE(script.vorbelenabled());
    EXPECT_EQ(script.vorbeltrees().at("page_1").treename(), "move");
    EXPECT_EQ(script.vorbeltrees().at("page_2").treetype(), "btn");
    EXPECT_EQ(script.vorbeltrees().at("page_2").treename(), "big::face");
    EXPECT_EQ(script.vorbeltrees().at("lists").treetype(), "msg");
    EXPECT_THAT(script.funcparamindexs().at("move").stringkeys(), testing::ElementsAre("from", "to"));
    EXPECT_THAT(script.funcparamindexs().at("move").boolkeys(), testing::ElementsAre("fast"));
}

TEST(Scene, findsWrongNamesWhereTheyStand) {
    struct Case {
        const char* root;   // on line 1
        const char* rest;   // from line 2 on
        const char* mistake;
    };
    for (const auto& c : {
             Case{R"("class": "QxSprit")", "", R"(page.json:1: there is no class "QxSprit")"},
             Case{R"("class": "QxControl")", "", R"(page.json:1: there is no class "QxControl")"},
             Case{R"("class": "QxSprite", "title": 1)", "", R"(page.json:1: a QxSprite has no "title")"},
             Case{R"("class": "QxSprite", "displayFrame": "sta.png")", "",
                  R"(page.json:1: no sheet holds a frame "sta.png")"},
             Case{R"("class": "QxLabelTTF", "fontName": "Arial")", "", R"(page.json:1: there is no file "Arial")"},
             Case{R"("class": "QxNode", "position": ["5%x", 1])", "", R"(page.json:1: "5%x" is no length)"},
             Case{R"("class": "QxNode", "opacity": 256)", "", "page.json:1: a number from 0 to 255 is wanted here"},
             Case{R"("class": "QxNode", "children": [{"class": "ZYRFile", "zyrFile": "btnSmall"}])", "",
                  R"(page.json:1: there is no scene "btnSmall")"},
             Case{R"("class": "ZYRFile", "zyrFile": "btnBig")", "",
                  "page.json:1: a scene's root can't be another scene; put that into a QxNode"},
             Case{R"("class": "QxNode")", R"("sequence": {})", R"(page.json:2: a scene has no "sequence")"},
             Case{R"("class": "QxNode")", R"("script": {"func gift": ["video Gif"]})",
                  R"(page.json:2: "ad.json" has no video page "Gif")"},
             Case{R"("class": "QxNode")", R"("play": "in")", R"(page.json:2: there is no sequence "in")"},
             Case{R"("class": "QxNode", "id": "a")", "\"sequences\": {\"in\": {\"length\": 1,\n\"b.scale\": []}}",
                  R"(page.json:3: there is no node "b")"},
             Case{R"("class": "QxNode", "id": "a")", "\"sequences\": {\"in\": {\"length\": 1,\n\"a.string\": []}}",
                  R"(page.json:3: a QxNode has no "string" to animate)"},
             Case{R"("class": "QxNode", "id": "a")",
                  "\"sequences\": {\"in\": {\"length\": 1, \"a.rotation\": [[0, 1],\n[1, 2, \"baskOut\"]]}}",
                  R"(page.json:3: there is no easing "baskOut")"},
             Case{R"("class": "QxNode")", R"("sequences": {"in": {"length": 0, "next": "in"}})",
                  "page.json:2: a sequence that repeats itself wants a length above 0"},
             Case{R"("class": "QxNode")",
                  R"("sequences": {"in": {"length": 1, "sounds": [[0, "Play_pip", "sample"]]}})",
                  R"(page.json:2: bank "sample" has no event "Play_pip")"},
             Case{R"("class": "QxNode", "key": "a")", "\"script\": {\"func f\": [\n\"notfy x\"]}",
                  R"(page.json:3: there is no script word "notfy")"},
             Case{R"("class": "QxNode", "key": "a")", "\"script\": {\"func f\": [\n\"show b\"]}",
                  R"(page.json:3: no node has the key "b")"},
             Case{R"("class": "QxNode", "key": "a")", "\"script\": {\"func f\": [\n\"text a hello\"]}",
                  R"(page.json:3: node "a" is a QxNode and has no "string")"},
             Case{R"("class": "QxNode", "key": "a")", "\"script\": {\"btn a\": []}",
                  R"(page.json:2: node "a" is a QxNode and has no "qxControl")"},
             Case{R"("class": "QxNode")", "\"script\": {\"func f\": [\n\"notify {agr x}\"]}",
                  R"(page.json:3: {agr x} means nothing)"},
             Case{R"("class": "QxNode")", "\"script\": {\"func f\": [\n\"stop it\"]}",
                  R"(page.json:3: "it" is too much here)"},
         }) {
        std::string rest = *c.rest ? std::string(",\n") + c.rest : "";
        EXPECT_EQ(mistakeIn(std::string("{\"root\": {") + c.root + "}" + rest + "}"), c.mistake);
    }
}
