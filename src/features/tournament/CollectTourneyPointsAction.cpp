/*
 * Plays out the points that wait in `TourneyPointsProcessor`. `Run` takes them batch by batch, and
 * `ShowPoints` lets icons fly from the board's token to the tourney's button and then slides a bar
 * out, which `MoveTo` advances from the old score to the new. Only after that does `Run` claim the
 * steps and open a window for what was won. `GetTrack` turns a tourney's steps into the bar's
 * track, and the tournament window uses it too.
 */
#include "features/tournament/CollectTourneyPointsAction.h"

#include "app/audio/AudioHelper.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "features/tournament/RewardTournamentWindow.h"
#include "features/tournament/TourneyPointsProcessor.h"
#include "framework/actions/ActionManager.h"
#include "game/board/scene/BoardView.h"
#include "game/items/GameItemsManager.h"
#include "game/items/OwedItems.h"
#include "game/lobby/LobbyView.h"
#include "game/rewards/CollectAction.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Placement;

// Goals keep the order of `Terms.Steps`. `MoveTo` runs a binary search over them, so the steps
// have to come in ascending points.
RewardTrack GetTrack(const TourneyVisualInfo& tourney, int64_t points, const GameItemsManager& items)
{
    RewardTrack track{.Score = points};
    for (const TourneysStep& step : tourney.Terms.Steps)
        track.Goals.push_back({.Points = step.Points, .Items = items.ToRewards(ReadItems(step.Items))});
    return track;
}

// Copies the button's position once and then lifts the bar from there, so the lift has to come
// second. The button's body is kept for `OnLateUpdate`, which reads how far it has slid.
void TourneyHudCheckpointsView::LieBeside(const HudItemView& button)
{
    _button = button.body;
    constexpr float higher = 72; // so that it stays clear of ROLL
    GetTransform()->SetPosition(button.button->GetTransform()->Position());
    RectOf(*this)->SetAnchoredPosition(Axis::Y, RectOf(*this)->AnchoredPosition().y + higher);
}

// Alpha falls with the distance the button's body has slid, measured in its own widths: half a
// width gives 0.5, a full width or more gives 0. Without a button the bar is invisible.
void TourneyHudCheckpointsView::OnLateUpdate()
{
    float way = _button ? _button->AnchoredPosition().x / _button->Width() : 1;
    Object()->Get<CanvasGroup>()->SetAlpha(1 - Clamp01(std::abs(way)));
}

// Moves the bar from one step to the next. Steps that are passed make room for those that follow.
Routine TourneyHudCheckpointsView::MoveTo(RewardTrack track, int64_t before)
{
    constexpr size_t seenSteps = 3;
    steps->sound = AudioTrigger::BoardStarAdded;
    steps->vibration = VibrationTrigger::TourneyCheckpointComplete;
    // The track arrives with the final score. It is wound back to `before`, so that the first
    // stretch is cut for the old score.
    int64_t after = std::exchange(track.Score, before);
    RewardTrack stretch = track.GetStretch(seenSteps);
    steps->Show(stretch);
    while (track.Score < after) {
        // Finds the first goal above the score, so a goal just reached is passed over and the loop
        // moves on. With goals at 10, 30 and 60, going from 5 to 40 stops at 10, 30 and 40. Beyond
        // the last goal it goes straight to `after`.
        auto next = std::ranges::upper_bound(track.Goals, track.Score, {}, &RewardGoal::Points);
        track.Score = next == track.Goals.end() ? after : std::min(after, next->Points);
        stretch.Score = track.Score;
        co_await steps->MoveTo(stretch);

        // The stretch is cut anew for the new score. While its start stays the same, the bar goes
        // on without being rebuilt.
        int64_t start = std::exchange(stretch, track.GetStretch(seenSteps)).Start;
        if (start == stretch.Start)
            continue;
        steps->Show(stretch);
        RectOf(*steps)->SetAnchoredPosition(Axis::X, 200);
        co_await Tween::MoveAnchored(steps, Axis::X, 0, 0.25f);
    }
}

// Handles one batch at a time: the next is taken only when the claim and the prize window of this
// one are over.
Routine CollectTourneyPointsAction::Run()
{
    while (auto points = _points->Take()) {
        auto tourney = _tourneys->GetVisualInfo(points->TourneyId);
        // The larger value keeps the old score from falling below zero. With 25 known points and
        // 10 waiting the bar runs from 15 to 25; with only 3 known it runs from 0 to 10.
        int64_t after = std::max(_tourneys->GetPoints(points->TourneyId), points->Amount);
        if (tourney)
            co_await ShowPoints(*tourney, after - points->Amount, after);
        Rewards won = co_await _tourneys->CollectCheckpoints(points->TourneyId);
        _points->Land();
        // Without the tourney's info there is no look for the window, so the prize is paid without
        // one. If nothing was won, the list is simply empty.
        if (!tourney || won.empty()) {
            _owed->Pay(won); // the service no longer tells of the tourney
            continue;
        }
        co_await Until([this] { return _points->HasTimeForPrize(); });
        co_await _windows->ShowChain(
            RewardTournamentWindowData{.Items = std::move(won), .Look = tourney->CustomData});
    }
}

// Takes the tourney by value, because the routine outlives many waits and needs its own copy.
Routine CollectTourneyPointsAction::ShowPoints(TourneyVisualInfo tourney, int64_t before, int64_t after)
{
    constexpr float slide = 0.2f, hidden = 1000, seen = -456; // beside the button
    co_await Until([this] { return _lobby->rightItems->IsVisible(); }); // not while the player is in town
    Ref<HudItemView> button = _points->FindButton(tourney.Item.Id);
    if (!button)
        co_return;
    AudioHelper::TriggerPlay(AudioTrigger::TournamentCupAppear);
    AudioHelper::TriggerPlay(AudioTrigger::TournamentCupTransfer, 1);
    // One piece flies for each point, up to five: 3 points send 3 pieces, 40 send 5. The limit is
    // applied before the cast, so a huge amount can't overflow it.
    auto cup = _actionManager->AddAction<CollectAction>(CollectedItem{.Picture = tourney.CustomData.IconImage,
        .Amount = after - before,
        .Start = _board->token->GetTransform(),
        .End = button->picture->GetTransform(),
        .Pieces = int32_t(std::min<int64_t>(after - before, 5))});
    co_await cup->WaitForCompletion();
    // Compares with the old score, so the points that reach the last step still get their bar.
    // With the last step at 50, going from 45 to 60 shows it, and starting from 50 doesn't. The
    // button is tested again because it may have gone during the flight.
    bool isStepAhead = std::ranges::any_of(
        tourney.Terms.Steps, [before](const TourneysStep& step) { return step.Points > before; });
    if (!button || !isStepAhead)
        co_return;

    auto bar = _layers->Show<TourneyHudCheckpointsView>(UILayer::HUD);
    // Remembered at once, so that `Dispose` can remove the bar if the action stops during one of
    // the waits below.
    _bar = bar->Object();
    bar->Bind(*_modules);
    bar->LieBeside(*button);
    bar->panel->SetAnchoredPosition(Axis::X, hidden);
    AudioHelper::TriggerPlay(AudioTrigger::TournamentProgressBarAppear);
    // Not awaited, so the bar already counts while it slides in. The slide out is awaited, or the
    // bar would be destroyed before it has left.
    Tween::MoveAnchored(bar->panel, Axis::X, seen, slide);
    co_await bar->MoveTo(GetTrack(tourney, after, *_items), before);
    co_await Seconds(0.3);
    AudioHelper::TriggerPlay(AudioTrigger::TournamentProgressBarDisappear);
    co_await Tween::MoveAnchored(bar->panel, Axis::X, hidden, slide);
    Destroy(std::exchange(_bar, nullptr));
}

void CollectTourneyPointsAction::Dispose()
{
    _points->Land();
    Destroy(_bar);
}

// --- How it looks

static void BuildTourneyHudCheckpoints(Build& b)
{
    constexpr Plate water{
        .color = Color::Hex(0x4a86c8), .top = Color::Hex(0x7ec3df), .corners = 42, .shadow = 8};
    b.Lie(Size(760, 250));
    // `OnLateUpdate` fetches this group to fade the bar, so the root can't do without it. Touches
    // pass through to what lies beneath.
    b.Root()->Add<CanvasGroup>()->blocksTouches = false;
    b.Panel("panel", Size(760, 250), water, [&] {
        b.Box("steps", Top(56).Sized(660, 130), [&] {
            RewardTrackView::Build(b, [&] {
                b.Panel("start", Left().Sized(100, 100), Theme::disc, [&] {
                    b.Caption("score", Stretch(12, 0, 12, 0), 44)->EditFormat().alignment = {0.5f, 0.5f};
                });
                b.Image("runner", Centre(0, 84).Sized(110, 110), "race_boat");
            });
        });
    });
}

void AddTourneyHudCheckpoints(Views& views)
{
    views.Add<TourneyHudCheckpointsView>(BuildTourneyHudCheckpoints);
}

}
