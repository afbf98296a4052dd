/*
 * Plays the thimbles event with the tokens a new player gets until none are left. Each play is
 * followed by the payment of what it won, so the next one starts from settled amounts.
 */
#include "engine/platform/Screen.h"
#include "game/BoardFixture.h"
#include "game/items/ItemCredits.h"
#include "game/thimbles/GameEventsManager.h"
#include "game/thimbles/GameThimblesManager.h"
#include "game/thimbles/ThimblesPopups.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/UILinkStorageManager.h"

using namespace Game;

namespace {

struct ThimblesTest : BoardFixture {
    // The optional folder goes on to BoardFixture, while the config stays an empty object.
    explicit ThimblesTest(std::string folder = {}) : BoardFixture("{}", std::move(folder)) {}

    void PickCup()
    {
        auto cup = Get<UILinkStorageManager>().GetComponent(UILinkKey::ThimblesEvent_Thimble_2);
        player.Tap(UiToScreen(cup->GetTransform()->Position()));
    }

    int64_t Tokens() { return Get<InventoryManager>().GetItemAmount(token); }

    GameThimblesManager& cups = Get<GameThimblesManager>();
    const Item token = EventResourceItemTemplate{.ResourceKey = "thimble-token"};
};

}

TEST_F(ThimblesTest, TheFirstTokensLastForSomeFloors)
{
    // An assertion that stops the test, because the event at index 0 is read further down.
    ASSERT_EQ(cups.GetThimbles().Count(), 1);
    EXPECT_EQ(Tokens(), 10);
    int32_t plays = 0;
    // Play gives nothing once it can't be paid for, which ends the loop.
    while (auto played = cups.Play("cups")) {
        // The very first play has to win points; later ones are free to lose.
        EXPECT_EQ(plays == 0, played->PlayResult.Reward.Points > 0 && plays == 0);
        Get<ItemCredits>().PayAll();
        ++plays;
    }
    // StageIndex counts from zero, floors from one.
    fmt::print("{} plays, floor {}\n", plays, cups.GetThimbles()[0].StageIndex + 1);
    EXPECT_EQ(Tokens(), 0);
}
