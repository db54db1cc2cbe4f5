/*
 * Pairs makers of well-formed files with readers that drive the matching parser, and mostly also
 * the code that uses its result, over bytes that may be damaged. kReaders joins each samples
 * function to its read function under a name, and allReaders() hands the table out. Refused input
 * is fine; std::abort() marks a broken promise, such as text that changes when parsed and written
 * again. The readers share one process, with its engine, fastFolder() and behaviac's global state,
 * so several clear a cache, force a load or reset the clock before an earlier input can show
 * through.
 */
#include "tests/broken/Readers.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Codec.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/files/ZipReader.h"
#include "engine/math/Rect.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/text/BitmapFont.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/OutlineFont.h"
#include "engine/text/TextLayout.h"
#include "game/proto/StateMachine.pb.h"
#include "game/zyr_utils/machines/StateMachineLoader.h"
#include "game/zyream/script/BTManger.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"
#include "game/zyream/script/vorbelBtLoader.h"
#include "kits/behaviac/behaviac.h"
#include "tests/broken/Atlases.h"
#include "tests/broken/Baked.h"
#include "tests/broken/Engine.h"
#include "tests/broken/Home.h"
#include "tests/broken/Levels.h"
#include "tests/broken/Match3.h"
#include "tests/broken/ModuleEffects.h"
#include "tests/broken/Particles.h"
#include "tests/broken/People.h"
#include "tests/broken/Pictures.h"
#include "tests/broken/Scenes.h"
#include "tests/broken/Sdk.h"
#include "tests/broken/Sounds.h"
#include "tests/broken/Stories.h"
#include "tests/broken/Worlds.h"
#include "tests/support/TempFolder.h"

#include <cstring>
#include <fstream>
#include <hb.h>
#include <iterator>
#include <zip.h>
#include <zlib.h>

using namespace engine;

namespace {

// Takes the length from the view, so zero bytes inside a std::string, as in a zip or a serialized
// message, are kept. A literal ends at its first zero byte.
Bytes bytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

std::vector<Bytes> jsonSamples() {
    return {
        bytesOf(
            R"({"level":12,"cells":[[0,1,-2.5e3],[]],"name":"\u661f\n星","on":true,"none":null,"deep":[[[{"a":1}]]]})"),
        bytesOf("/* size */ [1, 2.25, // next\n 1e308, \"\\ud83c\\udf4e\"]")};
}

// Both dialects get the same bytes, so comments are also met by the strict one. The value is then
// asked for an index and for a key, whatever type it turned out to be.
void readJson(ByteSpan bytes) {
    for (const Json::Dialect dialect : {Json::Dialect::standard, Json::Dialect::comments}) {
        const Json value = Json::parse(asText(bytes), nullptr, dialect);
        // What was read can be written, and then says the same.
        const std::string text = value.write();
        // Compares two written texts and not the input, whose spacing, escapes and comments may
        // rightly differ. The second parse names no dialect, so what write() gives must be
        // readable by default.
        if (Json::parse(text).write() != text) std::abort();
        (void)value[0].toInt();
        (void)value["level"].toInt();
    }
}

// The list holds 1 << 40, which is 1099511627776 and needs more than 32 bits; the cast to int64_t
// keeps the shift itself from overflowing. "<&>" is made of characters that XML has to escape.
std::vector<Bytes> plistSamples() {
    return {bytesOf(plist::write(Dict{
        {"frames", Dict{{"a.png", Dict{{"frame", "{{1,2},{3,4}}"}, {"rotated", true}, {"scale", 0.5}}}}},
        {"metadata", Dict{{"format", 3}, {"list", ValueList{1, int64_t(1) << 40, "<&>"}}}},
    }))};
}

void readPlist(ByteSpan bytes) {
    const Value value = plist::parse(asText(bytes));
    // Aborts only if a value was read and is none after being written and parsed again. Input that
    // was refused gives none at the start and passes.
    if (plist::parse(plist::write(value)).isNone() != value.isNone() && !value.isNone()) std::abort();
    for (const auto& [name, frame] : value["frames"].toDict()) (void)parseRect(frame["frame"].toText());
}

// libzip borrows the buffers, since the last argument of zip_source_buffer is 0, and reads them in
// zip_close(). The text must therefore live until then, which static ensures, and the file can be
// read back only after the close.
std::vector<Bytes> zipSamples() {
    const TempFolder folder;
    const std::string path = folder / "a.zip";
    static const std::string text(3000, 'x');
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE, nullptr);
    zip_dir_add(zip, "folder", 0);
    zip_file_add(zip, "folder/a.txt", zip_source_buffer(zip, text.data(), text.size(), 0), 0);
    const auto secret = zip_file_add(zip, "secret", zip_source_buffer(zip, text.data(), 100, 0), 0);
    // Must be the password that readZip passes, or the encrypted entry would never get as far as
    // being unpacked.
    zip_file_set_encryption(zip, zip_uint64_t(secret), ZIP_EM_TRAD_PKWARE, "pass");
    zip_close(zip);
    return {bytesOf(folder.read("a.zip"))};
}

void readZip(ByteSpan bytes) {
    const ZipReader zip(Bytes(bytes.begin(), bytes.end()), "pass");
    Bytes out;
    // Looks at no more than 20 entries however many the directory claims, which bounds the work
    // for one input. The same buffer serves each entry in turn.
    for (size_t i = 0; i < std::min<size_t>(zip.entries().size(), 20); ++i) {
        (void)ZipReader::safeName(zip.entries()[i].name);
        zip.read(i, out, 1 << 20);
    }
}

// The first write() stores one value of each kind; after it one key is removed and a text of 300
// letters is replaced by a short one, so the sample also covers changes to stored values.
std::vector<Bytes> settingsSamples() {
    const TempFolder folder;
    {
        Settings settings(folder / "s");
        settings.setInt("int", 5);
        settings.setInt64("long", 1);
        settings.setDouble("double", 0.5);
        settings.setFloat("float", 0.5f);
        settings.setBool("bool", true);
        settings.setText("text", std::string(300, 't'));
        settings.write();
        settings.remove("int");
        settings.setText("text", "new");
    }
    // Read after the block above has ended the life of settings, so that whatever is saved no
    // later than its destructor is in the file.
    return {bytesOf(folder.read("s"))};
}

// Tries the bytes twice: as they are, and then with their checksums recomputed. The second pass
// works on a copy of the input, so the key added in the first pass is not in it.
void readSettings(ByteSpan bytes) {
    const TempFolder& folder = fastFolder();
    folder.write("s", asText(bytes));
    { Settings(folder / "s").setInt("later", 1); }
    // However damaged the file was, a value set now must still be there when the file is opened
    // anew.
    if (Settings(folder / "s").getInt("later") != 1) std::abort();

    // Once more with checksums that fit, or nothing behind them would ever be tried.
    Bytes mended(bytes.begin(), bytes.end());
    // Records start at byte 10, each with a length of 4 bytes, a checksum of 4 and then the data.
    // With a length of 5 the data fills bytes 18 to 22 and the next record starts at 23. Each
    // round moves on by at least 8, so a length of 0 cannot loop forever.
    for (size_t at = 10; at + 8 <= mended.size();) {
        uint32_t length = 0;
        // Copied with memcpy because a record may start at an address that does not suit a
        // uint32_t.
        std::memcpy(&length, &mended[at], 4);
        // The loop condition guarantees at + 8 <= size, so the subtraction cannot wrap. A record
        // that claims more than is left ends the mending, and the rest stays as it came.
        if (length > mended.size() - at - 8) break;
        const auto checksum = uint32_t(crc32_z(0, mended.data() + at + 8, length));
        std::memcpy(&mended[at + 4], &checksum, 4);
        at += 8 + size_t(length);
    }
    folder.write("s", asText(mended));
    const Settings settings(folder / "s");
    // Asks for each key as text, though five of the six were set as another type, and "int" was
    // removed.
    for (const char* key : {"int", "long", "double", "float", "bool", "text"}) (void)settings.getText(key);
}

std::vector<Bytes> packedSamples() {
    Bytes plain;
    // Starts with a run of equal bytes and then changes ever faster, wrapping at 256: i = 5 gives
    // 25 >> 5 = 0, i = 6 gives 1, and i = 100 gives 312, stored as 56.
    for (int i = 0; i < 2000; ++i) plain.push_back(uint8_t(i * i >> 5));
    return {codec::deflate(plain), codec::deflate(plain, true), bytesOf(codec::toBase64(plain))};
}

// Each input goes to both decoders, so Base64 text also meets inflate() and deflated data also
// meets fromBase64(). The results are dropped, as getting through is the test.
void readPacked(ByteSpan bytes) {
    codec::inflate(bytes, 1 << 20);
    codec::fromBase64(asText(bytes));
}

// As many sizes and pictures as a screen would ask of a font.
void writeWith(Font* font, std::u32string_view text) {
    // Null means that the bytes were refused as a font, which is a proper answer.
    if (!font) return;
    // A new atlas for each call, so that pictures of an earlier font take no room in it.
    const auto atlas = RefPtr<GlyphAtlas>::adopt(new GlyphAtlas);
    std::vector<ShapedGlyph> glyphs;
    for (const char32_t c : text) (void)font->has(c);
    // The whole text is shaped both as Latin and as Arabic, whatever letters it holds, so either
    // way of shaping also meets letters foreign to it.
    font->shape(text, {0, text.size(), false, HB_SCRIPT_LATIN}, 20, glyphs);
    font->shape(text, {0, text.size(), true, HB_SCRIPT_ARABIC}, 20, glyphs);
    // The ids come from shaping with the font under test, so a damaged font decides which pictures
    // are asked for.
    for (const ShapedGlyph& glyph : glyphs) font->picture(glyph.id, 20, 1.5f, *atlas);
    (void)font->line(20);
}

std::vector<Bytes> fontSamples() {
    std::vector<Bytes> samples;
    for (const char* path : {"/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf",
                             "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"}) {
        // A font that is not installed gives an empty sample instead of none, so there are two in
        // any case and back() in readText has an element to return.
        std::ifstream file(path, std::ios::binary);
        samples.emplace_back(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
    }
    return samples;
}

void readFont(ByteSpan bytes) {
    // "fi" and "AV" are the usual cases for a ligature and for kerning, and the Arabic letters
    // change shape where they join.
    writeWith(OutlineFont::fromBytes(Bytes(bytes.begin(), bytes.end())), U"fi AV\u00e9 \u0645\u0631\u062d 12");
}

// Describes the characters 65 and 49, which are 'A' and '1'. readBitmapFont writes "A1 A", whose
// space has no line here, so a missing character is tried even with the undamaged sample.
std::vector<Bytes> bitmapFontSamples() {
    return {
        bytesOf("font size=32 line=38 base=30 image=a.png\n"
                "char id=65 x=0 y=0 w=20 h=30 dx=1 dy=2 step=22\nchar id=49 x=20 y=0 w=9 h=30 dx=0 dy=2 step=10\n")};
}

void readBitmapFont(ByteSpan bytes) {
    std::string image;
    writeWith(BitmapFont::fromText(std::string(asText(bytes)), image), U"A1 A");
}

// Mixes left-to-right and right-to-left writing with a number, brackets, a line end and Chinese
// punctuation. The end holds a combining accent, a zero-width joiner and U+2066, which opens an
// isolate that is never closed.
std::vector<Bytes> textSamples() {
    return {bytesOf("Level \u0645\u0631\u062d\u0628\u0627 12.5 (done)\n花园，里的 e\u0301\u200d\u2066 end")};
}

// Here the text is under test and not the font, which is therefore loaded once and kept. Both
// widths go through one layout, so the second arrange() starts from what the first left behind.
void readText(ByteSpan bytes) {
    static const RefPtr<Font> font(OutlineFont::fromBytes(fontSamples().back()));
    TextLayout layout;
    for (const float widest : {0.f, 60.f}) layout.arrange(asText(bytes), font, {}, 20, widest);
}

// Somebody whose trees can use everything that tree files have.
class Walker : public behaviac::Agent {
public:
    // Adds up the length, so the text that the tree passes is really read.
    void say(const std::string& text) { said += text.size(); }
    // The parameter hides the member of the same name. 3 succeeds at once, while 4 keeps the node
    // running, to be taken up again by the next btexec().
    behaviac::EBTStatus walk(int steps) { return steps > 3 ? behaviac::BT_RUNNING : behaviac::BT_SUCCESS; }
    float half(float number) { return number / 2; }

    size_t said = 0;
    int steps = 0;
    std::vector<std::string> names{"ann", "bob"};
    // Null from the start, so a tree that asks for place.x has to get past a pointer to nothing.
    Vec2* place = nullptr;
};

// Aims at the edges of the tree language. -2147483648 is the smallest 32-bit int, so multiplying
// by it easily leaves the range, and dividing it by -1 gives a result that does not fit. list[n]
// and names[n] use that computed n as index into short lists. The braces in "2:a|{b|c}|" keep a
// separator inside the second element.
std::vector<Bytes> treeSamples() {
    return {bytesOf(R"(<?xml version="1.0"?>
<tree agent="Walker">
  <local name="n" type="int" value="3"/><local name="list" type="vector&lt;string>" value="2:a|{b|c}|"/>
  <on event="say"><if var="$0" Equal="a"><set var="list[n]" to="var $1"/><else><test var="place.x" Less="2"/></else></if></on>
  <set var="n" to="var half 7.5" Mul="-2147483648"/><set var="n" to="var n" Div="-1"/>
  <call name="VectorAdd" p0="var names" p1="var list[1]"/><call name="say" p0="var names[n]"/>
  <call name="walk" p0="var half var half var n"/><wait until="steps" GreaterEqual="1" seconds="0.5" frames="2"/>
</tree>)")};
}

// Has one file, whatever it is asked for.
struct TreeFile : behaviac::CFileManager, behaviac::IFile {
    // The object is manager and file in one, so opening returns itself and closing has nothing to
    // free. The readers keep it on their stack until they are done.
    behaviac::IFile* FileOpen(const char*, int) override { return this; }
    void FileClose(behaviac::IFile*) override {}
    bool FileExists(const char*) override { return true; }
    uint32_t FileGetSize(const char*) override { return GetSize(); }
    // Copies from the start and clips nothing, so count must not exceed GetSize().
    uint32_t Read(void* buffer, uint32_t count) override { return std::memcpy(buffer, bytes.data(), count) != nullptr; }
    uint32_t Write(const void*, uint32_t) override { return 0; }
    uint32_t Seek(int32_t, int) override { return 0; }
    uint32_t GetSize() override { return uint32_t(bytes.size()); }

    // A view, so the caller's bytes must outlive this object.
    ByteSpan bytes;
};

// Registers under the names that the tree text uses; a member renamed here would no longer be
// found by the sample. Vec2 is described too, so that x can be reached through place.
void describeWalker() {
    behaviac::setLog([](const std::string&) {});
    behaviac::AgentMeta::describe<Vec2>("Place", 0).RegisterMemberProperty("x", &Vec2::x);
    behaviac::AgentMeta::describe<Walker>("Walker", 0)
        .RegisterMemberProperty("steps", &Walker::steps)
        .RegisterMemberProperty("names", &Walker::names)
        .RegisterMemberProperty("place", &Walker::place)
        .RegisterMethod("say", &Walker::say)
        .RegisterMethod("walk", &Walker::walk)
        .RegisterMethod("half", &Walker::half);
}

void readTree(ByteSpan bytes) {
    // Descriptions are global to the process, so they are made for the first input only.
    if (!behaviac::AgentMeta::GetAgentMetas().contains("Walker")) describeWalker();
    TreeFile file;
    file.bytes = bytes;
    auto* walker = behaviac::Agent::Create<Walker>();
    // The name is the same for each input. The true forces a load, since behaviac would otherwise
    // keep the tree that it already has under that name.
    if (walker->btload("tree", true)) {
        walker->btsetcurrent("tree");
        walker->btexec();
        walker->FireEvent("say", "a", "b");
        // Runs once more after the event, so that nodes still running are resumed and see the
        // variables that the event changed.
        walker->btexec();
    }
    walker->destroy_();
    // Puts the shared clock back, so that waits in the next tree do not depend on this one.
    behaviac::Workspace::get().setClock(0, 0);
}

// Stores x first, because later calls read it by name. 1e9 and 99999999999 are large on purpose:
// the second does not fit into 32 bits.
std::vector<Bytes> scriptSamples() {
    return {bytesOf(R"(<tree agent="zyr::ZyrBehaviacTree">
  <call name="storageTemporaryVariables" p0="x" p1="var stringToFloat 1e9"/><call name="setNodeScale" p1="a" p2="x" p3="x"/>
  <set var="temporaryVariablesString" to="var floatFormat" p0="0.5" p1="3"/><call name="addCustomDataVar" p1="x" p2="-7"/>
  <call name="globalListVarAdd" p1="l" p2="var numRandOperator x"/><call name="globalListVarInsertBefore" p1="l" p2="0" p3="x"/>
  <call name="globalListVarDeleteOne" p1="l" p2="1"/><call name="playTimeLineWait" p1="99999999999"/>
  <call name="messageSend" p1="m" p2="x"/><call name="getTreeState"/><call name="nodeSetAnimAction" p1="a" p2="f"/>
</tree>)")};
}

// The same kind of file with the words that script a scene.
void readScript(ByteSpan bytes) {
    theEngine();
    // The static's initializer runs on the first call only. The registrations stay for the whole
    // process, and so do the two silent logs.
    [[maybe_unused]] static const bool once = [] {
        behaviac::vorbelBtLoader::addMetaToZyrLader();
        behaviac::TryStart();
        BTManger::getInstance();
        behaviac::setLog([](const std::string&) {});
        setLogSink([](const std::string&) {});
        return true;
    }();
    // Begins a frame by hand, since this reader never steps the runner.
    scheduler().beginFrame();
    TreeFile file;
    file.bytes = bytes;
    const auto manager = RefPtr<zyream::VorbelZyrManager>::adopt(new zyream::VorbelZyrManager);
    const RefPtr<Node> node = Node::create();
    manager->onAssignZYRVorbelZyrManagerVorbelName(manager, "a", "a", node);
    auto* reader = behaviac::Agent::Create<zyr::ZyrBehaviacTree>();
    // Loads with an agent of its own just to learn whether the file is readable; the manager runs
    // the script by name only if it is.
    const bool isRead = reader->btload("script", true);
    reader->destroy_();
    if (isRead) manager->runBehaviacTree("script");
    manager->update(0);
    manager->update(0);
    behaviac::Workspace::get().setClock(0, 0);
}

// One text serves both parsers: "pages" belongs to the sheet and the rest to the skeleton, and the
// region "r" links the two. Slot "t" shows nothing, so the empty case is drawn as well.
std::vector<Bytes> skeletonSamples() {
    return {bytesOf(R"({"size":[9,9],"bones":[{"name":"a","at":[1,2]},{"name":"b","parent":"a","turn":9,"scale":[1,2]}],
        "slots":[{"name":"s","bone":"b","show":"x"},{"name":"t","bone":"a"}],
        "skins":{"default":{"s":{"x":{"region":"r","at":[1,1]},"y":{"region":"r","turn":5}}}},
        "animations":{"go":{"seconds":0.25,"bones":{"b":{"turn":[[0,0],[0.2,9]],"at":[[0,1,1]],"scale":[[0.1,1,1]]}},
            "slots":{"s":{"show":[[0.1,"y"]],"color":[[0,255,0,0,9]]}},"order":[[0.1,["t","s"]]],
            "events":[[0.1,"e","p"]]}},
        "pages":[{"image":"i.png","regions":{"r":{"rect":[1,2,3,4],"turned":true,"offset":[0,1],"size":[5,6]}}}]})")};
}

// Skeleton and sheet in one text. The pictures themselves are another reader's.
void readSkeleton(ByteSpan bytes) {
    theEngine();
    // The sheet has to be read first, as the skeleton is parsed against it.
    SkeletonSheet* sheet = SkeletonSheet::parse(asText(bytes), "broken.atlas");
    if (!sheet) return;
    SkeletonData* data = SkeletonData::parse(asText(bytes), "broken.skel", sheet);
    if (!data) return;
    SkeletonNode* node = SkeletonNode::create(data);
    for (const auto& animation : data->getAnimations()) {
        node->play(0, animation.name, true);
        // Ten steps make 0.7 seconds, nearly three times the 0.25 of the sample's animation, so
        // time runs past its end and not just through its keys.
        for (int i = 0; i < 10; ++i) node->update(0.07f);
        for (const int slot : node->getDrawOrder()) (void)node->slotPicture(slot);
    }
}

std::vector<Bytes> machineSamples() {
    fsmproto::StateMachine machine;
    machine.set_init_state_name("entry");
    for (const char* name : {"entry", "a", "b"}) {
        fsmproto::State* state = machine.add_states();
        state->set_name(name);
        state->add_entry_actions()->set_type("play");
        (*state->add_idle_actions()->mutable_params())["name"] = "idle";
    }
    // The first element fixes the type as a tuple of three const char*, which the plain braces
    // after it then take.
    for (const auto& [from, to, event] : {std::tuple("entry", "a", "自动"), {"a", "b", "go*"}, {"b", "a", "自动"}}) {
        fsmproto::Transition* transition = machine.add_transitions();
        transition->set_src(from);
        transition->set_dst(to);
        transition->set_event(event);
        fsmproto::ConditionValue* condition = transition->add_conditions()->add_values();
        condition->set_param_name("hp");
        condition->set_symbol("<");
        // A fraction, though hp is declared as an int, so the comparison has to deal with two
        // kinds of number.
        condition->set_compare_value("9.5");
    }
    (*machine.mutable_params())["hp"].set_type("int");
    return {bytesOf(machine.SerializeAsString())};
}

void readMachine(ByteSpan bytes) {
    theEngine();
    const TempFolder& folder = fastFolder();
    folder.write("broken.fsm", asText(bytes));
    zyrutils::StateMachineLoader* loader = zyrutils::StateMachineLoader::getInstance();
    // The path is the same for each input, so without this the loader could answer with the
    // machine of an earlier one.
    loader->releaseAllStateMachineDataCache();
    const RefPtr<zyrutils::StateMachine> machine = loader->createStateMachine(folder / "broken", nullptr);
    machine->runMachine({});
    machine->handleEvent("go on", {});
    // Changes hp while the machine runs: the sample's condition hp < 9.5 is false for 12.
    machine->setParam("hp", "12");
    machine->stopMachine({});
}

// The columns have the same types in each row, so the compiler will not notice samples put beside
// the wrong reader. "sheet" and "packedSheet" share their samples on purpose.
constexpr Reader kReaders[] = {
    {"json", jsonSamples, readJson},                        //
    {"plist", plistSamples, readPlist},                     //
    {"zip", zipSamples, readZip},                           //
    {"settings", settingsSamples, readSettings},            //
    {"font", fontSamples, readFont},                        //
    {"bitmapFont", bitmapFontSamples, readBitmapFont},      //
    {"text", textSamples, readText},                        //
    {"tree", treeSamples, readTree},                        //
    {"script", scriptSamples, readScript},                  //
    {"scene", sceneSamples, readScene},                     //
    {"floor", floorSamples, readFloor},                     //
    {"flight", flightSamples, readFlight},                  //
    {"packed", packedSamples, readPacked},                  //
    {"emitter", emitterSamples, readEmitter},               //
    {"effect", effectSamples, readEffect},                  //
    {"modules", moduleSamples, readModules},                //
    {"skeleton", skeletonSamples, readSkeleton},            //
    {"baked", bakedSamples, readBaked},                     //
    {"home", homeSamples, readHome},                        //
    {"machine", machineSamples, readMachine},               //
    {"objects", objectTableSamples, readObjectTable},       //
    {"assets", assetTableSamples, readAssetTable},          //
    {"worldSave", worldSaveSamples, readWorldSave},         //
    {"taskChain", taskChainSamples, readTaskChain},         //
    {"triggers", triggerSamples, readTriggers},             //
    {"person", personSamples, readPerson},                  //
    {"picture", pictureSamples, readPicture},               //
    {"sheet", sheetSamples, readSheet},                     //
    {"packedSheet", sheetSamples, packSheet},               //
    {"mergeRecord", mergeRecordSamples, readMergeRecord},   //
    {"story", storySamples, readStory},                     //
    {"storyTable", storyTableSamples, readStoryTable},      //
    {"sound", soundSamples, readSound},                     //
    {"bank", bankSamples, readBank},                        //
    {"nametable", nameTableSamples, readNameTable},         //
    {"payload", payloadSamples, readPayload},               //
    {"serverText", serverTextSamples, readServerText},      //
    {"appText", appTextSamples, readAppText},               //
    {"level", levelSamples, readLevel},                     //
    {"record", recordSamples, readRecord},                  //
    {"levelPack", levelPackSamples, readLevelPack},         //
    {"match3Level", match3LevelSamples, readMatch3Level},   //
    {"replay", replaySamples, readReplay},                  //
};

}   // namespace

// The table has static storage, so the span stays valid for as long as the program runs.
std::span<const Reader> allReaders() {
    return kReaders;
}
