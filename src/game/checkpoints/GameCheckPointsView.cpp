/*
 * Draws the panel of the board's event: a bar with points, the next reward, the time left and a
 * badge for a points booster. The mediator takes what it draws from GameCheckPointsManager and
 * follows its signals. Show redraws the panel after a change of state or language, ShowTimes
 * refreshes the times each second, and Count animates newly shown points. Show and Count share
 * _points, the sum on the bar, and _counting, which tells whether a count is running.
 */
#include "game/checkpoints/GameCheckPointsView.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "framework/application/TimerManager.h"
#include "game/board/BoardFeatures.h"
#include "game/checkpoints/CheckpointsEventWindow.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/GameUIManager.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Placement;

namespace {

class GameCheckPointsMediator : public Mediator<GameCheckPointsView> {
    void Bind() override
    {
        _view->button->CLICKED.Add(this, [this] {
            if (_ui->AcceptsTap())
                _windows->Open(CheckpointsEventWindowData{});
        });
        _view->booster->CLICKED.Add(this, &GameCheckPointsMediator::ExplainBooster);
        _checkPoints->CHANGE_STATE.Add(this, &GameCheckPointsMediator::Show);
        // A running count notices the new sum itself, since its loop reads ShownPoints again in
        // each round. A second count would move the same bar.
        _checkPoints->POINTS_SHOWN.Add(this, [this] {
            if (!_counting.IsRunning())
                _counting = Start(Count());
        });
        _texts->CHANGED.Add(this, &GameCheckPointsMediator::Show);
        _timer->ONE_SECOND_TICK.Add(this, &GameCheckPointsMediator::ShowTimes);
        if (_boosters)
            _boosters->CHANGE_STATE.Add(this, [this] {
                ShowTimes();
                Tween::PunchScale(_view->factor, Vec3(0.3f), 0.5f);
            });
        Show();
    }

    void Show()
    {
        const auto* visual = _checkPoints->GetVisualConfig();
        SetActive(_view, visual && _checkPoints->HasActiveEvent());
        if (!visual)
            return;
        _view->picture->SetSprite(Assets::Load<Sprite>(visual->Icon));
        _view->point->SetSprite(Assets::Load<Sprite>(visual->ObjectPrefab));
        _view->title->SetText(_texts->Get(visual->Name));
        if (auto color = Color::Parse(visual->TitleColor))
            _view->title->SetColor(*color);
        // A running count moves the bar step by step, so drawing the final sum here would make it
        // jump ahead.
        if (!_counting.IsRunning())
            ShowPoints(_checkPoints->ShownPoints());
        ShowTimes();
    }

    void ShowPoints(int64_t points)
    {
        _points = points;
        CheckPointStretch stretch = _checkPoints->GetStretch(points);
        _view->progress->ShowPart(stretch.Part(), Write(stretch.Points, stretch.Target));
        SetActive(_view->completed, !stretch.Next);
        _view->rewards->SetItems(stretch.Next ? _items->ToRewards(stretch.Next->RewardItems) : Rewards());
    }

    static std::string Write(int64_t points, int64_t target)
    {
        return Format("{0}/{1}", PriceFormat::Format(points, 5), PriceFormat::Format(target, 5));
    }

    // Fills the bar once for each checkpoint on the way.
    Routine Count()
    {
        // Goes no further than the next checkpoint in one round. At 80 of 100 with 50 more, 130
        // passes the target, so this round counts 20 and celebrates, and the next one starts with
        // 30 left. When there is no next checkpoint, the rest is counted in one go.
        while (_points < _checkPoints->ShownPoints()) {
            CheckPointStretch stretch = _checkPoints->GetStretch(_points);
            int64_t more = _checkPoints->ShownPoints() - _points;
            bool isReached = stretch.Next && stretch.Points + more >= stretch.Target;
            if (isReached)
                more = stretch.Target - stretch.Points;
            co_await CountTo(stretch, more);
            if (isReached)
                Celebrate();
            // After a checkpoint the bar is redrawn from that checkpoint's own sum, so it starts
            // on the next stretch and shows the next reward.
            ShowPoints(isReached ? stretch.Next->AggregatedPoints : _points + more);
        }
    }

    Tween CountTo(CheckPointStretch stretch, int64_t more)
    {
        constexpr float seconds = 0.4f;
        AudioHelper::TriggerPlay(AudioTrigger::CheckpointEventProgress);
        Tween::PunchScale(_view->picture, Vec3(0.2f), 0.3f);
        // The target is captured as a copy, because the count goes on after this method has
        // returned.
        CountIn(_view->progress->number, stretch.Points, stretch.Points + more, seconds,
            [target = stretch.Target](int64_t points) { return Write(points, target); });
        // The stretch is a copy, so the caller's points stay as they were. Count adds the points
        // to _points itself once the returned tween is over.
        stretch.Points += more;
        return _view->progress->MoveTo(stretch.Part(), seconds);
    }

    void Celebrate()
    {
        AudioHelper::TriggerPlay(AudioTrigger::CalendarCheckpointComplete);
        VibrationHelper::TriggerPlay(VibrationTrigger::CheckpointsEventComplete);
        Tween::PunchScale(_view->button, Vec3(0.05f), 0.4f, 3);
        Tween::PunchScale(_view->rewards, Vec3(0.2f), 0.4f, 3);
    }

    void ShowTimes()
    {
        _view->timeLeft->SetText(_checkPoints->GetTimeLeft());
        // This can just hide the panel. Show brings it back, at the next change of state or
        // language.
        if (!_checkPoints->HasActiveEvent())
            SetActive(_view, false);

        auto booster = _checkPoints->GetBooster();
        // A booster that has expired but is still reported gives a negative time, which is treated
        // like no booster.
        double left = booster ? (booster->ExpiresAt - _clock->GetTime().dateTime).TotalSeconds() : 0;
        // When the time is up, the texts are left alone, so the badge shrinks with its last values
        // on it.
        if (left > 0) {
            _view->factor->SetText(Format("×{0}", booster->Multiplier));
            _view->boosterTime->SetText(_times->Format(left));
        }
        Ref<SceneObject> badge = _view->booster->Object();
        // The badge's active flag remembers whether it is out, so it grows when a booster begins
        // and not at each tick. Without that check it would start from nothing again every second.
        if (left > 0 && !badge->IsActive()) {
            badge->SetActive(true);
            badge->GetTransform()->SetLocalScale({});
            Tween::Scale(badge, 1, 0.5f).With(Ease::OutBack);
        } else if (left <= 0 && badge->IsActive()) {
            Tween::Scale(badge, 0, 0.5f).With(Ease::InBack).Then(badge.Get(), [badge] {
                badge->SetActive(false);
            });
        }
    }

    void ExplainBooster()
    {
        // The badge can still be tapped while it shrinks, when there may be no booster any more.
        if (auto booster = _checkPoints->GetBooster())
            _tooltips->ShowTooltip({.Target = _view->booster->Object()},
                Format(_texts->Get("TLB_NOW_EARN_X"), booster->Multiplier));
    }

    int64_t _points = 0; // that the bar shows
    RoutineHandle _counting;

    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<GameUIManager> _ui{this};
    Inject<IBoosters> _boosters{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};
    Inject<WindowsManager> _windows{this};
};

void BuildPanel(Build& b)
{
    // Starts hidden, so that ShowTimes finds it inactive and lets it grow if a booster is active.
    b.Button("booster", Corner(Edge::Left, Edge::Bottom, -60, -52).Sized(176, 58),
         {.color = Theme::grape, .corners = 29, .edge = 8, .shadow = 6},
         [&] {
             b.Caption("factor", Left(20).Sized(60, 44), 36);
             b.Caption("boosterTime", Right(16).Sized(84, 44), Theme::smallSize);
         })
        .Hidden();
    b.Button("button", Fill(), {.color = Theme::cream, .corners = 55, .edge = 8, .shadow = 8}, [&] {
        b.Image("picture", Left(-8).Moved(0, 10).Sized(128, 128), "event_fair");
        b.Caption("title", Left(128).Moved(0, 26).Sized(230, 46), 38);
        b.Caption("timeLeft", Right(180).Moved(0, 26).Sized(100, 40), Theme::smallSize)
            ->SetColor(Theme::softInk);
        b.Progress("progress", Left(128).Moved(0, -20).Sized(330, 42));
        b.Image("point", Left(134).Moved(0, -20).Sized(34, 34), "event_object_balloon");
        b.Use<RewardLineView>("rewards", Right(14).Sized(160, 90));
        b.Image("completed", Right(50).Sized(80, 80), "icon_check");
    });
}

}

void AddCheckPointsPanel(ModuleManager& modules)
{
    modules.Add<GameCheckPointsMediator>();
    Views::Get().Add<GameCheckPointsView>(BuildPanel);
}

}
