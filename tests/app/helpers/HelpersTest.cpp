/*
 * Checks small stateless helpers by feeding them literal values: language codes, default player
 * names and avatars, name rules, title placeholders, colour parsing and script detection. Unknown
 * input generally yields a fallback or an empty result.
 */
#include "app/helpers/AsyncText.h"
#include "app/helpers/GameActionTypeHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/StringExtension.h"
#include "app/helpers/SystemLanguage.h"

using namespace Game;

TEST(SystemLanguage, IsKnownByItsCode)
{
    EXPECT_EQ(Iso6391ToLanguage("PT"), SystemLanguage::Portuguese);
    // Case and the region part do not hinder the lookup.
    EXPECT_EQ(Iso6391ToLanguage("zh-cn"), SystemLanguage::Chinese);
    EXPECT_EQ(LanguageToIso6391(SystemLanguage::ChineseTraditional), "zh-TW");
    EXPECT_EQ(LanguageToIso6391(SystemLanguage::Vietnamese), "vi");
    // A language without a code of its own is written as en, just as the unknown code xx is read
    // as English.
    EXPECT_EQ(LanguageToIso6391(SystemLanguage::Hindi), "en");
    EXPECT_EQ(Iso6391ToLanguage("xx"), SystemLanguage::English);
}

TEST(PlayerInfoHelper, GivesEachPlayerANameAndAPicture)
{
    EXPECT_EQ(PlayerInfoHelper::GetPlayerName(-33), "LuckyShot");
    EXPECT_EQ(PlayerInfoHelper::GetPlayerName(34), "SilentFang");
    // The picture number is the remainder by 7 plus one: 8 % 7 is 1, which gives 002.
    EXPECT_EQ(PlayerInfoHelper::GetPlayerAvatar(8), "avatar_002");
    EXPECT_EQ(PlayerInfoHelper::GetPlayerAvatar(0x8000'0000), "avatar_003"); // 2^31 % 7 is 2
    String name = "Ada", avatar = "meta_hero_014";
    // A name that is already set is kept, but the meta_hero_ picture is exchanged for one of the
    // avatar_ series.
    PlayerInfoHelper::FillDefaults(5, name, avatar);
    EXPECT_EQ(name + avatar, "Adaavatar_007");
}

TEST(PlayerInfoHelper, KeepsNamesSimple)
{
    struct {
        std::string name;
        PlayerNameState state;
        std::string kept;
    } const cases[] = {
        {"Al", PlayerNameState::ToShort, "Al"},
        {"Ada٣", PlayerNameState::Normal, "Ada٣"},
        {"AdaLovelaceOfOld", PlayerNameState::ToLong, "AdaLovelaceOfOld"},
        {"<b>Zoë_7", PlayerNameState::ContainsForbiddenSymbols, "bZo7"},
    };
    // Each case is copied, because CheckName also rewrites the name it is given. Forbidden symbols
    // are taken out, so <b>Zoë_7 becomes bZo7, while names of a wrong length stay as they are.
    for (auto [name, state, kept] : cases) {
        EXPECT_EQ(PlayerInfoHelper::CheckName(name), state);
        EXPECT_EQ(name, kept);
    }
}

TEST(GameActionTypeHelper, FillsTheNumbersOfATitle)
{
    using enum GameActionType;
    auto title = GameActionTypeHelper::GetTitleText;
    // Dice titles take their numbers from the action itself, 24 giving 2 and 4, and ignore the
    // count. PassLap uses the count, and zero leaves the placeholder standing.
    EXPECT_EQ(title("Roll {0} and {1}", DiceRoll24, 3), "Roll 2 and 4");
    EXPECT_EQ(title("Roll a sum of {0}", DiceSum07, 3), "Roll a sum of 7");
    EXPECT_EQ(title("Pass {0} times", PassLap, 5), "Pass 5 times");
    EXPECT_EQ(title("Pass {0} times", PassLap, 0), "Pass {0} times");
}

TEST(StringExtension, ReadsColoursFromOutside)
{
    // The # is optional and alpha comes last, so 80 is 128. Lengths other than six or eight digits
    // are refused.
    EXPECT_EQ(StringExtension::TryParseColor("#FF000080"), Color(Color32{255, 0, 0, 128}));
    EXPECT_EQ(StringExtension::TryParseColor("00ff00"), Colors::green);
    for (const char* text : {"", "#", "#fff", "00gg00", "123456789"})
        EXPECT_EQ(StringExtension::TryParseColor(text), std::nullopt);
}

TEST(AsyncText, TellsScriptsApart)
{
    EXPECT_TRUE(AsyncText::IsContainsArabic("a سلام"));
    EXPECT_TRUE(AsyncText::IsContainsCjk("ひ"));
    EXPECT_TRUE(AsyncText::IsContainsKorean("안"));
    EXPECT_FALSE(AsyncText::IsContainsKorean("Größe 日"));
}
