#include "samples/compiler/Memory.h"

#include "samples/compiler/media/Notes.h"

#include <filesystem>

namespace samples {

namespace {

std::string sheetOf(const Value& picture, const Names& names) {
    std::string sheet = std::filesystem::path(names.file(picture)).stem().string() + ".plist";
    if (!names.files.contains(sheet)) picture.fail("\"" + picture.asText() + "\" is no sheet");
    return sheet;
}

Value checksumsOf(const Value& sheets, const Names& names, const std::string& media) {
    Value checksums(sheets.place(), Value::Kind::Object);
    for (const Value& picture : sheets.items()) {
        const std::string bytes =
            readFile(media + "/" + sheetOf(picture, names)) + readFile(media + "/" + picture.asText());
        checksums.set(picture.asText(), Value::text(picture.place(), digest(bytes)));
    }
    return checksums;
}

void checkNames(const Value& lists, const Names& names) {
    for (const char* kind : {"img", "atlas"})
        for (const Value& picture : lists.at(kind).items()) names.file(picture);
    for (const Value& picture : lists.at("plist").items()) sheetOf(picture, names);
}

}   // namespace

std::map<std::string, std::string> compileMemoryLists(const Value& source, const Names& names,
                                                      const std::string& media) {
    std::map<std::string, std::string> files;
    for (const auto& [name, list] : source.members()) {
        if (list.isObject()) checkNames(list, names);
        files[name] = toJson(list.isList() ? checksumsOf(list, names, media) : list);
    }
    return files;
}

}   // namespace samples
