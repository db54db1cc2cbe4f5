#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPool.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"

namespace ad {

std::vector<AdAdapter*> AdPool::adapters() const {
    std::vector<AdAdapter*> made;
    for (const std::string& adKey : adKeys) {
        if (AdAdapter* adapter = AdAdapterFactory::getInstance()->getAdapter(adKey)) made.push_back(adapter);
    }
    return made;
}

void AdPool::resestAdapterState() const {
    for (AdAdapter* adapter : adapters()) adapter->setUnavailable();
}

}   // namespace ad
