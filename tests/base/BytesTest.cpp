/*
 * Checks the byte utilities against known results and round trips: Base64 and hex text, digests,
 * AES, compression and random identifiers. Decoders return an optional, so malformed input is
 * expected to give an empty result and not an exception.
 */
#include "base/Aes.h"
#include "base/ByteText.h"
#include "base/Hash.h"
#include "base/SecureRandom.h"
#include "base/Zip.h"

#include <gmock/gmock.h>

using namespace Base;

TEST(ByteTextTest, WritesAndReadsBase64)
{
    // The lengths cover no padding, one and two padding signs, and the last pair uses both + and
    // /.
    for (auto [plain, coded] :
        std::initializer_list<std::pair<const char*, const char*>>{{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="},
            {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xff\xef\xfe", "/+/+"}}) {
        EXPECT_EQ(ToBase64(plain), coded);
        EXPECT_EQ(ByteView(FromBase64(coded).value()).Text(), plain);
    }
    // White space between the digits is skipped.
    EXPECT_EQ(FromBase64("Zm\r\n9v \t"), FromBase64("Zm9v"));
    // Refused are missing or surplus padding, data after padding, and characters outside the
    // standard alphabet, such as the - of the URL form.
    for (const char* text : {"Z", "Zg", "Zg=", "Zg===", "Z===", "====", "Zg==Zg==", "Zm9-", "Zm\xc3v"})
        EXPECT_FALSE(FromBase64(text)) << text;
}

TEST(ByteTextTest, WritesAndReadsHex)
{
    std::vector<uint8_t> bytes{0x00, 0xaf, 0x9c};
    EXPECT_EQ(ToHex(bytes), "00af9c");
    EXPECT_EQ(FromHex("00AF9c"), bytes);
    // An odd length is refused, and so is @, the character just before A in ASCII.
    for (const char* text : {"0", "0g", "@a", "0x12"})
        EXPECT_FALSE(FromHex(text)) << text;
}

TEST(HashTest, MatchesKnownValues)
{
    EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(ToHex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(ToHex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(AesTest, EncryptsAsTheStandardSays)
{
    AesKey key;
    std::ranges::copy(
        *FromHex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4"), key.key.begin());
    std::ranges::copy(*FromHex("000102030405060708090a0b0c0d0e0f"), key.start.begin());
    auto bytes = *FromHex("6bc1bee22e409f96e93d7e117393172a");
    std::string plain(bytes.begin(), bytes.end());
    auto encrypted = key.Encrypt(plain);
    EXPECT_EQ(encrypted.size(), 32u); // a full block gets a block of padding
    EXPECT_EQ(ToHex(ByteView(encrypted).first(16)), "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
    EXPECT_EQ(key.Decrypt(encrypted), plain);

    AesKey other = key;
    // One changed bit in the key garbles the decrypted block, so its padding no longer fits and
    // the result is empty.
    other.key[0] ^= 1;
    EXPECT_FALSE(other.Decrypt(encrypted));
    // Encrypted data is a whole number of 16-byte blocks and has at least one because of the
    // padding, so 31 bytes and none are both refused.
    EXPECT_FALSE(key.Decrypt(encrypted.substr(0, 31)));
    EXPECT_FALSE(key.Decrypt(""));
}

TEST(ZipTest, RestoresBothFormatsWithinTheLimit)
{
    std::string text(100'000, 'x');
    for (ZipFormat format : {ZipFormat::Zlib, ZipFormat::Gzip}) {
        for (std::string_view plain : {std::string_view(), std::string_view(text)})
            EXPECT_EQ(ByteView(Decompress(Compress(plain, format)).value()).Text(), plain);

        auto packed = Compress(text, format);
        // The limit is inclusive: 100,000 bytes fit a limit of 100,000 but not one of 99,999.
        EXPECT_TRUE(Decompress(packed, text.size()));
        EXPECT_FALSE(Decompress(packed, text.size() - 1));
        // Without its last byte the checksum trailer is incomplete, so the data is refused
        // although the text itself is there.
        packed.pop_back();
        EXPECT_FALSE(Decompress(packed));
    }
    // 78da opens a zlib stream at the highest compression level, and 1f8b marks gzip.
    EXPECT_EQ(ToHex(ByteView(Compress("a", ZipFormat::Zlib)).first(2)), "78da");
    EXPECT_EQ(ToHex(ByteView(Compress("a", ZipFormat::Gzip)).first(2)), "1f8b");
    EXPECT_FALSE(Decompress("not packed"));
    EXPECT_FALSE(Decompress(""));
}

TEST(SecureRandomTest, MakesGuids)
{
    std::string guid = NewGuid();
    EXPECT_THAT(
        guid, testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_NE(guid, NewGuid());
}
