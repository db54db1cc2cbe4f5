#pragma once

#include "engine/base/RefPtr.h"

#include <algorithm>
#include <map>
#include <string>
#include <type_traits>
#include <vector>

namespace engine {

// A list that keeps its objects: retains on insert, releases on erase. Copies retain too.
// Objects are released after the list has changed, so that their destructors may look at it.
template <class T> class RefVector {
public:
    RefVector() = default;
    RefVector(std::initializer_list<T*> objects) {
        for (T* object : objects) push(object);
    }

    void push(T* object) { _objects.emplace_back(object); }
    void insert(size_t index, T* object) { _objects.insert(_objects.begin() + std::min(index, size()), object); }
    void replace(size_t index, T* object) { _objects[index] = object; }

    // Takes out the first place of this object. False when it isn't here.
    bool erase(const T* object) {
        const int index = indexOf(object);
        if (index >= 0) eraseAt(index);
        return index >= 0;
    }
    void eraseAt(size_t index) {
        RefPtr<T> held = std::move(_objects[index]);
        _objects.erase(_objects.begin() + index);
    }
    void clear() { std::vector<RefPtr<T>>().swap(_objects); }
    void reserve(size_t count) { _objects.reserve(count); }

    // -1 when absent.
    int indexOf(const T* object) const {
        for (size_t i = 0; i < _objects.size(); ++i)
            if (_objects[i].get() == object) return int(i);
        return -1;
    }
    bool contains(const T* object) const { return indexOf(object) >= 0; }

    size_t size() const { return _objects.size(); }
    bool empty() const { return _objects.empty(); }
    T* operator[](size_t index) const { return _objects[index].get(); }
    T* front() const { return _objects.front().get(); }
    T* back() const { return _objects.back().get(); }

    auto begin() const { return _objects.begin(); }
    auto end() const { return _objects.end(); }
    auto begin() { return _objects.begin(); }
    auto end() { return _objects.end(); }

private:
    std::vector<RefPtr<T>> _objects;
};

namespace detail {
// Texts and numbers in their own order, objects in the order of their making: so runs repeat.
struct KeyOrder {
    using is_transparent = void;
    template <class A, class B> bool operator()(const A& a, const B& b) const {
        if constexpr (std::is_pointer_v<A>) {
            return (a ? a->getSerial() : 0) < (b ? b->getSerial() : 0);
        } else {
            return a < b;
        }
    }
};
}   // namespace detail

// A map that keeps its objects and is walked in the order of its keys: texts, ints or nodes.
template <class Key, class T> class RefMap {
public:
    // Replaces what the key held.
    void set(const Key& key, T* object) { _objects[key] = object; }

    // Null when absent.
    template <class K> T* find(const K& key) const {
        const auto found = _objects.find(key);
        return found == _objects.end() ? nullptr : found->second.get();
    }
    template <class K> bool contains(const K& key) const { return _objects.find(key) != _objects.end(); }
    template <class K> bool erase(const K& key) {
        const auto found = _objects.find(key);
        if (found == _objects.end()) return false;
        const RefPtr<T> held = std::move(found->second);
        _objects.erase(found);
        return true;
    }
    void clear() { std::exchange(_objects, {}); }

    size_t size() const { return _objects.size(); }
    bool empty() const { return _objects.empty(); }
    auto begin() const { return _objects.begin(); }
    auto end() const { return _objects.end(); }

private:
    std::map<Key, RefPtr<T>, detail::KeyOrder> _objects;
};

}   // namespace engine
