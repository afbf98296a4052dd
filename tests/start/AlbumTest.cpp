/*
 * Ends the game at awkward moments while card packs are given, opened and collected, and checks
 * after each restart that nothing was lost or paid twice. The fixture counts the packs given, and
 * its Kill works out from the saved album how many cards, stars and dice there should be. That
 * works only while the count of given packs is kept in step with what the game hands out.
 */
#include "app/helpers/ItemsHelper.h"
#include "base/Find.h"
#include "engine/assets/Assets.h"
#include "features/cards/GameCardsManager.h"
#include "game/board/GamePlayManager.h"
#include "start/KilledGame.h"
#include "ui/windows/WindowId.h"

using namespace Game;

namespace {

constexpr const char* queue = R"({"Groups": [{"Triggers": [{"Trigger": "Login"}],
    "Windows": [{"Window": "GiftLetterWindow", "Priority": 2}, {"Window": "AlbumOpenCardsPackWindow"}]}]})";

struct AlbumTest : KilledGame {
    AlbumTest() : KilledGame({.queue = queue}) {}

    // Sums what has been granted but not yet handed over. Kill adds it to the inventory, since a
    // reward may be in either place when the game ends.
    int64_t CountOwed(ItemType type)
    {
        int64_t amount = 0;
        for (const OwedEntry& owed : GetRunning<OwedItems>().GetState()->Owed)
            amount += Game::ItemsHelper::GetItemsByType(owed.Items, type);
        return amount;
    }

    static int64_t CountDice(const Rewards& rewards)
    {
        int64_t dice = 0;
        for (const Reward& reward : rewards)
            dice += reward.Item.Template.Is<DiceItemTemplate>() ? reward.Item.Amount : 0;
        return dice;
    }

    // Whatever the player has seen by then, he has what his packs and his album have brought, and no more.
    void Kill()
    {
        // Comes first, so that the state below is read from the game that runs afterwards.
        // References taken before a kill must not be used after it.
        KilledGame::Kill();
        auto& cards = GetRunning<GameCardsManager>();
        const Profile::CardsState& album = *cards.GetState();
        int64_t copies = 0, stars = 0, dice = 60; // of which an earlier level has paid 10
        for (const auto& set : cards.Config().Cards.Sets) {
            for (const auto& card : set.Cards) {
                int64_t count = cards.GetCardCount(card.Key);
                copies += count;
                // The first copy goes into the album and the others bring stars: three copies of
                // rarity 2 give (3 - 1) * 2 = 4. The lower bound keeps a card he lacks from
                // counting as -1.
                stars += std::max<int64_t>(count - 1, 0) * int64_t(card.Rarity);
            }
            dice += album.Complete.SetRewardClaimed.Get(set.SetKey)
                        ? CountDice(cards.GetSetRewards(set.SetKey))
                        : 0;
        }
        for (const auto& safe : cards.Config().RepeatsSafe.Items) {
            int32_t opened = album.Safe.OpenCount.Get(safe.Key);
            stars -= opened * safe.StarsPrice;
            dice += opened * Game::ItemsHelper::GetItemsByType(safe.CompleteRewards, ItemType::Dice);
        }
        int64_t packs = GetRunning<InventoryManager>().GetItemAmount(pack) + CountOwed(ItemType::CardPack);
        // A pack holds two cards. With 13 given and 3 unopened, 3 * 2 + 20 cards make 26.
        EXPECT_EQ(packs * 2 + copies, given * 2);
        EXPECT_EQ(album.Safe.StarsCount, stars);
        EXPECT_EQ(Dices() + CountOwed(ItemType::Dice), dice);
    }

    void Give(int64_t packs)
    {
        GetRunning<InventoryManager>().AddItem(pack, packs);
        given += packs;
    }

    const Item pack = CardPackItemTemplate{.PackRootKey = "season_common"};
    int64_t given = 0;
};

}

TEST_F(AlbumTest, NoCardIsLostOrDoubledWheneverTheGameEnds)
{
    PlayUntil(WindowId::GiftLetterWindow);
    for (int32_t i = 0; i < 5; ++i)
        GetRunning<GamePlayManager>().ClientEvents.CITY_UPGRADE.Invoke({});
    PlayUntil(WindowId::AlbumIntroWindow);
    // The game has handed out this pack itself, without Give, so it is entered by hand.
    given = 1;
    Kill();
    PlayUntil(WindowId::AlbumOpenCardsPackWindow);
    Kill();

    Give(12);
    auto& cards = GetRunning<GameCardsManager>();
    // Opens packs directly, without any window. An empty result ends the test instead of looping
    // forever when the packs run out.
    while (!cards.IsFull(cards.Config().Cards.Sets[0]))
        ASSERT_FALSE(cards.OpenPack(pack).Cards.empty());
    Kill(); // nobody has told him that the set is full
    PlayUntil(WindowId::AlbumSetCompletedWindow);
    Kill();
    PlayUntil(WindowId::AlbumOpenCardsPackWindow);
    player->Steps(300);
    ASSERT_TRUE(player->Press("COLLECT"));
    // Ends the game soon after the press, when the reward may still be on its way.
    player->Steps(5);
    Kill();

    auto& windows = GetRunning<WindowsManager>();
    // A window can remain after the last pack is opened, so both have to be used up.
    while (GetRunning<InventoryManager>().HasItem(pack, 1) || windows.TotalOpened() > 0) {
        if (!player->Press("COLLECT"))
            player->Tap({300, 300});
        player->Steps(30);
    }
    for (const char* button : {"CARDS", "safe", "🌟 3"}) {
        ASSERT_TRUE(player->Press(button)) << button;
        player->Steps(30);
    }
    EXPECT_TRUE(windows.IsOpened(WindowId::RewardWindow));
    Kill();
    EXPECT_EQ(GetRunning<GameCardsManager>().GetState()->Safe.OpenCount.Get("Small"), 1);
}
