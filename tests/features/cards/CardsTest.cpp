/*
 * Plays the card album through the offline game: packs fill sets, doubles bring stars for the
 * safe, and a finished or expired album gives way to the next. Tests first put an album state or
 * changed settings in place, then open packs directly or through windows, and compare the
 * manager's state with what the screen shows. The steps between calls matter, because windows need
 * them to open, change and close.
 */
#include "engine/assets/Assets.h"
#include "engine/platform/Screen.h"
#include "features/FeatureFixture.h"
#include "features/cards/AlbumOpenPackWindow.h"
#include "features/cards/AlbumWindow.h"
#include "features/cards/GameCardsManager.h"
#include "features/cards/InfoCardsChancesPopup.h"
#include "features/cards/SafePopup.h"
#include "features/cards/SetPocketView.h"
#include "game/rewards/RewardWindow.h"
#include "sdk/time/INtpTimer.h"
#include "server/RpcManager.h"
#include "server/settings/GameSettingsManager.h"
#include "ui/windows/WindowId.h"

using namespace Game;
using namespace Shared::Profile;
using testing::Contains;

namespace {

struct CardsTest : FeatureFixture {
    CardsTest() { Get<AppStateManager>().SwitchToState(AppState::OfflineGame); }

    // Starts the storage again with the given album. The intro reward is marked as claimed first,
    // so that a test doesn't have to deal with it; the album is taken by value, so the caller's
    // own copy keeps its flag.
    void BeginWith(CardsState album)
    {
        album.Complete.IntroRewardClaimed = true;
        cards.SetState(Nested<CardsState>(album));
        Get<GameStorageManager>().Begin();
    }

    // Replaces a scope of the settings from now on.
    void ChangeSettings(const char* scope, const char* text)
    {
        // The lambda copies the two pointers and not the characters, and it may run long after
        // this call. Pass string literals or other text that outlives the fixture.
        Assets::Add(scope, [=] { return std::make_unique<TextAsset>(text); });
        // The asset has to be replaced before the settings are read, and the storage begins last
        // so that it starts from the new settings.
        Get<GameSettingsManager>().ReadLocal();
        Get<GameStorageManager>().Begin();
    }

    // Opens a window by the id its data carries, and gives it 40 steps to appear before a test
    // reads texts or presses buttons.
    void Open(AnyWindowData data)
    {
        windows.Open(data.Id(), data);
        player.Steps(40);
    }

    const Item pack = CardPackItemTemplate{.PackRootKey = "season_common"};
    WindowsManager& windows = Get<WindowsManager>();
    InventoryManager& inventory = Get<InventoryManager>();
    GameCardsManager& cards = Get<GameCardsManager>();
};

}

// The first packs of a new album are drawn so that this is certain, whatever kinds of packs follow the first.
TEST_F(CardsTest, TheFirstFourPacksFillASetAndOpenASafe)
{
    // A copy from before any pack was opened. Each round returns to it, so that no cards or stars
    // leak from one order of packs into the next.
    const CardsState fresh = *cards.GetState();
    const char* kinds[] = {"season_common", "season_uncommon", "season_rare"};
    // The three digits of the number in base 3 choose the second, third and fourth pack, which
    // gives 3 * 3 * 3 = 27 orders. For 14 they are 14 % 3 = 2 (rare), 14 / 3 % 3 = 1 (uncommon)
    // and 14 / 9 = 1 (uncommon), after a first pack that is common.
    for (int32_t order = 0; order < 27; ++order) {
        cards.SetState(Nested<CardsState>(fresh));
        Get<GameStorageManager>().Begin();
        for (const char* kind : {kinds[0], kinds[order % 3], kinds[order / 3 % 3], kinds[order / 9]}) {
            Item item = CardPackItemTemplate{.PackRootKey = kind};
            inventory.AddItem(item, 1);
            cards.OpenPack(item);
        }
        EXPECT_TRUE(cards.IsFull(cards.Config().Cards.Sets[0])) << order;
        EXPECT_EQ(cards.GetSafeState(cards.Config().RepeatsSafe.Items.back()), SafeState::CanOpen) << order;
    }
}

// Completes the album twice. The first time another album follows and the pack opens once more in
// it; the second time the same album starts over, and the chain ends with the intro.
TEST_F(CardsTest, AFullAlbumPaysSetAfterSetAndTheNextOneFollows)
{
    std::string story;
    windows.OPEN.Add(&context, [&](WindowId id, const AnyWindowData&) { story += NameOf(id) + " "; });
    Get<PlayerModel>().SetAuto(true);
    auto fill = [&] {
        CardsState album = *cards.GetState();
        for (const CardSetDto& set : cards.Config().Cards.Sets) {
            for (const CardItemDto& card : set.Cards)
                album.Cards.push_back({.CardKey = card.Key, .Count = 1});
        }
        BeginWith(album);
        EXPECT_TRUE(cards.IsCompleted());
        // Cleared only after the album was set up, so that the story holds just the windows of the
        // chain below.
        story = {};
        inventory.AddItem(pack, 1);
        Task<> chain = windows.ShowChain(AlbumOpenPackWindowData{.Pack = pack});
        // Nothing is pressed here: the player is on auto, so the whole chain has to come to its
        // end by itself within the limit.
        EXPECT_TRUE(player.Until([&] { return chain.IsDone(); }, 120));
    };
    const std::string open = "AlbumOpenCardsPackWindow ", set = "AlbumSetCompletedWindow ",
                      celebrations = open + set + set + set + set + set + set +
                                     "AlbumCollectionCompletedWindow AlbumIntroWindow ";
    fill();
    EXPECT_EQ(story, celebrations + open);
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), 50 + 10 + 25 + 40 + 60 + 40 + 40 + 200);
    EXPECT_EQ(cards.Config().Cards.Name, "Round the World");
    EXPECT_EQ(cards.GetState()->Cards.Count(), 3); // the cards of the new album's first pack

    fill(); // there is no other album, so this one begins anew
    EXPECT_EQ(story, celebrations);
    EXPECT_EQ(cards.Config().Cards.Name, "Round the World");
    EXPECT_EQ(cards.GetState()->Complete.CompleteCount, 1);
    // Asking takes the tooltip away, so the first call gets it and the second finds nothing.
    EXPECT_TRUE(cards.TakeRepeatableTooltip());
    EXPECT_FALSE(cards.TakeRepeatableTooltip());
}

// The tap comes 70 steps after the window was asked for, at the spot of a button that isn't there
// yet. A press right after it must fail, and 20 steps later the button works, so the hurried
// window is still open with its cards.
TEST_F(CardsTest, WhoHurriesThePackByTwoTapsStillSeesItsCards)
{
    inventory.AddItem(pack, 1);
    Open(AlbumOpenPackWindowData{.Pack = pack});
    player.Steps(30);
    player.Tap(Screen::Area().Size() * Vec2(0.5f, 0.08f)); // where the button will be
    EXPECT_FALSE(player.Press("COLLECT"));
    player.Steps(20);
    EXPECT_TRUE(player.Press("COLLECT"));
}

TEST_F(CardsTest, AfterThreeWeeksTheNextAlbumBeginsOnceAllIsPaid)
{
    // The first set is full but not yet paid, and the season starts now, so stepping 21 days has
    // both a reward to pay and an album to end.
    CardsState album{.Safe = {.StarsCount = 7}, .StartedAt = Get<INtpTimer>().GetCurrentUnixTimeInt()};
    for (const CardItemDto& card : cards.Config().Cards.Sets[0].Cards)
        album.Cards.push_back({.CardKey = card.Key, .Count = 1});
    BeginWith(album);
    Open(AlbumWindowData{});
    runtime.Step(21 * 24 * 3600);
    ASSERT_TRUE(player.Until([&] { return windows.IsOpened(WindowId::AlbumSetCompletedWindow); }));
    // The album window has to give way to the unpaid set. The intro of the next album follows only
    // after COLLECT, and the 7 stars move on with the player.
    EXPECT_FALSE(windows.IsOpened(WindowId::AlbumWindow));
    ASSERT_TRUE(player.Until([&] { return player.Press("COLLECT"); }));
    ASSERT_TRUE(player.Until([&] { return windows.IsOpened(WindowId::AlbumIntroWindow); }));
    EXPECT_EQ(cards.Config().Cards.Name, "Round the World");
    EXPECT_EQ(cards.GetState()->Safe.StarsCount, 7);
}

TEST_F(CardsTest, AnAlbumClosesAsItsSeasonEndsAndStaysOpenBeforeTheNextOne)
{
    Get<RpcManager>().Settings.Online = true; // so that only a service begins the next season
    // The season ends in 60 seconds, exactly the time stepped below. The album that is opened
    // after that end must stay, or the player couldn't look at it while waiting for the next
    // season.
    BeginWith({.FinishAt = Get<INtpTimer>().GetCurrentUnixTimeInt() + 60});
    Open(AlbumWindowData{});
    runtime.Step(60);
    EXPECT_TRUE(player.Until([&] { return !windows.IsOpened(WindowId::AlbumWindow); }));
    player.Steps(60);
    Open(AlbumWindowData{});
    player.Steps(120);
    EXPECT_TRUE(windows.IsOpened(WindowId::AlbumWindow));
}

// The settings hold a single set and the screen is wide. Pockets are counted below all scene
// roots, so one left empty anywhere would raise the sum above 1.
TEST_F(CardsTest, AWideAlbumHasNoPocketsWithoutASet)
{
    ChangeSettings("CardSetsScope", R"({"Items":[{"CollectionRootKey":"season_default",
        "Sets":[{"SetKey":"a","Cards":[{"Key":"only","Rarity":1}]}]}]})");
    Screen::Inject(1280, 720);
    Open(AlbumWindowData{});
    size_t pockets = 0;
    for (SceneObject* root : SceneRoots())
        pockets += root->FindAllBelow<SetPocketView>(true).size();
    EXPECT_EQ(pockets, 1);
}

// The only card there is has one star and the pack draws two cards of one star, so both draws must
// give the same card. The first is new, and the second turns into one star for the safe.
TEST_F(CardsTest, ACardThatComesTwiceInAPackIsNewOnce)
{
    ChangeSettings("CardCollectionScope", R"({"Items":[{"Key":"season_default_s1",
        "RootKey":"season_default","Type":1,"DropDuplicates":true}]})");
    ChangeSettings("CardPackScope", R"({"Items":[{"Key":"season_common_s1","RootKey":"season_common",
        "CollectionType":1,"Cards":[{"Count":2,"RarityChances":{"Star1":1}}]}]})");
    ChangeSettings("CardSetsScope", R"({"Items":[{"CollectionRootKey":"season_default",
        "Sets":[{"SetKey":"a","Cards":[{"Key":"only","Rarity":1}]}]}]})");
    inventory.AddItem(pack, 1);
    auto drawn = cards.OpenPack(pack).Cards;
    ASSERT_EQ(drawn.size(), 2);
    EXPECT_TRUE(drawn[0].IsNew);
    EXPECT_FALSE(drawn[1].IsNew);
    EXPECT_EQ(cards.GetState()->Safe.StarsCount, 1);
    EXPECT_TRUE(cards.OpenPack(pack).Cards.empty()); // he has no other
}

TEST_F(CardsTest, ASafeThatWasOpenedTooOftenWaitsOrCosts)
{
    // With 25 stars the safe for 75 is refused and the one for 20 opens, which leaves 5. The
    // medium safe was already opened twice, so after this third time it shows a countdown or takes
    // money.
    BeginWith({.Safe = {.StarsCount = 25, .OpenCount = {{"Medium", 2}}}});
    Open(SafePopupData{});
    ASSERT_TRUE(player.Press("🌟 75"));
    player.Steps(10);
    EXPECT_THAT(player.VisibleTexts(), Contains("You need more card stars. Cards you get twice bring them."));
    ASSERT_TRUE(player.Press("🌟 20"));
    player.Steps(90);
    ASSERT_TRUE(player.Press("COLLECT"));
    player.Steps(120);
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), 50 + 12);
    // Read after the safe's reward was collected, so that the difference below is the price alone.
    int64_t money = inventory.GetItemAmount(MoneyItem());

    Open(SafePopupData{});
    EXPECT_THAT(player.VisibleTexts(), Contains(testing::StartsWith("⏳ 5")));
    ASSERT_TRUE(player.Press("💵 2,000"));
    player.Steps(10);
    EXPECT_EQ(inventory.GetItemAmount(MoneyItem()), money - 2000);
    EXPECT_THAT(player.VisibleTexts(), Contains("5 / 20"));
}

// A chance is a rarity's share of all cards in the pack. The rare pack has one card with weights 2
// to 1 and two cards at 50 to 50, three in all: one star gets (2/3 + 1) / 3 = 55.6%, two stars
// (1/3) / 3 = 11.1% and three stars 1 / 3 = 33.3%.
TEST_F(CardsTest, APackTellsWhatCanBeInIt)
{
    ChangeSettings("CardPackScope", R"({"Items":[
        {"Key":"season_common_s1","RootKey":"season_common","Cards":[{"Count":1,"RarityChances":{"Star4":1}}]},
        {"Key":"season_rare_s1","RootKey":"season_rare","Type":"Rare","Cards":[{"Count":1,"RarityChances":{"Star1":2,"Star2":1}},
            {"Count":2,"RarityChances":{"Star1":50,"Star3":50}}]}]})");
    Open(InfoCardsChancesPopupData{.Pack = pack});
    EXPECT_EQ(std::ranges::count(player.VisibleTexts(), "0%"), 5);
    EXPECT_THAT(player.VisibleTexts(), Contains("One card is sure to have 4 stars."));
    windows.CloseAll();
    player.Steps(20);
    Open(InfoCardsChancesPopupData{.Pack = CardPackItemTemplate{.PackRootKey = "season_rare"}});
    for (const char* words : {"Rare pack", "55.6%", "11.1%", "33.3%"})
        EXPECT_THAT(player.VisibleTexts(), Contains(words));

    windows.CloseAll();
    player.Steps(20);
    Open(RewardWindowData{.Items = {{{CardPackItemTemplate{.PackRootKey = "season_rare"}, 1}}}});
    for (const char* words : {"🌟🌟🌟", "3🃏"})
        EXPECT_THAT(player.VisibleTexts(), Contains(words));
}

TEST_F(CardsTest, WithoutSettingsTheAlbumIsEmptyAndPacksWait)
{
    inventory.AddItem(pack, 1);
    // The first scope stays empty in the second round, which therefore runs without both. The pack
    // must still be in the inventory each time, since a window that can't show cards may not use
    // it up.
    for (const char* scope : {"CardSetsScope", "CardCollectionSegmentScope"}) {
        ChangeSettings(scope, "{}");
        Open(AlbumOpenPackWindowData{.Pack = pack});
        EXPECT_EQ(windows.TotalOpened(), 0);
        EXPECT_EQ(inventory.GetItemAmount(pack), 1);
        Open(AlbumWindowData{});
        EXPECT_THAT(player.VisibleTexts(), Contains("0 / 0"));
        windows.CloseAll();
        EXPECT_EQ(cards.GetState()->SegmentKey, "default"); // so the player can go on with it
    }
}

// The saved album names a collection that the settings don't have. Packs can be opened all the
// same, and the stars outlive the change.
TEST_F(CardsTest, AnAlbumThatNewSettingsLackMakesRoomForAnother)
{
    BeginWith({.CollectionRootKey = "gone", .Safe = {.StarsCount = 7}});
    EXPECT_TRUE(cards.CanOpen(pack));
    EXPECT_EQ(cards.GetState()->Safe.StarsCount, 7);
}
