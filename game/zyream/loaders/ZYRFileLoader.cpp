#include "game/zyream/loaders/ZYRFileLoader.h"

namespace zyream {

void ZYRFileLoader::onHandlePropTypeZYRFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                            engine::Node* root, ZYRReader* reader) {
    // Custom properties reach the embedded file's root instead, which is no placeholder.
    auto* placeholder = dynamic_cast<ZYRFile*>(node);
    if (name != "zyrFile" || !placeholder) return NodeLoader::onHandlePropTypeZYRFile(node, parent, name, root, reader);
    placeholder->setZYRFileNode(root);
}

}   // namespace zyream
