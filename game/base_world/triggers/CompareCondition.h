#pragma once

#include "engine/base/Value.h"

#include <cmath>
#include <compare>
#include <string>
#include <type_traits>
#include <utility>

namespace trigger {

// The numbers are those of the files.
enum class ConditionValueType { integer = 0, real = 1, text = 2, boolean = 3 };
enum class ConditionCompareType { variable = 0, literal = 1 };

// Variables are kept and passed on as texts; each reader takes them by its own type.
template <class T> T fromText(const std::string& text) {
    if constexpr (std::is_same_v<T, std::string>) {
        return text;
    } else if constexpr (std::is_same_v<T, float>) {
        return engine::Value(text).toFloat();
    } else {
        return T(engine::Value(text).toInt());
    }
}

// A question about one variable. Until the variable is set in this run of the game, it counts as zero.
class Condition {
public:
    explicit Condition(std::string variable) : _variable(std::move(variable)) {}
    virtual ~Condition() = default;

    const std::string& getVariable() const { return _variable; }
    virtual void setCurrentValue(const std::string& text) = 0;
    virtual bool isSatisfied() const = 0;

private:
    std::string _variable;
};

// "variable OPERATOR reference", for int, float, std::string and bool. An unknown operator never holds.
template <class T> class CompareCondition : public Condition {
public:
    CompareCondition(std::string variable, T reference, std::string operatorText) :
        Condition(std::move(variable)), _reference(std::move(reference)), _operator(std::move(operatorText)) {}

    void setCurrentValue(const std::string& text) override { _current = fromText<T>(text); }

    bool isSatisfied() const override {
        const std::partial_ordering order = compare();
        if (_operator == "=") return order == 0;
        if (_operator == "!=") return order != 0;
        if (_operator == "<") return order < 0;
        if (_operator == ">") return order > 0;
        if (_operator == "<=") return order <= 0;
        return _operator == ">=" && order >= 0;
    }

private:
    std::partial_ordering compare() const {
        if constexpr (std::is_same_v<T, float>) {
            constexpr float kNear = 0.01f;
            if (std::fabs(_current - _reference) < kNear) return std::partial_ordering::equivalent;
        }
        return _current <=> _reference;
    }

    T _reference, _current{};
    std::string _operator;
};

}   // namespace trigger
