/*
 * Keeps the frames cut from sheets under their names and tracks, for each sheet, which names
 * belong to it and how many are still here. Adding a sheet reads its property list, finds the
 * texture and files an entry per frame and alias; a lookup walks the entries of a name from the
 * newest back. Entries point at their sheet, and a sheet is dropped together with its last entry.
 * A sheet pointer must therefore not be followed after a removal that may have been the last.
 */
#include "engine/textures/SpriteFrames.h"

#include "engine/app/EngineConfig.h"
#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/base/TextMap.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/textures/Textures.h"

#include <vector>

namespace engine {

namespace {

// What is known of a sheet as long as any of its frames is here.
struct Sheet {
    std::string name;                   // as it was given
    std::string path;                   // its file's, "" for frames that were never in one
    // Keeps the names of removed frames too, except those taken out by a dictionary, so more names
    // than `present` mean that the sheet has gaps.
    std::set<std::string> frameNames;   // all that belong to it
    size_t present = 0;                 // how many of them are here
};

// A frame under a name. Aliases have a name of their own but keep no frame of their own, so a frame that nobody shows
// counts exactly one reference.
struct Entry {
    Sheet* sheet;
    RefPtr<SpriteFrame> frame;
    // The real frame's name in the same sheet; `frame` is null then.
    std::string aliasOf;
};

// A missing key yields one shared empty value, so the reference stays valid and callers can read
// on without a check.
const Value& member(const Dict& dictionary, std::string_view key) {
    static const Value none;
    const auto found = dictionary.find(key);
    return found == dictionary.end() ? none : found->second;
}

// Reads two spellings of an entry: one with `textureRect` and its companions, else one with
// `frame`, `offset` and `sourceSize`. The frame's own ratio goes before the sheet's: own 0.5 with
// sheet 2 gives 0.5, own 0 gives 2.
SpriteFrame* readFrame(const Value& entry, float sheetRatio, Texture* texture) {
    const float ownRatio = entry["scaleRatio"].toFloat(), ratio = ownRatio > 0 ? ownRatio : sheetRatio;
    if (!entry["textureRect"].isNone()) {
        Rect rect = parseRect(entry["textureRect"].toText());
        // A size given separately overrides the one inside the rectangle.
        if (!entry["spriteSize"].isNone()) rect.size = parseSize(entry["spriteSize"].toText());
        return SpriteFrame::create(texture, rect, entry["textureRotated"].toBool(),
                                   parseVec2(entry["spriteOffset"].toText()),
                                   parseSize(entry["spriteSourceSize"].toText()), ratio);
    }
    return SpriteFrame::create(texture, parseRect(entry["frame"].toText()), entry["rotated"].toBool(),
                               parseVec2(entry["offset"].toText()), parseSize(entry["sourceSize"].toText()), ratio);
}

std::string pictureNameOf(const Value& metadata) {
    const std::string real = metadata["realTextureFileName"].toText();
    return real.empty() ? metadata["textureFileName"].toText() : real;
}

// The picture that lies nearest to the sheet; "" when there is none.
std::string findPicture(const std::string& plist, const Value& metadata) {
    const std::string name = pictureNameOf(metadata);
    std::string path = name.empty() ? "" : files().beside(plist, name);
    // Tried only while nothing is found: the picture that the metadata names wins over both, and
    // .webp over .png.
    for (const char* ending : {".webp", ".png"})
        if (path.empty()) path = files().fullPath(paths::withoutEnding(plist) + ending);
    return path;
}

// Frames that come without a file still belong to a sheet.
std::string sheetNameOf(const Dict& dictionary) {
    const Value& metadata = member(dictionary, "metadata");
    const std::string plist = metadata["plist"].toText();
    if (!plist.empty()) return plist;
    const std::string picture = pictureNameOf(metadata);
    // "ui.png" leads to "ui.plist".
    return picture.empty() ? "" : paths::withoutEnding(picture) + ".plist";
}

}   // namespace

// Entries are changed only through add and remove, which keep each sheet's `present` equal to the
// number of its entries.
struct SpriteFrames::State {
    // Of each name the entries of its sheets, the one added last at the end.
    TextMap<std::vector<Entry>> entries;
    // Entries hold pointers to these values, which works because a std::map leaves its elements in
    // place when others come or go. The key equals the sheet's `name`; erasing relies on that.
    std::map<std::string, Sheet, std::less<>> sheets;   // by their names as given
    RefMap<std::string, FrameAnimation> animations;

    // Matches by the text given, else by the file without its folder.
    Sheet* findSheet(std::string_view name) {
        if (const auto found = sheets.find(name); found != sheets.end()) return &found->second;
        for (auto& [text, sheet] : sheets)
            if (!text.empty() && paths::haveSameFile(text, name)) return &sheet;
        return nullptr;
    }

    // The very sheet, so that another one of the same name in another folder can be loaded beside it.
    Sheet* findSheet(std::string_view name, const std::string& path) {
        if (const auto found = sheets.find(name); found != sheets.end()) return &found->second;
        for (auto& [text, sheet] : sheets)
            if (!path.empty() && sheet.path == path) return &sheet;
        return nullptr;
    }

    // An alias is resolved within its own sheet, and only to a real entry, not to another alias.
    // Null when the real frame has been removed.
    SpriteFrame* frameOf(const Entry& entry) const {
        if (entry.frame) return entry.frame;
        const auto real = entries.find(entry.aliasOf);
        if (real == entries.end()) return nullptr;
        for (const Entry& other : real->second)
            if (other.sheet == entry.sheet && other.frame) return other.frame;
        return nullptr;
    }

    bool has(const Sheet& sheet, const std::string& name) const {
        const auto found = entries.find(name);
        return found != entries.end() && std::any_of(found->second.begin(), found->second.end(),
                                                     [&](const Entry& entry) { return entry.sheet == &sheet; });
    }

    // Replaces the frame of the same sheet and name; the newest is found first.
    void add(Sheet& sheet, const std::string& name, Entry entry) {
        // Declared first and so destroyed last: the old frame is let go once the entries are in
        // order again.
        RefPtr<SpriteFrame> replaced;
        std::vector<Entry>& named = entries[name];
        const auto old = std::find_if(named.begin(), named.end(), [&](const Entry& e) { return e.sheet == &sheet; });
        if (old != named.end()) {
            replaced = std::move(old->frame);
            // The replacement goes to the end as well, so it becomes the newest of its name;
            // `present` doesn't change.
            named.erase(old);
        } else {
            ++sheet.present;
        }
        sheet.frameNames.insert(name);
        named.push_back(std::move(entry));
    }

    // With `onlyMissing`, names that are here keep their frame objects, so whoever holds one still
    // shares it with the cache. Otherwise they are replaced. When the sheet has no entry at the
    // end, it is dropped and the result is false.
    bool addFrames(Sheet& sheet, const Dict& dictionary, Texture* texture, bool onlyMissing) {
        const Value& metadata = member(dictionary, "metadata");
        const float sheetRatio = metadata["scaleRatio"].toFloat();
        std::string picture = pictureNameOf(metadata);
        // Without a name in the metadata, the texture's own file name stands in.
        if (picture.empty()) picture = paths::fileOf(texture->getPath());
        for (const auto& [name, value] : member(dictionary, "frames").toDict()) {
            if (!value.isDict()) continue;
            if (!onlyMissing || !has(sheet, name)) {
                SpriteFrame* frame = readFrame(value, sheetRatio > 0 ? sheetRatio : 1, texture);
                frame->setKeyName(name);
                frame->setSheetName(sheet.name);
                frame->setImageName(picture);
                add(sheet, name, {&sheet, frame, ""});
            }
            // Looked at even when the frame itself was kept, since an alias alone may be missing.
            // One equal to the frame's own name is skipped: it would replace the real entry with
            // an alias of itself.
            for (const Value& alias : value["aliases"].toList()) {
                const std::string other = alias.toText();
                if (!other.empty() && other != name && !(onlyMissing && has(sheet, other)))
                    add(sheet, other, {&sheet, nullptr, name});
            }
        }
        if (sheet.present > 0) return true;
        // Logged before the erasing, which destroys `sheet` and its name.
        log("No frames in the sheet \"%s\"", sheet.name.c_str());
        sheets.erase(sheets.find(sheet.name));
        return false;
    }

    // A known sheet keeps its first name and path, so the same file asked for by another text
    // leads to the same sheet.
    Sheet& sheetNamed(const std::string& name, const std::string& path) {
        if (Sheet* known = findSheet(name, path)) return *known;
        Sheet& sheet = sheets[name];
        sheet.name = name;
        sheet.path = path;
        return sheet;
    }

    void remove(Sheet* sheet, const std::string& name) {
        const auto named = entries.find(name);
        if (named == entries.end()) return;
        const auto entry =
            std::find_if(named->second.begin(), named->second.end(), [&](const Entry& e) { return e.sheet == sheet; });
        if (entry == named->second.end()) return;
        // Moved out so that the frame is released only on return, when the entry is already gone.
        const RefPtr<SpriteFrame> held = std::move(entry->frame);
        named->second.erase(entry);
        if (named->second.empty()) entries.erase(named);
        // The name stays in `frameNames`. If one of three frames is removed, 2 stand against 3
        // names, isLoaded turns false, and the next addSheet files just the missing one. At 0 the
        // sheet ends and the caller's pointer with it.
        if (--sheet->present == 0) sheets.erase(sheets.find(sheet->name));
    }
};

SpriteFrames::SpriteFrames() : _state(std::make_unique<State>()) {}
SpriteFrames::~SpriteFrames() = default;

bool SpriteFrames::addSheet(const std::string& plist) {
    if (isLoaded(plist)) return true;
    const std::string path = files().fullPath(plist);
    const Dict content = path.empty() ? Dict() : plist::read(path);
    if (content.empty()) {
        log("No sheet \"%s\"", plist.c_str());
        return false;
    }
    const std::string picture = findPicture(plist, member(content, "metadata"));
    Texture* texture = picture.empty() ? nullptr : textures().addImage(picture);
    if (!texture) {
        log("The sheet \"%s\" has no picture", plist.c_str());
        return false;
    }
    // The sheet is made only now, with content and texture at hand, so the failures above leave no
    // empty sheet behind.
    return _state->addFrames(_state->sheetNamed(plist, path), content, texture, true);
}

bool SpriteFrames::addSheet(const std::string& plist, Texture* texture) {
    if (isLoaded(plist)) return true;
    const std::string path = files().fullPath(plist);
    const Dict content = path.empty() ? Dict() : plist::read(path);
    if (content.empty() || !texture) {
        log("No sheet \"%s\"", plist.c_str());
        return false;
    }
    return _state->addFrames(_state->sheetNamed(plist, path), content, texture, true);
}

bool SpriteFrames::addSheet(const std::string& plist, const std::string& imageName) {
    if (isLoaded(plist)) return true;
    Texture* texture = textures().addImage(imageName);
    // A placeholder is passed on as no texture, so the sheet is refused instead of being cut from
    // it.
    return addSheet(plist, textures().isPlaceholder(texture) ? nullptr : texture);
}

// No path is known here, so only the exact name finds an existing sheet. Frames of the same name
// in it are replaced.
bool SpriteFrames::addFrames(const Dict& dictionary, Texture* texture) {
    return texture && _state->addFrames(_state->sheetNamed(sheetNameOf(dictionary), ""), dictionary, texture, false);
}

SpriteFrame* SpriteFrames::find(std::string_view name) const {
    const auto named = _state->entries.find(name);
    if (named == _state->entries.end()) return nullptr;
    // An alias may have lost its frame; then the next older entry of the name is tried.
    for (auto entry = named->second.rbegin(); entry != named->second.rend(); ++entry)
        if (SpriteFrame* frame = _state->frameOf(*entry)) return frame;
    return nullptr;
}

SpriteFrame* SpriteFrames::find(std::string_view name, const Sheets& sheets) const {
    if (sheets.empty()) return find(name);
    const auto named = _state->entries.find(name);
    if (named == _state->entries.end()) return nullptr;
    const auto newest = [&](auto isWanted) -> SpriteFrame* {
        for (auto entry = named->second.rbegin(); entry != named->second.rend(); ++entry)
            if (isWanted(entry->sheet->name))
                if (SpriteFrame* frame = _state->frameOf(*entry)) return frame;
        return nullptr;
    };
    // Names as given go first, bare file names only when those yield nothing. With "a/ui.plist"
    // and "b/ui.plist" both loaded, asking for the first gives its frame even if the other's is
    // newer.
    if (SpriteFrame* frame = newest([&](const std::string& sheet) { return sheets.contains(sheet); })) return frame;
    return newest([&](const std::string& sheet) {
        return std::any_of(sheets.begin(), sheets.end(),
                           [&](auto& wanted) { return paths::haveSameFile(wanted, sheet); });
    });
}

SpriteFrame* SpriteFrames::findOrLoad(const std::string& name) {
    if (SpriteFrame* frame = find(name)) return frame;
    if (name.empty() || !EngineConfig::getAutoAddSingleImage2Cache()) return nullptr;
    SpriteFrame* frame = SpriteFrame::whole(textures().addImage(name));
    // A frame that put turns down is still returned but stays unfiled, so the next call asks for
    // the image again.
    if (frame) put(name, frame);
    return frame;
}

bool SpriteFrames::isLoaded(std::string_view plist) const {
    const Sheet* sheet = _state->findSheet(plist, files().fullPath(plist));
    return sheet && sheet->present == sheet->frameNames.size();
}

void SpriteFrames::put(const std::string& name, SpriteFrame* frame) {
    if (!frame) return;
    // The default empty picture may be filed under its own name even if its texture is the
    // placeholder.
    const bool isOwnName = name == EngineConfig::getDefaultEmptyPic();
    if (!isOwnName && textures().isPlaceholder(frame->getTexture())) return;
    frame->setKeyName(name);
    // A frame that names a sheet joins it and counts among its frames; the others share the sheet
    // with the empty name.
    Sheet& sheet = _state->sheetNamed(frame->getSheetName(), "");
    _state->add(sheet, name, {&sheet, frame, ""});
}

void SpriteFrames::remove(std::string_view name) {
    const SpriteFrame* frame = find(name);
    if (!frame) return;
    const std::vector<Entry>& named = _state->entries.find(name)->second;
    // The newest entry that leads to the frame just found. If it is an alias, the real frame
    // stays; if it is the real one, its aliases lead nowhere until it is added again.
    const auto entry = std::find_if(named.rbegin(), named.rend(), [&](auto& e) { return _state->frameOf(e) == frame; });
    _state->remove(entry->sheet, std::string(name));
}

void SpriteFrames::removeSheet(std::string_view plist) {
    Sheet* sheet = _state->findSheet(plist);
    if (!sheet) return;
    const std::set<std::string> names = sheet->frameNames;   // the last removal ends the sheet
    for (const std::string& name : names) _state->remove(sheet, name);
}

void SpriteFrames::removeFrames(const Dict& dictionary) {
    // Only the exact name counts here, not the bare file name.
    const auto found = _state->sheets.find(sheetNameOf(dictionary));
    if (found == _state->sheets.end()) return;
    Sheet* sheet = &found->second;
    // Counts down along with `present`, so that the sheet isn't touched once the last removal has
    // destroyed it.
    size_t left = sheet->present;
    const auto remove = [&](const std::string& name) {
        if (left == 0 || !_state->has(*sheet, name)) return;
        --left;
        // Done before the removal, which may end the sheet. Of three frames with one taken out, 2
        // of 2 remain and the sheet still counts as loaded.
        sheet->frameNames.erase(name);   // unlike a frame that is merely unused, it isn't missed
        _state->remove(sheet, name);
    };
    for (const auto& [name, frame] : member(dictionary, "frames").toDict()) {
        remove(name);
        for (const Value& alias : frame["aliases"].toList()) remove(alias.toText());
    }
}

void SpriteFrames::removeUnused() {
    // Collected first, because removing changes the map being walked. Each pair stands for an
    // entry of its own, so none is left over for a sheet that has ended.
    std::vector<std::pair<Sheet*, std::string>> unused;
    for (const auto& [name, named] : _state->entries)
        for (const Entry& entry : named) {
            const SpriteFrame* frame = _state->frameOf(entry);
            // Null is an alias whose frame is gone. A single reference is the cache's own; aliases
            // are judged by their real frame and leave along with it.
            if (!frame || frame->getReferenceCount() == 1) unused.push_back({entry.sheet, name});
        }
    for (const auto& [sheet, name] : unused) _state->remove(sheet, name);
}

void SpriteFrames::putAnimation(const std::string& name, FrameAnimation* animation) {
    // Null is ignored and doesn't clear the name.
    if (animation) _state->animations.set(name, animation);
}

FrameAnimation* SpriteFrames::findAnimation(std::string_view name) const {
    return _state->animations.find(name);
}

void SpriteFrames::removeAnimation(std::string_view name) {
    _state->animations.erase(name);
}

SpriteFrames& spriteFrames() {
    return *services()->spriteFrames;
}

}   // namespace engine
