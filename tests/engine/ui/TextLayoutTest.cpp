/*
 * Checks how a string with tags becomes lines, characters and glyphs. A TextLayout gets text,
 * format and box in its constructor, and the tests then read its lines, characters, glyphs or font
 * size. Several tests take the width of the box from Measure, so the expected breaks need no
 * numbers that depend on the font.
 */
#include "engine/ui/TextLayout.h"

#include "base/Utf8.h"

using namespace Engine;

namespace {

// Large enough that room is no limit for the short texts here.
constexpr float wide = 10000;

// What each line shows.
std::vector<std::string> LinesOf(const TextLayout& layout)
{
    std::vector<std::string> lines;
    for (const TextLayout::Line& line : layout.Lines()) {
        std::string& shown = lines.emplace_back();
        // `first` and `end` are indices into Characters(), with `end` excluded. Known tags are
        // gone from there, while spaces and newlines at the end of a line are still present.
        for (int32_t i = line.first; i < line.end; ++i)
            Append(shown, layout.Characters()[i].character);
    }
    return lines;
}

std::string Shown(std::string_view text)
{
    // Even an empty text has one line, so index 0 exists.
    return LinesOf(TextLayout(text, {}, {0, 0, wide, wide}))[0];
}

}

TEST(TextLayout, HidesOnlyTheTagsThatItKnows)
{
    // A tag whose value is not understood or out of range stays visible, but its closing tag is
    // hidden all the same. Names ignore case and values may be quoted. In "<<b>>" the outer
    // brackets are plain text around a known tag.
    std::pair<const char*, const char*> cases[] = {
        {"a<b>b</b>c", "abc"},
        {"</b></color></size></link>a</br>", "a"},
        {"<uppercase>größe</uppercase> x", "GRÖßE x"},
        {"<COLOR=\"red\">a</COLOR>", "a"},
        {"<color=nonsense>a</color>", "<color=nonsense>a"},
        {"<size=-1>a<size=1e9>", "<size=-1>a<size=1e9>"},
        {"1 < 2 <b", "1 < 2 <b"},
        {"<<b>>", "<>"},
        {"<player>", "<player>"},
        {"<sprite=-1>", "<sprite=-1>"},
        {"", ""},
    };
    for (auto [text, shown] : cases)
        EXPECT_EQ(Shown(text), shown) << text;
}

TEST(TextLayout, BreaksWhereThereAreNoSpaces)
{
    // Three characters of size 20 fit into 70, a fourth does not. The first line still ends after
    // two, because 、 may not begin a line and takes は along.
    TextLayout layout("今日は、晴れ", {.isFitted = true, .minSize = 10, .maxSize = 20}, {0, 0, 70, wide});
    EXPECT_EQ(LinesOf(layout), (std::vector<std::string>{"今日", "は、晴", "れ"}));
    EXPECT_EQ(layout.FontSize(), 20) << "no word was too long";
}

TEST(TextLayout, BreaksThaiBetweenSyllables)
{
    TextLayout layout("ดูรางวัลแล้วเลือก", {.size = 20}, {0, 0, 80, wide});
    EXPECT_GT(layout.Lines().size(), 1u);
    // U+0E40 to U+0E44 are the Thai vowels written before their consonant, so they begin a
    // syllable. The difference is unsigned: characters below that range wrap to huge values and
    // fail as well.
    for (const TextLayout::Line& line : layout.Lines())
        EXPECT_TRUE(line.first == 0 || layout.Characters()[line.first].character - 0xE40 < 5);
}

TEST(TextLayout, GivesEachCharacterWhatItsTagsAskFor)
{
    // Five digits make no colour, so the second colour tag stays as text and </color> closes the
    // red one. The size of 50% goes on across that </color> up to its own </size>.
    TextLayout layout("<color=#f00>a<color=#00f80>é<size=50%></color>b</size><size=10>😀<sprite=3></size>c",
        {.size = 20}, {0, 0, wide, wide});
    // The colour of a tag replaces red, green and blue, but the alpha set here applies to it too:
    // 0.5 * 255 rounds to 128.
    layout.SetColor(Colors::green.WithAlpha(0.5f));

    auto& characters = layout.Characters();
    std::string sizes;
    for (const Glyph& glyph : layout.Glyphs())
        sizes += fmt::format("{} ", glyph.size);
    EXPECT_EQ(LinesOf(layout)[0], "a<color=#00f80>éb😀\uFFFCc");
    EXPECT_EQ(layout.Glyphs()[0].color, (Color32{255, 0, 0, 128}));
    EXPECT_EQ(layout.Glyphs().back().color, (Color32{0, 255, 0, 128}));
    // The last five glyphs are é, b, the emoji, the icon and c. Two digits and a space for each
    // make 15 characters.
    EXPECT_EQ(sizes.substr(sizes.size() - 15), "20 10 10 10 20 ");
    EXPECT_EQ(characters[characters.size() - 2].sprite, 3);

    // Both count from the beginning of the text with its tags.
    EXPECT_EQ(characters.back().byte, 85u);
    // é takes one UTF-16 unit instead of 2 bytes and the emoji two instead of 4: 85 - 1 - 2 = 82.
    EXPECT_EQ(characters.back().utf16, 82u);
}

// Such marks stand in names that were written on other devices.
TEST(TextLayout, MarksWithoutALookTakeNoRoom)
{
    TextFormat format;
    // Direction marks, a word joiner, a variation selector and a tag character.
    EXPECT_EQ(TextLayout::Measure("\u2066ab\u2069\u061C\u2060\uFE0F\U000E0067", format),
        TextLayout::Measure("ab", format));
}

TEST(TextLayout, BreaksLinesBetweenWords)
{
    TextFormat format{.size = 20};
    // The box is exactly as wide as these two words, so a line that uses up all its room still has
    // to fit.
    float width = TextLayout::Measure("two words", format).x;
    auto lines = [&](std::string_view text) {
        return testing::PrintToString(LinesOf(TextLayout(text, format, {0, 0, width, 100})));
    };
    EXPECT_EQ(lines("two words"), R"({ "two words" })");
    // The space at the break stays on the upper line without counting towards its width.
    EXPECT_EQ(lines("two words and  me"), R"({ "two words ", "and  me" })");
    // A newline belongs to the line it ends, <br> acts as one, and an empty line follows a final
    // newline.
    EXPECT_EQ(lines("a\n\nb<br>"), R"({ "a\n", "\n", "b\n", "" })");
    EXPECT_EQ(lines("WWWWWWWW"), R"({ "WWWW", "WWWW" })");
    format.wraps = false;
    EXPECT_EQ(lines("two words and more"), R"({ "two words and more" })");
}

TEST(TextLayout, LeavesNoWordAloneInTheMiddleOfItsRoom)
{
    TextFormat format{.size = 20};
    // Everything but the last word fits, so plain filling leaves "own" alone. That stays so at the
    // upper left; centring on either axis sends "of their" down to join it.
    float width = TextLayout::Measure("they build towns of their", format).x;
    auto lines = [&](Vec2 alignment) {
        format.alignment = alignment;
        TextLayout layout("they build towns of their own", format, {0, 0, width, 100});
        return testing::PrintToString(LinesOf(layout));
    };
    EXPECT_EQ(lines({0, 1}), R"({ "they build towns of their ", "own" })");
    EXPECT_EQ(lines({0, 0.5f}), R"({ "they build towns ", "of their own" })");
    EXPECT_EQ(lines({0.5f, 1}), R"({ "they build towns ", "of their own" })");
}

TEST(TextLayout, FitsTheSizeToTheBox)
{
    TextFormat format{.isFitted = true, .minSize = 10, .maxSize = 40};
    auto fitted = [&](std::string_view text, float width, float height) {
        return TextLayout(text, format, {0, 0, width, height}).FontSize();
    };
    EXPECT_EQ(fitted("PLAY", 1000, 100), 40);
    // The minimum holds even where the text can't fit.
    EXPECT_EQ(fitted("PLAY", 1, 1), 10);

    float size = fitted("some longer words", 200, 70);
    EXPECT_GT(size, 15);
    EXPECT_LT(size, 30);
    // Measures again with a fixed size, independent of the fitting. The upper bound shows that the
    // text fits, the lower one that the size is not needlessly small.
    format = {.size = size};
    Vec2 needed = TextLayout::Measure("some longer words", format, 200);
    EXPECT_LE(needed.y, 70);
    EXPECT_GT(needed.y, 55);
}

TEST(TextLayout, FindsCursorsAndLinks)
{
    TextLayout layout("see <link=\"rules\">the rules</link>\nend ", {.size = 20, .alignment = {0.5f, 0.5f}},
        {0, 0, 400, 200});
    int32_t count = static_cast<int32_t>(layout.Characters().size());
    // Includes `count` itself, the place behind the last character.
    for (int32_t i = 0; i <= count; ++i) {
        Rect cursor = layout.CursorAt(i);
        EXPECT_EQ(layout.CharacterAt(cursor.Center()), i);
    }
    // Y grows upwards, so this point is beyond the upper left and the next beyond the lower right;
    // both go to the nearest end of the text.
    EXPECT_EQ(layout.CharacterAt({-100, 1000}), 0);
    EXPECT_EQ(layout.CharacterAt({1000, -100}), count);

    // Character 6 is the last letter of "the" inside the link, character 1 lies in "see".
    EXPECT_EQ(layout.FindLink(layout.CursorAt(6).Center()), "rules");
    EXPECT_EQ(layout.FindLink(layout.CursorAt(1).Center()), std::nullopt);
    EXPECT_NEAR(layout.Lines()[0].left + layout.Lines()[0].width / 2, 200, 0.01f);
}
