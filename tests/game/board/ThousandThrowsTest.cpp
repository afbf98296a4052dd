/*
 * Plays a thousand throws and keeps books of money and dice beside the game. The outcomes of each
 * throw are booked as soon as they are announced, while random taps carry the windows along until
 * the game is in Idle again. At the end the books must agree with what the player really has, so
 * dice given outside of the outcomes have to be booked by hand.
 */
#include "base/LooksRandom.h"
#include "engine/testing/Reach.h"
#include "engine/ui/Button.h"
#include "game/board/BoardFixture.h"
#include "game/minigames/MiniGames.h"
#include "shared/board/TurnOutputs.h"

using namespace Game;

namespace {

// Plays as somebody would who taps whatever can be tapped.
struct ThousandThrowsTest : BoardFixture {
    ThousandThrowsTest()
    {
        AddMiniGames(Get<ModuleManager>());
        Get<GamePlayManager>().ON_OUTPUTS.Add(
            &context, [this](const Board::OutputList& outputs, const BoardPlayPayload&) { Expect(outputs); });
    }

    // What the rules have paid is what the player must have in the end.
    void Expect(const Board::OutputList& outputs)
    {
        for (const auto& output : outputs) {
            const auto* paid = output->As<Board::ItemsOutput>();
            // An output that pays no items gives a null pointer and thus an empty list, so the
            // loop passes over it.
            for (const ItemDefinition& item : paid ? paid->Items : ItemDefinitionList()) {
                // Amounts can be negative, and money stops at zero: 300 with a loss of 500 gives 0
                // and not -200. Whatever is not money is booked as dice.
                if (GetItemType(item.Template) == ItemType::Money)
                    money = std::max<int64_t>(money + item.Amount, 0);
                else
                    dice += item.Amount;
            }
        }
        // The price of the throw, taken once for its whole list of outcomes.
        dice -= Get<GameMultiplierManager>().CurrentMultiplier();
    }

    // In the topmost window.
    void TapAnything()
    {
        // Popups come first, and a window is tapped only when no popup has a button.
        for (UILayer layer : {UILayer::POPUP, UILayer::WINDOWS}) {
            auto canvas = Get<UILayers>().GetLayer(layer).GetCanvas();
            auto buttons = canvas->Object()->FindAllBelow<Button>();
            if (!buttons.empty()) {
                auto pick = size_t(LooksRandom::Range(0, int32_t(buttons.size())));
                return player.Tap(MiddleOf(*buttons[pick]->Object()));
            }
        }
    }

    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dice() { return Get<GameDiceProgressManager>().Amount(); }

    // Both are read before the constructor's body subscribes, so the books start from the same
    // stock as the game.
    int64_t money = Money();
    int64_t dice = Dice();
};

}

TEST_F(ThousandThrowsTest, EachEndsInIdleWithAllThatWasWon)
{
    auto& button = Get<GamePlayButtonManager>();
    for (int32_t i = 0; i < 1000; ++i) {
        if (Dice() < 100) {
            Get<GameDiceProgressManager>().AddDices(1000);
            dice += 1000;
        }
        button.Press();
        button.Release();
        for (int32_t step = 0; states->Current() != GameState::Idle; ++step) {
            Seconds(1, 0.2f);
            TapAnything();
            // Ends a turn that hangs with a failure, where the loop would otherwise never stop.
            ASSERT_LT(step, 400) << "throw " << i;
        }
    }
    Seconds(5);
    EXPECT_EQ(Money(), money);
    EXPECT_EQ(Dice(), dice);
}
