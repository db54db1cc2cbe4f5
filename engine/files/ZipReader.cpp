/*
 * Lists and unpacks the entries of a zip archive through libzip, from a path or from bytes held in
 * memory. Both constructors end in one listing pass, and the list made there answers lookups and
 * bounds reads, so an index means the same entry here and in libzip. An archive that can't be
 * opened leaves a null handle and an empty list, so a read is refused before libzip is asked. The
 * read that fills a buffer is a thin layer over the one that hands out chunks.
 */
#include "engine/files/ZipReader.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <zip.h>

namespace engine {

struct ZipReader::State {
    Bytes archive;   // when it isn't read from a file
    std::string password;
    zip_t* zip = nullptr;
    std::vector<Entry> entries;

    // The body runs before the members are destroyed, so libzip lets go of `archive` while its
    // bytes still exist.
    ~State() {
        if (zip) zip_discard(zip);
    }

    void list() {
        const zip_int64_t count = zip ? zip_get_num_entries(zip, 0) : 0;
        for (zip_int64_t i = 0; i < count; ++i) {
            zip_stat_t info;
            zip_stat_init(&info);
            // Every entry keeps its index, also one that can't be described.
            Entry& entry = entries.emplace_back();
            if (zip_stat_index(zip, zip_uint64_t(i), 0, &info) != 0) continue;
            if (info.valid & ZIP_STAT_NAME) entry.name = info.name;
            // The size is unsigned in libzip; without the cap a huge one would turn negative here.
            if (info.valid & ZIP_STAT_SIZE) entry.size = int64_t(std::min<zip_uint64_t>(info.size, INT64_MAX));
            entry.isFolder = entry.name.ends_with('/');
        }
    }
};

ZipReader::ZipReader(const std::string& path, std::string password) : _state(std::make_unique<State>()) {
    _state->password = std::move(password);
    // Without a handle there is nothing to ask for the error, so libzip gives a bare code, which
    // has to be wrapped to get a text.
    int reason = 0;
    _state->zip = zip_open(path.c_str(), ZIP_RDONLY, &reason);
    if (!_state->zip) {
        zip_error_t error;
        zip_error_init_with_code(&error, reason);
        log("zip: %s can't be opened: %s", path.c_str(), zip_error_strerror(&error));
        zip_error_fini(&error);
    }
    _state->list();
}

ZipReader::ZipReader(Bytes archive, std::string password) : _state(std::make_unique<State>()) {
    _state->archive = std::move(archive);
    _state->password = std::move(password);
    zip_error_t error;
    zip_error_init(&error);
    // The 0 leaves the buffer with us: libzip reads straight from `archive`, which must not change
    // or move while the handle is open.
    zip_source_t* source = zip_source_buffer_create(_state->archive.data(), _state->archive.size(), 0, &error);
    if (source) _state->zip = zip_open_from_source(source, ZIP_RDONLY, &error);
    // Opening takes the source over only when it succeeds; after a failure it is still ours to
    // free.
    if (source && !_state->zip) zip_source_free(source);
    if (!_state->zip) log("zip: the archive can't be opened: %s", zip_error_strerror(&error));
    zip_error_fini(&error);
    _state->list();
}

ZipReader::~ZipReader() = default;

bool ZipReader::isOpen() const {
    return _state->zip;
}

const std::vector<ZipReader::Entry>& ZipReader::entries() const {
    return _state->entries;
}

bool ZipReader::read(size_t index, Bytes& out, int64_t limit) const {
    out.clear();
    const bool fine = read(index, [&](ByteSpan chunk) {
        // Checked before the bytes are added, so `out` never grows past the limit. With a limit of
        // 100000, a first chunk of 65536 is kept, and a second of the same size would make 131072,
        // so reading stops.
        if (int64_t(out.size() + chunk.size()) > limit) return false;
        out.insert(out.end(), chunk.begin(), chunk.end());
        return true;
    });
    if (!fine) out.clear();
    return fine;
}

bool ZipReader::read(size_t index, const std::function<bool(ByteSpan chunk)>& take) const {
    if (index >= _state->entries.size()) return false;
    const char* name = _state->entries[index].name.c_str();
    // Asked beforehand, since libzip 1.7 loses memory when it finds out by itself.
    zip_stat_t info;
    if (zip_stat_index(_state->zip, index, 0, &info) != 0 || !(info.valid & ZIP_STAT_COMP_METHOD) ||
        !zip_compression_method_supported(info.comp_method, 0) ||
        (info.encryption_method != ZIP_EM_NONE && !zip_encryption_method_supported(info.encryption_method, 0))) {
        log("zip: %s is packed in an unknown way", name);
        return false;
    }
    const char* password = _state->password.empty() ? nullptr : _state->password.c_str();
    zip_file_t* file = zip_fopen_index_encrypted(_state->zip, index, 0, password);
    if (!file) {
        log("zip: %s can't be opened: %s", name, zip_strerror(_state->zip));
        return false;
    }
    Bytes chunk(64 * 1024);
    zip_int64_t got = 0;
    bool goesOn = true;
    // Ends with 0 after the last byte, below 0 on an error, or with a positive count when `take`
    // has refused. The checksum is only compared at the end, so chunks may have been handed out
    // before the answer turns out false.
    while (goesOn && (got = zip_fread(file, chunk.data(), chunk.size())) > 0) {
        goesOn = take(ByteSpan(chunk).first(size_t(got)));
    }
    if (got < 0) log("zip: %s is damaged: %s", name, zip_file_strerror(file));
    // Closing comes first in the condition, so that it happens however the loop ended.
    return zip_fclose(file) == 0 && got == 0 && goesOn;
}

int ZipReader::find(std::string_view name) const {
    // The search is linear and respects case; of several entries with one name it finds the first.
    const auto found = std::ranges::find(_state->entries, name, &Entry::name);
    return found == _state->entries.end() ? -1 : int(found - _state->entries.begin());
}

bool ZipReader::safeName(std::string_view name) {
    if (name.empty() || name.starts_with('/') || name.find('\\') != name.npos || name.find('\0') != name.npos) {
        return false;
    }
    // Looks at whole parts between slashes: "a/../b" gives "a", then ".." and is refused, while
    // "a..b" is a single part and passes. The end of the name counts as a slash, so a ".." in last
    // place is seen too.
    for (size_t start = 0; start <= name.size();) {
        const size_t end = std::min(name.find('/', start), name.size());
        if (name.substr(start, end - start) == "..") return false;
        start = end + 1;
    }
    return true;
}

}   // namespace engine
