#include "samples/compiler/Script.h"

#include "game/proto/SceneProperties.h"
#include "samples/compiler/TreeXml.h"

#include <algorithm>
#include <charconv>
#include <filesystem>

namespace samples {

namespace {

constexpr std::string_view kOperators[][3] = {
    {"=", "Equal", "text"},     {"!=", "NotEqual", "text"},    {"<", "Less", "number"},
    {">", "Greater", "number"}, {"<=", "LessEqual", "number"}, {">=", "GreaterEqual", "number"},
};

// The words of a script line. A value in braces is one word, whatever it holds.
class Words {
public:
    explicit Words(const Value& line) : _line(line), _rest(line.asText()) { skipBlanks(); }

    bool isEmpty() const { return _rest.empty(); }

    std::string next(const char* meaning) {
        if (isEmpty()) _line.fail(std::string(meaning) + " is missing");
        size_t end = 0;
        for (bool inBraces = false; end < _rest.size() && (inBraces || _rest[end] != ' '); ++end) {
            if (_rest[end] == '{' || _rest[end] == '}') inBraces = _rest[end] == '{';
        }
        std::string word(_rest.substr(0, end));
        _rest.remove_prefix(end);
        skipBlanks();
        return word;
    }

    std::string rest() {
        std::string text(_rest);
        _rest = {};
        return text;
    }

    void expectEnd() const {
        if (!isEmpty()) _line.fail("\"" + std::string(_rest) + "\" is too much here");
    }

private:
    void skipBlanks() { _rest.remove_prefix(std::min(_rest.find_first_not_of(' '), _rest.size())); }

    const Value& _line;
    std::string_view _rest;
};

// A stretch of a value: fixed text, or something looked up when the script runs.
struct Piece {
    std::string source;   // "arg", "var", "global", "x", "y"; "" for fixed text
    std::string text;     // the fixed text, or the name
};

class ScriptCompiler {
public:
    ScriptCompiler(const std::string& scene, const Value& script, const SceneNames& own, const Names& names) :
        _own(own), _names(names) {
        int number = 0;
        for (const auto& [trigger, lines] : script.members()) {
            std::string written = handWrittenTree(lines);
            _trees[trigger] = written.empty() ? scene + "_" + std::to_string(++number) : written;
        }
    }

    std::map<std::string, std::string> compile(const Value& script, ZyreamInfo::Vorbel& part) {
        std::map<std::string, std::string> files;
        part.set_vorbelenabled(true);
        for (const auto& [trigger, lines] : script.members()) {
            size_t blank = std::min(trigger.find(' '), trigger.size());
            std::string type = trigger.substr(0, blank), name = trigger.substr(std::min(blank + 1, trigger.size()));
            checkTrigger(type, name, lines);

            const std::string& tree = _trees[trigger];
            if (part.vorbeltrees().contains(tree)) lines.fail("tree \"" + tree + "\" can have one trigger only");
            ZyreamInfo::Vorbel::VorbelTree& entry = (*part.mutable_vorbeltrees())[tree];
            entry.set_treename(name);
            entry.set_treetype(type);
            if (!handWrittenTree(lines).empty()) continue;

            _parameters.Clear();
            _xml = {};
            addLines(lines);
            files[tree + ".xml"] = _xml.finish();
            if (type == "func") (*part.mutable_funcparamindexs())[name] = _parameters;
        }
        return files;
    }

private:
    // ["tree NAME"]: a tree of its own file in place of lines. "" for none.
    std::string handWrittenTree(const Value& lines) const {
        if (lines.items().size() != 1 || !lines.items()[0].isText()) return "";
        const Value& line = lines.items()[0];
        Words words(line);
        if (words.next("a script word") != "tree") return "";
        std::string name = words.rest();
        if (!_names.files.contains(name + ".xml")) line.fail("there is no tree \"" + name + "\"");
        return name;
    }

    void checkTrigger(const std::string& type, const std::string& name, const Value& lines) const {
        if (name.empty() || (type != "func" && type != "btn" && type != "msg"))
            lines.fail("a script is started by \"func NAME\", \"btn KEY\" or \"msg NAME\"");
        if (type == "btn") expectProperty(findNode(name, lines), name, "qxControl", lines);
    }

    // --- Names ---

    // A key of this file, or "A::B" for the node B of the file that node A stands for.
    const SceneNames::Node& findNode(const std::string& path, const Value& line) const {
        const SceneNames* scene = &_own;
        for (size_t begin = 0;;) {
            size_t end = path.find("::", begin);
            auto node = scene->nodes.find(path.substr(begin, end - begin));
            if (node == scene->nodes.end()) line.fail("no node has the key \"" + path + "\"");
            if (end == std::string::npos) return node->second;
            auto file = _names.scenes.find(std::filesystem::path(node->second.file).stem().string());
            if (file == _names.scenes.end()) line.fail("node \"" + node->first + "\" stands for no file");
            scene = &file->second;
            begin = end + 2;
        }
    }

    void expectProperty(const SceneNames::Node& node, const std::string& key, const char* property,
                        const Value& line) const {
        const zyream::SceneClass* type = zyream::findSceneClass(node.className);
        if (!type || !zyream::findSceneProperty(*type, property))
            line.fail("node \"" + key + "\" is a " + node.className + " and has no \"" + property + "\"");
    }

    std::string key(Words& words, const Value& line, const char* property = "visible") const {
        std::string key = words.next("a node's key");
        auto node = _own.nodes.find(key);
        if (node == _own.nodes.end()) line.fail("no node has the key \"" + key + "\"");
        expectProperty(node->second, key, property, line);
        return key;
    }

    // --- Values ---

    std::vector<Piece> pieces(const std::string& text, const Value& line) {
        std::vector<Piece> pieces;
        for (size_t at = 0; at < text.size();) {
            size_t open = std::min(text.find('{', at), text.size());
            if (open > at) pieces.push_back({"", text.substr(at, open - at)});
            if (open == text.size()) break;
            size_t close = text.find('}', open);
            if (close == std::string::npos) line.fail("'}' is missing");
            pieces.push_back(lookUp(text.substr(open + 1, close - open - 1), line));
            at = close + 1;
        }
        return pieces;
    }

    Piece lookUp(const std::string& text, const Value& line) {
        size_t blank = std::min(text.find(' '), text.size());
        Piece piece{text.substr(0, blank), text.substr(std::min(blank + 1, text.size()))};
        if (piece.source == "flag") line.fail("{" + text + "} can only be a condition of its own");
        if (piece.source == "arg")
            note(*_parameters.mutable_stringkeys(), piece.text);
        else if (piece.source == "x" || piece.source == "y")
            findOwnNode(piece.text, line);
        else if (piece.source != "var" && piece.source != "global")
            line.fail("{" + text + "} means nothing");
        if (piece.text.empty()) line.fail("{" + text + "} lacks a name");
        return piece;
    }

    void findOwnNode(const std::string& key, const Value& line) const {
        if (!_own.nodes.contains(key)) line.fail("no node has the key \"" + key + "\"");
    }

    template <class Keys> static void note(Keys& keys, const std::string& key) {
        if (std::ranges::find(keys, key) == keys.end()) keys.Add(std::string(key));
    }

    // What a step looks up for the piece, as a text or as a number.
    static std::string textLookUp(const Piece& piece) {
        if (piece.source == "arg") return "getFunStringVar " + piece.text;
        if (piece.source == "var") return "getCoderString " + piece.text;
        if (piece.source == "global") return "getGlobalString " + piece.text;
        return "floatToString var " + numberLookUp(piece);
    }
    static std::string numberLookUp(const Piece& piece) {
        if (piece.source == "arg") return "stringToFloat var getFunStringVar " + piece.text;
        if (piece.source == "var") return "getCoderFloat " + piece.text;
        if (piece.source == "global") return "getGlobalFloat " + piece.text;
        return (piece.source == "x" ? "nodeGetGlobalPosX " : "nodeGetGlobalPosY ") + piece.text;
    }

    static std::string parameter(const Piece& piece, const Value& line) {
        if (!piece.source.empty()) return "var " + textLookUp(piece);
        if (piece.text.starts_with("var ")) line.fail("a fixed text can't begin with \"var \"");
        return piece.text;
    }

    // Keeps a text under a name of this run, where many methods look for their texts.
    void keep(const std::string& local, const std::string& text, const Value& line) {
        std::vector<Piece> parts = pieces(text, line);
        _xml.callFromFirst("storageTemporaryVariablesString", {local, parts.empty() ? "" : parameter(parts[0], line)});
        for (size_t i = 1; i < parts.size(); ++i) {
            _xml.callFromFirst("storageTemporaryVariablesString", {"piece", parameter(parts[i], line)});
            _xml.step("set",
                      {{"var", "temporaryVariablesString"}, {"to", "var stringLink"}, {"p0", local}, {"p1", "piece"}});
            _xml.callFromFirst("storageTemporaryVariablesString", {local, "var temporaryVariablesString"});
        }
    }

    // A text as a parameter; one of several pieces is put together first.
    std::string textParameter(const std::string& text, const Value& line, const std::string& local = "value") {
        std::vector<Piece> parts = pieces(text, line);
        if (parts.size() <= 1) return parts.empty() ? "" : parameter(parts[0], line);
        keep(local, text, line);
        return "var getLocalTreeString " + local;
    }

    std::string numberParameter(const std::string& text, const Value& line) {
        std::vector<Piece> parts = pieces(text, line);
        if (parts.size() == 1 && !parts[0].source.empty()) return "var " + numberLookUp(parts[0]);
        return fixedNumber(text, line);
    }

    static std::string fixedNumber(const std::string& text, const Value& line) {
        float number = 0;
        const char* end = text.data() + text.size();
        if (std::from_chars(text.data(), end, number).ptr != end || text.empty())
            line.fail("\"" + text + "\" is no number");
        return text;
    }

    // --- Lines ---

    void addLines(const Value& lines) {
        for (const Value& line : lines.items()) {
            if (line.isList())
                addCondition(line);
            else
                addLine(line);
        }
    }

    void addLine(const Value& line) {
        using Command = void (ScriptCompiler::*)(Words&, const Value&);
        static constexpr std::pair<std::string_view, Command> kCommands[] = {
            {"notify", &ScriptCompiler::notify}, {"ask", &ScriptCompiler::ask},       {"play", &ScriptCompiler::play},
            {"stop", &ScriptCompiler::stop},     {"wait", &ScriptCompiler::wait},     {"text", &ScriptCompiler::text},
            {"frame", &ScriptCompiler::frame},   {"bar", &ScriptCompiler::bar},       {"show", &ScriptCompiler::show},
            {"hide", &ScriptCompiler::hide},     {"enable", &ScriptCompiler::enable}, {"fly", &ScriptCompiler::fly},
            {"do", &ScriptCompiler::run},        {"send", &ScriptCompiler::send},     {"sound", &ScriptCompiler::sound},
            {"video", &ScriptCompiler::video},   {"keep", &ScriptCompiler::remember},
        };
        Words words(line);
        std::string word = words.next("a script word");
        for (const auto& [name, command] : kCommands) {
            if (name != word) continue;
            (this->*command)(words, line);
            words.expectEnd();
            return;
        }
        line.fail("there is no script word \"" + word + "\"");
    }

    // ["if A = B", [then], [else]]
    void addCondition(const Value& parts) {
        size_t count = parts.items().size();
        if (count < 2 || count > 3) parts.fail("a condition is [\"if …\", [then], [else]]");
        _xml.open("if", condition(parts.items()[0]));
        addLines(parts.items()[1]);
        if (count == 3 && !parts.items()[2].items().empty()) {
            _xml.open("else");
            addLines(parts.items()[2]);
            _xml.close("else");
        }
        _xml.close("if");
    }

    TreeXml::Attributes condition(const Value& line) {
        Words words(line);
        if (words.next("\"if\"") != "if") line.fail("a condition begins with \"if\"");
        std::string left = words.next("a condition");
        if (words.isEmpty()) {
            if (!left.starts_with("{flag ") || !left.ends_with("}"))
                line.fail("a condition is \"if {flag X}\" or \"if A = B\"");
            std::string flag = left.substr(6, left.size() - 7);
            note(*_parameters.mutable_boolkeys(), flag);
            return {{"var", "getFunBoolVar " + flag}};
        }

        std::string sign = words.next("a comparison");
        for (const auto& [name, attribute, kind] : kOperators) {
            if (name != sign) continue;
            std::string right = words.rest();
            if (kind == "number")
                return {{"var", numberSide(left, line)}, {std::string(attribute), numberParameter(right, line)}};
            return {{"var", textSide(left, line)}, {std::string(attribute), textParameter(right, line, "right")}};
        }
        line.fail("there is no comparison \"" + sign + "\"");
    }

    // The left side of a comparison is always looked up.
    std::string textSide(const std::string& text, const Value& line) {
        std::string parameter = textParameter(text, line, "left");
        if (!parameter.starts_with("var ")) line.fail("\"" + text + "\" never changes");
        return parameter.substr(4);
    }
    std::string numberSide(const std::string& text, const Value& line) {
        std::string parameter = numberParameter(text, line);
        if (!parameter.starts_with("var ")) line.fail("\"" + text + "\" never changes");
        return parameter.substr(4);
    }

    // notify NAME [value] [@key]
    void notify(Words& words, const Value& line) { sendNotification(words.next("a name"), words, line, ""); }

    void ask(Words& words, const Value& line) {
        sendNotification(words.next("a name"), words, line, "Wait");
        _xml.callFromFirst("getNotifyDevelopmentState", {});
    }

    void sendNotification(const std::string& name, Words& words, const Value& line, const std::string& suffix) {
        std::string value = words.rest(), node;
        size_t at = value.rfind('@');
        if (at != std::string::npos && (at == 0 || value[at - 1] == ' ')) {
            node = value.substr(at + 1);
            findOwnNode(node, line);
            value.resize(at);
            value.resize(value.find_last_not_of(' ') + 1);
        }

        keep("name", name, line);
        if (value.empty() && node.empty()) return _xml.call("notifyDevelopment" + suffix, {"name"});
        keep("value", value, line);
        if (node.empty()) return _xml.call("notifyDevelopmentWithParam" + suffix, {"name", "value"});
        _xml.call("notifyDevelopmentWithParamAndNode" + suffix, {"name", "value", node});
    }

    void play(Words& words, const Value& line) {
        std::string text = words.rest();
        bool waits = text.ends_with(" wait");
        if (waits) text.resize(text.size() - 5);
        std::string id = std::to_string(_own.sequence(Value::text(line.place(), text)));
        _xml.call(waits ? "playTimeLineWait" : "playTimeLine", {id});
        if (waits) _xml.waitFor("getTimeLineState");
    }

    void stop(Words&, const Value&) { _xml.call("stopTimeLine", {}); }

    void wait(Words& words, const Value& line) {
        _xml.step("wait", {{"seconds", fixedNumber(words.next("a number of seconds"), line)}});
    }

    void text(Words& words, const Value& line) {
        std::string node = key(words, line, "string");
        _xml.call("setLabelTitle", {node, textParameter(words.rest(), line)});
    }

    // frame KEY value [sheet]: the sheet of a fixed frame is known.
    void frame(Words& words, const Value& line) {
        std::string node = key(words, line, "displayFrame");
        std::string name = words.next("a frame"), sheet;
        if (!words.isEmpty())
            sheet = words.next("a sheet");
        else if (name.find('{') == std::string::npos)
            sheet = _names.sheetOf(Value::text(line.place(), name));

        keep("frame", name, line);
        if (sheet.empty()) return _xml.call("setSpriteImage", {node, "frame"});
        keep("sheet", sheet, line);
        _xml.call("setSpritePlist", {node, "sheet", "frame"});
    }

    void bar(Words& words, const Value& line) {
        std::string node = key(words, line, "percentage");
        _xml.call("zyrProgressBar", {node, numberParameter(words.next("a number"), line)});
    }

    void show(Words& words, const Value& line) { _xml.call("showNode", {key(words, line)}); }
    void hide(Words& words, const Value& line) { _xml.call("hiddenNode", {key(words, line)}); }

    void enable(Words& words, const Value& line) {
        std::string node = key(words, line, "enabled"), answer = words.next("yes or no");
        if (answer != "yes" && answer != "no") line.fail("yes or no is wanted, not \"" + answer + "\"");
        _xml.call("setButtonEnable", {node, answer == "yes" ? "true" : "false"});
    }

    // fly KEY x1 y1 x2 y2
    void fly(Words& words, const Value& line) {
        std::string node = key(words, line);
        std::vector<std::string> parameters{node, "fly.zyranim"};
        for (const char* place : {"x1", "y1", "x2", "y2"}) {
            _xml.callFromFirst("storageTemporaryVariables", {place, numberParameter(words.next(place), line)});
            parameters.push_back(place);
        }
        _xml.call("nodeSetAnimWaitAction", parameters);
        _xml.waitFor("getNodeAnimState");
    }

    void run(Words& words, const Value& line) {
        std::string function = words.rest();
        auto tree = _trees.find("func " + function);
        if (tree == _trees.end()) line.fail("there is no function \"" + function + "\"");
        _xml.call("customFunc", {tree->second});
        _xml.waitFor("getSubZyrTreeState");
    }

    // keep NAME value: from now on {var NAME}
    void remember(Words& words, const Value& line) {
        std::string name = words.next("a name");
        _xml.call("setCoderDataVar", {name, textParameter(words.rest(), line)});
    }

    void send(Words& words, const Value& line) {
        std::string message = words.next("a message");
        keep("value", words.rest(), line);
        _xml.call("messageSend", {message, "value"});
    }

    void sound(Words& words, const Value& line) {
        Value bank = Value::text(line.place(), words.next("a sound bank"));
        Value event = Value::text(line.place(), words.next("a sound event"));
        keep("event", _names.soundEvent(event, bank), line);
        keep("bank", bank.asText() + ".bnk", line);
        _xml.call("playWiseSound", {"bank", "event"});
    }

    // The lines after it are the reward: they are left out when the player closes the video early.
    void video(Words& words, const Value& line) {
        const std::string page = words.next("an ad page");
        if (!_names.videoPages.contains(page)) line.fail("\"ad.json\" has no video page \"" + page + "\"");
        _xml.call("showRewardVideoAds", {page});
        _xml.waitFor("getRewardVideoAdsState");
        _xml.step("test", {{"var", "videoIsSuccess"}});
    }

    const SceneNames& _own;
    const Names& _names;
    std::map<std::string, std::string> _trees;   // the tree of each trigger
    TreeXml _xml;
    ZyreamInfo::Vorbel::FuncParamInfo _parameters;   // what the current function is given
};

}   // namespace

std::map<std::string, std::string> compileScript(const std::string& scene, const Value& script, const SceneNames& own,
                                                 const Names& names, ZyreamInfo::Vorbel& part) {
    return ScriptCompiler(scene, script, own, names).compile(script, part);
}

}   // namespace samples
