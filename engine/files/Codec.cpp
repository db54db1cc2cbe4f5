/*
 * Hashes bytes or whole files with MD5, turns bytes into Base64 text and back, and compresses and
 * expands them with zlib. Hashing contexts and zlib streams are made per call and freed by smart
 * pointers on every way out, so calls share no changing state. Decoding answers bad data with an
 * empty result, the same as for empty data.
 */
#include "engine/files/Codec.h"

#include "engine/files/Files.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <memory>
#include <openssl/evp.h>
#include <zlib.h>

namespace engine::codec {

namespace {

constexpr size_t kChunk = 64 * 1024;

class Digest {
public:
    Digest() : _context(EVP_MD_CTX_new(), EVP_MD_CTX_free) { EVP_DigestInit_ex(_context.get(), EVP_md5(), nullptr); }
    void add(const void* data, size_t size) { EVP_DigestUpdate(_context.get(), data, size); }
    std::string hex() {
        std::array<uint8_t, EVP_MAX_MD_SIZE> digest{};
        unsigned length = 0;
        EVP_DigestFinal_ex(_context.get(), digest.data(), &length);
        std::string text;
        for (unsigned i = 0; i < length; ++i) {
            // High half of the byte first: 0x4D gives "4d".
            text += "0123456789abcdef"[digest[i] >> 4];
            text += "0123456789abcdef"[digest[i] & 15];
        }
        return text;
    }

private:
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> _context;
};

constexpr std::string_view kDigits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}   // namespace

std::string md5(ByteSpan bytes) {
    Digest digest;
    digest.add(bytes.data(), bytes.size());
    return digest.hex();
}

std::string md5File(std::string_view name) {
    const std::string path = files().fullPath(name);
    if (path.empty()) return "";
    std::ifstream file(files().diskPath(path), std::ios::binary);
    std::vector<char> chunk(kChunk);
    Digest digest;
    bool any = false;
    while (file) {
        // The read that meets the end of the file fails and so ends the loop, but gcount still
        // tells how many bytes it brought, and they are hashed too.
        file.read(chunk.data(), std::streamsize(chunk.size()));
        if (file.bad()) return "";
        any = any || file.gcount() > 0;
        digest.add(chunk.data(), size_t(file.gcount()));
    }
    return any ? digest.hex() : "";
}

std::string toBase64(ByteSpan bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const size_t count = std::min<size_t>(3, bytes.size() - i);
        uint32_t group = 0;
        for (size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? bytes[i + k] : 0);
        // With `count` bytes, count + 1 digits carry data and the rest is padding. The single byte
        // 0x4D makes the group 0x4D0000, whose first two digits are 19 and 16: "TQ==".
        for (size_t k = 0; k < 4; ++k) text += k <= count ? kDigits[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

Bytes fromBase64(std::string_view text) {
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t group = 0;
    size_t digits = 0, padding = 0;
    for (const char c : text) {
        if (c == '\n' || c == '\r' || c == ' ' || c == '\t') continue;
        if (c == '=') {
            ++padding;
            continue;
        }
        const size_t digit = kDigits.find(c);
        if (digit == kDigits.npos || padding) return {};
        group = group << 6 | uint32_t(digit);
        if (++digits % 4) continue;
        for (const int shift : {16, 8, 0}) bytes.push_back(uint8_t(group >> shift));
        group = 0;
    }
    const size_t rest = digits % 4;
    // One left-over digit holds 6 bits, too few for a byte. Padding may be missing, but if present
    // it must fill the group: "TQ" and "TQ==" pass, "TQ=" doesn't.
    if (rest == 1 || (padding && rest + padding != 4)) return {};
    // Two digits are 12 bits, of which the low 4 are dropped: 19 and 16 make 1232, and 1232 >> 4
    // is 77, which is 0x4D again.
    if (rest == 2) bytes.push_back(uint8_t(group >> 4));
    if (rest == 3) {
        bytes.push_back(uint8_t(group >> 10));
        bytes.push_back(uint8_t(group >> 2));
    }
    return bytes;
}

Bytes inflate(ByteSpan bytes, size_t limit) {
    z_stream stream{};
    if (bytes.size() > UINT32_MAX || inflateInit2(&stream, 15 + 32) != Z_OK) return {};   // 32: either header
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
    stream.next_in = const_cast<Bytef*>(bytes.data());
    stream.avail_in = uInt(bytes.size());
    Bytes out;
    int state = Z_OK;
    while (state == Z_OK) {
        const size_t have = out.size();
        if (have > limit) return {};
        out.resize(std::min(limit + 1, std::max(have * 2, kChunk)));   // one more tells "full" from "too much"
        stream.next_out = out.data() + have;
        stream.avail_out = uInt(std::min<size_t>(out.size() - have, UINT32_MAX));
        const uInt room = stream.avail_out;
        state = ::inflate(&stream, Z_NO_FLUSH);
        // Cut back to what was filled, so that the size counts expanded bytes when the loop goes
        // round. Input that ends too early makes no progress on the next call: zlib reports
        // Z_BUF_ERROR, the loop stops and the result is empty.
        out.resize(have + room - stream.avail_out);
    }
    return state == Z_STREAM_END && out.size() <= limit ? out : Bytes();
}

Bytes deflate(ByteSpan bytes, bool gzip) {
    z_stream stream{};
    if (bytes.size() > UINT32_MAX / 2 ||
        deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, 15 + (gzip ? 16 : 0), 8, Z_DEFAULT_STRATEGY) != Z_OK) {
        return {};
    }
    const std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, deflateEnd);
    // The bound is the most this stream can need for the input, so one call with Z_FINISH is
    // enough.
    Bytes out(deflateBound(&stream, uLong(bytes.size())));
    stream.next_in = const_cast<Bytef*>(bytes.data());
    stream.avail_in = uInt(bytes.size());
    stream.next_out = out.data();
    stream.avail_out = uInt(out.size());
    if (::deflate(&stream, Z_FINISH) != Z_STREAM_END) return {};
    out.resize(stream.total_out);
    return out;
}

}   // namespace engine::codec
