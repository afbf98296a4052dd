/*
 * Tells a set of tutorials as coroutines and puts them into the manager's table in place of the
 * ones there. A Run goes step by step: Say or SayWords stores a sentence, the following Tap,
 * TapAny or Listen shows it and waits for the player, Save records how far the player has come,
 * and Report names the moment. Where a tutorial has several stages, Progress lets it skip those
 * already saved when it begins again. A tutorial counts as finished once the saved number reaches
 * the step count given to OverrideTutorial, even if its Run still goes on.
 */
#include "features/tutorial/OlderTutorials.h"

#include "app/PlayerModel.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "features/tutorial/BoardTutorials.h"
#include "features/tutorial/Greeting.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/TutorialManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "game/cells/ShootingGalleryWindow.h"
#include "game/lobby/LobbyView.h"
#include "game/shields/GameShieldsManager.h"
#include "ui/core/Taps.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// --- The first minute

class OlderGreeting : public Greeting {
    Task<> MeetCity() override;
    Task<> MeetBoard() override;
    Task<> Welcome();
    Task<> BuildFirst();
    Task<> BuildSecond();
    Task<> BuildThird();
    Task<> Build(int32_t place);
    Task<> Leave();
};

Task<> OlderGreeting::MeetCity()
{
    // What is hidden here comes back piece by piece in the steps below, and the rest in MeetBoard.
    // If the tutorial ends early, Dispose brings it back.
    Hide({UILinkKey::GameHud_ExperiencePanel, UILinkKey::GameHud_ShieldsPanel,
        UILinkKey::GameHud_MoneyAddButton, UILinkKey::GameHud_StarsPanel, UILinkKey::GameHud_SettingsButton,
        UILinkKey::CityWindow_SliderPanel, UILinkKey::CityWindow_CloseButton});
    // A player who returns with a progress of 2 skips Welcome and BuildFirst and goes on with
    // BuildSecond.
    if (Progress() < 1)
        co_await Welcome();
    if (Progress() < 2)
        co_await BuildFirst();
    // This stands outside the conditions, so that the panel also comes back for a player who skips
    // BuildFirst.
    ShowAgain(UILinkKey::GameHud_ExperiencePanel);
    if (Progress() < 3)
        co_await BuildSecond();
    if (Progress() < 4)
        co_await BuildThird();
    co_await Leave();
}

Task<> OlderGreeting::Welcome()
{
    Report(10, "TutorialStart");
    Hide({UILinkKey::GameHud_MoneyPanel});
    Say("TUTORIAL_STEP_01");
    ShowLegalPages();
    co_await Listen();
    Save(1);
    Report(20, "DialogBubble_1_clicked");
    ShowAgain(UILinkKey::GameHud_MoneyPanel);
}

Task<> OlderGreeting::BuildFirst()
{
    Report(30, "DialogBubble_2_started");
    Say("TUTORIAL_STEP_02");
    // Places count from zero, so this is the key that follows CityWindow_Slot_1, and the two later
    // steps use Slot_1 itself.
    co_await Build(1);
    Report(40, "Bandit_clicked_1");
    ShowAgain(UILinkKey::CityWindow_SliderPanel);
    Save(2);
    co_await Seconds(1);
}

Task<> OlderGreeting::BuildSecond()
{
    co_await Build(0);
    Report(50, "Bandit_clicked_2");
    Save(3);
    co_await Seconds(1);
}

Task<> OlderGreeting::BuildThird()
{
    Report(60, "DialogBubble_3_started");
    Say("TUTORIAL_STEP_04");
    co_await Build(0);
    Report(70, "Bandit_clicked_3");
    // In a straight run BuildFirst has already shown the panel, and this does nothing. After a new
    // start with a progress of 2 or 3 it is still hidden from MeetCity.
    ShowAgain(UILinkKey::CityWindow_SliderPanel);
    Save(4);
    co_await Seconds(1);
}

Task<> OlderGreeting::Build(int32_t place)
{
    // Where nothing can be built, no tap is awaited and the caller goes on to save its step. A Tap
    // would otherwise wait for a slot that has nothing to offer.
    if (CanBuild(place))
        co_await Tap(UILinkKey(int32_t(UILinkKey::CityWindow_Slot_1) + place));
}

Task<> OlderGreeting::Leave()
{
    Report(80, "DialogBubble_4_started");
    Say("TUTORIAL_STEP_05");
    // Saved before the tap, so this step counts even if the player quits instead of closing the
    // city.
    Save(5);
    // The button has been hidden since MeetCity and has to be back before the hand points at it.
    ShowAgain(UILinkKey::CityWindow_CloseButton);
    co_await Tap(UILinkKey::CityWindow_CloseButton);
    Report(90, "Exit_clicked");
}

Task<> OlderGreeting::MeetBoard()
{
    co_await Idle();
    // Brings back whatever no step has shown singly, such as the panels for stars and shields.
    ShowAgain();
    SetActive(_boardView->token, true);
    _lobby->ShowAll(true);
    Report(100, "Dice_throw_dialog");
    Say("TUTORIAL_BLOCK_2_STEP_01");
    co_await Tap(UILinkKey::Board_PlayButton);
    // This reaches the six steps set in TellOlderTutorials and so finishes the tutorial.
    Save(6);
    Report(110, "Dice_throw_clicked");
}

// --- Games with a window of their own

class OlderAttackTutorial : public Tutorial {
    Routine Run() override;
};

Routine OlderAttackTutorial::Run()
{
    co_await Uncovered();
    Report(0, "Attack_started");
    Say("TUTORIAL_ATTACK");
    co_await Listen();
    Report(10, "Dialog_clicked");
    // One step is all this tutorial has, so it is finished here. A player who leaves while
    // choosing a target isn't told again.
    Save(1);
    Report(20, "Choose_target_started");
    Say("TUTORIAL_ATTACK_CHOOSE");
    co_await TapAny(Keys(UILinkKey::AttackWindow_Target_1, 5));
    Report(30, "Bandit_clicked");
    co_await Seconds(0.5);
    Report(40, "Dynamite_started");
    // Shown directly and not through TapAny, because that would go on only after a click on the
    // button of the target. The empty sentence leaves just the hand.
    Guide().Show(_links->GetComponent(UILinkKey::AttackWindow_Wheapon), GuideManner::Hint, {});
    co_await Until(IsTouchedAnew); // the player may tap anywhere
    Report(50, "Attack_finished");
}

class OlderHeistTutorial : public Tutorial {
    // The override keeps the moments of the table, and there the heist may also begin when the
    // board is idle. This check holds it back until the window is open.
    bool IsDue() override { return _windows->IsOpened(WindowId::BankHeistWindow); }
    Routine Run() override;
    Task<> TapBag(UILinkKey shown);
};

Routine OlderHeistTutorial::Run()
{
    co_await Uncovered();
    Report(0, "Heist_started");
    Guide().covered = _links->GetComponent(UILinkKey::BankHeist_Header_Content);
    Say("TUTORIAL_HEIST");
    co_await Listen();
    Save(1);
    Say("TUTORIAL_HEIST_02");
    co_await TapBag(UILinkKey::BankHeist_Bag_5);
    Say("TUTORIAL_HEIST_03");
    co_await Listen(UILinkKey::BankHeist_Sage_Big);
    Say("TUTORIAL_HEIST_04");
    co_await TapBag(UILinkKey::BankHeist_Bag_1);
    Say("TUTORIAL_HEIST_05");
    co_await TapBag(UILinkKey::BankHeist_Bag_3);
    Report(10, "Bag_clicked");
}

// The hand points at one bag, but the player may tap any.
Task<> OlderHeistTutorial::TapBag(UILinkKey shown)
{
    auto bags = Keys(UILinkKey::BankHeist_Bag_1, 12);
    // Brings the shown bag to the front, where TapAny looks first for one that can be tapped. For
    // Bag_5 the order becomes 5, 2, 3, 4, 1, 6 and so on to 12, and if bag 5 can't be tapped, the
    // hand goes to bag 2. The shown key must be among the twelve, or there is nothing to swap
    // with.
    std::ranges::iter_swap(bags.begin(), std::ranges::find(bags, shown));
    co_await TapAny(bags);
}

class OlderGalleryTutorial : public Tutorial {
    Routine Run() override;
    Task<> ShowBullets();

    Inject<LocalizationManager> _texts{this};
};

Routine OlderGalleryTutorial::Run()
{
    co_await Uncovered();
    if (Progress() < 1)
        co_await ShowBullets();
    Guide().covered = _links->GetComponent(UILinkKey::ShootingRange_Hint);
    Say("TUTORIAL_SHOOTING_RANGE_HIT");
    co_await TapAny(Keys(UILinkKey::ShootingRange_Target_1, 9));
    Save(2);
    Report(60, "Shooting_clicked");
}

Task<> OlderGalleryTutorial::ShowBullets()
{
    Report(50, "Shooting_started");
    co_await Seconds(2);
    Say("TUTORIAL_SHOOTING_RANGE_01");
    co_await Listen();
    // The latest window may be of another kind. Then there is no gallery data, and the sentence
    // names 0 bullets.
    auto gallery = _manager->LatestWindow().As<ShootingGalleryWindowData>();
    SayWords(Format(_texts->Get("TUTORIAL_SHOOTING_RANGE_WLCM"), gallery ? gallery->InitialBullets : 0));
    co_await Listen(UILinkKey::ShootingRange_Bullets);
    Save(1);
}

class OlderWheelTutorial : public Tutorial {
    Routine Run() override
    {
        Report(10, "Wheel_started");
        // When the player is on auto, no tap is awaited and the step is saved at once. Otherwise
        // the hand waits three seconds before it points.
        if (!_player->IsAuto())
            co_await TapAny({UILinkKey::Wheel_SpinButton}, 3);
        Save(1);
    }

    Inject<PlayerModel> _player{this};
};

// --- The board and the city

class OlderShieldsTutorial : public Tutorial {
    // Until the attack tutorial is finished this one is refused, but the manager asks again the
    // next time the board is idle.
    bool IsDue() override { return _manager->IsFinished(TutorialType::Attack); }
    Routine Run() override;

    Inject<GamePlayManager> _play{this};
    Inject<GameShieldsManager> _shields{this};
};

Routine OlderShieldsTutorial::Run()
{
    co_await Idle();
    Report(0, "Shield_started");
    Say("TUTORIAL_SHIELD");
    co_await Listen(UILinkKey::Board_Player);
    Report(10, "Shield_clicked");
    // The first Listen has used up the sentence, so it has to be said again to stay while the
    // light moves to the panel.
    Say("TUTORIAL_SHIELD");
    co_await Listen(UILinkKey::GameHud_ShieldsPanel);
    Save(1);
    _shields->ShowShields(_play->Game().GetLiveState().Shields->Cells); // they stay after the tutorial
}

class OlderStarsTutorial : public StarsTutorial {
    Routine Run() override;
};

Routine OlderStarsTutorial::Run()
{
    // Saved before anything is shown, so the tutorial counts as finished even if it is broken off.
    Save(1);
    Report(10, "Dialog_clicked_1");
    Report(20, "Dialog_started_2");
    Say("TUTORIAL_STARS_01");
    co_await Listen(UILinkKey::GameHud_StarsPanel);
    Report(30, "Dialog_clicked_2");
    Say("TUTORIAL_STARS_02");
    co_await Listen(UILinkKey::GameHud_StarsPanel);
    co_await Seconds(0.5);
    if (co_await ShowStar())
        Report(50, "Dialog_clicked_3");
}

class OlderDistrictTutorial : public Tutorial {
    Routine Run() override
    {
        Report(0, "District_started");
        Guide().covered = _links->GetComponent(UILinkKey::CityParty_Speech);
        Say("TUTORIAL_DISTRICT");
        Guide().ThrowConfetti();
        co_await Listen();
        Save(1);
        Report(10, "District_clicked");
    }
};

class OlderCollectionTutorial : public Tutorial {
    Routine Run() override;
};

Routine OlderCollectionTutorial::Run()
{
    if (Progress() < 1) {
        // If the player is in the city, the way to the album leads out of it, but only after the
        // window with the new cards is closed.
        if (_states->Current() == GameState::City) {
            co_await Closed(WindowId::AlbumOpenCardsPackWindow);
            co_await Seconds(1);
            co_await Tap(UILinkKey::CityWindow_CloseButton);
        }
        Save(1);
    }
    co_await Idle();
    Report(0, "Collection_started");
    Say("TUTORIAL_COLLECTION");
    co_await Tap(UILinkKey::GameMenu_CollectionsButton);
    Report(10, "Collection_clicked");
    co_await Seconds(0.6);
    Save(2);
    _windows->Open(WindowId::AlbumInfoPopup);
    // Keeps the tutorial running while the album is open. Closed returns at once if the window
    // isn't open, so this must come after the tap and the pause.
    co_await Closed(WindowId::AlbumWindow);
}

}

void TellOlderTutorials(TutorialManager& tutorials)
{
    // The number must equal the highest progress that the class saves, such as 6 in MeetBoard or 2
    // for the collection. With a higher one the tutorial would never finish. A type without a row
    // is passed over, so rows added by features have to be there before this call.
    tutorials.OverrideTutorial(TutorialType::Main, 6, Tell<OlderGreeting>);
    tutorials.OverrideTutorial(TutorialType::Attack, 1, Tell<OlderAttackTutorial>);
    tutorials.OverrideTutorial(TutorialType::BankHeist, 1, Tell<OlderHeistTutorial>);
    tutorials.OverrideTutorial(TutorialType::Collection, 2, Tell<OlderCollectionTutorial>);
    tutorials.OverrideTutorial(TutorialType::NewDistrict, 1, Tell<OlderDistrictTutorial>);
    tutorials.OverrideTutorial(TutorialType::Shields, 1, Tell<OlderShieldsTutorial>);
    tutorials.OverrideTutorial(TutorialType::Stars, 1, Tell<OlderStarsTutorial>);
    tutorials.OverrideTutorial(TutorialType::Wheel, 1, Tell<OlderWheelTutorial>);
    tutorials.OverrideTutorial(TutorialType::ShootingRange, 2, Tell<OlderGalleryTutorial>);
}

}
