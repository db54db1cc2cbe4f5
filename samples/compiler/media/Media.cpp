#include "samples/compiler/media/Media.h"

#include "samples/compiler/Modules.h"
#include "samples/compiler/Source.h"
#include "samples/compiler/media/Banks.h"
#include "samples/compiler/media/Jobs.h"
#include "samples/compiler/media/Notes.h"
#include "samples/compiler/media/PictureFile.h"
#include "samples/compiler/media/Pictures.h"
#include "samples/compiler/media/Puppets.h"
#include "samples/compiler/media/Sheet.h"

#include <filesystem>
#include <memory>

namespace samples {

namespace fs = std::filesystem;

namespace {

const std::string kSoundFolder = "Res_Sound/";

// One product that may have to be made. First all parts of all products are made at once, then the files.
struct Task {
    std::string name, madeFrom;
    std::vector<std::function<void()>> parts;
    std::function<Product()> makeFiles;
};

class MediaCompiler {
public:
    explicit MediaCompiler(const MediaFolders& folders) :
        _folders(folders), _modules(folders.sources),
        _notes(folders.notes, folders.output), _workshop{Emoji(folders.fonts + "/noto/NotoColorEmoji.ttf"),
                                                         Shapes(_modules.files("shapes"))} {}

    Media run() {
        planPictures(_modules.joined("pictures.json"));
        planSounds(_modules.joined("sounds.json"));
        planPuppets(_modules.joined("puppets.json"));
        planFont("Quicksand-Bold.ttf");
        make();
        _notes.finish();
        return std::move(_media);
    }

private:
    void planPictures(const Value& source) {
        for (SheetSource& sheet : readPictures(source, _workshop)) {
            const Value& own = source.at(sheet.member);
            if (sheet.name == kSinglePictures) {
                for (auto& picture : sheet.pictures) planSinglePicture(picture, toJson(own.at(picture.name)));
                continue;
            }
            const Value* table = own.find("use");
            planSheet(sheet, toJson(own) + (table ? toJson(source.at(table->asText())) : ""));
        }
    }

    void planSinglePicture(const NamedRecipe& source, const std::string& text) {
        _tasks.push_back({"picture " + source.name, text + _workshop.shapes.allTexts(), {}, [this, source] {
                              write(source.name, drawRecipe(source.recipe, _workshop));
                              return Product{{{source.name, {source.name}}}};
                          }});
    }

    void planSheet(const SheetSource& sheet, const std::string& text) {
        Task& task = _tasks.emplace_back(Task{"sheet " + sheet.name, text + _workshop.shapes.allTexts(), {}, {}});
        auto drawn = std::make_shared<std::vector<NamedPicture>>(sheet.pictures.size());
        for (size_t i = 0; i < sheet.pictures.size(); ++i)
            task.parts.push_back([this, drawn, i, source = sheet.pictures[i]] {
                (*drawn)[i] = {source.name, drawRecipe(source.recipe, _workshop)};
            });
        task.makeFiles = [this, drawn, name = sheet.name] { return writeSheets(name, packSheets(*drawn)); };
    }

    // The first sheet has the plain name, for the game asks for it; the others follow as "NAME-2". They are ".webp"
    // pictures, unless the name says "candy.png".
    Product writeSheets(const std::string& name, const std::vector<Sheet>& sheets) const {
        Product product;
        std::vector<std::function<void()>> jobs;
        for (size_t i = 0; i < sheets.size(); ++i) {
            const Sheet& sheet = sheets[i];
            const std::string stem = fs::path(name).stem().string() + (i == 0 ? "" : "-" + std::to_string(i + 1));
            const std::string image = stem + (name.ends_with(".png") ? ".png" : ".webp");
            jobs.push_back([this, image, &sheet] { write(image, sheet.picture); });
            write(stem + ".plist", describeSheet(sheet, image));
            product.files[image];
            for (const Frame& frame : sheet.frames) product.files[stem + ".plist"].push_back(frame.name);
        }
        doAll(jobs);
        return product;
    }

    void planSounds(const Value& source) {
        SoundSource sounds = readSounds(source);
        for (const auto& sound : sounds.player)
            planSound(sound.name + ".ogg", sound.tune, toJson(source.at("player").at(sound.name)));
        for (const SoundBank& bank : sounds.banks) {
            const Value& own = source.at("banks").at(bank.name);
            for (const SoundEvent& event : bank.events) {
                _media.bankOf[event.name] = bank.name;
                if (!event.tune.notes.empty())
                    planSound(kSoundFolder + event.name + ".ogg", event.tune, toJson(own.at(event.name)));
            }
            _tasks.push_back({"bank " + bank.name, toJson(own), {}, [this, bank] { return writeBank(bank); }});
        }
    }

    void planSound(const std::string& file, const Tune& tune, const std::string& text) {
        _tasks.push_back({"sound " + file, text, {}, [this, file, tune] {
                              write(file, playTune(tune));
                              return Product{{{file, {}}}};
                          }});
    }

    Product writeBank(const SoundBank& bank) const {
        std::string stem = kSoundFolder + bank.name;
        write(stem + ".bnk", bankFile(bank));
        if (bank.name == "Init") return {{{stem + ".bnk", {}}}};
        write(stem + ".txt", bankTable(bank));
        return {{{stem + ".bnk", {}}, {stem + ".txt", {}}}};
    }

    void planPuppets(const Value& source) {
        std::string text = toJson(source) + _workshop.shapes.allTexts();
        for (const Puppet& puppet : readPuppets(source, _workshop))
            _tasks.push_back({"puppet " + puppet.name, text, {}, [this, puppet] { return writePuppet(puppet); }});
        const Value* baked = source.find("baked");
        if (!baked) return;
        for (const auto& file : baked->members()) {
            source.at("puppets").at(file.value.asText());
            _media.bakedFiles.insert(file.name + ".rb");
        }
    }

    Product writePuppet(const Puppet& puppet) const {
        std::string image = "character_" + puppet.name + ".webp";
        write(image, drawPuppetTexture(puppet, _workshop));
        write(puppet.name + ".skel", skeletonFile(puppet));
        write(puppet.name + ".atlas", atlasFile(puppet, image));
        return {{{image, {image}}, {puppet.name + ".skel", {}}, {puppet.name + ".atlas", {}}}};
    }

    void planFont(const std::string& name) {
        std::string bytes = readFile(_folders.fonts + "/quicksand/" + name);
        _tasks.push_back({"font " + name, bytes, {}, [this, name, bytes] {
                              write(name, bytes);
                              return Product{{{name, {}}}};
                          }});
    }

    void make() {
        std::vector<std::function<void()>> parts, files;
        std::vector<Product> products(_tasks.size());
        for (size_t i = 0; i < _tasks.size(); ++i) {
            Task& task = _tasks[i];
            task.madeFrom += _folders.maker;
            if (const Product* known = _notes.find(task.name, task.madeFrom)) {
                products[i] = *known;
                continue;
            }
            parts.insert(parts.end(), task.parts.begin(), task.parts.end());
            files.push_back([&task, &product = products[i]] { product = task.makeFiles(); });
        }
        doAll(parts);
        doAll(files);
        for (size_t i = 0; i < _tasks.size(); ++i) {
            listFrames(_tasks[i], products[i]);
            _notes.keep(_tasks[i].name, _tasks[i].madeFrom, std::move(products[i]));
        }
    }

    void listFrames(const Task& task, const Product& product) {
        for (const auto& [file, frames] : product.files)
            for (const auto& frame : frames)
                if (auto [other, fresh] = _media.sheetOf.emplace(frame, file == frame ? "" : file); !fresh)
                    throw std::runtime_error(task.name + ": \"" + frame + "\" is already in " + other->second);
    }

    void write(const std::string& file, const Picture& picture) const {
        write(file, file.ends_with(".webp") ? encodeWebp(picture) : encodePng(picture));
    }
    void write(const std::string& file, const std::string& bytes) const {
        writeFile(_folders.output + "/" + file, bytes);
    }

    const MediaFolders& _folders;
    Modules _modules;
    Notes _notes;
    Workshop _workshop;
    std::vector<Task> _tasks;
    Media _media;
};

}   // namespace

Media compileMedia(const MediaFolders& folders) {
    return MediaCompiler(folders).run();
}

}   // namespace samples
