#include "engine/files/Settings.h"

#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/base/TextMap.h"
#include "engine/files/Disk.h"
#include "engine/files/Paths.h"

#include <algorithm>
#include <bit>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <mutex>
#include <span>
#include <unistd.h>
#include <utility>
#include <vector>
#include <zlib.h>

namespace engine {

namespace {

// The file begins with this; then the records follow: length and checksum of the rest (4 bytes each), kind (1), length
// of the key (4), key, value.
constexpr std::string_view kHeader = "settings1\n";
constexpr size_t kRecordHead = 8, kFixedPart = 5;
// In the kind of each record but the last of one write: such records count only when that one has arrived, too.
constexpr uint8_t kMoreFollow = 0x80;

// How much stale matter a log may carry: little at the start, when there is time to write it anew.
constexpr size_t kStaleAtStart = size_t(1) << 20, kStaleWhileRunning = size_t(16) << 20;

// In bytes whose checksum is tried: about a second.
constexpr size_t kLongestSearch = size_t(1) << 30;

static_assert(std::endian::native == std::endian::little, "numbers are stored as they lie in memory");

template <class T> void put(Bytes& out, T v) {
    const auto* bytes = reinterpret_cast<const uint8_t*>(&v);
    out.insert(out.end(), bytes, bytes + sizeof v);
}

template <class T> T take(ByteSpan bytes, size_t at = 0) {
    T v;
    std::memcpy(&v, bytes.data() + at, sizeof v);
    return v;
}

uint32_t checksum(ByteSpan bytes) {
    return uint32_t(crc32_z(0, bytes.data(), bytes.size()));
}

// Answers the record's size.
size_t putRecord(Bytes& out, std::string_view key, const Value& value, bool moreFollow = false) {
    const size_t start = out.size();
    out.resize(start + kRecordHead);
    out.push_back(uint8_t(value.kind()) | (moreFollow ? kMoreFollow : 0));
    put(out, uint32_t(key.size()));
    const ByteSpan name = asBytes(key);
    out.insert(out.end(), name.begin(), name.end());
    switch (value.kind()) {
    case Value::Kind::integer: put(out, value.toInt()); break;
    case Value::Kind::integer64: put(out, value.toInt64()); break;
    case Value::Kind::real: put(out, value.toFloat()); break;
    case Value::Kind::real64: put(out, value.toDouble()); break;
    case Value::Kind::boolean: out.push_back(value.toBool()); break;
    case Value::Kind::text: {
        const std::string text = value.toText();
        out.insert(out.end(), text.begin(), text.end());
        break;
    }
    default: break;   // none: the key is gone
    }
    const ByteSpan body = ByteSpan(out).subspan(start + kRecordHead);
    const uint32_t head[2] = {uint32_t(body.size()), checksum(body)};
    std::memcpy(out.data() + start, head, sizeof head);
    return out.size() - start;
}

// The body of a record that begins here, if its lengths can be right; empty otherwise.
ByteSpan bodyAt(ByteSpan log, size_t at) {
    if (log.size() - at < kRecordHead + kFixedPart) return {};
    const size_t length = take<uint32_t>(log, at), room = log.size() - at - kRecordHead;
    if (length < kFixedPart || length > room) return {};
    const ByteSpan body = log.subspan(at + kRecordHead, length);
    return take<uint32_t>(body, 1) <= length - kFixedPart ? body : ByteSpan();
}

// The first whole record from here on; the log's end when there is none. Behind damage it may begin at any byte.
size_t findRecord(ByteSpan log, size_t at) {
    for (size_t tried = 0; at < log.size() && tried < kLongestSearch; ++at) {
        const ByteSpan body = bodyAt(log, at);
        if (!body.empty() && take<uint32_t>(log, at + 4) == checksum(body)) return at;
        tried += body.size();
    }
    return log.size();
}

// Whether a process that was killed may have left this as its last write: its record would reach further. In a long
// tail the search for others may have given up, so that is never taken for one.
bool isTorn(ByteSpan tail) {
    constexpr size_t kSearchedWhole = size_t(1) << 15;
    if (tail.size() < kRecordHead) return true;
    return tail.size() < kSearchedWhole && take<uint32_t>(tail) > tail.size() - kRecordHead;
}

// False when the value doesn't have the size of its kind.
bool takeValue(uint8_t kind, ByteSpan bytes, Value& value) {
    const auto number = [&]<class T>(T) {
        if (bytes.size() != sizeof(T)) return false;
        value = take<T>(bytes);
        return true;
    };
    switch (Value::Kind(kind)) {
    case Value::Kind::none: value = {}; return true;
    case Value::Kind::integer: return number(int());
    case Value::Kind::integer64: return number(int64_t());
    case Value::Kind::real: return number(float());
    case Value::Kind::real64: return number(double());
    case Value::Kind::boolean: value = !bytes.empty() && bytes[0] != 0; return bytes.size() == 1;
    case Value::Kind::text: value = asText(bytes); return true;
    default: return false;
    }
}

}   // namespace

struct Settings::State {
    struct Entry {
        Value value;         // none: removed, and not written yet
        size_t stored = 0;   // size of its newest record
        bool isChanged = false;
    };

    std::string path;   // "": nothing is kept
    mutable std::mutex mutex;
    TextMap<Entry> entries;
    std::vector<std::string> changed;   // keys, each once, in the order of their first change
    int file = -1;
    size_t size = 0, live = 0;   // of the file, and of the records in it that still count
    size_t allowedStale = kStaleWhileRunning;
    bool hasComplained = false;
    bool wantsDisk = false;
    bool isNewInFolder = false;   // a power cut may take the name away again
    bool isFrozen = false;

    explicit State(std::string p) : path(std::move(p)) {
        if (path.empty()) return;
        load();
        syncFolder();
    }
    ~State() {
        write();
        if (file >= 0) ::close(file);
    }

    void load() {
        Bytes log;
        if (disk::read(path, log) == disk::Reading::failed) {
            engine::log("settings: %s can't be read, and nothing is kept: %s", path.c_str(), std::strerror(errno));
            isFrozen = true;
            return;
        }
        const std::string_view start = asText(log).substr(0, kHeader.size());
        // A process that was killed at its very first write leaves a part of the header, which is as good as none.
        if (log.size() < kHeader.size() && kHeader.starts_with(start)) return;
        if (start != kHeader && findRecord(log, start.size()) == log.size()) return setAside();

        const bool isDamaged = readRecords(log) || start != kHeader;
        if (isDamaged) {
            keepCopy(log);
        } else if (size < log.size()) {
            engine::log("settings: %s: %zu torn bytes at the end are dropped", path.c_str(), log.size() - size);
            if (::truncate(path.c_str(), off_t(size)) != 0) writeAnew();
        }
        if (isMostlyStale(kStaleAtStart)) writeAnew();
    }

    // Answers whether more is lost than a last write that was torn.
    //
    // A write with a gap has arrived if a whole one follows: then the gap costs no more than itself. The last one would
    // count by half, so it doesn't count at all.
    bool readRecords(ByteSpan log) {
        std::vector<ByteSpan> records;
        size_t arrived = 0, at = size = kHeader.size();
        bool isDamaged = false, isAmidWrite = false, hasGap = false;
        for (size_t next; (next = findRecord(log, at)) < log.size();) {
            isDamaged = isDamaged || next > at;
            hasGap = hasGap || (isAmidWrite && next > at);
            records.push_back(bodyAt(log, next));
            at = next + kRecordHead + records.back().size();
            isAmidWrite = (records.back()[0] & kMoreFollow) != 0;
            if (isAmidWrite || std::exchange(hasGap, false)) continue;
            arrived = records.size();
            size = at;
        }
        for (const ByteSpan record : std::span(records).first(arrived)) readRecord(record);
        return isDamaged || !isTorn(log.subspan(at));
    }

    // The log itself is damaged no longer then. Without room for the copy it stays as it is.
    void keepCopy(ByteSpan log) {
        const std::string copy = path + ".damaged";
        engine::log("settings: %s is damaged; a copy is kept as %s", path.c_str(), copy.c_str());
        if (!disk::replace(copy, log) || !writeAnew()) size = log.size();
    }

    void readRecord(ByteSpan body) {
        const size_t keyLength = take<uint32_t>(body, 1);
        if (keyLength > body.size() - kFixedPart) return;
        Value value;
        if (!takeValue(body[0] & ~kMoreFollow, body.subspan(kFixedPart + keyLength), value)) return;
        const std::string key(asText(body.subspan(kFixedPart, keyLength)));
        entries[key].value = std::move(value);
        count(key, kRecordHead + body.size());
    }

    // The newest record of the key lies in the file now.
    void count(const std::string& key, size_t stored) {
        const auto found = entries.find(key);
        Entry& entry = found->second;
        live -= entry.stored;
        if (entry.value.isNone()) {
            entries.erase(found);
            return;
        }
        live += stored;
        entry.stored = stored;
        entry.isChanged = false;
    }

    bool isMostlyStale(size_t allowed) const { return size > kHeader.size() + live * 2 + allowed; }

    void change(std::string_view key, Value value) {
        auto found = entries.find(key);
        if (found == entries.end()) {
            if (value.isNone()) return;
            found = entries.emplace(key, Entry()).first;
        } else if (found->second.value == value) {
            return;
        }
        found->second.value = std::move(value);
        if (!std::exchange(found->second.isChanged, true)) changed.emplace_back(key);
    }

    bool write() {
        if (isFrozen || !writeChanges()) return false;
        if (path.empty() || !std::exchange(wantsDisk, false)) return true;
        if (file >= 0) ::fdatasync(file);
        syncFolder();
        return true;
    }

    void syncFolder() {
        if (std::exchange(isNewInFolder, false)) disk::sync(paths::folderOf(path));
    }

    bool writeChanges() {
        if (changed.empty() || path.empty()) return true;
        if (isMostlyStale(allowedStale) && writeAnew()) return true;
        if (!appendChanges()) {
            // The changes stay and are tried again in the next frame; the log gets one line only.
            if (!std::exchange(hasComplained, true)) {
                log("settings: %s can't be written: %s", path.c_str(), std::strerror(errno));
            }
            return false;
        }
        hasComplained = false;
        return true;
    }

    bool appendChanges() {
        if (file < 0) file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
        if (file < 0) return false;
        Bytes records;
        if (size == 0) {
            isNewInFolder = true;
            if (::ftruncate(file, 0) != 0) return false;
            records.assign(kHeader.begin(), kHeader.end());
        }
        std::vector<size_t> sizes;
        for (const std::string& key : changed) {
            sizes.push_back(putRecord(records, key, entries[key].value, &key != &changed.back()));
        }
        if (!disk::append(file, records)) return false;
        size += records.size();
        for (size_t i = 0; i < changed.size(); ++i) count(changed[i], sizes[i]);
        changed.clear();
        return true;
    }

    // Only what still counts, in a new file that takes the old one's place.
    bool writeAnew() {
        std::vector<std::string> keys;
        for (const auto& [key, entry] : entries)
            if (!entry.value.isNone()) keys.push_back(key);
        std::ranges::sort(keys);
        Bytes all(kHeader.begin(), kHeader.end());
        std::vector<size_t> sizes;
        for (const std::string& key : keys) sizes.push_back(putRecord(all, key, entries[key].value));
        if (!disk::replace(path, all)) {
            allowedStale = size * 2;   // not again in each frame
            return false;
        }
        isNewInFolder = true;
        if (file >= 0) ::close(std::exchange(file, -1));   // it leads to the old one
        std::erase_if(entries, [](const auto& entry) { return entry.second.value.isNone(); });
        for (size_t i = 0; i < keys.size(); ++i) count(keys[i], sizes[i]);
        size = all.size();
        changed.clear();
        return true;
    }

    void setAside() {
        const std::string aside = path + ".damaged";
        log("settings: %s can't be read as settings and becomes %s", path.c_str(), aside.c_str());
        if (std::rename(path.c_str(), aside.c_str()) != 0) path.clear();   // better keep nothing than destroy it
    }
};

namespace {

// All open stores, for the end of each frame.
struct Open {
    std::mutex mutex;
    std::vector<Settings*> stores;
};
Open& open() {
    static auto* all = new Open;   // stores may close after the static objects
    return *all;
}

}   // namespace

Settings::Settings(std::string path) : _state(std::make_unique<State>(std::move(path))) {
    const std::lock_guard lock(open().mutex);
    open().stores.push_back(this);
}

Settings::~Settings() {
    const std::lock_guard lock(open().mutex);
    std::erase(open().stores, this);
}

namespace {

template <class T> T valueOr(const Value& value, const T& otherwise, T (Value::*read)() const) {
    return value.isNone() ? otherwise : (value.*read)();
}

}   // namespace

Value Settings::get(std::string_view key) const {
    const std::lock_guard lock(_state->mutex);
    const auto found = _state->entries.find(key);
    return found == _state->entries.end() ? Value() : found->second.value;
}

int Settings::getInt(std::string_view key, int otherwise) const {
    return valueOr(get(key), otherwise, &Value::toInt);
}
int64_t Settings::getInt64(std::string_view key, int64_t otherwise) const {
    return valueOr(get(key), otherwise, &Value::toInt64);
}
float Settings::getFloat(std::string_view key, float otherwise) const {
    return valueOr(get(key), otherwise, &Value::toFloat);
}
double Settings::getDouble(std::string_view key, double otherwise) const {
    return valueOr(get(key), otherwise, &Value::toDouble);
}
bool Settings::getBool(std::string_view key, bool otherwise) const {
    return valueOr(get(key), otherwise, &Value::toBool);
}
std::string Settings::getText(std::string_view key, const std::string& otherwise) const {
    return valueOr(get(key), otherwise, &Value::toText);
}
bool Settings::has(std::string_view key) const {
    return !get(key).isNone();
}

std::vector<std::string> Settings::keysThatBegin(std::string_view start) const {
    const std::lock_guard lock(_state->mutex);
    std::vector<std::string> keys;
    for (const auto& [key, entry] : _state->entries) {
        if (key.starts_with(start) && !entry.value.isNone()) keys.push_back(key);
    }
    std::ranges::sort(keys);
    return keys;
}

void Settings::set(std::string_view key, Value value) {
    if (value.isList() || value.isDict()) {
        log("settings: \"%.*s\" can't hold a list or a dictionary", int(key.size()), key.data());
        return;
    }
    if (value.kind() == Value::Kind::byte) value = value.toInt();
    const std::lock_guard lock(_state->mutex);
    _state->change(key, std::move(value));
}

void Settings::remove(std::string_view key) {
    set(key, Value());
}

bool Settings::write() {
    const std::lock_guard lock(_state->mutex);
    return _state->write();
}

void Settings::flush() {
    const std::lock_guard lock(_state->mutex);
    _state->wantsDisk = true;
}

void Settings::freeze() {
    const std::lock_guard lock(_state->mutex);
    _state->isFrozen = true;
}

bool Settings::isFrozen() const {
    const std::lock_guard lock(_state->mutex);
    return _state->isFrozen;
}

void Settings::writeAll() {
    const std::lock_guard lock(open().mutex);
    for (Settings* store : open().stores) store->write();
}

void Settings::flushAll() {
    const std::lock_guard lock(open().mutex);
    for (Settings* store : open().stores) {
        store->flush();
        store->write();
    }
}

Settings& settings() {
    static Settings none("");   // without a running engine nothing is kept on the disk
    const Services* running = services();
    return running && running->settings ? *running->settings : none;
}

}   // namespace engine
