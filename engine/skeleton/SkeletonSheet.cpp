#include "engine/skeleton/SkeletonSheet.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/skeleton/SkeletonFiles.h"

namespace engine {

SkeletonSheet* SkeletonSheet::load(const std::string& file) {
    const std::string path = files().fullPath(file);
    if (path.empty()) {
        log("%s is missing", file.c_str());
        return nullptr;
    }
    auto& known = *Single<SkeletonFiles>::get()->sheets;
    if (const auto found = known.find(path); found != known.end()) return found->second;
    SkeletonSheet* sheet = parse(files().text(path), path);
    if (sheet) known[path] = sheet;
    return sheet;
}

SkeletonSheet* SkeletonSheet::parse(std::string_view text, const std::string& file) {
    Json::Error error;
    const Json json = Json::parse(text, &error);
    if (!error.reason.empty() || !json["pages"].isList()) {
        log("%s is no sheet of a skeleton: %s", file.c_str(),
            error.reason.empty() ? "it has no pages" : error.reason.c_str());
        return nullptr;
    }

    auto* sheet = new SkeletonSheet;
    sheet->autorelease();
    sheet->_file = file;
    for (const Json& page : json["pages"].toList()) {
        for (const auto& [name, source] : page["regions"].toObject()) {
            const Json &rect = source["rect"], &offset = source["offset"], &size = source["size"];
            Region region;
            region.name = name;
            region.page = int(sheet->_pages.size());
            region.rect = {rect[0].toFloat(), rect[1].toFloat(), rect[2].toFloat(), rect[3].toFloat()};
            region.turned = source["turned"].toBool();
            region.offset = {offset[0].toFloat(), offset[1].toFloat()};
            region.untrimmed = size.isList() ? Size(size[0].toFloat(), size[1].toFloat()) : region.uprightSize();
            sheet->_byName.emplace(name, sheet->_regions.size());
            sheet->_regions.push_back(std::move(region));
        }
        sheet->_pages.push_back(page["image"].toText());
    }
    return sheet;
}

const SkeletonSheet::Region* SkeletonSheet::find(std::string_view name) const {
    const auto found = _byName.find(name);
    return found == _byName.end() ? nullptr : &_regions[found->second];
}

}   // namespace engine
