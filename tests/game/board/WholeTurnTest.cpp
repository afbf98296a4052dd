/*
 * Plays whole turns and holds the game to what its rules have paid. Books of money, dice and the
 * chest are fed by three events: the outcomes of a throw, the sound of an attack and a change at
 * the fair. One test plays turns to their end under four different bets and then compares the
 * books with the stock and the screen. The other leaves in mid-turn, where the stock must already
 * be right.
 */
#include "app/audio/AudioHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "base/Find.h"
#include "engine/testing/Reach.h"
#include "engine/ui/Button.h"
#include "game/BoardFixture.h"
#include "game/attack/GameAttackManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/items/GameItemsManager.h"
#include "game/shields/GameShieldsManager.h"
#include "shared/board/TurnOutputs.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/PayingCells.h"

#include <random>

using namespace Game;

namespace {

// Plays as somebody would who taps whatever can be tapped.
struct WholeTurnTest : BoardFixture {
    WholeTurnTest()
    {
        Get<GamePlayManager>().ON_OUTPUTS.Add(
            &context, [this](const Board::OutputList& outputs, const BoardPlayPayload&) { Expect(outputs); });
        // What an attack really pays is known only now, but its least is booked already, so only
        // the difference is added. With 2,000 booked and a reward of 5,000, money grows by 3,000.
        // The exchange clears the advance so that it is not taken off twice.
        AudioHelper::OnTriggerPlay.Add(&context, [this](AudioTrigger sound, double) {
            if (sound == AudioTrigger::DynamiteAttack)
                money += MoneyIn(Get<GameAttackManager>().GetCurrentReward()) - std::exchange(attackPays, 0);
        });
        Get<GameCheckPointsManager>().CHANGE_STATE.Add(&context, [this] { ExpectPrizes(); });
    }

    static int64_t MoneyIn(const ItemDefinitionList& items)
    {
        return Game::ItemsHelper::GetItemsByType(items, ItemType::Money);
    }

    // The player must have in the end what the rules have paid.
    void Expect(const Board::OutputList& outputs)
    {
        for (const auto& output : outputs) {
            // Money in the chest is not the player's yet, so it has an account of its own.
            if (const auto* chest = output->As<Board::CommunityChestOutput>())
                inChest += MoneyIn(chest->Items);
            // The least that an attack pays is the reward against a shield.
            if (const auto* attack = output->As<Board::DarkScamShutDownOutput>())
                money += attackPays = MoneyIn(attack->Rewards[2].Items);
            if (const auto* paid = output->As<Board::ItemsOutput>())
                Expect(Get<GameItemsManager>().Convert(paid->Items));
        }
        dice -= Get<GameMultiplierManager>().CurrentMultiplier();
    }
    void Expect(const ItemDefinitionList& items)
    {
        for (const ItemDefinition& item : items) {
            // The floor applies after each item, so their order counts: from 100, a loss of 300
            // and then a gain of 200 ends at 200, while their sum would end at 0.
            if (GetItemType(item.Template) == ItemType::Money)
                money = std::max<int64_t>(money + item.Amount, 0);
            // Items of other kinds are passed over, since only money and dice are compared.
            if (GetItemType(item.Template) == ItemType::Dice)
                dice += item.Amount;
        }
    }

    // Adds the prizes that the player has won at the fair.
    void ExpectPrizes()
    {
        auto& fair = Get<GameCheckPointsManager>();
        const List<String>& won = fair.GetState()->CheckPointsTaken;
        // The count of prizes already booked is also the index of the next one. The event may come
        // any number of times, and each prize is still booked once, as long as new keys are added
        // at the end.
        for (; prizes < won.Count(); ++prizes) {
            const auto* prize = FindBy(
                fair.GetCheckPoints(), &Profile::MilestoneCheckPointDto::CheckPointKey, won[size_t(prizes)]);
            Expect(Get<GameItemsManager>().Convert(prize->RewardItems));
        }
    }

    // Taps any button of the topmost window.
    void TapAnything()
    {
        for (UILayer layer : {UILayer::POPUP, UILayer::WINDOWS}) {
            auto canvas = Get<UILayers>().GetLayer(layer).GetCanvas();
            auto buttons = canvas->Object()->FindAllBelow<Button>();
            // Buttons that take no tap go first. A popup layer left with none counts as empty, and
            // the windows below get their turn.
            std::erase_if(buttons, [](const Ref<Button>& button) { return !button->IsInteractable(); });
            if (!buttons.empty())
                return player.Tap(MiddleOf(*buttons[taps() % buttons.size()]->Object()));
        }
    }

    void Buy(int64_t amount)
    {
        // These dice come from no outcome, so the books have to be told of them.
        Get<GameDiceProgressManager>().AddDices(amount);
        dice += amount;
    }

    void Throw()
    {
        // A stock of at least 100 is far above the highest bet of 10, so the multiplier is not
        // brought down for want of dice.
        if (Dice() < 100)
            Buy(1000);
        Get<GamePlayButtonManager>().Press();
        Get<GamePlayButtonManager>().Release();
    }

    void PlayOn()
    {
        for (int32_t step = 0; states->Current() != GameState::Idle; ++step) {
            runtime.Step(1);
            TapAnything();
            // This leaves only PlayOn and not the test that called it, which is why the loops
            // below ask HasFatalFailure before each throw.
            ASSERT_LT(step, 400);
        }
    }

    int64_t ShownShields()
    {
        const HudShieldsView& shields = *lobby->gameHud->shields;
        // A shield counts as shown when its picture is fully opaque. Children without a picture
        // are passed over, and so is the view's own shield image.
        return std::ranges::count_if(shields.Object()->Children(), [&](const Ref<SceneObject>& one) {
            Ref<Image> picture = one->Get<Image>();
            return picture && picture != shields.shield && picture->Alpha() == 1;
        });
    }

    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dice() { return Get<GameDiceProgressManager>().Amount(); }

    // Without a seed of its own the generator starts the same way in each run, so a failing run
    // can be repeated tap by tap.
    std::minstd_rand taps;
    int64_t money = Money();
    int64_t dice = Dice();
    int64_t inChest = 0;
    // Zero when no attack is open.
    int64_t attackPays = 0; // what `money` already contains for an attack that is still to come
    int32_t prizes = 0;
};

// Four players share a thousand throws. Each has a bet and luck of their own.
struct FourPlayersTest : WholeTurnTest, testing::WithParamInterface<int32_t> {
    FourPlayersTest()
    {
        Board::BoardState state;
        // The bet serves as the seed too, so each player has other throws but the same ones in
        // every run.
        state.Random = RandomState{.Seed = GetParam()};
        Get<GamePlayManager>().SetState(state);
        Get<GameStorageManager>().Begin();
        // The base fixture has already started a game, so loading is gone through again with the
        // new state.
        states->SwitchToState(GameState::Load);
        Seconds(2);
        // The dice come before the bet: a raise is only an attempt, and the loop below ends only
        // when the multiplier has reached the parameter.
        Buy(1000);
        while (Get<GameMultiplierManager>().CurrentMultiplier() < GetParam())
            Get<GameMultiplierManager>().TryToIncreaseMultiplier();
    }
};

}

INSTANTIATE_TEST_SUITE_P(Bets, FourPlayersTest, testing::Values(1, 2, 5, 10));

TEST_P(FourPlayersTest, EachThrowEndsInIdleWithAllThatWasWon)
{
    for (int32_t i = 0; i < 250 && !HasFatalFailure(); ++i) {
        Throw();
        PlayOn();
    }
    // Gives whatever is still on its way to the counters time to arrive, since the screen is
    // checked too.
    Seconds(5);
    EXPECT_EQ(Money(), money);
    EXPECT_EQ(Dice(), dice);
    // The stock can be right while the picture is not, so the shields and the money are also
    // compared as the player sees them.
    EXPECT_EQ(ShownShields(), Get<GameShieldsManager>().ShieldsCount());
    EXPECT_THAT(player.VisibleTexts(), testing::Contains(PriceFormat::Format(money, 20)));
}

TEST_F(WholeTurnTest, WhoeverLeavesInMidTurnHasWhatTheRulesHaveGiven)
{
    for (int32_t i = 0; i < 40 && !HasFatalFailure(); ++i) {
        Throw();
        // The moment of leaving wanders through the turn, from 0 to 39 * 0.3 = 11.7 seconds after
        // the throw.
        Seconds(i * 0.3);
        Get<AppStateManager>().SwitchToState(AppState::ConnectionError);
        // No time passes between leaving and looking, so what the playback had not yet shown must
        // have been given at once.
        EXPECT_EQ(Money(), money);
        EXPECT_EQ(Dice(), dice);
        EXPECT_EQ(MoneyIn(Get<GameCommunityChestManager>().GetState()->Items), inChest);

        Get<WindowsManager>().CloseAll();
        Get<AppStateManager>().SwitchToState(AppState::OfflineGame);
        // Back in the game, loading and playing on lead to Idle, from which the next throw can
        // start.
        states->SwitchToState(GameState::Load);
        PlayOn();
    }
}
