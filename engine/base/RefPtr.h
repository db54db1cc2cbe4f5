/*
 * Two smart pointers for objects derived from Ref. RefPtr owns one reference and gives it back
 * when it dies or is reassigned. WeakPtr owns none: it shares a small cell with the object, which
 * clears the cell's pointer when it ends, and checks that cell at each access.
 */
#pragma once

#include "engine/base/Ref.h"

#include <cstddef>
#include <functional>

namespace engine {

// Keeps an object alive. The way a member holds what it owns or shares.
template <class T> class RefPtr {
public:
    RefPtr() = default;
    RefPtr(std::nullptr_t) {}
    // Adds a reference of its own; the caller's stays with the caller.
    RefPtr(T* object) : _object(object) { take(); }
    RefPtr(const RefPtr& other) : _object(other._object) { take(); }
    RefPtr(RefPtr&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    template <class U> RefPtr(const RefPtr<U>& other) : _object(other.get()) { take(); }
    ~RefPtr() { drop(_object); }

    // `other` comes by value, already counted. After the swap it carries the old object away, so
    // this pointer holds the new one before the old one's destructor can run, and assigning to
    // itself does no harm.
    RefPtr& operator=(RefPtr other) noexcept {
        std::swap(_object, other._object);
        return *this;
    }

    // Takes over the reference that a new object is born with.
    static RefPtr adopt(T* object) {
        // Skips take(): the count stays at 1, where the constructor from T* would make it 2 and
        // the object would never end.
        RefPtr result;
        result._object = object;
        return result;
    }

    T* get() const { return _object; }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }
    operator T*() const { return _object; }

private:
    void take() {
        if (_object) _object->retain();
    }
    static void drop(T* object) {
        if (object) object->release();
    }

    T* _object = nullptr;
};

// Knows an object without keeping it: reads null from the last release on, before the destructor runs.
// Engine thread only.
template <class T> class WeakPtr {
public:
    WeakPtr() = default;
    WeakPtr(std::nullptr_t) {}
    WeakPtr(T* object) : _object(object), _cell(object ? object->weakCell() : nullptr) { take(); }
    WeakPtr(const RefPtr<T>& object) : WeakPtr(object.get()) {}
    WeakPtr(const WeakPtr& other) : _object(other._object), _cell(other._cell) { take(); }
    WeakPtr(WeakPtr&& other) noexcept :
        _object(std::exchange(other._object, nullptr)), _cell(std::exchange(other._cell, nullptr)) {}
    ~WeakPtr() {
        // The object counts as one handle too, so the cell goes with whichever leaves last, the
        // object or a WeakPtr.
        if (_cell && _cell->handles.fetch_sub(1) == 1) delete _cell;
    }

    WeakPtr& operator=(WeakPtr other) noexcept {
        std::swap(_object, other._object);
        std::swap(_cell, other._cell);
        return *this;
    }

    // The cell knows only a Ref*, so the typed pointer is kept beside it and handed out while the
    // cell's is set. Test the result before use, as -> and * don't.
    T* get() const { return _cell && _cell->object ? _object : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    operator T*() const { return get(); }

private:
    void take() {
        if (_cell) _cell->handles.fetch_add(1);
    }

    T* _object = nullptr;
    detail::WeakCell* _cell = nullptr;
};

}   // namespace engine

template <class T> struct std::hash<engine::RefPtr<T>> {
    size_t operator()(const engine::RefPtr<T>& p) const { return std::hash<T*>()(p.get()); }
};
