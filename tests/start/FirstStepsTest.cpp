#include "app/helpers/PriceFormat.h"
#include "engine/testing/Reach.h"
#include "game/city/GameCityManager.h"
#include "game/tutorial/GuideView.h"
#include "game/tutorial/TutorialManager.h"
#include "start/KilledGame.h"

using namespace Game;

namespace {

// A new player who only does what the fox says.
struct FirstStepsTest : KilledGame {
    FirstStepsTest() : KilledGame({.frameSeconds = 0.05f, .queue = "{}", .hasTutorials = true}) {}

    Ref<GuideView> Guide() { return FindAnywhere<GuideView>(); }

    // What is said, or points somewhere.
    bool Waits()
    {
        Ref<GuideView> guide = Guide();
        return guide && guide->IsSeen() && (guide->hand->Object()->IsActive() || guide->CanGoOn());
    }

    // Where the hand points, else anywhere.
    void Follow()
    {
        std::string sentence = Guide()->fox->Object()->IsActive() ? Guide()->words->GetText() : "";
        if (sentences.empty() || sentences.back() != sentence)
            sentences.push_back(sentence);
        if (const char* folder = std::getenv("PICTURES")) {
            player->Steps(6);
            player->WritePng(fmt::format("{}/{:02}.png", folder, sentences.size()));
        }
        bool hasTarget = Guide()->hand->Object()->IsActive();
        player->Tap(MiddleOf(hasTarget ? *Guide()->ring->Object() : *Guide()->Object()));
    }

    // What a player does who wants to see everything: he builds what he can pay for, and throws.
    void PlayOn()
    {
        auto& windows = GetRunning<WindowsManager>();
        if (Waits())
            return Follow();
        if (GetRunning<TutorialManager>().IsActive() && ++patience < 20)
            return;
        patience = 0;
        if (windows.CurrentWindowId() == WindowId::CityWindow && windows.TotalOpened() == 1) {
            if (FindPrice().empty() || !player->Press(FindPrice()))
                player->Press("leave");
        } else if (windows.TotalOpened() > 0) {
            if (!player->Press("COLLECT"))
                player->Tap({60 + moves * 97 % 600, 100 + moves * 173 % 1000});
            if (moves % 8 == 0)
                windows.SendEscapeClick();
        } else if (GetRunning<GameStateManager>().Current() == GameState::Idle) {
            player->Press(FindPrice().empty() ? "ROLL" : "BUILD");
        }
        ++moves;
    }

    std::string FindPrice()
    {
        for (const CityItemInfo& item : GetRunning<GameCityManager>().GetCityItemsInfoList()) {
            if (!item.IsFinished() && item.UpgradeCost <= Money())
                return PriceFormat::Format(item.UpgradeCost, 4);
        }
        return {};
    }

    int32_t moves = 0, patience = 0;
    std::vector<std::string> sentences;
};

}

TEST_F(FirstStepsTest, APlayerWhoFollowsTheHandThrowsWithinAMinute)
{
    double start = Time::RealSinceStart();
    while (GetRunning<GameStateManager>().Current() != GameState::Turn) {
        ASSERT_LT(Time::RealSinceStart() - start, 60);
        if (Waits())
            Follow();
        player->Steps();
    }
    EXPECT_THAT(sentences, testing::SizeIs(7)); // one of them without words
}

TEST_F(FirstStepsTest, EachThingExplainsItselfWhenHeMeetsIt)
{
    auto& tutorials = GetRunning<TutorialManager>();
    auto isLeft = [&](TutorialType type) { return type != TutorialType::Wheel && !tutorials.IsFinished(type); };
    while (moves < 2000 && std::ranges::any_of(EnumValues<TutorialType>(), isLeft)) {
        PlayOn();
        player->Steps(4);
    }
    for (TutorialType type : EnumValues<TutorialType>())
        EXPECT_FALSE(isLeft(type)) << NameOf(type);
    for (const std::string& sentence : sentences)
        printf("%s\n", sentence.c_str());
}
