#include "samples/compiler/Samples.h"

#include "kits/behaviac/Xml.h"
#include "samples/compiler/Levels.h"
#include "samples/compiler/Match3Levels.h"
#include "samples/compiler/Memory.h"
#include "samples/compiler/Modules.h"
#include "samples/compiler/Names.h"
#include "samples/compiler/Pack.h"
#include "samples/compiler/Parts.h"
#include "samples/compiler/Scene.h"
#include "samples/compiler/Silhouette.h"
#include "samples/compiler/Stories.h"
#include "samples/compiler/Tables.h"
#include "samples/compiler/TaskChain.h"
#include "samples/compiler/Texts.h"
#include "samples/compiler/World.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <sstream>

namespace samples {

namespace fs = std::filesystem;

namespace {

const std::string kTexts = "texts.json", kLevels = "levels.json", kMatch3 = "match3.json", kWorld = "world.json",
                  kMemory = "memory.json", kParts = "scenes/parts.json";

class SampleCompiler {
public:
    SampleCompiler(const SampleFolders& folders, const Media& media) :
        _folders(folders), _modules(folders.project + "/samples"), _listFile(folders.notes + "/files.txt") {
        _names.sheets = media.sheetOf;
        _names.files = media.bakedFiles;
        for (const auto& [event, bank] : media.bankOf) _names.events[bank].insert(event);
        listMediaFiles();
    }

    std::vector<std::string> run() {
        for (const std::string& file : _modules.files("plain")) attempt([&] { addPlainFile(file); });
        for (const std::string& file : _modules.files("trees")) attempt([&] { addTree(file); });
        for (const std::string& file : _modules.files("tables")) attempt([&] { addTable(file); });
        attempt([&] { compileTexts(); });
        attempt([&] { addLevels(); });
        attempt([&] { addOutputs(compileMatch3Levels(_modules.joined(kMatch3)), kMatch3); });
        attempt([&] { addOutputs(compileMemoryLists(_modules.joined(kMemory), _names, _folders.output), kMemory); });
        compileScenes();
        if (_mistakes.empty()) attempt([&] { addWorld(); });
        if (_mistakes.empty()) checkTables();
        if (_mistakes.empty()) write();
        return std::move(_mistakes);
    }

private:
    // A mistake in one source doesn't hide those in the others.
    void attempt(const std::function<void()>& step) {
        try {
            step();
        } catch (const std::exception& error) {
            _mistakes.push_back(error.what());
        }
    }

    // The game asks for bare names, so all files lie in one folder.
    void addOutput(const std::string& name, std::string bytes, const std::string& source) {
        _names.files.insert(name);
        if (!_outputs.try_emplace(name, std::move(bytes)).second)
            throw std::runtime_error(source + ": another source makes \"" + name + "\" too");
    }

    void addOutputs(std::map<std::string, std::string> outputs, const std::string& source) {
        for (auto& [name, bytes] : outputs) addOutput(name, std::move(bytes), source);
    }

    void listMediaFiles() {
        if (!fs::exists(_folders.output)) return;
        std::set<std::string> own = earlierFiles();
        for (const auto& entry : fs::recursive_directory_iterator(_folders.output)) {
            std::string name = fs::relative(entry.path(), _folders.output);
            if (entry.is_regular_file() && !own.contains(name)) _names.files.insert(name);
        }
    }

    // Only sounds and shaders keep their folder.
    void addPlainFile(const std::string& file) {
        const fs::path path = file, folder = path.parent_path().filename();
        const bool keepsFolder = folder == "Res_Sound" || folder == "shaders";
        if (path.extension() != ".json")
            return addOutput(keepsFolder ? folder / path.filename() : path.filename(), readFile(file), file);
        for (const Source& source : readSource(file)) {
            addOutput(source.name + ".json", toJson(source.root), file);
            if (source.name == "ad") learnVideoPages(source.root);
        }
    }

    void learnVideoPages(const Value& config) {
        const Value* pages = &config;
        for (const char* name : {"ad", "videos", "pages"}) pages = pages ? pages->find(name) : nullptr;
        if (!pages) return;
        for (const auto& [page, rules] : pages->members()) _names.videoPages.insert(page);
    }

    void addTree(const std::string& file) {
        std::string text = readFile(file);
        behaviac::XmlText xml = behaviac::parseXml(text);
        if (!xml.error.empty())
            throw SourceError({std::make_shared<const std::string>(file), xml.errorLine}, xml.error);
        addOutput(fs::path(file).filename(), std::move(text), file);
    }

    void addTable(const std::string& file) {
        std::map<std::string, std::string> tables = compileTable(file, _folders.project);
        for (const auto& [name, bytes] : tables) _tables[name] = file;
        addOutputs(std::move(tables), file);
    }

    std::string madeTable(const std::string& name) const {
        const auto found = _outputs.find(name);
        return found == _outputs.end() ? "" : found->second;
    }

    void checkTables() {
        const std::string world = madeTable(kObjectTable), triggers = madeTable("triiger_config.pb");
        for (const auto& [name, file] : _tables) {
            attempt([&] {
                if (isStory(file)) checkStory(file, _outputs.at(name), world, _names);
                if (name == kTaskTable) checkTaskChain(file, _outputs.at(name), triggers, _names);
            });
        }
    }

    void compileTexts() {
        const Value source = _modules.joined(kTexts);
        for (const auto& [key, text] : source.members()) _names.texts.insert(key);
        addOutputs(samples::compileTexts(source), kTexts);
    }

    void addLevels() { addOutputs(compileLevels(_modules.joined(kLevels)), kLevels); }

    void addWorld() {
        const Value source = _modules.joined(kWorld);
        if (source.members().empty()) return;
        addOutputs(compileWorld(source, _names, silhouettesOf(_modules)), kWorld);
    }

    // All scenes are read before the first is compiled, for they name each other.
    void compileScenes() {
        std::vector<Source> scenes;
        Value parts;
        attempt([&] { parts = _modules.joined(kParts); });
        for (const std::string& file : _modules.files("scenes")) {
            if (file.ends_with(kParts)) continue;
            attempt([&] {
                for (Source& source : readSource(file)) {
                    source.root.set("root", withParts(source.root.at("root"), parts));
                    std::string name = fs::path(source.name).stem();
                    if (!_names.scenes.emplace(name, namesOfScene(source.root)).second)
                        throw std::runtime_error(file + ": there is another scene \"" + name + "\"");
                    scenes.push_back(std::move(source));
                }
            });
        }
        // Names that an unreadable source lacks would look like mistakes of the scenes.
        if (!_mistakes.empty()) return;
        for (const Source& source : scenes) attempt([&] { compileScene(source); });
    }

    // "NAME.json" becomes "NAME.zyream", "NAME.zyranim.json" becomes "NAME.zyranim".
    void compileScene(const Source& source) {
        fs::path name = source.name;
        CompiledScene scene = samples::compileScene(name.stem(), source.root, _names);
        addOutput(name.has_extension() ? source.name : source.name + ".zyream", pack(scene.file), source.name);
        addOutputs(std::move(scene.trees), source.name);
    }

    // What the last build wrote, without pictures and sounds.
    std::set<std::string> earlierFiles() const {
        std::set<std::string> files;
        if (!fs::exists(_listFile)) return files;
        std::istringstream lines(readFile(_listFile));
        for (std::string line; std::getline(lines, line);) files.insert(line);
        return files;
    }

    void write() {
        for (const std::string& name : earlierFiles()) {
            if (!_names.files.contains(name)) fs::remove(_folders.output + "/" + name);
        }
        std::string list;
        for (const auto& [name, bytes] : _outputs) list += name + "\n";
        writeFile(_listFile, list);
        for (const auto& [name, bytes] : _outputs) writeFile(_folders.output + "/" + name, bytes);
    }

    const SampleFolders& _folders;
    Modules _modules;
    std::string _listFile;
    Names _names;
    std::map<std::string, std::string> _outputs;   // by name in the output folder
    std::map<std::string, std::string> _tables;    // the sources of those that are tables
    std::vector<std::string> _mistakes;
};

}   // namespace

std::vector<std::string> compileSamples(const SampleFolders& folders, const Media& media) {
    return SampleCompiler(folders, media).run();
}

}   // namespace samples
