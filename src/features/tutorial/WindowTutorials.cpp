/*
 * Tells the tutorials of the heist, the attack, the police, the gallery and the wheel as
 * coroutines. Each Run alternates words with waits for the player, reports its steps to analytics
 * and saves progress where it need not start over. Saved progress also reaches beyond the
 * tutorial: TutorialReplay repeats a heist, gallery or attack only while it is 0.
 */
#include "features/tutorial/WindowTutorials.h"

#include "app/PlayerModel.h"
#include "base/Waits.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/TutorialManager.h"
#include "game/board/GamePlayManager.h"
#include "game/cells/BankHeistWindow.h"
#include "game/cells/PoliceWindow.h"
#include "game/cells/ShootingGalleryWindow.h"
#include "game/rewards/PathStep.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// --- The bank heist

// The tutorial begins in the heist's window. Once the bags are explained, the rest is told on the board.
bool HeistTutorial::IsDue()
{
    // With the bags explained, the rest needs no heist window, so saved progress alone is enough
    // to go on after a restart.
    return Progress() > 0 || _windows->IsOpened(BankHeistWindowData::Id());
}

Routine HeistTutorial::Run()
{
    if (Progress() < 1)
        co_await OpenBags();
    // OpenBags has waited for this already, but it is skipped when the progress is 1 or more.
    co_await Closed(BankHeistWindowData::Id());
    co_await Idle();
    co_await Seconds(0.3); // until the panel is there
    Save(2);
    Report(40, "Heist_06");
    Say("TUTORIAL_HEIST_06");
    co_await Listen(UILinkKey::BankHeist_Next_Target);
    Report(50, "Heist_finished");
}

Task<> HeistTutorial::OpenBags()
{
    Report(0, "Heist_started");
    co_await Uncovered();
    Guide().covered = _links->GetComponent(UILinkKey::BankHeist_Header_Content);
    Say("TUTORIAL_HEIST");
    co_await Listen();
    Report(2, "Heist_02");
    Say("TUTORIAL_HEIST_02");
    co_await Tap(UILinkKey::BankHeist_Bag_5);
    Report(10, "Heist_03");
    Say("TUTORIAL_HEIST_03");
    co_await Listen(UILinkKey::BankHeist_Sage_Big);
    Report(15, "Heist_04");
    Say("TUTORIAL_HEIST_04");
    co_await Tap(UILinkKey::BankHeist_Bag_1);
    Report(20, "Heist_05");
    Say("TUTORIAL_HEIST_05");
    co_await Tap(UILinkKey::BankHeist_Bag_3);
    // Saved before the window closes: from here on an interruption neither repeats the bags nor
    // replays the heist.
    Save(1);
    Report(25, "Heist_safe");
    Report(30, "Heist_success");
    co_await Closed(BankHeistWindowData::Id());
    Report(35, "Heist_collected");
}

// --- The attack

// After an attack that no tutorial has explained, the player knows how it works.
bool AttackTutorial::IsKnown()
{
    // The first count includes the heists, so the difference is the attacks: 3 games with 2 heists
    // mean one attack. While a tutorial is active nothing is concluded, since that attack may be
    // the one being explained.
    const auto& games = *_play->Game().GetLiveState().Predefined;
    return games.DarkScamGamesCount > games.DarkScamBankHeistCount && !_manager->IsActive();
}

Routine AttackTutorial::Run()
{
    Report(0, "Attack_screen");
    co_await Uncovered();
    Report(5, "Attack_started");
    Say("TUTORIAL_ATTACK");
    co_await Listen();
    Report(20, "Attack_target_choose");
    Say("TUTORIAL_ATTACK_CHOOSE");
    co_await TapAny(Keys(UILinkKey::AttackWindow_Target_1, 5));
    Save(1);
    Report(30, "Bandit_clicked");
    Report(50, "Attack_finished");
}

// --- The police

Routine PoliceTutorial::Run()
{
    // Taken at the start and held, because LatestWindow changes when another window opens.
    auto police = _manager->LatestWindow().As<PoliceWindowData>();
    Hide({UILinkKey::PoliceWindow_Bubble});
    Guide().covered = _links->GetComponent(UILinkKey::PoliceWindow_Bubble); // the chase has to be seen
    Report(0, "Police_started");
    Say("TUTORIAL_POLICE");
    co_await Listen();
    // Saved before the throws, so leaving during the chase doesn't lose the step.
    Save(1);
    Report(5, "Police_02");
    Say("TUTORIAL_POLICE_02");
    for (int32_t i = 0; i < police->Result.Count(); ++i) {
        co_await Tap(UILinkKey::PoliceWindow_PlayButton);
        ShowAgain(UILinkKey::PoliceWindow_Bubble);
        // Throws report steps 10, 20 and so on. An escape on the second throw gives 10, 20 and
        // then 30 for the escape, and ends the routine.
        Report(10 * (i + 1), fmt::format("Throw_{}", i + 1));
        if (police->Result[size_t(i)])
            co_return Report(30, "Escaped");
    }
}

// --- The shooting gallery

Routine GalleryTutorial::Run()
{
    _gallery = _manager->LatestWindow().As<ShootingGalleryWindowData>();
    // The window shares this data, so the flag outlasts the routine until Dispose takes it back.
    _gallery->DoTargetsStandStill = true;
    Report(0, "Shooting_started");
    co_await Uncovered();
    Guide().covered = _links->GetComponent(UILinkKey::ShootingRange_Hint);
    Say("TUTORIAL_SHOOTING_RANGE_WLCM");
    co_await Listen();
    Report(4, "Shooting_01");
    Say("TUTORIAL_SHOOTING_RANGE_01");
    co_await Listen(UILinkKey::ShootingRange_Bullets);
    Report(8, "Shooting_hit");
    Say("TUTORIAL_SHOOTING_RANGE_HIT");
    co_await Tap(UILinkKey::ShootingRange_Target_5);
    Report(10, "Shooting_clicked");
    auto targets = Keys(UILinkKey::ShootingRange_Target_1, 9);
    // Changes which target comes first in the list. This swap puts the second in front, and the
    // two swaps below then put the sixth in front and the fourth after it.
    std::swap(targets[0], targets[1]);
    co_await TapAny(targets);
    Report(15, "Shooting_clicked2");
    std::swap(targets[0], targets[5]);
    std::swap(targets[1], targets[3]); // the second target may have fallen already
    co_await TapAny(targets);
    Report(20, "Shooting_clicked3");
    Save(1);
}

void GalleryTutorial::Dispose()
{
    // Runs after an interruption too. _gallery is still null if Run never got as far as fetching
    // it.
    if (_gallery)
        _gallery->DoTargetsStandStill = false;
    Tutorial::Dispose();
}

// --- The wheel of fortune

Routine WheelTutorial::Run()
{
    Report(10, "Wheel_started");
    // In automatic play there is no tap to wait for, but the step is reported and saved all the
    // same.
    if (!_player->IsAuto())
        co_await TapAny({UILinkKey::Wheel_SpinButton}, 3);
    Report(20, "Wheel_clicked");
    Save(1);
}

}
