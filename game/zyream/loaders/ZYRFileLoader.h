#pragma once

#include "game/zyream/loaders/NodeLoader.h"
#include "game/zyream/nodes/ZYRFile.h"

namespace zyream {

// A file inside a file.
class ZYRFileLoader : public LoaderFor<ZYRFile, NodeLoader> {
protected:
    void onHandlePropTypeZYRFile(engine::Node* node, engine::Node* parent, const std::string& name, engine::Node* root,
                                 ZYRReader* reader) override;
};

}   // namespace zyream
