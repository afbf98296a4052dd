/*
 * Hands made-up outcomes to the board's playback and checks what becomes of the money, the cells
 * and the chest. No throw is needed: the playback runs beside the current state, and Show lets
 * time pass until it must be complete. What the tests read afterwards is therefore a board at
 * rest.
 */
#include "game/BoardFixture.h"
#include "game/board/playback/GameBoardAction.h"
#include "shared/board/Shields.h"
#include "shared/board/SpyHunts.h"
#include "shared/board/Stars.h"
#include "shared/board/TurnOutputs.h"
#include "shared/board/cells/PayingCells.h"
#include "ui/windows/WindowId.h"

using namespace Game;
using testing::Contains;

namespace {

struct PlaybackTest : BoardFixture {
    void Show(Board::OutputList outputs, double seconds = 20)
    {
        auto playback = states->RunBeside<GameBoardAction>(std::move(outputs));
        Seconds(seconds);
        EXPECT_TRUE(playback->IsComplete());
    }

    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    const Board::BoardState& Rules() { return Get<GamePlayManager>().Game().GetLiveState(); }
};

}

TEST_F(PlaybackTest, AFailingOutcomeDoesNotKeepTheOthersFromBeingPaid)
{
    // Named before the playback runs, because the outcome for cell 99 reports its error during it.
    ExpectError("CellItemsOutputSubAction");
    constexpr int32_t beyond = 99;
    Show(
        {Board::CellItemsOutput(beyond, {{MoneyItem(), 5}}), Board::CellItemsOutput(9, {{MoneyItem(), 2000}}),
            Board::CellItemsOutput(9, {{MoneyItem(), 7}})}); // too little for a coin
    // The player starts with 10,000, and 5 + 2,000 + 7 are added. Even the 5 of the failing
    // outcome are paid, as is the sum too small for a coin.
    EXPECT_EQ(Money(), 12'012);
}

TEST_F(PlaybackTest, WhatLiesOnACellIsTakenAndAppearsElsewhere)
{
    int32_t cell = Rules().Shields->Cells[0], free = 30;
    Board::ShieldCollectOutput shield(cell);
    shield.CellsAdded = {free};
    Board::SpyHuntCollectOutput spy(Rules().SpyHunts->Cells[0]);
    // Makes sure that the cell is empty now. Otherwise the last expectation would hold without any
    // playback.
    ASSERT_TRUE(board->GetCellView(free)->CanAddAdditionalView());
    Show({shield, spy});
    EXPECT_TRUE(board->GetCellView(cell)->CanAddAdditionalView());
    EXPECT_TRUE(board->GetCellView(spy.Cell)->CanAddAdditionalView());
    EXPECT_FALSE(board->GetCellView(free)->CanAddAdditionalView());
}

TEST_F(PlaybackTest, StarsOfOtherCellsAreLeftAlone)
{
    // The cast to a reference throws if cell 1 is no shop, so the test cannot go on with the wrong
    // view.
    auto& shop = dynamic_cast<BusinessCellView&>(*board->GetCellView(1));
    Show({Board::StarLevelChangedOutput(1, 5), Board::StarLevelChangedOutput(0, 2)});
    // The object itself is kept, so the same star is looked at before and after the collecting.
    Ref<SceneObject> star = shop.GetStarContainer(5)->Object();
    EXPECT_TRUE(star->IsActive());

    Board::StarsCollectOutput stars;
    stars.Cells = {0, 1};
    Show({stars});
    EXPECT_FALSE(star->IsActive());
}

TEST_F(PlaybackTest, TheChestFillsUntilItIsOpenedAndThenIsClosedForAWhile)
{
    auto fill = [this] {
        Board::CommunityChestOutput chest(3);
        chest.Items = {{MoneyItem(), 3000}};
        chest.DebitCount = 1;
        Show({chest}, 2);
    };
    auto tap = [this] {
        Vec3 van = view->environment->communityChest->van->GetTransform()->Position();
        // The camera turns the van's place in the world into the point on the screen where a
        // finger would meet it.
        player.Tap(view->camera->Object()->Get<Camera>()->WorldToScreen(van));
        Seconds(4);
    };
    tap();
    // An empty chest pays nothing when it is tapped.
    EXPECT_EQ(Money(), 10'000);
    fill();
    fill();
    EXPECT_EQ(Money(), 10'000);
    tap();
    player.Press("COLLECT");
    Seconds(3);
    // Both fillings are paid together and only on COLLECT: 10,000 + 2 * 3,000.
    EXPECT_EQ(Money(), 16'000);
    fill();
    tap();
    EXPECT_EQ(Money(), 16'000);
    // Filled again but closed for now, the chest answers a tap with its popup and the money stays.
    EXPECT_TRUE(Get<WindowsManager>().IsOpened(WindowId::CommunityChestPopup));
}

TEST_F(PlaybackTest, ACollectedStarDoesNotComeBack)
{
    Board::StarsCollectOutput stars;
    stars.Cells = {1, 5, 8};
    // Both outcomes share one playback, so nothing that the first one started may switch the star
    // on after the second has taken it.
    Show({Board::StarLevelChangedOutput(1, 2), stars});
    EXPECT_FALSE(
        dynamic_cast<BusinessCellView&>(*board->GetCellView(1)).GetStarContainer(5)->Object()->IsActive());
}
