/*
 * Pins down how text is decoded, measured, compared, split and parsed, with the odd inputs that
 * callers may pass. The UTF-8 tests walk strings by byte position and relate these positions to
 * UTF-16 indices; the others check case, cutting and numbers on whole strings.
 */
#include "base/Text.h"
#include "base/Utf8.h"

#include <gmock/gmock.h>

using namespace Base;
using testing::ElementsAre;

TEST(Utf8Test, ReadsTheSameInBothDirections)
{
    // A letter of each length; a cut-off character, an overlong one, a surrogate and a stray byte.
    std::string text = "aé€😀\xe2\x82x\xc0\x80\xed\xa0\x80\xff";
    std::u32string forward;
    for (size_t at = 0; at < text.size();)
        forward += ReadForward(text, at);
    // Each faulty byte gives its own U+FFFD, which is what lets both directions agree: two for the
    // cut-off character, then 2 + 3 + 1 after the x.
    EXPECT_EQ(forward, U"aé€😀\xFFFD\xFFFDx\xFFFD\xFFFD\xFFFD\xFFFD\xFFFD\xFFFD");

    std::u32string backward;
    for (size_t at = text.size(); at > 0;)
        backward.insert(backward.begin(), ReadBackward(text, at));
    EXPECT_EQ(backward, forward);
}

TEST(Utf8Test, CountsInUtf16)
{
    std::string text = "é😀x";
    EXPECT_EQ(Utf16Length(text), 4u);
    // é takes two bytes and one unit, 😀 four bytes and two units, so x starts at byte 6 and index
    // 3.
    for (auto [byte, index] :
        std::initializer_list<std::pair<size_t, size_t>>{{0, 0}, {2, 1}, {6, 3}, {7, 4}}) {
        EXPECT_EQ(Utf16IndexAt(text, byte), index);
        EXPECT_EQ(ByteAtUtf16Index(text, index), byte);
    }
    // Positions inside a character fall back to its start: byte 4 lies within 😀, and index 2
    // between its two halves. An index past the end gives the length in bytes.
    EXPECT_EQ(Utf16IndexAt(text, 4), 1u);
    EXPECT_EQ(ByteAtUtf16Index(text, 2), 2u);
    EXPECT_EQ(ByteAtUtf16Index(text, 99), 7u);
}

TEST(Utf8Test, TellsKindsApart)
{
    // Kinds follow UTF-16 units, so a character beyond U+FFFF counts as a surrogate.
    for (auto [character, kind] :
        std::initializer_list<std::pair<char32_t, CharacterKind>>{{U'ж', CharacterKind::Letter},
            {U'7', CharacterKind::Digit}, {U'°', CharacterKind::Symbol}, {U'+', CharacterKind::Other},
            {0xFE0F, CharacterKind::Mark}, {0x2001, CharacterKind::Space}, {U'\n', CharacterKind::Other},
            {U'😀', CharacterKind::Surrogate}, {0xD800, CharacterKind::Surrogate}})
        EXPECT_EQ(KindOf(character), kind) << uint32_t(character);
}

TEST(TextTest, IgnoresCaseInAllScripts)
{
    // ß stays as it is, because letters are mapped one to one.
    EXPECT_EQ(ToUpper("straße Жук i"), "STRAßE ЖУК I");
    EXPECT_EQ(ToLower("ÀB I"), "àb i");
    EXPECT_TRUE(EqualsIgnoringCase("Жук", "жУК"));
    EXPECT_FALSE(EqualsIgnoringCase("Жук", "Жу"));
    EXPECT_TRUE(StartsWithIgnoringCase("Élan vital", "éLAN"));
    EXPECT_TRUE(EndsWithIgnoringCase("Élan vital", "VITAL"));
    EXPECT_FALSE(StartsWithIgnoringCase("a", "ab"));
    EXPECT_FALSE(EndsWithIgnoringCase("b", "ab"));
}

TEST(TextTest, SplitsJoinsTrimsAndReplaces)
{
    EXPECT_THAT(Split(",a,,b", ","), ElementsAre("", "a", "", "b"));
    EXPECT_THAT(Split("", ","), ElementsAre(""));
    EXPECT_THAT(Split("ab", ""), ElementsAre("ab"));
    // The last marked part wins; without a start mark the part begins at the front.
    EXPECT_EQ(SplitStringByStartEnd("a[b]c[d]e", "[", "]"), "d");
    EXPECT_EQ(SplitStringByStartEnd("a]b", "[", "]"), "a");
    EXPECT_EQ(Join(std::vector{"", "a", "b"}, ", "), ", a, b");
    EXPECT_EQ(Trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(Trim(" \n"), "");
    // Matches are taken from the left and don't overlap: the first two letters become b, the third
    // stays.
    EXPECT_EQ(Replace("aaa", "aa", "b"), "ba");
    EXPECT_EQ(Replace("aaa", "", "b"), "aaa");
}

TEST(TextTest, ParsesNumbersOrNothing)
{
    EXPECT_EQ(ParseNumber<int32_t>(" +42 "), 42);
    EXPECT_EQ(ParseNumber<int32_t>("-2147483648"), INT32_MIN);
    EXPECT_EQ(ParseNumber<double>("-1.5e3"), -1500);
    EXPECT_EQ(ParseNumber<float>("0.1"), 0.1f);
    // One plus sign and outer spaces are accepted, but the rest must be a whole number in range;
    // 2147483648 is one too many.
    for (const char* text : {"", " ", "+", "+-1", "++1", "2147483648", "1.5", "0x10", "1 2"})
        EXPECT_EQ(ParseNumber<int32_t>(text), std::nullopt) << text;
    for (const char* text : {"nan", "inf", "1e999", "1,5"})
        EXPECT_EQ(ParseNumber<double>(text), std::nullopt) << text;
}
