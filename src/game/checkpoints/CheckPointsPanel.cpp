#include "game/checkpoints/CheckPointsPanel.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/motion/Tween.h"
#include "framework/application/TimerManager.h"
#include "game/board/GamePlayManager.h"
#include "game/checkpoints/CheckpointsEventWindow.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/events/IJoinedEvents.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/GameCheckPointsView.h"
#include "game/lobby/GameUIManager.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

class GameCheckPointsMediator : public Mediator<GameCheckPointsView> {
    void Bind() override
    {
        _view->button->CLICKED.Add(this, [this] {
            if (_ui->TakeTap())
                _windows->Open(CheckpointsEventWindowData{});
        });
        _checkPoints->CHANGE_STATE.Add(this, &GameCheckPointsMediator::Show);
        _checkPoints->POINTS_SHOWN.Add(this, [this] {
            if (!_counting.IsRunning())
                _counting = Start(Count());
        });
        if (_events) // its rewards may hold other things then
            _events->JOINED_CHANGED.Add(this, &GameCheckPointsMediator::Show);
        _play->RULES_CHANGED.Add(this, &GameCheckPointsMediator::Show); // a new district brings more money
        _texts->CHANGED.Add(this, &GameCheckPointsMediator::Show);
        _timer->ONE_SECOND_TICK.Add(this, &GameCheckPointsMediator::ShowTime);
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
        if (!_counting.IsRunning())
            ShowPoints(_checkPoints->ShownPoints());
        ShowTime();
    }

    void ShowPoints(int64_t points)
    {
        _points = points;
        CheckPointStretch stretch = _checkPoints->GetStretch(points);
        _view->progress->ShowPart(stretch.Part(), Write(stretch.Points, stretch.Target));
        SetActive(_view->completed, !stretch.Next);
        Rewards rewards = stretch.Next ? _items->ToRewards(stretch.Next->RewardItems) : Rewards();
        bool areMany = rewards.size() > 2;
        SetActive(_view->gift, areMany);
        _view->rewards->SetItems(areMany ? Rewards() : rewards);
    }

    static std::string Write(int64_t points, int64_t target)
    {
        return Format("{0}/{1}", PriceFormat::Format(points, 5), PriceFormat::Format(target, 5));
    }

    // Fills the bar once for each checkpoint on the way. Meanwhile another event may begin.
    Routine Count()
    {
        while (_points < _checkPoints->ShownPoints()) {
            CheckPointStretch stretch = _checkPoints->GetStretch(_points);
            int64_t more = _checkPoints->ShownPoints() - _points;
            bool isReached = stretch.Next && stretch.Points + more >= stretch.Target;
            if (isReached)
                more = stretch.Target - stretch.Points;
            int64_t sum = isReached ? stretch.Next->AggregatedPoints : _points + more;
            co_await CountTo(stretch, more);
            if (isReached)
                Celebrate();
            ShowPoints(std::min(sum, _checkPoints->ShownPoints()));
        }
    }

    Tween CountTo(CheckPointStretch stretch, int64_t more)
    {
        constexpr float seconds = 0.4f;
        AudioHelper::TriggerPlay(AudioTrigger::CheckpointEventProgress);
        Tween::PunchScale(_view->picture, Vec3(0.2f), 0.3f);
        CountIn(_view->progress->number, stretch.Points, stretch.Points + more, seconds,
            [target = stretch.Target](int64_t points) { return Write(points, target); });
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

    void ShowTime()
    {
        _view->timeLeft->SetText(_checkPoints->GetTimeLeft());
        if (!_checkPoints->HasActiveEvent())
            SetActive(_view, false);
    }

    int64_t _points = 0; // the points that the bar shows
    RoutineHandle _counting;

    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<IJoinedEvents> _events{this};
    Inject<GameItemsManager> _items{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameUIManager> _ui{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
    Inject<WindowsManager> _windows{this};
};

}

void AddCheckPointsPanel(ModuleManager& modules)
{
    modules.Add<GameCheckPointsMediator>();
}

}
