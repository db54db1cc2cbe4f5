#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Value.h"
#include "engine/nodes/Node.h"
#include "engine/textures/SpriteFrames.h"
#include "game/zyream/reader/FileRoots.h"
#include "game/zyream/reader/OwnerInterfaces.h"
#include "game/zyream/reader/Sequences.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace engine {
class Scene;
}

namespace ZyreamInfo {
class Keyframe;
class Node;
class Sequences;
class Vorbel;
class ZyrFile;
}   // namespace ZyreamInfo

namespace zyream {

class NodeLoaderLibrary;
class VorbelZyrManager;
class ZYRAnimationManager;
class ZYRFile;

using AnimationManagers = FileRoots<ZYRAnimationManager>;
using VorbelZyrManagers = FileRoots<VorbelZyrManager>;
using SheetNames = engine::SpriteFrames::Sheets;

// Turns a scene file into what the player sees: the tree of nodes, with its timelines playing and its scripts running.
//
// Every screen, pop-up, button and effect that was drawn in the editor comes through here. A reader reads one file,
// with all files embedded in it, and is then let go; what it made lives with the root node, which carries its timeline
// as user object.
//
// Scene files also come by download. One that can't be read whole gives no node and one line in the log.
class ZYRReader : public engine::Ref {
public:
    // The three others may be null. They answer for nodes whose own root or owner doesn't.
    explicit ZYRReader(NodeLoaderLibrary* library, ZYRMemberVariableAssigner* assigner = nullptr,
                       ZYRSelectorResolver* resolver = nullptr, NodeLoaderListener* listener = nullptr);
    ~ZYRReader() override;

    // --- Before reading ---
    // Whether the file takes its pictures from merged atlases. Names ending in ".batchzyream" switch it on.
    bool batchMode = false;
    // Frames are looked for in `plists` first; after atlases were merged, in `merged`.
    void setPlist(const SheetNames& plists, const SheetNames& merged);
    // Goes before every file name in the file.
    void setZYRRootPath(const std::string& path);
    const std::string& getZYRRootPath() const { return _rootPath; }
    // To be filled in place of the reader's own. A file with scripts makes its own manager all the same.
    void setAnimationManager(ZYRAnimationManager* manager);
    void setAnimationManagers(std::shared_ptr<AnimationManagers> empty) { _animationManagers = std::move(empty); }
    void setVorbelZyrManager(VorbelZyrManager* manager);
    void setVorbelZyrManagerMapPtr(std::shared_ptr<VorbelZyrManagers> empty) { _vorbelManagers = std::move(empty); }

    // --- Reading ---
    // The root, not in any parent yet, or null. A name without a dot gets ".zyream".
    // The owner receives what the file addresses to it. The parent's size is the window's if none is given.
    engine::Node* readNodeGraphFromFile(const std::string& name, engine::Ref* owner = nullptr);
    engine::Node* readNodeGraphFromFile(const std::string& name, engine::Ref* owner, engine::Size parentSize);
    engine::Node* readNodeGraphFromData(engine::SharedBytes bytes, engine::Ref* owner, engine::Size parentSize);
    // As the only node of a new scene, which stays empty when the file can't be read.
    engine::Scene* createSceneWithNodeGraphFromFile(const std::string& name, engine::Ref* owner = nullptr);
    engine::Scene* createSceneWithNodeGraphFromFile(const std::string& name, engine::Ref* owner,
                                                    engine::Size parentSize);
    // Only the sequences and the pictures to be merged, no nodes. The name must have its ending. False when the file
    // can't be read.
    bool readFrameNamesFromFile(const std::string& name);

    // --- Afterwards ---
    ZYRAnimationManager* getAnimationManager() const { return _animationManager; }
    std::shared_ptr<AnimationManagers> getAnimationManagers() const { return _animationManagers; }
    // Null when neither the file nor one that embeds it has scripts.
    VorbelZyrManager* getVorbelZyrManager() const { return _vorbelManager; }
    std::shared_ptr<VorbelZyrManagers> getVorbelZyrManagerMapPtr() const { return _vorbelManagers; }
    bool isVorbelNode() const { return _hasScripts; }
    // The pictures that a batch file wants merged, in the groups that it names.
    using FrameNames = std::map<std::string, std::vector<std::string>>;
    const FrameNames& getFrameNames() const { return _frameNames; }
    // Takes the user objects off a node and all below it, timelines included.
    static void cleanUpNodeGraph(engine::Node* node);

    // --- For the loaders ---
    engine::Ref* getOwner() const { return _owner; }
    ZYRMemberVariableAssigner* getZYRMemberVariableAssigner() const { return _assigner; }
    ZYRSelectorResolver* getZYRSelectorResolver() const { return _resolver; }
    // "" with a log line for an index outside the file's texts.
    const std::string& readCachedString(int index) const;
    // Whether the timeline changes this property of the node being read.
    bool isAnimated(const std::string& property) const { return _animatedProperties.contains(property); }
    const std::set<std::string, std::less<>>& getAnimatedProperties() const { return _animatedProperties; }
    // The picture: from the file's own sheets, else from the sheet named, else an image file; null when missing, or the
    // placeholder if wanted.
    engine::SpriteFrame* getSpriteFrameByName(const std::string& frame, const std::string& sheet, bool useDefault);
    // Once for each read, so that hundreds of frames of one sheet cost one look.
    void loadSheet(const std::string& path);
    const std::set<std::string>& getLoadedSpriteSheet() const { return *_loadedSheets; }
    const SheetNames& getPlist() const { return _plists; }
    // Reads the file that a node embeds; `parent` is that node's parent, `nodeKey` its key.
    engine::Node* readSubFile(const std::string& name, engine::Node* parent, const std::string& nodeKey);

    // Of all sizes and places in points.
    static float getResolutionScale();
    static void setResolutionScale(float scale);

    // The bytes of files that were read once are kept, so that screens open again without the storage.
    static engine::SharedBytes getBytesFromZYRFileByName(const std::string& fullPath);
    // The same for a file of the classic format, by its name. The screens of house ads are read anew each time.
    static engine::SharedBytes getBytesFromSceneFileByName(const std::string& name);
    static void releaseAllZYRFileCache();
    static std::string toLowerCase(std::string text);   // only A to Z

private:
    explicit ZYRReader(ZYRReader* parent);

    engine::Node* readFile(const std::function<void()>& linkScripts);
    void readScripts(const ZyreamInfo::Vorbel& part);
    void linkScripts(ZYRReader& embedding, const std::string& nodeKey);
    void playAutoSequence();
    void discard();

    engine::Node* readNodeGraph(engine::Node* parent, const ZyreamInfo::Node& message);
    engine::Node* replacePlaceholder(ZYRFile* placeholder, const std::string& member, const std::string& vorbelName);
    void setRootNodeForOtherManager(engine::Node* node);
    void assignZYRMemberVariable(int target, const std::string& member, const std::string& className,
                                 engine::Node* node);
    void assignCustomProperty(const engine::Dict& properties, engine::Node* node);

    void readSequences();
    void readFrameNames();
    void readAnimatedProperties(engine::Node* node, const ZyreamInfo::Node& message);
    engine::RefPtr<ZYRKeyframe> readKeyframe(int type, const ZyreamInfo::Keyframe& message);

    engine::RefPtr<NodeLoaderLibrary> _library;
    ZYRMemberVariableAssigner* _assigner;
    ZYRSelectorResolver* _resolver;
    NodeLoaderListener* _listener;
    engine::RefPtr<engine::Ref> _owner;
    std::string _rootPath;
    SheetNames _plists, _merged;
    int _depth = 0;                          // how many files embed this one
    mutable bool _hasReportedText = false;   // one line for each file, however broken

    engine::SharedBytes _bytes;
    const ZyreamInfo::ZyrFile* _file = nullptr;   // while it is read
    engine::RefPtr<ZYRAnimationManager> _animationManager;
    std::shared_ptr<AnimationManagers> _animationManagers;
    engine::RefPtr<VorbelZyrManager> _vorbelManager;
    std::shared_ptr<VorbelZyrManagers> _vorbelManagers;
    bool _hasScripts = false;
    FrameNames _frameNames;
    std::set<std::string, std::less<>> _animatedProperties;
    std::shared_ptr<std::set<std::string>> _loadedSheets;
};

}   // namespace zyream
