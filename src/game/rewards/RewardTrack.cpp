/*
 * Draws a bar of points with rewards along it and moves it as the score grows. `RewardTrackView`
 * clones a `RewardGoalView` for each goal and hands it the score, and the goal finds out from its
 * own points whether it is reached. `Show` makes the goals and stores the score from which
 * `MoveTo` counts, so it has to come first, and `MoveTo` expects a track with the same goals. A
 * long track can be cut with `GetStretch` before it is shown.
 */
#include "game/rewards/RewardTrack.h"

#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "game/rewards/RewardKind.h"
#include "game/rewards/RewardsTooltip.h"
#include "ui/core/GameTooltipsManager.h"

namespace Game {

using namespace Placement;

// --- RewardGoalView

void RewardGoalView::Show(const RewardGoal& goal, int64_t score)
{
    _goal = goal;
    picture->SetSprite(Assets::Load<Sprite>(PictureOf(goal)));
    points->SetText(Format("{0:N0}", goal.Points));
    // The track view shows each clone once and makes new ones next time, so the handler is added
    // once.
    button->CLICKED.Add(this, &RewardGoalView::Explain);
    ShowScore(score);
}

std::string RewardGoalView::PictureOf(const RewardGoal& goal) const
{
    if (!goal.Picture.empty())
        return goal.Picture;
    // Rewards without a `RewardKind` are passed over; the first one that has a row lends its
    // picture.
    for (const Reward& reward : goal.Items) {
        if (const RewardKind* kind = RewardKind::Of(reward.Item.Template))
            return kind->GetPicture(*_game, reward.Item.Template);
    }
    return "icon_gift";
}

void RewardGoalView::ShowScore(int64_t score)
{
    _score = score;
    SetActive(picture, !IsReached());
    SetActive(tick, IsReached());
    button->targetGraphic->SetColor(IsReached() ? Theme::amber : Colors::white);
}

bool RewardGoalView::Reach(int64_t score)
{
    // Has to be read before `ShowScore` overwrites the score. For a goal of 100, going from 80 to
    // 120 answers true, and from 120 to 150 false, so a goal celebrates once.
    bool wasReached = IsReached();
    ShowScore(score);
    if (wasReached || !IsReached())
        return false;
    Tween::PunchScale(button, Vec3(0.3f), 0.5f);
    return true;
}

void RewardGoalView::Explain()
{
    TooltipData data{.Target = button->Object()};
    // A reached goal no longer lists its rewards. Before that, a goal without words shows progress
    // such as "80 / 100".
    if (IsReached())
        _tooltips->ShowTooltip(data, _texts->Get("WINDOW_DAILY_INTERFACE_REWARD_COLLECTED"));
    else if (auto tooltip = _tooltips->ShowTooltip<RewardsTooltipView>(data))
        tooltip->SetItems(
            _goal.Items, _goal.Words.empty() ? Format("{0:N0} / {1:N0}", _score, _goal.Points) : _goal.Words);
}

// --- RewardTrackView

RewardTrack RewardTrack::GetStretch(size_t count) const
{
    if (Goals.size() <= count)
        return *this;
    auto isReached = [this](const RewardGoal& goal) { return goal.Points <= Score; };
    // The number reached also serves as an index, which needs goals sorted by rising points.
    auto reached = size_t(std::ranges::count_if(Goals, isReached));
    // Needs a `count` of at least 1. With goals at 100, 200 and so on to 1000, a score of 450 and
    // a `count` of 4, 4 are reached and `first` is 3. The bar then starts at 300 and shows 400,
    // 500, 600 and 1000. The upper limit keeps the stretch within the track near its end.
    size_t first = std::min(reached > 0 ? reached - 1 : 0, Goals.size() - count);
    RewardTrack stretch{.Score = Score, .Start = first > 0 ? Goals[first - 1].Points : 0};
    stretch.Goals.assign(Goals.begin() + int64_t(first), Goals.begin() + int64_t(first + count));
    // Puts the final goal in the last place, 1000 instead of 700 in the example.
    stretch.Goals.back() = Goals.back();
    return stretch;
}

static float PartOf(const RewardTrack& track)
{
    std::vector<int64_t> goals;
    // Goals and score are both measured from `Start`, so that a stretch begins with an empty bar.
    for (const RewardGoal& goal : track.Goals)
        goals.push_back(goal.Points - track.Start);
    return PartOfSteps(track.Score - track.Start, goals);
}

void RewardTrackView::PutRunner(float part)
{
    if (!runner)
        return;
    // The anchors below are fractions of the parent, so the runner has to lie in the bar itself.
    if (runner->Object()->Parent() != bar->Object())
        runner->Object()->SetParent(bar->Object());
    RectOf(*runner)->SetAnchors({part, 0.5f}, {part, 0.5f});
    RectOf(*runner)->SetAnchoredPosition(Axis::X, 0);
}

void RewardTrackView::Show(const RewardTrack& track)
{
    for (const Ref<RewardGoalView>& old : std::exchange(_goals, {}))
        Destroy(old->Object());
    for (const RewardGoal& next : track.Goals) {
        _goals.push_back(Clone(goal, bar->Object()->FindBelow<StepRow>()->Object()));
        _goals.back()->Show(next, track.Score);
    }
    if (!_goals.empty()) {
        // The last goal gets the gift whatever `PictureOf` chose, and is drawn larger.
        _goals.back()->picture->SetSprite(Assets::Load<Sprite>("icon_gift"));
        _goals.back()->button->GetTransform()->SetLocalScale(Vec3(1.35f));
    }
    SetActive(bar, !_goals.empty());
    bar->SetPart(PartOf(track));
    PutRunner(PartOf(track));
    score->SetText(Format("{0:N0}", track.Score));
    _score = track.Score;
}

Routine RewardTrackView::MoveTo(RewardTrack track)
{
    constexpr float seconds = 0.5f;
    // The new score is stored before the first wait, so a later call counts on from it.
    int64_t before = std::exchange(_score, track.Score);
    CountIn(score, before, track.Score, seconds, WriteInFull);
    if (runner) {
        // Starts from where the runner stands now.
        float from = RectOf(*runner)->AnchorMin().x;
        Tween::Change<float>(runner, from, PartOf(track), seconds, [this](float part) { PutRunner(part); });
    }
    co_await bar->MoveTo(PartOf(track), seconds);
    bool isAnyReached = false;
    // `|=` calls `Reach` on every goal. With `||` the goals after the first one reached would miss
    // their tick.
    for (const Ref<RewardGoalView>& goal : _goals)
        isAnyReached |= goal->Reach(track.Score);
    // Several goals reached in one move share one sound and one vibration.
    if (isAnyReached) {
        AudioHelper::TriggerPlay(sound);
        VibrationHelper::TriggerPlay(vibration);
    }
    co_await Seconds(0.5);
}

// --- How it looks

void RewardTrackView::Build(Engine::Build& b, const Engine::Build::Children& beginning)
{
    // The last goal is 1.35 × 120 = 162 wide, so half of it is 81; the margin of 81.6 on either
    // side keeps it within the place.
    constexpr float size = 120, margin = 0.68f * size; // half of the last one, which is larger
    Place middle{.anchorMin = {0, 0.5f}, .anchorMax = {1, 0.5f}};
    b.Steps("bar", middle.Sized(-2 * margin, 44), {});
    beginning();
    b.Sleeping<RewardGoalView>("goal", Size(size, size), [&] {
        b.Button("button", Fill(), Theme::disc, [&] {
            b.Image("picture", Fill().Scaled(0.65f), "icon_gift");
            b.Caption("tick", Fill(), 80, "✔")->SetColor(Colors::white);
        });
        b.Caption("points", On(Edge::Bottom).Moved(0, -42).Sized(size, 50), Theme::counterSize);
    });
}

}
