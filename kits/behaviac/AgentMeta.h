#pragma once

#include "kits/behaviac/Agent.h"
#include "kits/behaviac/ValueType.h"

#include <cassert>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace behaviac {

// Describes the program's agent types, when the kit starts.
class BehaviorLoader {
public:
    virtual ~BehaviorLoader() = default;
    virtual bool load() = 0;
    virtual bool unLoad() = 0;
};

// A registered field: makes it that of a reference's record, or with null that of the agent itself.
using CMemberProperty = std::function<Member(const Member& record)>;

// A registered method. Where a parameter's type is null, the first is any list and the second an item of it.
struct CMethod {
    using Bind = std::function<Member(const std::vector<Member>&)>;

    std::vector<const ValueType*> parameters;
    Bind bind;
};

// Short names of an enumeration's values.
template <class T>
using ValueNames = std::vector<std::pair<std::string, std::conditional_t<std::is_enum_v<T>, T, int>>>;

// What tree files may use of one type of agent or record: its fields and methods, by name.
//
// Types are deduced from member pointers. Names are looked up when a tree is read, so the order of all
// these calls doesn't matter.
class AgentMeta {
public:
    // A later description of a type replaces the earlier one. Agents get LogMessage and the list methods.
    template <class T> static AgentMeta& describe(const std::string& type, uint32_t signature);

    // A record's field must be declared in the record itself, not in a base.
    template <class T, class C> AgentMeta& RegisterMemberProperty(const std::string& name, T C::*field);

    // A method of the agent, or a function without one. An event is a method too; it may do nothing.
    template <class R, class C, class... Args>
    AgentMeta& RegisterMethod(std::string_view name, R (C::*method)(Args...)) {
        return addMethod<R, Args...>(
            name, [method](Agent& agent, auto&&... values) { return (static_cast<C&>(agent).*method)(values...); });
    }
    template <class R, class C, class... Args>
    AgentMeta& RegisterMethod(std::string_view name, R (C::*method)(Args...) const) {
        return addMethod<R, Args...>(
            name, [method](Agent& agent, auto&&... values) { return (static_cast<C&>(agent).*method)(values...); });
    }
    template <class R, class... Args> AgentMeta& RegisterMethod(std::string_view name, R (*function)(Args...)) {
        return addMethod<R, Args...>(name, [function](Agent&, auto&&... values) { return function(values...); });
    }

    const std::string& type() const { return _type; }
    uint32_t signature() const { return _signature; }
    const std::map<std::string, CMemberProperty>& properties() const { return _properties; }
    const std::map<std::string, CMethod>& methods() const { return _methods; }

    // Whether the agent is of this type. Null for a record.
    bool (*fits)(const Agent&) = nullptr;

    // Makes values possible that are of an enumeration, or refer to an agent or record, and lists of them.
    // Changes nothing when the name is known.
    template <class T> static bool Register(const std::string& type, ValueNames<T> names = {});
    static bool TypeNameIsRegistered(const std::string& type);
    static void RemoveTypeCreator(const std::string& type);
    static const ValueType* findType(const std::string& type);

    static const std::map<std::string, AgentMeta>& GetAgentMetas();
    static const AgentMeta* findClass(const std::type_info& type);

    static void SetBehaviorLoader(BehaviorLoader* loader);

private:
    static std::map<std::string, AgentMeta>& metas();
    using Types = std::map<std::string, const ValueType*>;
    static Types& types();
    template <class T> static void addType(Types& types, const std::string& type);
    void addListMethods();
    template <class R, class... Args, class Call> AgentMeta& addMethod(std::string_view name, Call call);
    AgentMeta& addMethod(std::string_view name, std::initializer_list<const ValueType*> parameters, CMethod::Bind bind);

    std::string _type;
    uint32_t _signature = 0;
    const std::type_info* _class = nullptr;
    std::map<std::string, CMemberProperty> _properties;
    std::map<std::string, CMethod> _methods;
};

// How a value is kept that a method takes or gives as T.
template <class T> struct KeptAs { using type = T; };
template <class T> struct KeptAs<const T*> { using type = T*; };
template <> struct KeptAs<const char*> { using type = std::string; };
template <class T> using Kept = typename KeptAs<std::decay_t<T>>::type;

template <class T> decltype(auto) passAs(Kept<T>& value) {
    if constexpr (std::is_same_v<std::decay_t<T>, const char*>)
        return value.c_str();
    else
        return (value);
}

// Each kind of method is compiled anew, so it gets one small function; all else is shared by its types.
template <size_t index, class T> struct Argument {
    Argument(const std::vector<Member>& given, Frame& frame) {
        static_cast<const CInstanceMember<T>&>(*given[index]).get(frame, *value);
    }
    Room<T> value;
};
template <class... Each> struct Arguments : Each... {
    Arguments(const std::vector<Member>& given, Frame& frame) : Each(given, frame)... {}   // from left to right
};

template <class R> using MethodCall = std::function<R(Frame&, const std::vector<Member>& given)>;

template <class R> CMethod::Bind binderOf(MethodCall<R> call) {
    return [call](const std::vector<Member>& given) -> Member {
        return std::make_shared<CAgentMethod<R>>([call, given](Frame& frame) { return call(frame, given); });
    };
}

template <class R, class... Args, class Call, size_t... I>
MethodCall<Kept<R>> callWithArguments(Call call, std::index_sequence<I...>) {
    return [call](Frame& frame, const std::vector<Member>& given) -> Kept<R> {
        Arguments<Argument<I, Kept<Args>>...> arguments(given, frame);
        if (frame.agent.isDestroyed()) return Kept<R>();   // by one of the arguments
        return call(frame.agent, passAs<Args>(*static_cast<Argument<I, Kept<Args>>&>(arguments).value)...);
    };
}

template <class R, class... Args, class Call> AgentMeta& AgentMeta::addMethod(std::string_view name, Call call) {
    return addMethod(name, {&valueType<Kept<Args>>()...},
                     binderOf(callWithArguments<R, Args...>(call, std::index_sequence_for<Args...>())));
}

template <class T> AgentMeta& AgentMeta::describe(const std::string& type, uint32_t signature) {
    AgentMeta& meta = metas()[type];
    meta = AgentMeta();
    meta._type = type;
    meta._signature = signature;
    meta._class = &typeid(T);
    if constexpr (std::is_base_of_v<Agent, T>) {
        meta.fits = [](const Agent& agent) {
            if constexpr (std::is_same_v<T, Agent>)
                return true;
            else
                return dynamic_cast<const T*>(&agent) != nullptr;
        };
        meta.RegisterMethod("LogMessage", &Agent::LogMessage);
        meta.addListMethods();
    }
    return meta;
}

template <class T, class C> AgentMeta& AgentMeta::RegisterMemberProperty(const std::string& name, T C::*field) {
    assert((fits ? std::is_base_of_v<Agent, C> : *_class == typeid(C)));
    const auto bind = [field](const Member& record) -> Member {
        return std::make_shared<CInstanceProperty<T>>([field, record](Frame& frame) -> T* {
            if constexpr (std::is_base_of_v<Agent, C>) {
                return &(static_cast<C&>(frame.agent).*field);
            } else {
                C* found = static_cast<C*>(record->record(frame));
                return found ? &(found->*field) : nullptr;
            }
        });
    };
    _properties[name] = bind;
    return *this;
}

template <class T> void AgentMeta::addType(Types& types, const std::string& type) {
    types[type] = &valueType<T>();
    types["vector<" + type + ">"] = &valueType<std::vector<T>>();
}

template <class T> bool AgentMeta::Register(const std::string& type, ValueNames<T> names) {
    if (TypeNameIsRegistered(type)) return true;
    if constexpr (std::is_enum_v<T>) {
        enumNames<T>.clear();
        for (const auto& [name, value] : names) enumNames<T>.emplace_back(name, static_cast<uint32_t>(value));
        std::stable_sort(enumNames<T>.begin(), enumNames<T>.end(),
                         [](const auto& a, const auto& b) { return a.second < b.second; });
        valueType<T>().ownName = type;
        addType<T>(types(), type);
    } else {
        valueType<T*>().ownName = type;
        addType<T*>(types(), type);
    }
    return true;
}

}   // namespace behaviac
