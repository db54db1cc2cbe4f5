#pragma once

#include "kits/behaviac/Agent.h"
#include "kits/behaviac/Room.h"

#include <cmath>
#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

namespace behaviac {

class ValueType;
template <class T> ValueType& valueType();

// Whose step is being done, and the parameters of the event if it is a handler's.
struct Frame {
    Agent& agent;
    Run& run;
    std::string* event;
};

template <class T> inline constexpr bool isList = false;
template <class T> inline constexpr bool isList<std::vector<T>> = true;

// These convert into each other.
template <class T>
inline constexpr bool isNumber = std::is_same_v<T, int> || std::is_same_v<T, float> || std::is_enum_v<T>;

// What stands for a value in a tree file: the value itself (CInstanceConst), the name of a variable
// (CInstanceProperty) or a call of a method (CAgentMethod).
class IInstanceMember {
public:
    virtual ~IInstanceMember() = default;

    // Null for a method without result.
    virtual const ValueType* type() const = 0;
    virtual bool isVariable() const { return false; }

    // Asks for the value as a step of its own. Only a status can say anything but success.
    virtual EBTStatus call(Frame&) const = 0;

    virtual double number(Frame&) const { return 0; }

    // The record that a reference leads to.
    virtual void* record(Frame&) const { return nullptr; }
};

using Member = std::shared_ptr<const IInstanceMember>;

template <class T> class CInstanceMember : public IInstanceMember {
public:
    // Values are handed out as copies: what is called with them may change or free the original.
    virtual void get(Frame& frame, T& value) const = 0;
    virtual void set(Frame&, const T&) const {}

    // Null when the value has no place of its own.
    virtual T* address(Frame&) const { return nullptr; }

    const ValueType* type() const override { return &valueType<T>(); }

    EBTStatus call(Frame& frame) const override {
        Room<T> value;
        get(frame, *value);
        if constexpr (std::is_same_v<T, EBTStatus>) return *value;
        return BT_SUCCESS;
    }

    double number(Frame& frame) const override {
        if constexpr (isNumber<T>) {
            T value;
            get(frame, value);
            return static_cast<double>(value);
        }
        return 0;
    }

    void* record(Frame& frame) const override {
        if constexpr (std::is_pointer_v<T>) {
            T value;
            get(frame, value);
            return value;
        }
        return nullptr;
    }
};

template <class T> std::shared_ptr<const CInstanceMember<T>> typed(const Member& member) {
    return std::static_pointer_cast<const CInstanceMember<T>>(member);
}

template <class T> class CInstanceConst : public CInstanceMember<T> {
public:
    explicit CInstanceConst(T value) : _value(std::move(value)) {}
    void get(Frame&, T& value) const override { value = _value; }

private:
    T _value;
};

// A field of the agent or of a record, a local, or a parameter of an event.
template <class T> class CInstanceProperty : public CInstanceMember<T> {
public:
    // `find` gives null when the record is missing: reads are then empty, writes do nothing.
    explicit CInstanceProperty(std::function<T*(Frame&)> find) : _find(std::move(find)) {}

    bool isVariable() const override { return true; }
    T* address(Frame& frame) const override { return _find(frame); }

    void get(Frame& frame, T& value) const override {
        if (const T* found = _find(frame)) {
            value = *found;
        } else {
            value = T();
        }
    }

    void set(Frame& frame, const T& value) const override {
        if (T* found = _find(frame)) *found = value;
    }

private:
    std::function<T*(Frame&)> _find;
};

// An item of a list. Outside of the list reads are empty and writes do nothing.
template <class T> class CInstanceItem : public CInstanceMember<T> {
public:
    CInstanceItem(const Member& list, const Member& index) :
        _list(typed<std::vector<T>>(list)), _index(typed<int>(index)) {}

    bool isVariable() const override { return true; }

    void get(Frame& frame, T& value) const override {
        const auto [list, index] = find(frame);
        value = list ? (*list)[index] : T();
    }

    void set(Frame& frame, const T& value) const override {
        const auto [list, index] = find(frame);
        if (list) (*list)[index] = value;
    }

private:
    // Null without such an item. A list of flags has no address for each, hence the pair.
    std::pair<std::vector<T>*, size_t> find(Frame& frame) const {
        int index;
        _index->get(frame, index);
        std::vector<T>* list = _list->address(frame);
        const bool holdsIt = list && index >= 0 && static_cast<size_t>(index) < list->size();
        return {holdsIt ? list : nullptr, index};
    }

    std::shared_ptr<const CInstanceMember<std::vector<T>>> _list;
    std::shared_ptr<const CInstanceMember<int>> _index;
};

// A method with its parameters.
template <class R> class CAgentMethod : public CInstanceMember<R> {
public:
    explicit CAgentMethod(std::function<R(Frame&)> method) : _method(std::move(method)) {}
    void get(Frame& frame, R& value) const override { value = _method(frame); }

private:
    std::function<R(Frame&)> _method;
};

template <> class CAgentMethod<void> : public IInstanceMember {
public:
    explicit CAgentMethod(std::function<void(Frame&)> method) : _method(std::move(method)) {}
    const ValueType* type() const override { return nullptr; }
    EBTStatus call(Frame& frame) const override {
        _method(frame);
        return BT_SUCCESS;
    }

private:
    std::function<void(Frame&)> _method;
};

// A local of a run.
class IInstantiatedVariable {
public:
    virtual ~IInstantiatedVariable() = default;
};

template <class T> class CVariable : public IInstantiatedVariable {
public:
    T value{};
};

}   // namespace behaviac
