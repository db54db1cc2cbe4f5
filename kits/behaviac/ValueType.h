/*
 * Lets tree code handle values of many types through one interface: ValueType declares it,
 * TypeOf<T> fills it in, and valueType<T>() hands out the one object for T. A reader asks that
 * object for members, such as constants, locals and casts, and for actions that assign or compare.
 * Those keep the members they were given and read them from the frame whenever they run. Types
 * therefore have to be matched beforehand, while the tree is being read, as ValueReader::convert()
 * does.
 */
#pragma once

#include "kits/behaviac/Tree.h"
#include "kits/behaviac/ValueText.h"

#include <algorithm>
#include <array>
#include <typeinfo>

namespace behaviac {

// How a value is computed from two others, or compared with one; named as in tree files.
enum class EOperatorType { Add, Sub, Mul, Div, Equal, NotEqual, Greater, Less, GreaterEqual, LessEqual };
// In the order of EOperatorType, so that position 4 is "Equal" in both; a new operator needs the
// same place in each.
inline constexpr std::array kOperatorNames = {"Add",      "Sub",     "Mul",  "Div",          "Equal",
                                              "NotEqual", "Greater", "Less", "GreaterEqual", "LessEqual"};

// The list is the first parameter of each call and the item the second, which Clear and Length
// don't use.
enum class ListCall { Add, Remove, Clear, Contains, Length };

// A type that properties, locals, parameters and results can have: makes whatever a tree needs of it.
// Members handed in must have the type already.
class ValueType {
public:
    virtual ~ValueType() = default;

    std::string name() const { return item ? "vector<" + item->name() + ">" : ownName; }

    std::string ownName = "unregistered type";
    bool number = false;                      // converts into other numbers
    const ValueType* item = nullptr;          // only for a list
    const std::type_info* record = nullptr;   // only for a reference: the class behind it

    // Null when the text isn't of this type.
    virtual Member constant(const std::string& text) const = 0;
    // A constant with the type's default: zero, false, an empty string or list, a null reference.
    virtual Member nothing() const = 0;
    // The run's local at `index` must have been made by variable() of this same type.
    virtual Member local(size_t index) const = 0;
    virtual Member cast(const Member& number) const = 0;
    virtual std::unique_ptr<IInstantiatedVariable> variable() const = 0;

    // `target` becomes `value`, or `value` computed with `operand` when there is one.
    virtual Action assignment(const Member& target, const Member& value, EOperatorType computation = {},
                              const Member& operand = nullptr) const = 0;
    virtual Action condition(const Member& left, EOperatorType comparison, const Member& right) const = 0;

    // Only for a list.
    virtual Member itemOf(const Member& list, const Member& index) const = 0;
    virtual Member call(ListCall method, const std::vector<Member>& parameters) const = 0;
};

template <class T> bool compare(const T& left, EOperatorType comparison, const T& right) {
    using enum EOperatorType;
    if (comparison == Equal) return left == right;
    if (comparison == NotEqual) return !(left == right);
    // Lists have no order: past the two tests above, Greater and GreaterEqual hold for any two
    // lists, Less and LessEqual for none.
    if constexpr (isList<T>) {
        return comparison == Greater || comparison == GreaterEqual;
    } else if constexpr (std::is_enum_v<T>) {
        // Enumerations are ordered by their numbers, taken as unsigned.
        return compare(static_cast<uint32_t>(left), comparison, static_cast<uint32_t>(right));
    } else {
        const std::less<T> isLess;   // orders any two addresses
        // std::less is strict, so equal values have to be settled first.
        if (left == right) return comparison == GreaterEqual || comparison == LessEqual;
        return comparison == Greater || comparison == GreaterEqual ? isLess(right, left) : isLess(left, right);
    }
}

// Cut toward zero, and kept in the range of T.
template <class T> T fromNumber(double number) {
    // An enumeration is kept in the range of its underlying type, not to the values that have
    // names.
    if constexpr (std::is_enum_v<T>) return static_cast<T>(fromNumber<std::underlying_type_t<T>>(number));
    if constexpr (std::is_same_v<T, float>) return static_cast<float>(number);
    // std::clamp lets NaN through, and casting NaN to an integer is undefined.
    if (std::isnan(number)) return T();
    // For int, 3e9 becomes 2147483647 and -2.7 becomes -2.
    constexpr double low = std::numeric_limits<T>::min(), high = std::numeric_limits<T>::max();
    return static_cast<T>(std::clamp(number, low, high));
}

// Types other than int and float keep the first operand.
template <class T> void compute(T& value, EOperatorType computation, const T& operand) {
    if constexpr (std::is_same_v<T, int> || std::is_same_v<T, float>) {
        using Wide = std::conditional_t<std::is_same_v<T, int>, int64_t, float>;   // an int may wrap around
        using enum EOperatorType;
        // In 64 bits no int operation overflows: 2147483647 + 1 is computed exactly and wraps to
        // -2147483648 only in the cast back.
        const Wide left = value, right = operand;
        switch (computation) {
        case Add: value = static_cast<T>(left + right); break;
        case Sub: value = static_cast<T>(left - right); break;
        case Mul: value = static_cast<T>(left * right); break;
        // An int divided by zero gives 0 without the division being evaluated; a float is divided
        // as it is.
        case Div: value = std::is_same_v<T, int> && right == 0 ? T() : static_cast<T>(left / right); break;
        default: break;
        }
    }
}

template <class T> class TypeOf : public ValueType {
public:
    // A type without a name here keeps "unregistered type" until ownName is set from outside.
    // `item` points at the item type's own object, which is made on the way if need be, so nested
    // lists are described down to the innermost type.
    TypeOf() {
        number = isNumber<T>;
        if constexpr (isList<T>) item = &valueType<typename T::value_type>();
        if constexpr (std::is_pointer_v<T>) record = &typeid(std::remove_pointer_t<T>);
        if constexpr (std::is_same_v<T, bool>) ownName = "bool";
        if constexpr (std::is_same_v<T, int>) ownName = "int";
        if constexpr (std::is_same_v<T, float>) ownName = "float";
        if constexpr (std::is_same_v<T, std::string>) ownName = "string";
        if constexpr (std::is_same_v<T, EBTStatus>) ownName = "EBTStatus";
    }

    Member constant(const std::string& text) const override {
        T value{};
        // A list is kept even when its text is damaged: "3:1|x|3|" gives a list with just 1, where
        // an int with a bad text gives null.
        if (!fromText(text, value) && !isList<T>) return nullptr;
        return std::make_shared<CInstanceConst<T>>(std::move(value));
    }

    Member nothing() const override { return std::make_shared<CInstanceConst<T>>(T()); }

    Member local(size_t index) const override {
        // The address is looked up at each use, in the run that the frame belongs to. static_cast
        // doesn't check that the variable holds a T.
        return std::make_shared<CInstanceProperty<T>>(
            [index](Frame& frame) { return &static_cast<CVariable<T>&>(frame.run.local(index)).value; });
    }

    Member cast(const Member& number) const override {
        if constexpr (isNumber<T>) {
            // The cast is made at each reading, by way of double: a float that changes from 1.5 to
            // 2.9 reads as int 1, then 2.
            return std::make_shared<CAgentMethod<T>>(
                [number](Frame& frame) { return fromNumber<T>(number->number(frame)); });
        }
        return nullptr;
    }

    std::unique_ptr<IInstantiatedVariable> variable() const override { return std::make_unique<CVariable<T>>(); }

    Action assignment(const Member& target, const Member& value, EOperatorType computation,
                      const Member& operand) const override {
        // The target is written last, from a separate result, so it may also be the value or the
        // operand: an int of 7 divided by 2 into itself becomes 3. Without an operand the
        // computation has no effect.
        return [target = typed<T>(target), value = typed<T>(value), computation,
                operand = typed<T>(operand)](Frame& frame) {
            Room<T> result;
            value->get(frame, *result);
            if (operand) {
                Room<T> second;
                operand->get(frame, *second);
                compute<T>(*result, computation, *second);
            }
            target->set(frame, *result);
            return BT_SUCCESS;
        };
    }

    Action condition(const Member& left, EOperatorType comparison, const Member& right) const override {
        // Both sides are read at each run, and the answer is success or failure, never running.
        return [left = typed<T>(left), comparison, right = typed<T>(right)](Frame& frame) {
            Room<T> a, b;
            left->get(frame, *a);
            right->get(frame, *b);
            return compare<T>(*a, comparison, *b) ? BT_SUCCESS : BT_FAILURE;
        };
    }

    Member itemOf(const Member& list, const Member& index) const override {
        if constexpr (isList<T>) return std::make_shared<CInstanceItem<typename T::value_type>>(list, index);
        return nullptr;
    }

    Member call(ListCall method, const std::vector<Member>& parameters) const override {
        if constexpr (isList<T>) {
            using Item = const typename T::value_type&;
            switch (method) {
            case ListCall::Add: return bind<void>(parameters, [](T& list, Item item) { list.push_back(item); });
            // Only the first equal item goes: removing 1 from 1, 2, 1 leaves 2, 1. Without an
            // equal item the list stays as it is.
            case ListCall::Remove:
                return bind<void>(parameters, [](T& list, Item item) {
                    const auto first = std::find(list.begin(), list.end(), item);
                    if (first != list.end()) list.erase(first);
                });
            case ListCall::Clear: return bind<void>(parameters, [](T& list, Item) { list.clear(); });
            case ListCall::Contains:
                return bind<bool>(parameters, [](T& list, Item item) {
                    return std::find(list.begin(), list.end(), item) != list.end();
                });
            case ListCall::Length:
                return bind<int>(parameters, [](T& list, Item) { return static_cast<int>(list.size()); });
            }
        }
        return nullptr;
    }

private:
    template <class R, class Call> static Member bind(const std::vector<Member>& parameters, Call call) {
        using Item = typename T::value_type;
        // The list must be there as parameters[0]; without a second parameter the function gets
        // the room's initial value.
        const auto item = parameters.size() > 1 ? typed<Item>(parameters[1]) : nullptr;
        return std::make_shared<CAgentMethod<R>>([list = typed<T>(parameters[0]), item, call](Frame& frame) -> R {
            Room<Item> value;
            // Reading the item can run a method, so the list's address is taken only afterwards
            // and isn't held across that call.
            if (item) item->get(frame, *value);
            T* items = list->address(frame);
            // A list without an address gives R(): a length of 0, or false for Contains.
            return items ? call(*items, *value) : R();
        });
    }
};

// There is one object for each T, so comparing addresses is enough to tell types apart;
// ValueReader relies on that. It is made at first use, and the reference lets others set its
// ownName.
template <class T> ValueType& valueType() {
    static_assert(!std::is_class_v<T> || std::is_same_v<T, std::string> || isList<T>, "records go by pointer");
    static TypeOf<T> type;
    return type;
}

// The kit's own types are compiled once, in ValueType.cpp, not wherever a method takes or gives one.
#define BEHAVIAC_OWN_TYPES(WHERE)                                                                                      \
    WHERE template class TypeOf<bool>;                                                                                 \
    WHERE template class TypeOf<int>;                                                                                  \
    WHERE template class TypeOf<float>;                                                                                \
    WHERE template class TypeOf<std::string>;                                                                          \
    WHERE template class TypeOf<EBTStatus>;                                                                            \
    WHERE template class TypeOf<std::vector<bool>>;                                                                    \
    WHERE template class TypeOf<std::vector<int>>;                                                                     \
    WHERE template class TypeOf<std::vector<float>>;                                                                   \
    WHERE template class TypeOf<std::vector<std::string>>;                                                             \
    WHERE template class TypeOf<std::vector<EBTStatus>>;
// With extern, other sources don't instantiate these types implicitly and need ValueType.cpp at
// link time. Both expansions share one list, so they can't differ.
BEHAVIAC_OWN_TYPES(extern)

}   // namespace behaviac
