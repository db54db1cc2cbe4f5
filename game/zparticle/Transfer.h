#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Json.h"
#include "engine/math/Vec.h"

#include <cstdint>
#include <type_traits>
#include <vector>

// Effects as files of their own. One description serves four ways to read and write them:
//
//     JsonWrite json;
//     system->Transfer(json);
//     save(json.Finish());
//
// Reading sets every number that the file has a place for; what a file lacks reads as 0 or false. Then, as after
// writing, all numbers are clamped to what makes sense. Particles that live are left alone.
namespace ZRP {

// Classes that are written member by member have a `transferMembers(kind, object)`.
class JsonWrite {
public:
    static constexpr bool kReads = false;

    JsonWrite() { _json.beginObject(); }
    const std::string& Finish() { return _json.endObject().text(); }

    void Transfer(bool& v, const char* name) { _json.key(name).value(v); }
    void Transfer(float& v, const char* name);
    template <class T> void Transfer(T& v, const char* name) {
        if constexpr (std::is_integral_v<T>) {
            _json.key(name).value(int64_t(v));
        } else {
            _json.key(name).beginObject();
            transferMembers(*this, v);
            _json.endObject();
        }
    }
    template <class T> void TransferList(std::vector<T>& list, const char* name) {
        _json.key(name).beginList();
        for (T& item : list) {
            _json.beginObject();
            Transfer(item, "data");
            _json.endObject();
        }
        _json.endList();
    }

private:
    engine::JsonWriter _json;
};

class JsonRead {
public:
    static constexpr bool kReads = true;

    explicit JsonRead(engine::Json object) : _object(std::move(object)) {}

    void Transfer(bool& v, const char* name) { v = _object[name].toBool(); }
    void Transfer(float& v, const char* name);
    template <class T> void Transfer(T& v, const char* name) {
        if constexpr (std::is_integral_v<T>) {
            v = T(_object[name].toInt64());   // its low bits
        } else {
            JsonRead inside(_object[name]);
            transferMembers(inside, v);
        }
    }
    template <class T> void TransferList(std::vector<T>& list, const char* name) {
        const engine::Json& items = _object[name];
        list.assign(items.isList() ? items.size() : 0, {});
        for (size_t i = 0; i < list.size(); ++i) JsonRead(items[i]).Transfer(list[i], "data");
    }

private:
    engine::Json _object;
};

// The same without names, the smallest byte first.
class StreamedBinaryWrite {
public:
    static constexpr bool kReads = false;

    const engine::Bytes& bytes() const { return _bytes; }

    template <class T> void Transfer(T& v, const char* name) {
        if constexpr (std::is_arithmetic_v<T>) {
            Append(&v, sizeof v);
        } else {
            transferMembers(*this, v);
        }
    }
    template <class T> void TransferList(std::vector<T>& list, const char* name) {
        uint64_t count = list.size();
        Transfer(count, name);
        for (T& item : list) Transfer(item, name);
    }

private:
    void Append(const void* value, size_t size);

    engine::Bytes _bytes;
};

class StreamedBinaryRead {
public:
    static constexpr bool kReads = true;

    explicit StreamedBinaryRead(engine::ByteSpan bytes) : _rest(bytes) {}

    // A stream that ends too early reads as zeros from there on.
    bool IsComplete() const { return _complete; }

    void Transfer(bool& v, const char* name);
    template <class T> void Transfer(T& v, const char* name) {
        if constexpr (std::is_arithmetic_v<T>) {
            Take(&v, sizeof v);
        } else {
            transferMembers(*this, v);
        }
    }
    template <class T> void TransferList(std::vector<T>& list, const char* name) {
        uint64_t count = 0;
        Transfer(count, name);
        if (count > _rest.size()) {   // each item takes more than a byte
            count = 0;
            _complete = false;
        }
        list.assign(size_t(count), {});
        for (T& item : list) Transfer(item, name);
    }

private:
    void Take(void* value, size_t size);

    engine::ByteSpan _rest;
    bool _complete = true;
};

}   // namespace ZRP
