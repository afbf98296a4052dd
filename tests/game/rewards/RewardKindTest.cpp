#include "game/rewards/RewardKind.h"

#include "game/BoardFixture.h"

using namespace Game;

using RewardKindTest = BoardFixture;

TEST_F(RewardKindTest, ALineOfTextNamesAllThatIsWon)
{
    ItemDefinitionList won{{SkinItemTemplate{.SkinKey = "game_token_skin_01"}, 1}, {DiceItem(), 200},
        {SkinItemTemplate{.SkinKey = "unknown"}, 2}};
    EXPECT_EQ(RewardKind::Describe(context, won), "Rocket, 🎲\u00A0200, Piece\u00A0×2");
}
