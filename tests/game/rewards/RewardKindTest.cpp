/*
 * Checks how rewards are put into words and what becomes of a reward that no window can show. The
 * latter must be paid all the same, without a window opening.
 */
#include "game/rewards/RewardKind.h"

#include "game/BoardFixture.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/OpenChestRewardWindow.h"
#include "game/rewards/RewardWindow.h"

using namespace Game;

using RewardKindTest = BoardFixture;

TEST_F(RewardKindTest, ALineOfTextNamesAllThatIsWon)
{
    // A known skin gives its own name and an unknown one the general word. A single piece goes
    // without a number, and a no-break space keeps each number beside its word.
    ItemDefinitionList won{{SkinItemTemplate{.SkinKey = "game_token_skin_01"}, 1}, {DiceItem(), 200},
        {SkinItemTemplate{.SkinKey = "unknown"}, 2}};
    EXPECT_EQ(RewardKind::Describe(context, won), "Rocket, 🎲\u00A0200, Piece\u00A0×2");
}

// The settings may pay things of a feature that this game lacks.
TEST_F(RewardKindTest, NoWindowOpensForWhatNothingCanShow)
{
    const Item pack = CardPackItemTemplate{.PackRootKey = "season_common"};
    auto& items = Get<GameItemsManager>();
    auto& windows = Get<WindowsManager>();
    windows.ShowChain(RewardWindowData{.Items = items.Owe({{pack, 1}})});
    windows.ShowChain(OpenChestRewardWindowData{.Items = items.Owe({{pack, 2}})});
    Seconds(10);
    EXPECT_EQ(windows.TotalOpened(), 0);
    // Both chains were skipped, yet their debts are paid: 1 + 2 = 3 packs.
    EXPECT_EQ(Get<InventoryManager>().GetItemAmount(pack), 3);
}
