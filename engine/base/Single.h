#pragma once

#include <atomic>
#include <mutex>

namespace engine {

namespace detail {
// Files the destroyer of a new single object; the Runner runs them newest first.
void registerSingle(void (*end)());
void forgetSingle(void (*end)());
}   // namespace detail

// Destroys all single objects, newest first. The Runner calls it after the scenes and the running jobs.
void endSingles();

// The one way to make a process-wide object: made at first use on any thread, destroyed with the Runner,
// made anew by the next `get()`.
template <class T> class Single {
public:
    static T* get() {
        if (T* object = _object.load(std::memory_order_acquire)) return object;
        std::lock_guard lock(_making);
        if (T* object = _object.load(std::memory_order_relaxed)) return object;
        T* object = new T;
        _object.store(object, std::memory_order_release);
        detail::registerSingle(&Single::end);
        return object;
    }

    // Null when there is none at the moment.
    static T* peek() { return _object.load(std::memory_order_acquire); }

    // The destructor still finds the object through get(); afterwards the next get() makes a new one.
    static void end() {
        T* object = _object.load(std::memory_order_acquire);
        if (!object) return;
        detail::forgetSingle(&Single::end);
        delete object;
        _object.store(nullptr, std::memory_order_release);
    }

private:
    static inline std::atomic<T*> _object{nullptr};
    static inline std::recursive_mutex _making;
};

// A single object that its users ask for by its class: `class TaskSys : public engine::Singleton<TaskSys>`.
// It may end in the middle of the game, once nobody holds a pointer to it. Destructors ask for other single objects by
// `Single<T>::peek()`, for those may have ended.
template <class T> class Singleton {
public:
    static T* getInstance() { return Single<T>::get(); }
    static void destoryInstance() { Single<T>::end(); }   // callers use both spellings
    static void destroyInstance() { Single<T>::end(); }
};

}   // namespace engine
