/*
 * Bytes of any content are passed to the sprite packer as a plist, and to the merge record as
 * JSON. packSheet goes the whole way from collecting sprites to describing the pages and looks at
 * no result, while readMergeRecord aborts the process if a record doesn't keep its promises.
 */
#include "tests/broken/Atlases.h"

#include "game/texture_merge/areas/AreaDat.h"
#include "game/texture_merge/packer/Layout.h"
#include "game/texture_merge/packer/PagePixels.h"
#include "game/texture_merge/packer/PageSheet.h"
#include "game/texture_merge/packer/Sources.h"
#include "tests/broken/Engine.h"
#include "tests/texture_merge/Sheets.h"

using namespace engine;

void packSheet(ByteSpan bytes) {
    theEngine();
    // The sheet is written first, and then the bytes go into the same folder as packed.plist.
    sheets::write(fastFolder(), "packed", {{"a.png", {6, 5}}});
    // The length of the input picks the scale, so both are reached without a further parameter: 3
    // bytes give 1, 4 bytes or none give 0.7.
    const pkr::PackCfg cfg{.plists = {{fastFolder().write("packed.plist", asText(bytes))}},
                           .maxWidth = 256,
                           .maxHeight = 256,
                           .sizeIsMaximum = true,
                           .scale = bytes.size() % 2 ? 1 : 0.7f};
    for (const pkr::Page& page : pkr::layOut(pkr::collectSprites(cfg).value(), cfg)) {
        pkr::composePage(page, cfg);
        pkr::describePage(page, "page.webp", cfg);
    }
}

std::vector<Bytes> mergeRecordSamples() {
    const tp::AreaDat record{{"merge_areaX.plist"}, {"b.plist"}, true, 3, 0.5f, {{"a", {{"a.plist", {"1", "2"}}}}}};
    const std::string text = record.toJson().write();
    // The sample is written by toJson itself, so it has the form that fromJson expects.
    return {{text.begin(), text.end()}};
}

void readMergeRecord(ByteSpan bytes) {
    const tp::AreaDat record = tp::AreaDat::fromJson(Json::parse(asText(bytes)));
    // What was read can be written, and then says the same.
    if (tp::AreaDat::fromJson(record.toJson()).toJson() != record.toJson()) std::abort();
    // A record compared with its own zyreamFrames must not count as outdated, whatever was read
    // into it.
    if (record.isOutdatedBy(record.zyreamFrames, 7)) std::abort();
}
