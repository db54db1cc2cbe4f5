#include "game/skeletal_bake/ZyrSpineBakeManage.h"

#include "engine/app/EngineConfig.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/java/Java.h"
#include "game/proto/ZyrSpineBake.pb.h"
#include "game/skeletal_bake/ZyrBakeSpineIO.h"
#include "kits/java/Names.h"

#include <cstring>
#include <limits>
#include <memory>

using namespace engine;
namespace proto = ZyrSpineBakeProto;

namespace {

constexpr int64_t kMost = std::numeric_limits<int32_t>::max();   // files stay below it

// Where the index lies, as the last eight bytes tell.
struct Trailer {
    int64_t offset = 0, size = 0;
    static constexpr int64_t kSize = 8;
};

bool lies(int64_t offset, int64_t size, int64_t end) {
    return offset >= 0 && size >= 0 && offset <= end && size <= end - offset;
}

template <class Message> bool parse(ByteSpan bytes, Message& message) {
    return message.ParseFromArray(bytes.data(), int(bytes.size()));
}

// A part of a packaged file. Empty when the Java side has less than that.
Bytes loadPart(const std::string& packagedName, int64_t offset, int64_t size) {
    if (!lies(offset, size, kMost)) return {};
    Bytes bytes = java::call(javaside::kBinaryFiles, "loadData", javaside::signature("(SII)[B"),
                             {packagedName, int(offset), int(size)})
                      .bytes;
    if (int64_t(bytes.size()) < size) return {};
    bytes.resize(size_t(size));
    return bytes;
}

Trailer loadTrailer(const std::string& packagedName) {
    const java::Result numbers =
        java::call(javaside::kBinaryFiles, "getLastTwoIntegers", javaside::signature("(S)[I"), {packagedName});
    const ValueList& list = numbers.value.toList();
    if (list.size() < 2) return {};
    const Trailer trailer{list[0].toInt(), list[1].toInt()};
    logDebug("sc test android info: %d, %d", int(trailer.offset), int(trailer.size));
    return trailer;
}

Trailer readTrailer(ByteSpan bytes) {
    if (int64_t(bytes.size()) < Trailer::kSize) return {};
    uint32_t offset = 0;   // little-endian, like the machine
    int32_t size = 0;
    std::memcpy(&offset, &bytes[bytes.size() - 8], sizeof offset);
    std::memcpy(&size, &bytes[bytes.size() - 4], sizeof size);
    return {offset, size};
}

}   // namespace

void ZyrSpineBakeManage::_release() {
    _worker.drop();
    _worker.finish();
}

// --- Loading ---

std::string ZyrSpineBakeManage::pathOf(const std::string& fileName, const std::string& folder) {
    const std::string file = folder + fileName + ".rb", path = files().fullPath(file);
    if (path.empty()) log("\"%s\" is missing", file.c_str());
    return path;
}

// A file that was let go needs no second reading, unless there may be a newer one. Those that are read piecewise came
// with the game.
bool ZyrSpineBakeManage::reopen(const std::string& fileName, bool piecewise) {
    const auto file = _files.find(fileName);
    if (file == _files.end() || (!piecewise && file->second.contents.version != filesVersion)) return false;
    return file->second.isOpen = true;
}

void ZyrSpineBakeManage::loadAnimationFile(const std::string& fileName, const std::string& folder, bool piecewise) {
    if (reopen(fileName, piecewise)) return;
    const std::string path = pathOf(fileName, folder);
    if (!path.empty()) take(fileName, _parseProtoData(path, fileName + ".rb", piecewise));
}

void ZyrSpineBakeManage::loadAnimationFileAsync(const std::string& fileName, const std::string& folder,
                                                bool piecewise) {
    if (reopen(fileName, piecewise)) return;
    const std::string path = pathOf(fileName, folder);
    if (path.empty()) return;
    const auto contents = std::make_shared<Contents>();
    _worker.add([=] { *contents = _parseProtoData(path, fileName + ".rb", piecewise); },
                [=] {
                    auto* manage = Single<ZyrSpineBakeManage>::peek();
                    if (manage && !contents->bytes.empty()) manage->take(fileName, std::move(*contents));
                });
}

// What is here already stays, unless a newer one could be read.
void ZyrSpineBakeManage::take(const std::string& fileName, Contents contents) {
    File& file = _files[fileName];
    file.isOpen = true;
    if (file.hasIndex && (file.contents.version >= contents.version || contents.index.empty())) return;
    if (file.hasIndex && file.contents.bytes != contents.bytes) file.models.clear();
    file.hasIndex = true;
    file.contents = std::move(contents);
}

// On either thread.
ZyrSpineBakeManage::Contents ZyrSpineBakeManage::_parseProtoData(const std::string& path,
                                                                 const std::string& packagedName, bool piecewise) {
    Contents contents;
    if (piecewise) {
        const Trailer trailer = loadTrailer(packagedName);
        if (trailer.size > 0)
            contents.index = parseIndex(loadPart(packagedName, trailer.offset, trailer.size), trailer.offset);
        if (EngineConfig::isCharacterRbCache()) contents.bytes = files().bytes(path);
        return contents;
    }
    contents.bytes = files().bytes(path);
    const Trailer trailer = readTrailer(contents.bytes);
    if (trailer.size > 0 && lies(trailer.offset, trailer.size, int64_t(contents.bytes.size()) - Trailer::kSize))
        contents.index =
            parseIndex(ByteSpan(contents.bytes).subspan(size_t(trailer.offset), size_t(trailer.size)), trailer.offset);
    return contents;
}

// The animations lie before their index. What claims to lie elsewhere is left out.
ZyrSpineBakeManage::Index ZyrSpineBakeManage::parseIndex(ByteSpan bytes, int64_t end) {
    proto::BakeDataIndex message;
    if (!parse(bytes, message)) return {};
    Index index;
    for (const auto& [name, info] : message.dataindex())
        if (lies(info.offset(), info.size(), end)) index[name] = {info.offset(), info.size()};
    return index;
}

ZyrAnimationBakeModel* ZyrSpineBakeManage::getAnimateByName(const std::string& fileName,
                                                            const std::string& animationName) {
    const auto found = _files.find(fileName);
    if (found == _files.end() || !found->second.isOpen) return nullptr;
    File& file = found->second;
    if (const auto model = file.models.find(animationName); model != file.models.end()) return model->second;
    const auto place = file.contents.index.find(animationName);
    if (place == file.contents.index.end()) return nullptr;

    const auto [offset, size] = place->second;
    proto::ZyrAnimationBakeModel message;
    if (const Bytes& bytes = file.contents.bytes; !bytes.empty()) {
        if (!lies(offset, size, int64_t(bytes.size())) ||
            !parse(ByteSpan(bytes).subspan(size_t(offset), size_t(size)), message))
            return nullptr;
    } else {
        if (EngineConfig::isCharacterRbCache()) return nullptr;
        const Bytes part = loadPart(fileName + ".rb", offset, size);
        if (part.empty() || !parse(part, message)) {
            log("sc test android getAnimationByName model_pb失败");
            return nullptr;
        }
    }
    const auto model = RefPtr<ZyrAnimationBakeModel>::adopt(new ZyrAnimationBakeModel("", animationName));
    ZyrBakeSpineIO::getInstance()->readAnimationBakeModel(message, *model);
    return file.models[animationName] = model;
}

void ZyrSpineBakeManage::fetchAnimations(const std::string& fileName, std::vector<std::string>& names) const {
    const auto file = _files.find(fileName);
    if (file == _files.end()) return;
    for (const auto& [name, place] : file->second.contents.index) names.push_back(name);
}

void ZyrSpineBakeManage::releaseAimationFile(const std::string& fileName) {
    const auto file = _files.find(fileName);
    if (file == _files.end()) return;
    file->second.isOpen = false;
    file->second.isBaked = false;
    file->second.models.clear();
    if (!file->second.hasIndex) _files.erase(file);
}

// --- Baking ---

void ZyrSpineBakeManage::setCurrentAnimationBakeModel(const std::string& animationName, ZyrAnimationBakeModel* model) {
    File& file = _files[_bakeFileName];
    file.isOpen = file.isBaked = true;
    file.models.emplace(animationName, model);
}

bool ZyrSpineBakeManage::endBakeSaveToFile(const std::string& folder) {
    bool allWritten = true;
    for (const auto& [fileName, file] : _files) {
        if (!file.isBaked || fileName.empty()) continue;
        // What the file on the disk had stays in it.
        for (const auto& [name, place] : file.contents.index) getAnimateByName(fileName, name);
        std::map<std::string, ZyrAnimationBakeModel*> animations;
        for (const auto& [name, model] : file.models) animations[name] = model;
        allWritten &= ZyrBakeSpineIO::getInstance()->write(folder + "/" + fileName + ".rb", animations);
    }
    return allWritten;
}
