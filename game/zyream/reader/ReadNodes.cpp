// The tree of nodes, and who is told of them.

#include "engine/base/Log.h"
#include "game/proto/ZyrFile.pb.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/nodes/ZYRFile.h"
#include "game/zyream/reader/NamePort.h"
#include "game/zyream/reader/ReadError.h"
#include "game/zyream/reader/ZYRBatchNode.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

using namespace engine;

namespace zyream {

Node* ZYRReader::readNodeGraph(Node* parent, const ZyreamInfo::Node& message) {
    const std::string& className = readCachedString(message.classname());
    NodeLoader* loader = _library ? _library->getNodeLoader(className) : nullptr;
    if (!loader && _library) loader = _library->getNodeLoader(readCachedString(message.fallbackclassname()));
    Node* node = loader ? loader->loadNode(parent, this) : nullptr;
    if (!node) {
        const std::string words =
            "\"" + _animationManager->getZYRFileName() + "\": nothing makes a \"" + className + "\"";
        if (!parent) throw ReadError(words);
        log("%s", words.c_str());
        return nullptr;
    }
    const std::string& vorbelName = readCachedString(message.vorbelname());
    const std::string& nodeKey = readCachedString(message.nodekey());
    const int target = message.membervarassignmenttype();
    const std::string member = target ? readCachedString(message.membervarassignmentname()) : "";

    setRootNodeForOtherManager(node);
    readAnimatedProperties(node, message);
    loader->parseProperties(node, parent, this, message, vorbelName, nodeKey);
    // A copy: who is told of the node may read other files, with the same loader.
    const Dict customProperties = loader->getCustomProperties();

    const bool isEmbeddedRoot = dynamic_cast<ZYRFile*>(node);
    if (isEmbeddedRoot) node = replacePlaceholder(static_cast<ZYRFile*>(node), member, vorbelName);
    node->setCascadeOpacityEnabled(true);
    if (_vorbelManager && !vorbelName.empty())
        _vorbelManager->onAssignZYRVorbelZyrManagerVorbelName(_vorbelManager, vorbelName, nodeKey, node);
    if (const auto& named = NamePort::plug().named) named(node, vorbelName.empty() ? "" : nodeKey, member);
    assignZYRMemberVariable(target, member, className, node);
    assignCustomProperty(customProperties, node);

    for (const ZyreamInfo::Node& child : message.children())
        if (Node* made = readNodeGraph(node, child)) node->add(made);

    // An embedded root was reported while its own file was read.
    if (!isEmbeddedRoot) {
        auto* own = dynamic_cast<NodeLoaderListener*>(node);
        if (NodeLoaderListener* listener = own ? own : _listener) listener->onNodeLoaded(node, loader);
    }
    return node;
}

// The embedded file's root takes over the place and the tracks that were meant for it.
Node* ZYRReader::replacePlaceholder(ZYRFile* placeholder, const std::string& member, const std::string& vorbelName) {
    const RefPtr<Node> root = placeholder->getZYRFileNode();
    if (!root) {
        throw ReadError("文件【" + _animationManager->getZYRFileName() + "】节点名字【" + member + "】vorbelName【" +
                        vorbelName + "】加载失败了");
    }
    root->setPosition(placeholder->getPosition());
    root->setRotation(placeholder->getRotation());
    root->setScale(placeholder->getScaleX(), placeholder->getScaleY());
    root->setTag(placeholder->getTag());
    root->setVisible(placeholder->isVisible());
    _animationManager->moveAnimationsFromNode(placeholder, root);
    if (_animationManager->getRootNode() == placeholder)
        _animationManager->setRootNode(root);   // which still tells what may be set from outside
    else
        root->setUserObject(_animationManagers->find(root));   // for this file's timeline, which may play it at once
    if (_vorbelManager && _vorbelManager->getRootNode() == placeholder) _vorbelManager->setRootNode(root);
    placeholder->setZYRFileNode(nullptr);
    return root;   // its maker left it to the end of the frame
}

void ZYRReader::setRootNodeForOtherManager(Node* node) {
    if (!_animationManager->getRootNode()) {
        if (batchMode) node->setBatchNode(ZYRBatchNode::create(node, _animationManager, _plists, _merged));
        _animationManager->setRootNode(node);
    }
    if (_vorbelManager && !_vorbelManager->getRootNode()) {
        _vorbelManager->setRootNode(node);
        if (!_hasScripts) return;
        _vorbelManagers->set(node, _vorbelManager);
        VorbelZyrManager::Owners owners = _vorbelManager->getOwners();
        owners.emplace_back("", _vorbelManager);
        _vorbelManager->setOwners(std::move(owners));
    }
}

void ZYRReader::assignZYRMemberVariable(int target, const std::string& member, const std::string& className,
                                        Node* node) {
    Ref* owner = target == 1 ? _animationManager->getRootNode() : target == 2 ? _owner.get() : nullptr;
    if (!owner) return;
    const auto offerTo = [&](ZYRMemberVariableAssigner* assigner) {
        const bool taken = assigner->onAssignZYRMemberVariable(owner, member, node);
        assigner->onAssignZYRMemberVariableWithClass(owner, member, node, className);
        return taken;
    };
    auto* own = dynamic_cast<ZYRMemberVariableAssigner*>(owner);
    if (own && offerTo(own)) return;
    if (_assigner) offerTo(_assigner);
}

void ZYRReader::assignCustomProperty(const Dict& properties, Node* node) {
    if (properties.empty()) return;
    auto* own = dynamic_cast<ZYRMemberVariableAssigner*>(node);
    for (const auto& [name, value] : properties) {
        if (own && own->onAssignZYRCustomProperty(node, name, value)) continue;
        if (_assigner) _assigner->onAssignZYRCustomProperty(node, name, value);
    }
}

}   // namespace zyream
