/*
 * Keeps one creator for each key and calls it anew for every delegate asked for.
 */
#include "game/zyr_utils/machines/DelegateFactory.h"

namespace zyrutils {

void DelegateFactory::registerStateDelegateCreator(const std::string& key, Creator creator) {
    _creators.try_emplace(key, std::move(creator));
}

std::unique_ptr<StateDelegate> DelegateFactory::createStateDelegate(const std::string& key) const {
    const auto found = key.empty() ? _creators.end() : _creators.find(key);
    std::unique_ptr<StateDelegate> delegate;
    if (found != _creators.end()) delegate = found->second();
    // A creator that returns null ends in the same idle delegate as an unknown or empty key.
    return delegate ? std::move(delegate) : std::make_unique<StateDelegate>();
}

}   // namespace zyrutils
