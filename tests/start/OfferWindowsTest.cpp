/*
 * Follows shop offers from the event that brings them up to the dice that arrive, and checks how
 * they look. The first tests play with the sample shop on the device: the queue reacts to a login
 * or to a lack of dice, the player presses buttons by their texts, and his dice are counted before
 * and after. The later ones restock the shop of the local services with an edited catalogue before
 * the game starts, then open windows directly and search the scene for the pictures and views that
 * the catalogue names.
 */
#include "game/shop/OfferWindows.h"
#include "features/piggypath/PiggyPathWindow.h"
#include "features/stampclub/StampClubWindow.h"
#include "framework/actions/ActionManager.h"
#include "game/ads/AdAidWindow.h"
#include "game/board/GameMultiplierManager.h"
#include "game/lobby/LobbyView.h"
#include "game/offers/OfferActions.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferButtons.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferTaskPopup.h"
#include "game/shop/ShopWindow.h"
#include "sdk/shop/SampleShop.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/StampsService.h"
#include "start/KilledGame.h"
#include "start/OnlineGameTest.h"
#include "ui/windows/WindowId.h"

using namespace Game;
using testing::Contains;
using testing::Not;

namespace {

// At a login the starter pack comes up. Without dice the offer window is asked first, and the shop
// is added only if nothing else is in the queue, so a player for whom there is no such offer still
// sees something.
constexpr const char* queue = R"({"Groups": [
    {"Triggers": [{"Trigger": "Login"}], "Windows": [
        {"Window": "OfferStarterSpecialPackPopup", "OfferPlacement": "MainScreen", "Limit": 1}]},
    {"Triggers": [{"Trigger": "NoDice"}], "Windows": [
        {"Window": "OfferNoDiceNoMoneyWindow", "OfferPlacement": "noDice"},
        {"Window": "ShopWindow", "AddIfQueueIsEmpty": true}]}]})";

struct OfferWindowsTest : KilledGame {
    OfferWindowsTest() : KilledGame({.queue = queue}) {}

    // Pays, collects, and is back at the board.
    int64_t Buy(std::string_view price)
    {
        // The three buttons belong to windows that follow each other, so each press waits until
        // its button is there. Dice that are still owed are paid out before the difference is
        // taken, otherwise those on their way would be missing from the result.
        int64_t before = Dices();
        for (std::string_view button : {price, std::string_view("BUY"), std::string_view("COLLECT")})
            EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
        Rest();
        GetRunning<OwedItems>().PayAll();
        return Dices() - before;
    }

    void RunOutOfDice()
    {
        // Takes exactly what he has, which leaves zero, and then presses ROLL, since it is the
        // attempt to throw that brings the window. Either of two titles will do, because the offer
        // depends on what the player has bought before.
        GetRunning<GameDiceProgressManager>().AddDices(-Dices());
        EXPECT_TRUE(player->Until([&] { return player->Press("ROLL"); }));
        player->Steps(60);
        EXPECT_THAT(player->VisibleTexts(), Contains(testing::AnyOf("Out of dice!", "Need more dice?")));
    }
};

}

TEST_F(OfferWindowsTest, ThePlayerBuysWhatComesToHim)
{
    EXPECT_THAT(player->VisibleTexts(), Contains("Starter pack"));
    EXPECT_EQ(Buy("$0.99"), 200);
    for (const OfferItemInfo& offer : GetRunning<GameOffers>().GetOffers(OfferPlacement::MainScreen))
        EXPECT_NE(offer.Key(), "starter");

    // Who has paid before may choose how many he wants, once a day. He goes on with the same bet.
    GetRunning<GameMultiplierManager>().TryToIncreaseMultiplier();
    // The bet is raised first, so that a fall back to the lowest one while he has no dice would be
    // noticed after the purchase.
    int32_t bet = GetRunning<GameMultiplierManager>().CurrentMultiplier();
    RunOutOfDice();
    EXPECT_EQ(Buy("$7.99"), 1500);
    EXPECT_EQ(GetRunning<GameMultiplierManager>().CurrentMultiplier(), bet);
    RunOutOfDice();
    // The choice of sizes was bought a moment ago and is used up for the day, so the second time a
    // different offer at $0.99 takes its place.
    EXPECT_THAT(player->VisibleTexts(), Not(Contains("$7.99")));
    EXPECT_EQ(Buy("$0.99"), 150);
}

TEST_F(OfferWindowsTest, WhoeverWaitsForHisDiceGoesOnWithThem)
{
    EXPECT_TRUE(player->Press("close")); // the starter pack
    player->Steps(60);
    RunOutOfDice();
    // Half an hour passes at once, with the window for a lack of dice still open. ROLL can be
    // pressed again only if that window has gone by itself, as nobody closes it here.
    runtime->Step(30 * 60);
    EXPECT_TRUE(player->Until([&] { return player->Press("ROLL"); }));
    EXPECT_EQ(Dices(), 4);
}

TEST_F(OfferWindowsTest, WhoeverCannotThrowSeesTheNextOfferAtOnce)
{
    EXPECT_TRUE(player->Press("close")); // the starter pack
    player->Steps(60);
    RunOutOfDice();
    EXPECT_TRUE(player->Press("close"));
    player->Steps(60);
    // The button must be there without a new start of the game: closing the window unpaid is
    // enough to bring the special offer.
    EXPECT_NE(GetRunning<OfferButtons>().Find("offer special"), nullptr);
}

TEST_F(OfferWindowsTest, AnybodyMayShowThemAtOnce)
{
    auto& windows = GetRunning<WindowsManager>();
    auto& actions = GetRunning<ActionManager>();
    auto closeAll = [&] {
        for (WindowId window : {WindowId::OfferStarterSpecialPackPopup, WindowId::OfferNoDiceNoMoneyWindow,
                 WindowId::ShopWindow})
            windows.Close(window);
        player->Steps(60);
    };
    // The login has already opened the starter pack. It has to be closed here and between the
    // cases, or a window left from before would pass for the one that the action should open.
    closeAll();
    actions.AddAction<ShowStarterPackOfferAction>(PlacementOfferData{OfferPlacement::MainScreen});
    player->Steps(60);
    EXPECT_TRUE(windows.IsOpened(WindowId::OfferStarterSpecialPackPopup));
    closeAll();
    // No offer has this placement, so the action must end without opening a window.
    actions.AddAction<ShowStarterPackOfferAction>(PlacementOfferData{"nowhere"});
    EXPECT_EQ(windows.TotalOpened(), 0);
    actions.AddAction<ShowNoDiceNoMoneyOfferAction>(PlacementOfferData{OfferPlacement::NoMoney}, 100'000);
    player->Steps(60);
    EXPECT_TRUE(windows.IsOpened(WindowId::OfferNoDiceNoMoneyWindow));
    closeAll();
    // Only who has paid before is offered dice.
    actions.AddAction<ShowNoDiceNoMoneyOfferAction>(PlacementOfferData{OfferPlacement::NoDice});
    EXPECT_TRUE(windows.IsOpened(WindowId::ShopWindow));
}

// With PICTURES=folder in the environment it saves pictures of the windows there.
TEST_F(OnlineGameTest, DesignersChooseAmongViewsByTheirNames)
{
    // The catalogue is edited as text, so each pattern has to match the written JSON to the
    // letter, spaces included. The shop is restocked before StartGame(), so that the first
    // catalogue the game gets is already the edited one.
    std::string catalogue = ToJson(SampleShop::ReadCatalogue());
    catalogue = Replace(catalogue, R"("OFFER_BUNDLE",)", R"("OFFER_BUNDLE", "PrefabName": "ShopBundleSea",)");
    catalogue = Replace(catalogue, R"("OFFER_TASK",)", R"("OFFER_TASK", "BannerPrefab": "PosterFrame",)");
    catalogue =
        Replace(catalogue, R"("suf": "large",)", R"("suf": "large", "add": {"HeaderImage": "cover_dog"},)");
    services.shop.Restock(FromJson<OfferResponseData>(catalogue));
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);

    // A view shows itself by the name of the object above one of its images, a picture by the name
    // of its sprite. Either counts as a match, so one check serves both kinds of case. An image
    // may have no parent and no sprite, hence the tests for null.
    auto isShown = [](std::string_view name) {
        return std::ranges::any_of(SceneRoots(), [&](SceneObject* root) {
            auto parts = root->FindAllBelow<Image>(true);
            return std::ranges::any_of(parts, [&](const Ref<Image>& part) {
                Ref<SceneObject> parent = part->Object()->Parent();
                bool isNamed = parent && parent->Name() == name;
                return isNamed || (part->GetSprite() && part->GetSprite()->name == name);
            });
        });
    };
    auto offer = [this](const char* key) { return *Get<GameOffers>().GetOffer(key, true); };
    // Both are copies of the weekend offer, changed only for their windows. The first names its
    // picture. The second names none and is of the boss type, so the window has to choose a
    // picture by the type alone.
    OfferItemInfo starter = offer("weekend"), boss = starter;
    starter.Look.Image = "banner_offer_pack_starter";
    boss.Look.Image = {};
    boss.Look.OfferType = OfferType::Boss;
    const std::tuple<const char*, AnyWindowData, const char*> cases[] = {
        {"card", ShopWindowData{}, "ShopBundleSea"},
        {"task", OfferTaskPopupData{.Info = Get<OfferFamilies>().GetTasks(OfferPlacement::MainScreen)[0]},
            "PosterFrame"},
        {"prize", RewardVariationsPopupData{.Frame = "MedalFrame"}, "MedalFrame"},
        {"hole", RewardVariationsPopupData{.Frame = "PortholeFrame"}, "PortholeFrame"},
        {"starter", OfferStarterSpecialPackPopupData{.Offer = starter}, "banner_offer_pack_starter"},
        {"boss", OfferStarterSpecialPackPopupData{.Offer = boss}, "seller_3"},
        {"variant", OfferNoDiceMoneyTrioWindowData{.Offer = offer("dice_sizes")}, "cover_dog"}};
    for (const auto& [name, window, part] : cases) {
        Get<WindowsManager>().Open(window.Id(), window);
        player.Steps(90);
        if (const char* folder = std::getenv("PICTURES"))
            player.WritePng(fmt::format("{}/{}.png", folder, name));
        EXPECT_TRUE(isShown(part)) << name;
        Get<WindowsManager>().Close(window.Id());
        player.Steps(30);
    }
}

// With PICTURES=folder in the environment it saves pictures of the windows there.
TEST_F(OnlineGameTest, OffersLookAsTheirDesignersLike)
{
    std::string catalogue = ToJson(SampleShop::ReadCatalogue());
    // The keys that are there already are renamed before the new ones go in. In the other order
    // the new keys would be renamed as well, and without renaming an offer could hold the same key
    // twice.
    catalogue = Replace(catalogue, R"("IconImage")", R"("WasIconImage")");
    catalogue = Replace(catalogue, R"("Image")", R"("WasImage")");
    catalogue = Replace(catalogue, R"("Title":)",
        R"("TitleColor": "ffe14d", "TitleColorStroke": "5b2a86", "Image": "cover_panda", "BackImage": "moon",
            "HeaderAdditionalImageName": "icon_ruby", "OfferBackImage": "page_green",
            "IconTitle": "OFFER_SPECIAL", "IconImage": "icon_mail", "IconFrameImage": "frame_blue", "Title":)");
    catalogue = Replace(catalogue, R"("suf": "dice")", R"("suf": "dice", "add": {"Image": "cover_rabbit"})");
    services.shop.Restock(FromJson<OfferResponseData>(catalogue));
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);

    // Gathers the names of the sprites from the whole scene and asks only that the wanted ones are
    // among them, since the lobby and the window show many others. An image without a sprite adds
    // an empty name, which does no harm to a superset.
    auto expect = [&](std::string_view place, std::vector<std::string> pictures) {
        player.Steps(60);
        if (const char* folder = std::getenv("PICTURES"))
            player.WritePng(fmt::format("{}/{}.png", folder, place));
        std::set<std::string> shown;
        for (SceneObject* root : SceneRoots()) {
            for (const Ref<Image>& image : root->FindAllBelow<Image>(true))
                shown.insert(image->GetSprite() ? image->GetSprite()->name : "");
        }
        EXPECT_THAT(shown, testing::IsSupersetOf(pictures)) << place;
    };
    expect("buttons", {"icon_mail", "frame_blue"});
    // The second text must differ from the title, so a button that merely repeats its title
    // doesn't count as one that shows the time.
    auto hasTitleAndTime = [](const Ref<HudItemView>& item) {
        return !item->title->GetText().empty() && item->words->GetText() != item->title->GetText();
    };
    EXPECT_TRUE(std::ranges::any_of(
        Get<LobbyView>().leftItems->Object()->FindAllBelow<HudItemView>(), hasTitleAndTime));

    auto& windows = Get<WindowsManager>();
    auto offer = [this](const char* key) { return *Get<GameOffers>().GetOffer(key, true); };
    const std::pair<AnyWindowData, const char*> cases[] = {{ShopWindowData{}, "cover_panda"},
        {WeekendOfferPopupData{.Offer = offer("weekend")}, "cover_panda"},
        // The picture of one of its variants.
        {ChooseOneOfferWindowData{.Offer = offer("choose")}, "cover_rabbit"},
        {EndlessOfferWindowData{.ChainInfo = *Get<OfferFamilies>().GetChain("progress_chain")},
            "cover_panda"},
        {PiggyPathWindowData{.Info = *Get<BattlePassService>().GetInfo("pass")}, "cover_panda"},
        {EventStampClubWindowData{.Info = *Get<StampsService>().GetInfo("stamps")}, "cover_panda"},
        {AdAidWindowData{.Offer = offer("weekend")}, "cover_panda"}};
    for (const auto& [window, picture] : cases) {
        // Each window is closed before the next one opens. Most cases expect the same picture, so
        // one left open would hide that the next lacks it.
        windows.Open(window.Id(), window);
        expect(NameOf(window.Id()), {picture, "moon", "icon_ruby"});
        windows.Close(window.Id());
    }
}

TEST_F(OnlineGameTest, WhoLeavesTheDiceGetsAnotherOffer)
{
    services.configs.WindowQueue = R"({"Groups": [{"Triggers": [{"Trigger": "NoDice"}], "Windows": [
        {"Window": "OfferNoDiceNoMoneyWindow", "OfferPlacement": "noDice"}]}]})";
    StartGame();
    StatesUpTo("lobby");
    auto hasSpecialOffer = [&] {
        auto offers = Get<GameOffers>().GetOffers(OfferPlacement::MainScreen);
        return std::ranges::count(offers, "special", &OfferItemInfo::Key) > 0;
    };
    EXPECT_TRUE(player.Until([&] { return Get<GameStateManager>().Current() == GameState::Idle; }));
    // Takes away enough dice that the next throw fails. This waits for the idle state, in which
    // ROLL can be pressed.
    Get<GameDiceProgressManager>().AddDices(-50);
    Press("ROLL");
    EXPECT_TRUE(player.Until([&] { return std::ranges::count(player.VisibleTexts(), "Out of dice!") > 0; }));
    // Running out of dice alone doesn't bring the special offer. It is there only after the window
    // has been closed without a purchase, and at once, as nothing waits between the press and the
    // check.
    EXPECT_FALSE(hasSpecialOffer());
    Press("close");
    EXPECT_TRUE(hasSpecialOffer());
}
