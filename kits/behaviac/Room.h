#pragma once

#include <memory>
#include <type_traits>
#include <vector>

namespace behaviac {

// A place for a value while a step works with it. What it holds at first is anything.
//
// Texts and lists come from a stock that keeps their memory, so that a tree that waits allocates nothing
// however often it looks its parameters up. Calls may nest: each has rooms of its own.
template <class T> class Room {
public:
    Room() {
        if (stock().empty()) {
            _value = std::make_unique<T>();
        } else {
            _value = std::move(stock().back());
            stock().pop_back();
        }
    }
    ~Room() { stock().push_back(std::move(_value)); }
    Room(const Room&) = delete;
    Room& operator=(const Room&) = delete;

    T& operator*() { return *_value; }

private:
    static std::vector<std::unique_ptr<T>>& stock() {
        static auto& free = *new std::vector<std::unique_ptr<T>>;
        return free;
    }

    std::unique_ptr<T> _value;
};

template <class T>
requires std::is_trivially_copyable_v<T>
class Room<T> {
public:
    T& operator*() { return _value; }

private:
    T _value{};
};

}   // namespace behaviac
