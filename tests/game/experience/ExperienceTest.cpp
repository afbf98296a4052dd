/*
 * Raises the player's experience by sending the event of a city upgrade, so no money or buildings
 * are needed. The tests then look at what a level does: the windows that tell of it, the rewards,
 * the skills that change rules of the game, and the features it opens. Windows come one after
 * another, so each must be closed before the next is expected.
 */
#include "app/kit/FeatureManager.h"
#include "engine/assets/Assets.h"
#include "game/BoardFixture.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/shields/GameShieldsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/GameStorageManager.h"
#include "ui/windows/WindowId.h"

using namespace Game;
using testing::Contains, testing::ElementsAre, testing::IsSupersetOf, testing::Not;

namespace {

struct ExperienceTest : BoardFixture {
    ExperienceTest() : BoardFixture("{}", {}, 0) {}

    // Each event counts as one point: 46 of them show as 46 in the progress window.
    void Build(int32_t upgrades)
    {
        for (int32_t i = 0; i < upgrades; ++i)
            Get<GamePlayManager>().ClientEvents.CITY_UPGRADE.Invoke({});
    }
    void FinishLevel(const char* text, const char* button)
    {
        // The text is read right after the press, while the window is still on the screen. The 60
        // steps then let it close and make way for the next one.
        EXPECT_TRUE(player.Until([&] { return player.Press(button); })) << text;
        EXPECT_THAT(player.VisibleTexts(), Contains(text));
        player.Steps(60);
    }
};

}

TEST_F(ExperienceTest, ALevelIsToldAndPays)
{
    // Two points aren't enough for a level and must open nothing; the third one reaches it.
    Build(2);
    player.Steps(30);
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
    Build(1);
    player.Steps(200);
    EXPECT_THAT(player.VisibleTexts(), IsSupersetOf({"New level!", "Dice for you"}));
    ASSERT_TRUE(player.Press("COLLECT"));
    player.Steps(180);
    // The reward goes beyond the limit: 50 dice and 10 more are kept as 60 of 50.
    EXPECT_THAT(player.VisibleTexts(), Contains("60/50"));
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
}

TEST_F(ExperienceTest, LevelsThatComeTogetherAreToldOneAfterAnother)
{
    Build(12); // Also reaches the levels of the album and the bets, which have tutorials instead of windows.
    FinishLevel("Dice for you", "COLLECT");
    FinishLevel("Auto play", "CONTINUE");
    FinishLevel("Free rolls", "COLLECT");
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), 60);
}

TEST_F(ExperienceTest, SkillsChangeTheRules)
{
    // Gathers in one list the limit of dice, the limit of shields, the number of spy cells and
    // what cell 0 pays, so they can be compared before and after.
    auto rules = [this] {
        const Board::GameManager& game = Get<GamePlayManager>().Game();
        return std::vector<int64_t>{Get<GameDiceProgressManager>().Dices().GetLimit(),
            Get<GameShieldsManager>().ShieldsLimit(), Get<GamePlayManager>().SpyCells().Count(),
            game.GetCellItems(0, 1)[0].Amount};
    };
    std::vector<int64_t> before = rules();
    Build(125);
    EXPECT_THAT(rules(), ElementsAre(60, before[1] + 1, before[2] + 1, before[3] + 10'000));

    // Saved experience is read again as at a new start. The skills must come back, yet not be
    // added a second time to what they had already raised.
    Get<GameStorageManager>().Restore();
    Get<GameStorageManager>().Begin();
    EXPECT_THAT(rules(), ElementsAre(60, before[1] + 1, before[2] + 1, before[3] + 10'000));
}

TEST_F(ExperienceTest, ThePlayerSeesWhatHeHasReachedAndWhatComesNext)
{
    Build(46);
    Get<WindowsManager>().CloseAll();
    Seconds(1);
    Get<GameUIManager>().Open(WindowId::ExperienceProgressWindow);
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(),
        IsSupersetOf({"46", "60", "Better laps", "Bigger pocket", "60\nNext at 175 👑", "at 100 👑"}));
    // 46 points have already raised the pocket to 60, so its tooltip has to name the step after
    // that.
    ASSERT_TRUE(player.Press("Bigger pocket"));
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("Next: 70 at 175 👑"));
}

TEST_F(ExperienceTest, ALevelMayAlsoAskForDice)
{
    // The only level left needs both 2 points and 70 dice, so neither of them alone may open auto
    // play.
    Assets::Add("JSON/ExperienceScope", [] {
        return std::make_unique<TextAsset>(R"({"Items": [{"Key": "AutoPlay_1", "GroupKey": "AutoPlay",
            "Points": 2, "Level": 1, "Type": 3, "CustomRequirement": {"Dices": 70},
            "Items": [{"Template": {"$type": "MoneyItemTemplate"}, "Amount": 7}]}]})");
    });
    Get<GameSettingsManager>().ReadLocal();
    Get<GameStorageManager>().Begin();
    auto isOpen = [this] {
        return Get<FeatureManager>().IsFeatureAvailable(FeatureType::AutoPlay) == FeatureStatus::Available;
    };
    // Three points are enough, but 50 dice are not. The 20 added below make 70, which opens the
    // feature without another upgrade.
    Build(3);
    EXPECT_FALSE(isOpen());
    Get<GameDiceProgressManager>().AddDices(20);
    EXPECT_TRUE(isOpen());
    FinishLevel("New level!", "COLLECT");
    player.Steps(120);
    // The 7 of the level's reward are added to the 10,000 the player starts with.
    EXPECT_EQ(Get<InventoryManager>().GetItemAmount(MoneyItem()), 10'007);
}
