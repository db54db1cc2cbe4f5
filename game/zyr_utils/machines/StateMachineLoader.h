#pragma once

#include "engine/base/Single.h"
#include "engine/files/FileCache.h"
#include "game/zyr_utils/machines/StateMachine.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

namespace fsmproto {
class StateMachine;
}

namespace zyrutils {

// Builds state machines from their files, NAME.fsm on the search paths. Each file is read once.
class StateMachineLoader : public engine::Singleton<StateMachineLoader> {
public:
    StateMachineLoader();
    ~StateMachineLoader();

    // Autoreleased, never null: without a readable file it has no states and stays stopped; the next request looks
    // again, since areas arrive by download. All delegates get `userObject`.
    StateMachine* createStateMachine(const std::string& name, void* userObject);

    // Null when the file is missing or damaged. That is logged once, for thousands of things share a machine.
    const fsmproto::StateMachine* getStateMachineData(const std::string& name);
    void releaseAllStateMachineDataCache();

private:
    StateMachine* _createStateMachine(const std::string& name, const StatePath& parentPath, void* userObject,
                                      std::vector<std::string>& outerNames);

    engine::FileCache<std::unordered_map<std::string, std::unique_ptr<fsmproto::StateMachine>>> _definitions;
    engine::FileCache<std::unordered_set<std::string>> _unreadable;   // as the log has told
};

}   // namespace zyrutils
