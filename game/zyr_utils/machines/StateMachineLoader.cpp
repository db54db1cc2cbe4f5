#include "game/zyr_utils/machines/StateMachineLoader.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/proto/StateMachine.pb.h"

#include <algorithm>

namespace zyrutils {

namespace {

std::vector<_StateActInfo> actionsOf(const google::protobuf::RepeatedPtrField<fsmproto::Action>& actions) {
    std::vector<_StateActInfo> infos;
    infos.reserve(size_t(actions.size()));
    for (const fsmproto::Action& action : actions)
        infos.push_back({action.type(), {action.params().begin(), action.params().end()}});
    return infos;
}

_FsmTransition transitionOf(const fsmproto::Transition& source) {
    _FsmTransition transition{source.src(), source.dst(), source.event()};
    for (const fsmproto::ConditionData& group : source.conditions()) {
        auto& conditions = transition.conditionGroups.emplace_back();
        for (const fsmproto::ConditionValue& value : group.values())
            conditions.push_back({value.param_name(), value.symbol(), value.compare_value()});
    }
    transition.beforeSwitchActInfos = actionsOf(source.before_switch_actions());
    transition.afterSwitchActInfos = actionsOf(source.after_switch_actions());
    return transition;
}

FsmParameter parameterOf(const std::string& name, const fsmproto::Param& source) {
    constexpr std::string_view kTypes[] = {"", "int", "float", "string", "trigger"};
    const auto type = std::ranges::find(kTypes, source.type());
    FsmParameter parameter{.name = name, .type = type == std::end(kTypes) ? 0 : int(type - kTypes)};
    parameter.setValue(source.default_value());
    return parameter;
}

}   // namespace

StateMachineLoader::StateMachineLoader() = default;
StateMachineLoader::~StateMachineLoader() = default;

StateMachine* StateMachineLoader::createStateMachine(const std::string& name, void* userObject) {
    std::vector<std::string> outerNames;
    return _createStateMachine(name, {}, userObject, outerNames);
}

StateMachine* StateMachineLoader::_createStateMachine(const std::string& name, const StatePath& parentPath,
                                                      void* userObject, std::vector<std::string>& outerNames) {
    const fsmproto::StateMachine* data = getStateMachineData(name);
    if (!data) return StateMachine::create(name, "", {}, {}, {});

    outerNames.push_back(name);
    StateMachine::States states;
    states.reserve(size_t(data->states_size()));
    for (const fsmproto::State& source : data->states()) {
        if (states.contains(source.name())) continue;
        State::Setup setup{.name = source.name(),
                           .fullPath = parentPath,
                           .entry = actionsOf(source.entry_actions()),
                           .idle = actionsOf(source.idle_actions()),
                           .exit = actionsOf(source.exit_actions()),
                           .delegateKey = source.state_delegate_key(),
                           .userObject = userObject};
        setup.fullPath.push_back(source.name());
        const std::string& innerName = source.fsm_name();
        const bool holdsItself = std::ranges::find(outerNames, innerName) != outerNames.end();
        if (holdsItself) engine::log("state machine %s: would hold itself in %s", innerName.c_str(), name.c_str());
        if (innerName.empty() || holdsItself) {
            states.emplace(source.name(), State::create(std::move(setup)));
        } else {
            StateMachine* inner = _createStateMachine(innerName, setup.fullPath, userObject, outerNames);
            states.emplace(source.name(), MetaState::create(std::move(setup), inner));
        }
    }
    outerNames.pop_back();

    std::vector<_FsmTransition> transitions;
    transitions.reserve(size_t(data->transitions_size()));
    for (const fsmproto::Transition& source : data->transitions()) transitions.push_back(transitionOf(source));
    std::map<std::string, FsmParameter> params;
    for (const auto& [key, source] : data->params()) params.emplace(key, parameterOf(key, source));
    return StateMachine::create(name, data->init_state_name(), std::move(states), std::move(transitions),
                                std::move(params));
}

const fsmproto::StateMachine* StateMachineLoader::getStateMachineData(const std::string& name) {
    const auto found = _definitions->find(name);
    if (found != _definitions->end()) return found->second.get();

    const std::string file = name + ".fsm";
    const auto fail = [&](const std::string& reason) {
        if (_unreadable->insert(name).second) engine::log("state machine %s: %s", name.c_str(), reason.c_str());
        return nullptr;
    };
    if (!engine::files().exists(file)) return fail("there is no " + file);
    const engine::Bytes bytes = engine::files().bytes(file);
    auto data = std::make_unique<fsmproto::StateMachine>();
    if (!data->ParseFromArray(bytes.data(), int(bytes.size())) || data->states().empty())
        return fail(file + " is damaged");
    return ((*_definitions)[name] = std::move(data)).get();
}

void StateMachineLoader::releaseAllStateMachineDataCache() {
    _definitions->clear();
    _unreadable->clear();
}

}   // namespace zyrutils
