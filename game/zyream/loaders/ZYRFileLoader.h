#pragma once

#include "game/zyream/loaders/NodeLoader.h"
#include "game/zyream/nodes/ZYRFile.h"

namespace zyream {

// A file inside a file.
class ZYRFileLoader : public LoaderFor<ZYRFile, NodeLoader> {
protected:
    void onHandlePropTypeZYRFile(const Property& property, engine::Node* root) override;
};

}   // namespace zyream
