#pragma once

#include "engine/base/Life.h"
#include "engine/nodes/Node.h"

#include <deque>
#include <functional>
#include <map>
#include <string>

// Free nodes of one class, by the file that they were made from. `T` tells when it leaves the stage, by `setCbOnExit`.
template <class T> class NodePools {
public:
    using Make = std::function<T*()>;   // autoreleased; null when the file is missing

    bool has(const std::string& name) const { return _pools.contains(name); }

    // A pool that is there already stays as it is.
    void open(const std::string& name, int preload, int maximum, Make make) {
        if (has(name)) return;
        Pool& pool = _pools[name] = {{}, size_t(maximum), std::move(make)};
        for (int i = 0; i < preload; ++i) pool.grow();
    }
    void close(const std::string& name) { _pools.erase(name); }

    int countFree(const std::string& name) const { return has(name) ? int(_pools.at(name).free.size()) : 0; }

    // Of an open pool. Autoreleased, without parent, actions or timers.
    T* take(const std::string& name, bool onlyPooled) {
        Pool& pool = _pools.at(name);
        pool.dropThoseInUse();
        if (pool.free.empty() && !onlyPooled) pool.grow();
        if (pool.free.empty()) return nullptr;

        T* node = pool.free.front();
        node->retain();
        node->autorelease();
        pool.free.pop_front();
        node->leave();
        node->haltAll();
        node->setCbOnExit(_life.guard([this, name, node](const std::string&, auto*) { takeBack(name, node); }));
        return node;
    }

    void balance() {
        for (auto& [name, pool] : _pools) {
            pool.dropThoseInUse();
            for (T* node : pool.free) node->leave();
            if (pool.free.size() > pool.maximum)
                pool.free.resize(pool.maximum);
            else if (pool.free.size() * 10 < pool.maximum * 3)
                pool.grow();
        }
    }

private:
    struct Pool {
        std::deque<engine::RefPtr<T>> free;
        size_t maximum = 0;
        Make make;   // empty once it has failed, so that a missing file is looked for once

        void grow() {
            if (T* node = make ? make() : nullptr)
                free.emplace_back(node);
            else
                make = nullptr;
        }
        // What only moved to another parent, or slept under another scene, has left the stage and come back.
        void dropThoseInUse() {
            std::erase_if(free, [](const T* node) { return node->isOnStage(); });
        }
    };

    void takeBack(const std::string& name, T* node) {
        if (const auto found = _pools.find(name); found != _pools.end()) found->second.free.emplace_back(node);
        node->setCbOnExit({});
    }

    std::map<std::string, Pool> _pools;
    engine::Life _life;
};
