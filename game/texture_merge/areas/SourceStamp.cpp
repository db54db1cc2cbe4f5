/*
 * Records which sources an area's atlases were packed from, and later tells whether they have
 * changed. The stamp is one checksum over the checksums of the files, named after the packing
 * request's output, as in merge_area12.sources.
 */
#include "game/texture_merge/areas/SourceStamp.h"

#include "engine/files/Codec.h"
#include "engine/files/Files.h"
#include "game/texture_merge/packer/Sources.h"

using namespace engine;

namespace tp {

namespace {

std::string pathOfStamp(const pkr::PackCfg& cfg) {
    return files().getWritablePath() + cfg.outputName + ".sources";
}

std::string checksumOfSources(const pkr::PackCfg& cfg) {
    std::string each;
    // Going file by file avoids holding them all in memory. A file more or another order changes
    // the result, too.
    for (const std::string& file : pkr::findSourceFiles(cfg)) each += codec::md5(files().bytes(file));
    return codec::md5(each);
}

}   // namespace

void writeSourceStamp(const pkr::PackCfg& cfg) {
    files().replaceFile(pathOfStamp(cfg), checksumOfSources(cfg));
}

bool matchesSourceStamp(const pkr::PackCfg& cfg) {
    const std::string path = pathOfStamp(cfg);
    return files().exists(path) && files().text(path) == checksumOfSources(cfg);
}

}   // namespace tp
