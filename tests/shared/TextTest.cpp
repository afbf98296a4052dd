/*
 * Checks the 12-byte identifier in its text, JSON and GUID forms, and the test for permitted
 * characters. Parsing is strict about length and digits, while reading a record forgives a bad id.
 */
#include "base/Record.h"
#include "shared/TextHelper.h"
#include "shared/Uid.h"

#include <gtest/gtest.h>

using namespace Shared;

RECORD(Order, Record, (Uid) Id);

TEST(Uid, IsWrittenAndReadAsText)
{
    std::string text = "7f000000000000000000000A";
    EXPECT_EQ(Uid::Parse(text)->ToString(), "7f000000000000000000000a");
    // Bytes compare as unsigned: as signed numbers, 0x80 would come before 0x7f.
    EXPECT_LT(*Uid::Parse(text), *Uid::Parse("80" + text.substr(2)));
    for (std::string_view wrong :
        {"", "zz", "7f00000000000000000000", "7f000000000000000000000a0a", "7f000000000000000000000g"})
        EXPECT_EQ(Uid::Parse(wrong), std::nullopt) << wrong;
}

TEST(Uid, TravelsInRecords)
{
    std::string text = R"({"Id":"0102030405060708090a0b0c"})";
    auto order = FromJson<Order>(text);
    EXPECT_EQ(ToJson(order), text);
    // The first three groups have their bytes reversed, as in .NET GUIDs, and four zero bytes fill
    // up the 16.
    EXPECT_EQ(order.Id.ToGuid(), "04030201-0605-0807-090a-0b0c00000000");
    // A malformed id in JSON becomes the empty one and does not throw.
    EXPECT_EQ(FromJson<Order>(R"({"Id":"zz"})").Id, Uid());
    EXPECT_FALSE(order == Order());
}

TEST(Uid, IsNewEveryTime)
{
    DateTime time(2024, 5, 1, DateKind::Utc);
    Uid id = Uid::GenerateNewId(time);
    EXPECT_EQ(id.CreationTime(), time);
    EXPECT_NE(id, Uid::GenerateNewId(time));
    // The first 8 digits hold the seconds and the next 10 are shared by all ids made here, so the
    // last 6 must tell apart ids of the same second.
    EXPECT_EQ(id.ToString().substr(8, 10), Uid::GenerateNewId().ToString().substr(8, 10));
    EXPECT_THROW(Uid::GenerateNewId(DateTime(1969, 12, 31)), std::out_of_range);
}

TEST(TextHelper, KnowsLettersAndWhatIsAllowed)
{
    EXPECT_TRUE(ContainsKnownSymbols("", ""));
    EXPECT_TRUE(ContainsKnownSymbols("Ab1_Ж", "_"));
    EXPECT_FALSE(ContainsKnownSymbols("Ab1-", "_"));
    EXPECT_TRUE(ContainsKnownSymbols("5€", "$€"));
    EXPECT_FALSE(ContainsKnownSymbols("5\x82", "$€")); // a byte from within the allowed sign
    EXPECT_TRUE(ContainsKnownSymbols("Ab1-", "", {{{}, '-', '-'}}));
    // Ranges are checked against UTF-16 units. The die is the pair D83C DFB2, so a range must
    // cover both halves.
    EXPECT_FALSE(ContainsKnownSymbols("🎲", "", {{{}, 0xD800, 0xDBFF}}));
    EXPECT_TRUE(ContainsKnownSymbols("🎲", "", {{{}, 0xD800, 0xDFFF}}));
}
