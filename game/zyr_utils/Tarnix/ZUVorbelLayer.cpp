/*
 * Reads a scene file into a layer and links the file's script managers with game code. The
 * factories differ in how they set up the reader; `read` then adds the root and makes the layer
 * the managers' delegate. Function calls go down through the stored manager, and notifications
 * come back through onNotifyDevelopment to the registered callback. A waiting script goes on after
 * that callback unless the answer was kept.
 */
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include "game/zyream/script/BTManger.h"

using namespace engine;

namespace zyrutils {

ZUVorbelLayer* ZUVorbelLayer::createVorbelLayer(const std::string& fileName, zyream::NodeLoaderLibrary* library) {
    auto* layer = createRef<ZUVorbelLayer>();
    if (!layer) return nullptr;
    if (!library) library = zyream::NodeLoaderLibrary::getInstance();
    layer->read(RefPtr<zyream::ZYRReader>::adopt(new zyream::ZYRReader(library)), fileName);
    return layer;
}

ZUVorbelLayer* ZUVorbelLayer::creatBatchVorbelLayer(const std::string& fileName, const zyream::SheetNames& plists) {
    return creatBatchVorbelLayer(fileName, plists, plists);
}

ZUVorbelLayer* ZUVorbelLayer::creatBatchVorbelLayer(const std::string& fileName, const zyream::SheetNames& plists,
                                                    const zyream::SheetNames& textures) {
    auto* layer = createRef<ZUVorbelLayer>();
    if (!layer) return nullptr;
    const auto reader =
        RefPtr<zyream::ZYRReader>::adopt(new zyream::ZYRReader(zyream::NodeLoaderLibrary::getInstance()));
    // Sheets and batch mode have to be set before `read`, which builds the nodes at once.
    reader->setPlist(plists, textures);
    reader->batchMode = true;
    layer->read(reader, fileName);
    return layer;
}

void ZUVorbelLayer::read(zyream::ZYRReader* reader, const std::string& fileName) {
    setCascadeOpacityEnabled(true);
    Node* root = reader->readNodeGraphFromFile(fileName);
    // The layer stays empty and without a manager, so script calls on it return an empty string.
    if (!root) return;
    if (zyream::VorbelZyrManager* manager = reader->getVorbelZyrManager()) setVorbelZyrManager(manager);
    // Every manager in the reader's map reports here, though function calls go only to the one
    // stored above.
    for (const auto& [fileRoot, manager] : *reader->getVorbelZyrManagerMapPtr()) manager->setNotifyDelegate(this);
    _root = root;
    add(root);
}

void ZUVorbelLayer::setGlobalDataVar(const std::string& name, const std::string& value) {
    BTManger::getInstance()->setGlobalDataVar(name, value);
}

void ZUVorbelLayer::setCoderDataVar(const std::string& name, const std::string& value) {
    if (_vorbelManager) _vorbelManager->setCoderDataVar(name, value);
}

std::string ZUVorbelLayer::runBehaviacWhitFunName(const std::string& function, const std::map<std::string, bool>& bools,
                                                  const std::map<std::string, std::string>& texts) {
    return _vorbelManager ? _vorbelManager->runBehaviacWhitFunName(function, bools, texts) : "";
}

void ZUVorbelLayer::onNotifyDevelopment(zyream::VorbelZyrManager* manager, zyream::NotifyDevelopmentWaiter* waiter,
                                        const std::string& name, const std::string& param, bool isWait, Node* node) {
    const RefPtr<Node> held(this);
    const Notified notified = _onNotify;   // it may set another one
    if (!notified) return;
    const VorbelNotifyData data{manager, waiter, name, param, isWait, node};
    notified(data);
    // A script that doesn't wait needs no answer, and a kept waiter is left to whoever kept it.
    if (isWait && !data.waiter->isKept()) data.waiter->notifyDevelopmentEnd();
}

void ZUVorbelLayer::onEnter() {
    Layer::onEnter();
    if (const auto entered = _onEnter) entered();
}

void ZUVorbelLayer::onExit() {
    // Leaving the stage may drop the last reference, and _onExit is still read after it.
    const RefPtr<Node> held(this);
    Layer::onExit();
    if (const auto left = _onExit) left();
}

}   // namespace zyrutils
