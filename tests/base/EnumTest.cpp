/*
 * Checks the names, member lists and parsing that the ENUM macros add to an enum. The enums are
 * declared in a namespace and inside a struct, since the lookup has to work from both places.
 * CardRarity has a negative value, a gap and a value used twice, and most of the checks rest on
 * these.
 */
#include "base/Enum.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace Game {

// Rare follows Common and is 2, Epic is 2 + 8 = 10, and Epic2 is 2 again, so the name of 2 is that
// of the first member, Rare.
ENUM(CardRarity, (Unknown, -1), (Common, 1), (Rare), (Epic, Rare + 8), (Epic2, 2));
ENUM_OF(uint8_t, Corner, (Left), (Right));

struct Window {
    NESTED_ENUM(State, (Closed), (Open));
};

enum class Plain { A };

}

using namespace Base;
using Game::CardRarity;

TEST(EnumTest, NamesValues)
{
    EXPECT_EQ(NameOf(CardRarity::Rare), "Rare");
    EXPECT_EQ(NameOf(CardRarity(10)), "Epic");
    EXPECT_EQ(NameOf(CardRarity(7)), "7");
    EXPECT_EQ(NameOf(Game::Window::State::Open), "Open");
    // A value-initialized enum is 0, which no member has here.
    EXPECT_FALSE(IsMember(CardRarity()));
    static_assert(ListedEnum<Game::Corner> && !ListedEnum<Game::Plain>);
}

TEST(EnumTest, ListsMembers)
{
    EXPECT_THAT(EnumValues<CardRarity>(), ElementsAre(CardRarity::Unknown, CardRarity::Common,
                                              CardRarity::Rare, CardRarity::Epic, CardRarity::Epic2));
    // As an unsigned number -1 is the largest, so Unknown comes last. Rare and Epic2 are equal and
    // keep their declared order.
    EXPECT_THAT(EnumValuesByUnsignedValue<CardRarity>(),
        ElementsAre(
            CardRarity::Common, CardRarity::Rare, CardRarity::Epic2, CardRarity::Epic, CardRarity::Unknown));
}

TEST(EnumTest, ReadsNamesAndNumbers)
{
    EXPECT_EQ(ParseEnum<CardRarity>("Unknown"), CardRarity::Unknown);
    EXPECT_EQ(ParseEnum<CardRarity>("-5"), CardRarity(-5));
    EXPECT_EQ(ParseEnum<CardRarity>("rare"), std::nullopt);
    EXPECT_EQ(ParseEnumIgnoringCase<CardRarity>("rARE"), CardRarity::Rare);
    // 256 would wrap to 0, which is Left, if it were not checked against uint8_t.
    EXPECT_EQ(ParseEnum<Game::Corner>("256"), std::nullopt);
    for (const char* text : {"", "Rar", "Rare ", "1x", "99999999999999999999"})
        EXPECT_EQ(ParseEnumIgnoringCase<CardRarity>(text), std::nullopt) << text;
}
