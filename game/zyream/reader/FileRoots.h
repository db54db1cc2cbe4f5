#pragma once

#include "engine/nodes/Node.h"

#include <vector>

namespace zyream {

// One object for the root node of each file of a read, sub-files included, in the order in which they were complete.
// It keeps the objects, never the nodes: whoever holds it doesn't hold the screen.
template <class T> class FileRoots {
public:
    struct Entry {
        engine::WeakPtr<engine::Node> root;
        engine::RefPtr<T> object;
    };

    void set(engine::Node* root, T* object) {
        if (Entry* entry = entryOf(root)) {
            entry->object = object;
        } else {
            _entries.push_back({root, object});
        }
    }

    // Null when absent.
    T* find(const engine::Node* root) const {
        const Entry* entry = const_cast<FileRoots*>(this)->entryOf(root);
        return entry ? entry->object.get() : nullptr;
    }

    size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }

private:
    Entry* entryOf(const engine::Node* root) {
        for (Entry& entry : _entries)
            if (root && entry.root.get() == root) return &entry;
        return nullptr;
    }

    std::vector<Entry> _entries;
};

}   // namespace zyream
