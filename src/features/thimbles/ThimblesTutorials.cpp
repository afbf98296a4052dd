/*
 * Teaches the cups game in two lessons that run as coroutines. The first belongs to the cups
 * window, explains a whole round and shares the flag AreCupsExplained with that window, which
 * holds the round back while the flag is set. The second is tried after a play that brought
 * points, and leads through the popup of floors. Both reach buttons by link keys, so the window
 * must have linked them first.
 */
#include "base/Delay.h"
#include "base/Waits.h"
#include "features/thimbles/GameThimblesManager.h"
#include "features/thimbles/Thimbles.h"
#include "features/thimbles/ThimblesLift.h"
#include "features/thimbles/ThimblesPopups.h"
#include "features/thimbles/ThimblesWindow.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/Tutorial.h"
#include "features/tutorial/TutorialManager.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/UILinkStorageManager.h"

namespace Game {

namespace {

class CupsTutorial : public Tutorial {
    bool IsDue() override;
    Routine Run() override;
    Routine WanderOverCups();
    void Dispose() override;

    const std::vector<UILinkKey> cups = Keys(UILinkKey::ThimblesEvent_Thimble_1, 3);
    std::shared_ptr<EventThimblesWindowData> _cups; // the window that is explained

    Inject<GameThimblesManager> _thimbles{this};
};

class FloorsTutorial : public Tutorial {
    bool IsDue() override;
    Routine Run() override;
};

bool CupsTutorial::IsDue()
{
    // Another window on top, or an event without info, means not yet. The balance must cover a bet
    // of 1, because the lesson leads through a real play.
    auto window = _manager->LatestWindow().As<EventThimblesWindowData>();
    auto info = window ? _thimbles->GetInfo(window->EventKey) : std::nullopt;
    return info && info->Balance >= info->GetPlayCost(1);
}

Routine CupsTutorial::Run()
{
    _cups = _manager->LatestWindow().As<EventThimblesWindowData>();
    Report(0, "ThimblesEvent_started");
    co_await Uncovered();
    co_await Seconds(1); // until the doors are open
    Say("LUCKY_CUPS_TAP_TO_PLAY");
    // Set before the tap, since the round that the tap starts shows its prizes and then waits for
    // this flag to fall.
    _cups->AreCupsExplained = true;
    co_await Tap(UILinkKey::ThimblesEvent_PlayButton);
    co_await Seconds(0.5);
    Say("LUCKY_CUPS_POSSIBLE_REWARDS");
    auto cup = _links->GetComponent<CupItemView>(UILinkKey::ThimblesEvent_Thimble_1);
    co_await Listen(FindAround(cup));
    _cups->AreCupsExplained = false;
    // The window unlocks the cups only after CoverPrizes and Whirl. A view that is gone ends the
    // wait, too.
    co_await Until([&] { return !cup || cup->button->IsInteractable(); });
    Say("LUCKY_CUPS_CHOOSE_CUP");
    RoutineHandle wandering = Start(WanderOverCups());
    co_await TapAny(cups);
    Stop(wandering);
    Save(1);
}

// The hand points at one cup after the other, because it doesn't know where the prize is.
Routine CupsTutorial::WanderOverCups()
{
    // Starts at 1, so three cups are visited as 1, 2, 0, 1 and so on. The loop has no end of its
    // own; Run stops it after the tap.
    for (size_t cup = 1;; ++cup) {
        co_await Seconds(2);
        Guide().PointAt(_links->GetComponent(cups[cup % cups.size()]));
    }
}

void CupsTutorial::Dispose()
{
    // A lesson that is cut short must still lower the flag, or the round would go on waiting.
    // _cups is empty if Run never began.
    if (_cups)
        _cups->AreCupsExplained = false;
    Tutorial::Dispose();
}

bool FloorsTutorial::IsDue()
{
    return _windows->IsOpened(EventThimblesWindowData::Id());
}

// Begins with the player's first points, and waits until they are counted.
Routine FloorsTutorial::Run()
{
    auto play = _links->GetComponent<Button>(UILinkKey::ThimblesEvent_PlayButton);
    co_await Until([&] { return !play || play->IsInteractable(); });
    Say("LUCKY_CUPS_COLLECT_AND_CLIMB");
    co_await Tap(UILinkKey::ThimblesEvent_Progress);
    co_await Seconds(0.5);
    Say("LUCKY_CUPS_REWARDS_PER_FLOOR");
    // The popup is reached upwards from its linked close button. If it can't be found, Listen gets
    // null and the lesson goes on.
    Ref<Component> close = _links->GetComponent(UILinkKey::ThimblesEvent_Checkpoints_CloseButton);
    auto popup = close ? close->Object()->FindAbove<EventThimblesCheckpointsPopupView>() : nullptr;
    if (popup)
        Guide().covered = popup->timer; // the fox would hide the title
    co_await Listen(popup ? Ref<Component>(popup->floors) : nullptr);
    Guide().covered = nullptr;
    Say("LUCKY_CUPS_PLAY_TO_MAIN_PRIZE");
    co_await Tap(UILinkKey::ThimblesEvent_Checkpoints_CloseButton);
    Save(1);
}

// Explains the cups when the player first sees them, and the floors with the first points.
class ThimblesTutorials : public Manager {
    void Initialize() override;

    Inject<GameThimblesManager> _thimbles{this};
    Inject<INtpTimer> _clock{this};
    Inject<TutorialManager> _tutorials{this};
};

void ThimblesTutorials::Initialize()
{
    Manager::Initialize();
    if (!_tutorials)
        return;
    _tutorials->Add({TutorialType::ThimblesPlay, 1, Tell<CupsTutorial>, {EventThimblesWindowData::Id()}});
    _tutorials->Add({TutorialType::ThimblesProgress, 1, Tell<FloorsTutorial>});
    _thimbles->PLAYED.Add(this, [this](const GameThimblesPlayInfo& play) {
        TimeSpan left = play.PlayResult.ThimbleState.ExpiresAt - _clock->GetTime().dateTime;
        // The lesson starts a second later, so it needs some time in hand: 3.5 seconds left become
        // 2.5, while 2.9 start nothing.
        if (play.PlayResult.Reward.Points > 0 && left.TotalSeconds() >= 3)
            Delay(this, 1, [this] { // another tutorial may be ending
                _tutorials->TryRun(TutorialType::ThimblesProgress);
            });
    });
}

}

void InstallThimblesTutorials(IContext& game)
{
    game.Install<ThimblesTutorials>();
}

}
