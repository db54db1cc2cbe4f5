#include "game/zyream/reader/ZYRReader.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/FileCache.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/nodes/Scene.h"
#include "game/proto/ZyrFile.pb.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/reader/ReadError.h"
#include "game/zyream/reader/SceneFrames.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

#include <algorithm>
#include <google/protobuf/arena.h>

using namespace engine;

namespace zyream {

namespace {

constexpr int kDeepestEmbedding = 16;
constexpr std::string_view kHouseAdScenes[] = {"ZyrInterstitialAd", "CorvaneTableViewLayer", "CorvaneTableViewCell"};

// The file's message is there only while it is read, however that ends; null when the bytes are none.
struct InHand {
    InHand(const ZyreamInfo::ZyrFile*& place, const SharedBytes& bytes) : place(place) {
        auto* file = google::protobuf::Arena::CreateMessage<ZyreamInfo::ZyrFile>(&arena);
        const bool isRead = bytes && !bytes->empty() && file->ParseFromArray(bytes->data(), int(bytes->size()));
        place = isRead ? file : nullptr;
    }
    ~InHand() { place = nullptr; }

    google::protobuf::Arena arena;   // thousands of small messages, gone at once
    const ZyreamInfo::ZyrFile*& place;
};

// What all readers share.
struct Common {
    FileCache<std::unordered_map<std::string, SharedBytes>> files;   // by full path
    float resolutionScale = 1;
};

template <class Roots> void renew(std::shared_ptr<Roots>& roots) {
    if (!roots || !roots->empty()) roots = std::make_shared<Roots>();
}

}   // namespace

ZYRReader::ZYRReader(NodeLoaderLibrary* library, ZYRMemberVariableAssigner* assigner, ZYRSelectorResolver* resolver,
                     NodeLoaderListener* listener) :
    _library(library),
    _assigner(assigner), _resolver(resolver), _listener(listener),
    _animationManager(RefPtr<ZYRAnimationManager>::adopt(new ZYRAnimationManager)),
    _animationManagers(std::make_shared<AnimationManagers>()), _vorbelManagers(std::make_shared<VorbelZyrManagers>()),
    _loadedSheets(std::make_shared<std::set<std::string>>()) {
    _animationManager->setRootContainerSize(stage().getVisibleSize());
}

// For a file that `parent` embeds: what both read goes into the same maps.
ZYRReader::ZYRReader(ZYRReader* parent) :
    ZYRReader(parent->_library, parent->_assigner, parent->_resolver, parent->_listener) {
    _owner = parent->_owner;
    _animationManager->setOwner(_owner);
    setZYRRootPath(parent->_rootPath);
    _depth = parent->_depth + 1;
    _animationManagers = parent->_animationManagers;
    _vorbelManagers = parent->_vorbelManagers;
    _loadedSheets = parent->_loadedSheets;
}

ZYRReader::~ZYRReader() = default;

void ZYRReader::setPlist(const SheetNames& plists, const SheetNames& merged) {
    _plists = plists;
    _merged = merged;
    _animationManager->setReaderPlist(plists, merged);
}

void ZYRReader::setZYRRootPath(const std::string& path) {
    _rootPath = path;
    _animationManager->setZYRRootPath(path);
}

void ZYRReader::setAnimationManager(ZYRAnimationManager* manager) {
    _animationManager = manager;
}

void ZYRReader::setVorbelZyrManager(VorbelZyrManager* manager) {
    _vorbelManager = manager;
}

// --- Files ---

Node* ZYRReader::readNodeGraphFromFile(const std::string& name, Ref* owner) {
    return readNodeGraphFromFile(name, owner, stage().getVisibleSize());
}

Node* ZYRReader::readNodeGraphFromFile(const std::string& name, Ref* owner, engine::Size parentSize) {
    if (name.empty()) return nullptr;
    const std::string file = name.find('.') == std::string::npos ? name + ".zyream" : name;
    if (file.ends_with(".batchzyream")) batchMode = true;
    _animationManager->setZYRFileName(file);
    return readNodeGraphFromData(getBytesFromZYRFileByName(files().fullPath(file)), owner, parentSize);
}

Node* ZYRReader::readNodeGraphFromData(SharedBytes bytes, Ref* owner, engine::Size parentSize) {
    _bytes = std::move(bytes);
    _owner = owner;
    _animationManager->setRootContainerSize(parentSize);
    _animationManager->setOwner(owner);
    renew(_animationManagers);
    renew(_vorbelManagers);

    Node* root = nullptr;
    try {
        root = readFile({});
        if (!root) log("\"%s\" is missing or no scene file", _animationManager->getZYRFileName().c_str());
    } catch (const ReadError& error) {
        log("%s", error.what());
    }
    if (!root) {
        discard();
        return nullptr;
    }
    for (const auto& [fileRoot, manager] : *_animationManagers)
        if (fileRoot) fileRoot->setUserObject(manager);
    playAutoSequence();
    return root;
}

Scene* ZYRReader::createSceneWithNodeGraphFromFile(const std::string& name, Ref* owner) {
    return createSceneWithNodeGraphFromFile(name, owner, stage().getVisibleSize());
}

Scene* ZYRReader::createSceneWithNodeGraphFromFile(const std::string& name, Ref* owner, engine::Size parentSize) {
    Scene* scene = Scene::create();
    if (Node* root = readNodeGraphFromFile(name, owner, parentSize)) scene->add(root);
    return scene;
}

bool ZYRReader::readFrameNamesFromFile(const std::string& name) {
    if (name.find('.') == std::string::npos) return false;
    if (name.ends_with(".batchzyream")) batchMode = true;
    _owner = nullptr;
    _bytes = getBytesFromZYRFileByName(files().fullPath(name));
    const InHand inHand(_file, _bytes);
    if (!_file) return false;
    readSequences();
    readFrameNames();
    return true;
}

void ZYRReader::cleanUpNodeGraph(Node* node) {
    node->setUserObject(nullptr);
    for (const auto& child : node->getChildren()) cleanUpNodeGraph(child);
}

// Whatever was built goes with this frame: nothing may run on it until then, or keep it.
void ZYRReader::discard() {
    for (const auto& [fileRoot, manager] : *_animationManagers)
        if (fileRoot) fileRoot->cleanUp();
    if (Node* root = _animationManager->getRootNode()) root->cleanUp();
    renew(_animationManagers);
    renew(_vorbelManagers);
    _vorbelManager = nullptr;
    _hasScripts = false;

    // The next file gets a timeline of its own, unless nothing was read into this one.
    if (!_animationManager->getRootNode() && _animationManager->getSequences().empty()) return;
    const auto broken = std::exchange(_animationManager, RefPtr<ZYRAnimationManager>::adopt(new ZYRAnimationManager));
    _animationManager->setZYRFileName(broken->getZYRFileName());
    _animationManager->setZYRRootPath(_rootPath);
    _animationManager->setReaderPlist(_plists, _merged);
}

Node* ZYRReader::readFile(const std::function<void()>& linkScripts) {
    const InHand inHand(_file, _bytes);
    if (!_file) return nullptr;

    readSequences();
    if (batchMode) readFrameNames();
    readScripts(_file->vorbel());
    if (linkScripts) linkScripts();
    Node* root = readNodeGraph(nullptr, _file->root());
    if (!root) return nullptr;
    _animationManagers->set(root, _animationManager);
    if (_hasScripts) _vorbelManager->parseTreeMapAndStartUpdate();
    return root;
}

Node* ZYRReader::readSubFile(const std::string& name, Node* parent, const std::string& nodeKey) {
    if (_depth == kDeepestEmbedding)
        throw ReadError("\"" + _animationManager->getZYRFileName() + "\" lies too deep in other files, or in itself");

    const std::string stem = paths::withoutEnding(_rootPath + name);
    std::string file = stem + ".zyream";
    std::string path = files().fullPath(file);
    const bool isBatch = path.empty();
    if (isBatch) {
        file = stem + ".batchzyream";
        path = files().fullPath(file);
    }
    if (path.empty()) {
        log("\"%s.zyream\" is missing", stem.c_str());
        return nullptr;
    }

    const auto reader = RefPtr<ZYRReader>::adopt(new ZYRReader(this));
    reader->batchMode = isBatch;
    reader->_bytes = getBytesFromZYRFileByName(path);
    reader->_animationManager->setZYRFileName(file);
    reader->_animationManager->setRootContainerSize(_animationManager->getContainerSize(parent));
    Node* root = reader->readFile([&] { reader->linkScripts(*this, nodeKey); });
    if (root) reader->playAutoSequence();
    return root;
}

void ZYRReader::playAutoSequence() {
    const int id = _animationManager->getAutoPlaySequenceId();
    if (id != -1) _animationManager->runAnimationsForSequenceIdTweenDuration(id, 0, nullptr, nullptr);
}

SharedBytes ZYRReader::getBytesFromZYRFileByName(const std::string& fullPath) {
    auto& known = *Single<Common>::get()->files;
    const auto found = known.find(fullPath);
    if (found != known.end()) return found->second;
    auto bytes = std::make_shared<const Bytes>(fullPath.empty() ? Bytes() : files().bytes(fullPath));
    // A file that is missing now may still arrive.
    if (!bytes->empty()) known.emplace(fullPath, bytes);
    return bytes;
}

SharedBytes ZYRReader::getBytesFromSceneFileByName(const std::string& name) {
    if (std::ranges::count(kHouseAdScenes, paths::withoutEnding(name)))
        return std::make_shared<const Bytes>(files().bytes(name));
    return getBytesFromZYRFileByName(files().fullPath(name));
}

void ZYRReader::releaseAllZYRFileCache() {
    Single<Common>::get()->files->clear();
}

std::string ZYRReader::toLowerCase(std::string text) {
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return text;
}

float ZYRReader::getResolutionScale() {
    return Single<Common>::get()->resolutionScale;
}

void ZYRReader::setResolutionScale(float scale) {
    Single<Common>::get()->resolutionScale = scale;
}

// --- Scripts ---

void ZYRReader::readScripts(const ZyreamInfo::Vorbel& part) {
    _hasScripts = part.vorbelenabled();
    // A file without scripts still gets a manager inside one that has them, whose scripts then reach its nodes.
    if (!_hasScripts && _vorbelManagers->empty()) return;
    _vorbelManager = RefPtr<VorbelZyrManager>::adopt(new VorbelZyrManager);
    _vorbelManager->setZYRAnimationManager(_animationManager);
    if (!_hasScripts) return;

    VorbelZyrManager::TreeMap trees;
    for (const auto& [file, tree] : part.vorbeltrees()) trees[tree.treetype()][tree.treename()] = file;
    _vorbelManager->setTreeMap(std::move(trees));

    VorbelZyrManager::FuncParamKeys keys;
    for (const auto& [function, names] : part.funcparamindexs()) {
        keys[function]["boolKeys"] = {names.boolkeys().begin(), names.boolkeys().end()};
        keys[function]["stringKeys"] = {names.stringkeys().begin(), names.stringkeys().end()};
    }
    _vorbelManager->setFuncParamKeys(std::move(keys));
}

// Every manager knows those of all files below it by a path of node keys, "outer::inner", and every one below knows by
// whom it is known.
void ZYRReader::linkScripts(ZYRReader& embedding, const std::string& nodeKey) {
    if (!_vorbelManager || !embedding._vorbelManager) return;
    VorbelZyrManager::Owners owners;
    for (const auto& [path, manager] : embedding._vorbelManager->getOwners()) {
        const bool isAbove = manager->getRootNode() != embedding._animationManager->getRootNode();
        const std::string full = isAbove ? path + "::" + nodeKey : nodeKey;
        manager->onAssignZYRVorbelZyrManagerVorbelPath(manager, full, _vorbelManager);
        owners.emplace_back(full, manager);
    }
    _vorbelManager->setOwners(std::move(owners));
}

// --- What files name ---

const std::string& ZYRReader::readCachedString(int index) const {
    static const std::string kNothing;
    if (_file && index >= 0 && index < _file->stringcache_size()) return _file->stringcache(index);
    if (!std::exchange(_hasReportedText, true))
        log("\"%s\" lacks its text %d", _animationManager->getZYRFileName().c_str(), index);
    return kNothing;
}

engine::SpriteFrame* ZYRReader::getSpriteFrameByName(const std::string& frame, const std::string& sheet,
                                                     bool useDefault) {
    return findSceneFrame(frame, sheet, _rootPath, _plists, useDefault, _loadedSheets.get());
}

void ZYRReader::loadSheet(const std::string& path) {
    if (_loadedSheets->insert(path).second) spriteFrames().addSheet(path);
}

}   // namespace zyream
