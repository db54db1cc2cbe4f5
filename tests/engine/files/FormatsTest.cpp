/*
 * Checks the code that turns bytes into other forms and back: digests, Base64, compression,
 * property lists and zip archives. Most tests make a round trip or compare with known results,
 * then pass in torn or malformed input. Failure is reported by an empty result, a none value or
 * false, and not by part of the data. The archives are made with libzip and read back through
 * ZipReader, by entry index or by name.
 */
#include "engine/files/Codec.h"
#include "engine/files/Files.h"
#include "engine/files/ZipReader.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <zip.h>

using namespace engine;

TEST(Codec, knowsTheCommonForms) {
    EXPECT_EQ(codec::md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    const TempFolder folder;
    EXPECT_EQ(codec::md5File(folder.write("a", "abc")), codec::md5("abc"));
    // An empty file gives no digest, just as the missing file "c" below, so a caller can't tell
    // the two apart.
    EXPECT_EQ(codec::md5File(folder.write("b", "")), "");
    EXPECT_EQ(codec::md5File(folder / "c"), "");
    // The lengths 0 to 4 cover each remainder of a division by three: one byte left over ends in
    // "==", two end in "=", none needs padding.
    for (const auto& [plain, text] : std::initializer_list<std::pair<const char*, const char*>>{
             {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}}) {
        EXPECT_EQ(codec::toBase64(asBytes(plain)), text);
        EXPECT_EQ(asText(codec::fromBase64(text)), plain);
    }
    EXPECT_EQ(asText(codec::fromBase64("Zm9v\nYg")), "foob");   // line ends, and no padding
    // In order: a lone digit, which holds only six bits; a digit after padding; one "=" where two
    // belong; a character outside the alphabet; padding after a full group.
    for (const char* text : {"Z", "Zg=a", "Zg=", "Z*==", "Zm9v="}) EXPECT_TRUE(codec::fromBase64(text).empty()) << text;
}

TEST(Codec, packsAndUnpacks) {
    Bytes bytes(300000);
    for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = uint8_t(i * i >> 7);
    for (const bool gzip : {false, true}) {
        Bytes packed = codec::deflate(bytes, gzip);
        EXPECT_EQ(codec::inflate(packed), bytes);
        // The second argument is the largest size allowed. 300000 bytes just fit, and with 299999
        // nothing comes back instead of a shortened result.
        EXPECT_EQ(codec::inflate(packed, bytes.size()), bytes);
        EXPECT_TRUE(codec::inflate(packed, bytes.size() - 1).empty());
        // With one byte missing the whole result is refused, even if nearly all of the data could
        // be unpacked.
        packed.pop_back();
        EXPECT_TRUE(codec::inflate(packed).empty());
    }
    EXPECT_TRUE(codec::inflate(asBytes("plain")).empty());
}

TEST(PropertyList, readsWhatItWrites) {
    // Chosen for what a text form easily loses: a number beyond 32 bits, all digits of 0.1, markup
    // characters, a carriage return that XML readers turn into a plain line end unless it is
    // escaped, outer spaces and empty containers.
    const Value value = ValueList{
        Dict{{"int", 5}, {"long", int64_t(5000000000)}, {"real", 0.1}, {"yes", true}, {"no", false}},
        Dict{{"<&>\r\n\"星", " a  b "}, {"empty", ""}, {"list", ValueList{}}, {"dict", Dict{}}},
    };
    EXPECT_EQ(plist::parse(plist::write(value)), value);
    // Dropped are a control character, a byte that is never valid in UTF-8 and the three bytes of
    // a lone surrogate.
    EXPECT_EQ(plist::parse(plist::write("a\x01\xff\xed\xa0\x80z")).toText(), "az");   // what XML can't hold
}

TEST(PropertyList, readsForeignFiles) {
    const Value sheet = plist::parse(R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist SYSTEM "http://example.com/none.dtd">
<plist version="1.0"><dict>
  <key>frames</key><dict><key>a.png</key><dict>
    <key>textureRect</key><string>{{1,2},{3,4}}</string><key>textureRotated</key><true/></dict></dict>
  <key>format</key><integer> 3 </integer><!-- a comment -->
</dict></plist>)");
    EXPECT_EQ(sheet["frames"]["a.png"]["textureRect"].toText(), "{{1,2},{3,4}}");
    EXPECT_TRUE(sheet["frames"]["a.png"]["textureRotated"].toBool());
    EXPECT_EQ(sheet["format"].toInt(), 3);

    // A parser that called itself for each level without a limit could run out of stack here; the
    // answer has to be none, as for the other broken texts.
    std::string deep = "<plist>";
    for (int i = 0; i < 5000; ++i) deep += "<array>";
    for (const std::string& text : {std::string(), std::string("text"), std::string("<plist><dict><key>a</key>"), deep,
                                    std::string("<plist><array><key>a</key></array></plist>")}) {
        EXPECT_TRUE(plist::parse(text).isNone()) << text.substr(0, 50);
    }
    EXPECT_TRUE(plist::read("missing.plist").empty());
}

namespace {

// The order of adding fixes the indices used below: 0 is the folder, 1 the plain file, 2 the
// encrypted one.
std::string makeArchive(const TempFolder& folder) {
    const std::string path = folder / "a.zip";
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE, nullptr);
    // libzip keeps only a pointer to this text and reads it in zip_close, so it has to live until
    // then.
    static const std::string text(200000, 'x');
    const auto add = [&](const char* name, const char* password) {
        const auto index =
            zip_file_add(zip, name, zip_source_buffer(zip, text.data(), text.size(), 0), ZIP_FL_ENC_UTF_8);
        if (password) zip_file_set_encryption(zip, zip_uint64_t(index), ZIP_EM_TRAD_PKWARE, password);
    };
    zip_dir_add(zip, "图", ZIP_FL_ENC_UTF_8);
    add("图/a.txt", nullptr);
    add("secret", "pass");
    EXPECT_EQ(zip_close(zip), 0);
    return path;
}

}   // namespace

TEST(ZipReader, readsEntriesWithAndWithoutPassword) {
    const TempFolder folder;
    const std::string path = makeArchive(folder);
    const ZipReader zip(path, "pass");
    ASSERT_EQ(zip.entries().size(), 3u);
    EXPECT_EQ(zip.entries()[0].name, "图/");
    EXPECT_TRUE(zip.entries()[0].isFolder);
    EXPECT_EQ(zip.entries()[1].size, 200000);
    Bytes bytes;
    for (const char* name : {"图/a.txt", "secret"}) {
        EXPECT_TRUE(zip.read(size_t(zip.find(name)), bytes)) << name;
        EXPECT_EQ(bytes, Bytes(200000, 'x')) << name;
    }
    // Entry 1 holds 200000 bytes, one more than this limit. The next two calls fail because the
    // receiver says stop and because index 3 is past the last entry.
    EXPECT_FALSE(zip.read(1, bytes, 199999));
    EXPECT_FALSE(zip.read(1, [](ByteSpan) { return false; }));
    EXPECT_FALSE(zip.read(3, bytes));
    EXPECT_EQ(zip.find("b"), -1);

    EXPECT_FALSE(ZipReader(path).read(2, bytes));
    EXPECT_FALSE(ZipReader(path, "wrong").read(2, bytes));
    EXPECT_FALSE(ZipReader(folder / "none.zip").isOpen());

    // A flipped checksum in the directory at the end.
    const std::string text = folder.read("a.zip");
    Bytes damaged(text.begin(), text.end());
    // These four bytes open each record of the central directory. The second record belongs to
    // entry 1, and its CRC-32 lies at offset 16. The archive still opens; only reading the entry
    // shows the mismatch.
    const size_t entry = text.find("PK\x01\x02", text.find("PK\x01\x02") + 1);
    damaged[entry + 16] ^= 1;
    const ZipReader fromMemory(damaged);
    ASSERT_TRUE(fromMemory.isOpen());
    EXPECT_FALSE(fromMemory.read(1, bytes));
}

TEST(ZipReader, refusesNamesThatLeaveTheFolder) {
    // Two dots count only as a whole part of the path, so "b..c" and "..." are plain names. "a/.."
    // is refused although it would end in the folder itself.
    for (const char* name : {"a", "a/b..c", "...", "a/", "图/a"}) EXPECT_TRUE(ZipReader::safeName(name)) << name;
    for (const char* name : {"", "..", "../a", "a/../../b", "a/..", "/a", "a\\b"}) {
        EXPECT_FALSE(ZipReader::safeName(name)) << name;
    }
}
