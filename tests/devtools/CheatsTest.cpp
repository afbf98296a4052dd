#include "app/PlayerModel.h"
#include "devtools/DeveloperTest.h"
#include "devtools/cheats/CheatManager.h"
#include "engine/assets/Assets.h"
#include "engine/testing/Reach.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/items/InventoryManager.h"

using namespace Game;
using testing::Contains;

namespace {

struct CheatsTest : DeveloperTest {
    CheatsTest()
    {
        Assets::Add("WindowQueueSettings", [] { return std::make_unique<TextAsset>("{}"); }); // no letters
    }

    // Clockwise, wherever nothing lies that would open.
    void OpenPanel()
    {
        Tap({{0.45, 0.55}, {0.55, 0.55}, {0.55, 0.45}, {0.45, 0.45}});
        player.Steps(20);
    }

    // The row with these words, wherever it is in the list.
    void Use(const std::string& label)
    {
        Ref<SceneObject> window = FindByName("CheatPanel");
        ASSERT_TRUE(window);
        Ref<ScrollView> list = window->FindBelow<ScrollView>();
        for (float place = 1; place >= 0; place -= 0.125f) {
            list->SetPosition({0, place});
            player.Steps(2);
            for (const Ref<Text>& text : list->Object()->FindAllBelow<Text>(true)) {
                if (!text->GetText().starts_with(label))
                    continue;
                Ref<SceneObject> row = text->Object();
                while (row->Parent() != list->content->Object())
                    row = row->Parent();
                Vec2 control = MiddleOf(*row->FindAllBelow<Widget>().back()->Object());
                if (auto touched = GraphicsAt(control); touched.front()->Object()->IsBelow(*row))
                    return player.Tap(control);
            }
        }
        ADD_FAILURE() << label;
    }

    void Throw()
    {
        Press("ROLL");
        player.Steps(60);
        Rest();
    }

    // By touch, with a throw after each.
    void UseAll()
    {
        for (const Cheat& cheat : Get<CheatManager>().GetCheats()) {
            SCOPED_TRACE(cheat.Label);
            OpenPanel();
            Press(NameOf(cheat.Tab));
            Use(cheat.Label);
            player.Steps(60);
            Rest();
            Throw();
        }
    }
};

}

TEST_F(CheatsTest, FourTapsOpenThePanelButNotForPlayers)
{
    Start();
    Rest();
    Tap({{0.4, 0.6}, {0.6, 0.6}, {0.6, 0.4}, {0.6, 0.4}}); // the last one is wrong
    EXPECT_FALSE(Shows("Set money"));
    OpenPanel();
    EXPECT_TRUE(Shows("Set money"));
    Press("close");
    Screen::Inject(1280, 720);
    OpenPanel();
    EXPECT_TRUE(Shows("Set money"));
}

TEST_F(CheatsTest, ProductionHasNoTools)
{
    StartGame(InstallDeveloperTools);
    Rest();
    OpenPanel();
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
}

TEST_F(CheatsTest, OfflineEachWorksAndTheGameGoesOn)
{
    Start();
    Rest();
    UseAll();
}

TEST_F(CheatsTest, TheDiceLeadToThePolice)
{
    Start();
    Rest();
    OpenPanel();
    Press("TargetCells");
    Use("Police");
    Use("APPLY");
    Press("close");
    constexpr int32_t police = 18;
    auto& board = Get<GamePlayManager>();
    while (board.GetState()->Cell < police - 12) // too far for two dice
        Throw();
    Throw();
    EXPECT_EQ(board.GetState()->Cell, police);
}

TEST_F(CheatsTest, WhoeverBeginsAnewInMidThrowHasNothingOfTheOldGame)
{
    Start();
    Rest();
    Press("ROLL");
    player.Steps(30);
    OpenPanel();
    Use("Reset state & reload game");
    player.Steps(60);
    Rest();
    EXPECT_EQ(Get<InventoryManager>().GetItemAmount(MoneyItem()), 10'000);
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), 50);
    EXPECT_EQ(Get<GamePlayManager>().GetState()->ThrowsCount, 0);
}
