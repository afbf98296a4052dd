/*
 * Fixes the binary form of values byte by byte and checks that reading gives back what was
 * written. A value starts with a byte for its kind, followed by its content with the low byte
 * first. Further tests cover records whose fields differ between writer and reader, and damaged
 * input, which must end in a BinaryError.
 */
#include "framework/preferences/BinaryJSON.h"

#include "base/ByteText.h"
#include "base/Record.h"

using namespace ZandorraSDK;

namespace {

ENUM(Mood, (Calm, 5), (Wild, -70000));

struct Node : Record {
    List<Node> Children;
    Map<String, int32_t> Counts;
    Map<Mood, Nested<Node>> ByMood;
    std::optional<int64_t> Maybe;
    String Name;
    Bytes Data;
    DateTime At;
    double Weight = 0;

    FIELDS(Record, FIELD(Children), FIELD(Counts), FIELD(ByMood), FIELD(Maybe), FIELD(Name), FIELD(Data),
        FIELD(At), FIELD(Weight))
};

// The two differ on purpose: Gone has no reader, Added has no writer, Count is wider and the order
// is changed. The parentheses around the types keep the comma inside Map from splitting a macro
// argument.
RECORD(Old, Record, (String) Name, (List<Map<int32_t, String>>) Gone, (int32_t) Count);
RECORD(New, Record, (int8_t) Added, (int64_t) Count, (String) Name);

template <class T> std::string Hex(const T& value)
{
    return ToHex(BinaryJSON::Write(value));
}

template <class T> T FromHexText(std::string_view hex)
{
    return BinaryJSON::Read<T>(*FromHex(hex));
}

}

TEST(BinaryJSON, HasTheBytesThatFilesAlreadyHold)
{
    EXPECT_EQ(Hex(true), "0101");
    EXPECT_EQ(Hex(String()), "11");
    EXPECT_EQ(Hex(7), "0207");
    EXPECT_EQ(Hex(-1), "03ff");
    // Numbers take the shortest form that fits: 300 is 0x012c, so two bytes follow, written 2c 01.
    EXPECT_EQ(Hex(300), "042c01");
    EXPECT_EQ(Hex(40000), "05409c");
    EXPECT_EQ(Hex(70000), "0670110100");
    EXPECT_EQ(Hex(int64_t(4294967295)), "07ffffffff");
    // The form depends on the C++ type too. This number takes eight bytes as an int64_t but four
    // as a uint64_t, and both have to stay as they are for existing files.
    EXPECT_EQ(Hex(int64_t(3'000'000'000)), "08005ed0b200000000");
    EXPECT_EQ(Hex(uint64_t(3'000'000'000)), "07005ed0b2");
    EXPECT_EQ(Hex(uint32_t(70000)), "0770110100");
    EXPECT_EQ(Hex(String("ab")), "0e020000006162");
    EXPECT_EQ(Hex(Map<String, int32_t>{{"k", 5}}), "12010000000e010000006b0205");
    EXPECT_EQ(Hex(List<int32_t>::Empty()), "1000000000");
    EXPECT_EQ(Hex(Mood::Calm), "130205");
    // As a key an enum is a plain four-byte number, unlike the short form with a kind of its own
    // that it has as a value.
    EXPECT_EQ(Hex(Map<Mood, bool>{{Mood::Calm, true}}), "120100000006050000000101");
}

TEST(BinaryJSON, ReadsBackWhatItWrote)
{
    Node node;
    node.Children = {Node(), Node()};
    node.Children[1].Name = "Zoë 🎲";
    node.Counts = {{"b", 1}, {"a", 70000}};
    // Stores a copy of the node as it is so far, so the inner one lacks the fields set below.
    node.ByMood[Mood::Wild] = node;
    node.Maybe = INT64_MIN;
    node.Data = {0, 255};
    node.At = DateTime(2024, 2, 29, DateKind::Utc);
    node.Weight = -0.1;
    EXPECT_EQ(ToJson(BinaryJSON::Read<Node>(BinaryJSON::Write(node))), ToJson(node));
    EXPECT_EQ(BinaryJSON::Read<uint64_t>(BinaryJSON::Write(UINT64_MAX)), UINT64_MAX);
}

TEST(BinaryJSON, HasACompressedForm)
{
    String text(std::string(1000, 'x'));
    auto bytes = ZBSON::Write(text);
    // These two bytes are the zlib header for the strongest compression. The rest is not compared,
    // as it may differ between zlib builds.
    EXPECT_EQ(ToHex(ByteView(bytes).first(2)), "78da");
    EXPECT_EQ(ZBSON::Read<String>(bytes), text);
    EXPECT_THROW(ZBSON::Read<String>("x"), BinaryError);
}

TEST(BinaryJSON, ARecordMayGainAndLoseFields)
{
    // Gone lies between the fields that New knows, so the reader has to step over a list of maps,
    // one of them empty, to find Count.
    Old old{.Name = "n", .Gone = {{{1, "x"}}, {}}, .Count = 300};
    EXPECT_EQ(BinaryJSON::Read<New>(BinaryJSON::Write(old)), (New{.Count = 300, .Name = "n"}));
}

TEST(BinaryJSON, RefusesWhatIsDamagedOrDoesNotFit)
{
    for (const char* hex : {"", "00", "14", "042c", "0effffffff", "10ffffff7f", "0f00000080"})
        EXPECT_THROW(FromHexText<Node>(hex), BinaryError) << hex;
    // The count has to be checked against the bytes that are left before room is made for the
    // items.
    EXPECT_THROW(FromHexText<List<int32_t>>("10ffffff7f"), BinaryError) << "two billion items in five bytes";
    EXPECT_THROW(FromHexText<int8_t>("042c01"), BinaryError) << "300 in eight bits";
    EXPECT_THROW(FromHexText<bool>("11"), BinaryError);
    EXPECT_THROW(FromHexText<int32_t>("0e020000006162"), BinaryError);

    std::vector<uint8_t> nested;
    // Each five bytes open a list with one item, so this is a list 1000 levels deep whose
    // innermost item is absent.
    for (int i = 0; i < 1000; ++i)
        nested.insert(nested.end(), {16, 1, 0, 0, 0});
    EXPECT_THROW(BinaryJSON::Read<New>(nested), BinaryError);
}

TEST(BinaryJSON, RefusesToWriteKeysThatWouldBecomeOne)
{
    // A character outside ASCII becomes a question mark, 3f, in a key. "é" and "ü" would then be
    // the same key, so writing both is refused.
    EXPECT_EQ(Hex(Map<String, bool>{{"é", true}}), "12010000000e010000003f0101");
    EXPECT_THROW(Hex(Map<String, bool>{{"é", true}, {"ü", true}}), BinaryError);
}
