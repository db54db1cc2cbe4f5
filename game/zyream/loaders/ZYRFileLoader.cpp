#include "game/zyream/loaders/ZYRFileLoader.h"

namespace zyream {

void ZYRFileLoader::onHandlePropTypeZYRFile(const Property& property, engine::Node* root) {
    // Custom properties reach the embedded file's root instead, which is no placeholder.
    auto* placeholder = dynamic_cast<ZYRFile*>(property.node);
    if (property.name != "zyrFile" || !placeholder) return NodeLoader::onHandlePropTypeZYRFile(property, root);
    placeholder->setZYRFileNode(root);
}

}   // namespace zyream
