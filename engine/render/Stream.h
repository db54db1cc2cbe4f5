#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

// A list that grows without filling what is about to be written anyway, and keeps its room from frame to frame.
template <class T> class Stream {
    static_assert(std::is_trivially_copyable_v<T>);

public:
    // Room for `count` more, to be written at once; valid until the next call.
    T* add(size_t count) {
        if (_size + count > _capacity) grow(_size + count);
        T* first = data() + _size;
        _size += count;
        return first;
    }

    T* data() { return reinterpret_cast<T*>(_bytes.get()); }
    size_t size() const { return _size; }
    void clear() { _size = 0; }

    void swap(Stream& other) {
        std::swap(_bytes, other._bytes);
        std::swap(_size, other._size);
        std::swap(_capacity, other._capacity);
    }

private:
    void grow(size_t wanted) {
        const size_t capacity = std::max(wanted, _capacity * 2);
        auto bytes = std::make_unique_for_overwrite<std::byte[]>(capacity * sizeof(T));
        std::copy_n(_bytes.get(), _size * sizeof(T), bytes.get());
        _bytes = std::move(bytes);
        _capacity = capacity;
    }

    std::unique_ptr<std::byte[]> _bytes;
    size_t _size = 0, _capacity = 0;
};

}   // namespace engine
