/*
 * Checks that text is split into the characters a reader sees, each packed into a single char32_t
 * that TextOf turns back into its text. Pictures must be found for a lone emoji, but not for empty
 * text, plain letters or an emoji with a space after it.
 */
#include "engine/render/Emoji.h"

using namespace Engine;

// Players' names contain such characters.
TEST(Emoji, ReadsWhatBelongsTogetherAsOneCharacter)
{
    std::pair<const char*, const char*> cases[] = {
        {"ab😀😀", "a b 😀 😀"},
        {"👍🏽👍", "👍🏽 👍"},
        {"👨‍👩‍👧👩🏽‍🚀", "👨‍👩‍👧 👩🏽‍🚀"},
        {"🇩🇪🇫🇷🇩", "🇩🇪 🇫🇷 🇩"},
        {"1️⃣12", "1️⃣ 1 2"},
        {"❤❤️", "❤ ❤️"},
        {"e\u0301a", "e\u0301 a"},
        {"हिन्दी", "हि न्दी"},
        {"สู้ๆ", "สู้ ๆ"},
        {"🏴󠁧󠁢󠁥󠁮󠁧󠁿!", "🏴󠁧󠁢󠁥󠁮󠁧󠁿 !"},
        // No font has a single picture for these.
        {"😀🏽", "😀 🏽"},
        {"a\u200Db", "a \u200D b"},
        {"1\uFE0F", "1 \uFE0F"},
        {"\xF0\x9F", "\uFFFD \uFFFD"},
    };
    for (auto [text, expected] : cases) {
        std::string parts;
        // ReadForward moves at past what it has read and answers zero at the end, which stops the
        // loop. Broken UTF-8 has to move it too: the two bytes of the last case give one U+FFFD
        // each.
        for (size_t at = 0; char32_t character = Emoji::ReadForward(text, at);)
            parts += (parts.empty() ? "" : " ") + Emoji::TextOf(character);
        EXPECT_EQ(parts, expected) << text;
    }
}

TEST(Emoji, HasAPictureInItsColors)
{
    // Half of all pixels plus half a row is the centre: 4 by 4 gives 8 + 2 = 10, which is row 2,
    // column 2.
    auto middle = [](const char* text) {
        Ref<Texture> picture = Emoji::Find(text);
        return picture ? picture->Pixels()[picture->Pixels().size() / 2 + picture->Width() / 2] : Color32();
    };
    Color32 heart = middle("❤"), flag = middle("🇫🇷");
    EXPECT_TRUE(heart.r > 200 && heart.g < 100 && heart.b < 100);
    EXPECT_EQ(std::min({flag.r, flag.g, flag.b}), flag.r) << "white in the shadow";
    for (const char* text : {"", "a", "1", "😀 ", "漢"})
        EXPECT_FALSE(Emoji::Find(text)) << text;
}
