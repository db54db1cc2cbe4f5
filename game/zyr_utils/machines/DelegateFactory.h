#pragma once

#include "engine/base/Single.h"
#include "game/zyr_utils/machines/StateDelegate.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace zyrutils {

// Knows which delegate carries out which states, by the keys in the machine files.
class DelegateFactory : public engine::Singleton<DelegateFactory> {
public:
    // The first creator of a key stays, so modules may register theirs each time they set up.
    using Creator = std::function<std::unique_ptr<StateDelegate>()>;
    void registerStateDelegateCreator(const std::string& key, Creator creator);

    // Never null: without a creator for the key, a delegate that does nothing.
    std::unique_ptr<StateDelegate> createStateDelegate(const std::string& key) const;

private:
    std::map<std::string, Creator> _creators;
};

}   // namespace zyrutils
