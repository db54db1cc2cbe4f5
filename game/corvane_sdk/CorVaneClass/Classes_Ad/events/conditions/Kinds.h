#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/Fields.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/conditions/AWECondition.h"

#include <span>
#include <string_view>

// What the kinds of conditions are made of.
namespace ad::event {

struct ConditionKind {
    std::string_view name;
    AWECondition (*create)(const engine::Json& fields);
};

std::span<const ConditionKind> playerConditions();   // his time, his days, his country
std::span<const ConditionKind> worthConditions();    // his ads, and what has been said of them

inline bool never(const AdWorthEvent&) {
    return false;
}

// The field "relp": how a quantity, on the left, must stand to the configured value. Equal, unless it says otherwise.
class AWERelationalOperator {
public:
    explicit AWERelationalOperator(const engine::Json& fields) :
        _type(named<Type>(kNames, fields["relp"].toText()).value_or(Type::EQ)) {}

    template <class T> bool operator()(T quantity, T value) const {
        switch (_type) {
        case Type::EQ: return quantity == value;
        case Type::NE: return quantity != value;
        case Type::GT: return quantity > value;
        case Type::GE: return quantity >= value;
        case Type::LT: return quantity < value;
        default: return quantity <= value;
        }
    }

private:
    enum class Type { EQ, NE, GT, GE, LT, LE };
    static constexpr std::string_view kNames[] = {"EQ", "NE", "GT", "GE", "LT", "LE"};

    Type _type;
};

// Holds when what `quantity()` measures stands to the value as the fields say.
template <class T, class Quantity> AWECondition compare(const engine::Json& fields, T value, Quantity quantity) {
    return [relation = AWERelationalOperator(fields), value, quantity](const AdWorthEvent&) {
        return relation(T(quantity()), value);
    };
}

// The same for kinds that take a value below 0 for none.
template <class T, class Quantity> AWECondition compareIfGiven(const engine::Json& fields, T value, Quantity quantity) {
    return value < 0 ? never : compare(fields, value, quantity);
}

}   // namespace ad::event
