#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "base/LooksRandom.h"
#include "engine/testing/Reach.h"
#include "engine/ui/Button.h"
#include "game/board/BoardFixture.h"
#include "game/board/GameShieldsManager.h"
#include "game/minigames/MiniGames.h"
#include "shared/board/TurnOutputs.h"
#include "shared/board/cells/PayingCells.h"

using namespace Game;

namespace {

// Plays as somebody would who taps whatever can be tapped.
struct WholeTurnTest : BoardFixture {
    WholeTurnTest()
    {
        AddMiniGames(Get<ModuleManager>());
        Get<GamePlayManager>().ON_OUTPUTS.Add(
            &context, [this](const Board::OutputList& outputs, const BoardPlayPayload&) { Expect(outputs); });
    }

    // What the rules have paid is what the player must have in the end.
    void Expect(const Board::OutputList& outputs)
    {
        for (const auto& output : outputs) {
            if (const auto* chest = output->As<Board::CommunityChestOutput>())
                inChest += Game::ItemsHelper::GetItemsByType(chest->Items, ItemType::Money);
            const auto* paid = output->As<Board::ItemsOutput>();
            for (const ItemDefinition& item : paid ? paid->Items : ItemDefinitionList()) {
                if (GetItemType(item.Template) == ItemType::Money)
                    money = std::max<int64_t>(money + item.Amount, 0);
                else
                    dice += item.Amount;
            }
        }
        dice -= Get<GameMultiplierManager>().CurrentMultiplier();
    }

    // In the topmost window.
    void TapAnything()
    {
        for (UILayer layer : {UILayer::POPUP, UILayer::WINDOWS}) {
            auto canvas = Get<UILayers>().GetLayer(layer).GetCanvas();
            auto buttons = canvas->Object()->FindAllBelow<Button>();
            if (!buttons.empty()) {
                auto pick = size_t(LooksRandom::Range(0, int32_t(buttons.size())));
                return player.Tap(MiddleOf(*buttons[pick]->Object()));
            }
        }
    }

    void Throw()
    {
        if (Dice() < 100) {
            Get<GameDiceProgressManager>().AddDices(1000);
            dice += 1000;
        }
        Get<GamePlayButtonManager>().Press();
        Get<GamePlayButtonManager>().Release();
    }

    void PlayOn()
    {
        for (int32_t step = 0; states->Current() != GameState::Idle; ++step) {
            Seconds(1, 0.5f);
            TapAnything();
            ASSERT_LT(step, 400);
        }
    }

    int64_t ShownShields()
    {
        const HudShieldsView& shields = *lobby->gameHud->shields;
        return std::ranges::count_if(shields.Object()->Children(), [&](const Ref<SceneObject>& one) {
            return one != shields.shield->Object() && one->Get<Image>()->Alpha() == 1;
        });
    }

    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dice() { return Get<GameDiceProgressManager>().Amount(); }

    int64_t money = Money();
    int64_t dice = Dice();
    int64_t inChest = 0;
};

}

TEST_F(WholeTurnTest, AThousandThrowsEndInIdleWithAllThatWasWon)
{
    for (int32_t i = 0; i < 1000 && !HasFatalFailure(); ++i) {
        Throw();
        PlayOn();
    }
    Seconds(5);
    EXPECT_EQ(Money(), money);
    EXPECT_EQ(Dice(), dice);
    EXPECT_EQ(ShownShields(), Get<GameShieldsManager>().ShieldsCount());
    EXPECT_THAT(player.VisibleTexts(), testing::Contains(PriceFormat::Format(money, 20)));
}

TEST_F(WholeTurnTest, WhoeverLeavesInMidTurnHasWhatTheRulesHaveGiven)
{
    for (int32_t i = 0; i < 40 && !HasFatalFailure(); ++i) {
        Throw();
        Seconds(i * 0.3);
        Get<AppStateManager>().SwitchToState(AppState::ConnectionError);
        EXPECT_EQ(Money(), money);
        EXPECT_EQ(Dice(), dice);
        const auto& chest = Get<GameCommunityChestManager>().GetState()->Items;
        EXPECT_EQ(Game::ItemsHelper::GetItemsByType(chest, ItemType::Money), inChest);

        Get<WindowsManager>().CloseAll();
        Get<AppStateManager>().SwitchToState(AppState::OfflineGame);
        states->SwitchToState(GameState::Load);
        PlayOn();
    }
}
