/*
 * Shows the day's tasks beside the week's reward track, and pays out a finished task. Each change
 * of the missions' state rebuilds the rows from sleeping templates, and each second renews the
 * countdown. A click on a row's button claims the rewards from GameMissionsManager first and then
 * plays the payment as a routine. While that runs, _isCollecting holds back the rebuilding and the
 * close button is off, because the routine still works with the clicked row. The builders below
 * create the objects whose names the views' slots use.
 */
#include "features/missions/DailyQuestsWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Assets.h"
#include "engine/assets/LongPhones.h"
#include "engine/platform/Screen.h"
#include "engine/ui/SafeArea.h"
#include "features/missions/GameMissionsManager.h"
#include "framework/actions/ActionManager.h"
#include "framework/application/TimerManager.h"
#include "game/rewards/CollectRewardAction.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardTrack.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// Four templates share this view, so what some of them lack is optional. The rewarded one has just
// an icon and a description, the locked one has a hint instead of the progress bar, and the button
// exists in the completed one alone.
class DailyQuestsItemView : public Component {
public:
    SLOT(Image, icon);
    SLOT(Text, description);
    OPTIONAL(ProgressBar, progress);
    OPTIONAL(RewardCellsView, rewards);
    OPTIONAL(Image, medal);
    OPTIONAL(Text, points);
    OPTIONAL(Button, collect);
};

class DailyQuestsWindowView : public Component {
public:
    SLOT(Text, day);
    SLOT(RewardTrackView, week);
    SLOT(Image, medals); // the counter to which the medals fly
    SLOT(ScrollView, list);
    TEMPLATE(DailyQuestsItemView, open);
    TEMPLATE(DailyQuestsItemView, completed);
    TEMPLATE(DailyQuestsItemView, rewarded);
    TEMPLATE(DailyQuestsItemView, locked);
    SLOT(Text, timer);
    SLOT(Button, close);
};

class DailyQuestsWindowMediator : public WindowMediator<DailyQuestsWindowView, DailyQuestsWindowData> {
    // Escape follows the close button, so turning the button off during a payment blocks both ways
    // out.
    bool CanCloseByEscape() const override { return _view->close->IsInteractable(); }

    void Bind() override
    {
        _missions->CHANGE_STATE.Add(this, &DailyQuestsWindowMediator::Show);
        _timer->ONE_SECOND_TICK.Add(this, &DailyQuestsWindowMediator::ShowTime);
        Show();
        // Checkpoints that were reached but not yet paid are claimed as soon as the window opens.
        _actions->AddAction<ShowRewardsAction>(_missions->TryCompleteWeekly());
    }

    void Show()
    {
        // A rebuild now would destroy the row from which the rewards and medals fly. ShowPayment
        // calls Show itself at the end, so a change that is skipped here still gets drawn.
        if (_isCollecting)
            return;
        _missions->SetSeen();
        _view->day->SetText(Format(_texts->Get("WINDOW_DAILY_INTERFACE_DAY"), _missions->GetCurrentDay()));
        _view->week->Show(_missions->GetWeek());
        ShowTasks();
        ShowTime();
    }

    void ShowTime()
    {
        _view->timer->SetText(Format(_texts->Get("WINDOW_DAILY_INTERFACE_TIME_LEFT"),
            _times->FormatDynamicTimer(_missions->GetTimeLeft().TotalSeconds(), 2)));
    }

    void ShowTasks()
    {
        // The list is emptied before its objects are destroyed, so _rows holds no old row while
        // the new ones are added.
        for (const Ref<DailyQuestsItemView>& old : std::exchange(_rows, {}))
            Destroy(old->Object());
        // Rows are added in the manager's order, which makes a task's Index its position in _rows.
        // ShowPayment finds its row that way.
        for (const DailyMissionInfo& task : _missions->GetQuestsInfoList()) {
            _rows.push_back(Clone(TemplateFor(task), _view->list->content->Object()));
            ShowTask(*_rows.back(), task);
        }
    }

    const Slot<DailyQuestsItemView>& TemplateFor(const DailyMissionInfo& task) const
    {
        // Rewarded is asked before Completed, since a paid task can be both and would otherwise
        // offer its button again.
        if (task.State.Rewarded)
            return _view->rewarded;
        if (task.State.Completed)
            return _view->completed;
        return task.IsLocked ? _view->locked : _view->open;
    }

    void ShowTask(DailyQuestsItemView& row, const DailyMissionInfo& task)
    {
        const Profile::DailyMissionState& state = task.State;
        // The singular has a text of its own: a target of 1 reads the key with "_1" behind it, a
        // target of 5 the plain key.
        std::string words = _texts->Get(task.Name + (state.TargetAmount < 2 ? "_1" : ""));
        row.description->SetText(Format(words, state.TargetAmount));
        row.icon->SetSprite(Assets::Load<Sprite>(task.Icon));
        if (row.progress)
            row.progress->Show(state.ProgressCounter, state.TargetAmount);
        // BuildTask creates the reward cells and the points together, so finding the cells is
        // enough to use both.
        if (row.rewards) {
            row.rewards->SetItems(task.Items);
            row.points->SetText(Format("{0}", task.Points));
        }
        if (row.collect) {
            // ShowPayment also rebuilds the rows halfway, with _isCollecting still set. Buttons
            // made then stay off until the last Show replaces them.
            row.collect->SetInteractable(!_isCollecting);
            // The task is captured as a copy, because the list it comes from is gone after
            // ShowTasks.
            row.collect->CLICKED.Add(this, [this, task] { Collect(task); });
        }
    }

    // All rewards are owed at once, then they are shown one after another. The next task waits for that.
    void Collect(const DailyMissionInfo& task)
    {
        bool isOver = _missions->GetTimeLeft() <= TimeSpan(); // the next second brings other tasks
        // The exchange sets the flag and tells whether it was set before, so a second click ends
        // here. If the day is over, the exchange isn't reached and the flag stays as it was.
        if (isOver || std::exchange(_isCollecting, true))
            return;
        VibrationHelper::TriggerPlay(VibrationTrigger::DailyQuestsCollect);
        _view->close->SetInteractable(false);
        for (const Ref<DailyQuestsItemView>& row : _rows) {
            if (row->collect)
                row->collect->SetInteractable(false);
        }
        // The flag has to be set before this call: the manager reports the change, and Show would
        // replace the row in the middle of the payment.
        Rewards won = _missions->TryCompleteDaily(task.Index);
        Start(ShowPayment(task, won, _missions->TryCompleteWeekly(), _missions->GetWeek()));
    }

    // The parameters are copies, since the routine goes on after Collect has returned and its
    // temporaries are gone.
    Routine ShowPayment(
        DailyMissionInfo task, Rewards won, std::vector<Rewards> checkPoints, RewardTrack week)
    {
        Ref<DailyQuestsItemView> row = _rows[size_t(task.Index)];
        SetActive(row->collect, false);
        // From here the cells hold what was really granted, and the next action collects from
        // them.
        row->rewards->SetItems(won);
        co_await _actions->AddAction<CollectRewardAction>(row->rewards)->WaitForCompletion();
        RewardFlight medals{.Amount = task.Points,
            .Picture = "icon_medal",
            .Start = row->medal->GetTransform(),
            .End = _view->medals->GetTransform()};
        AudioHelper::TriggerPlay(AudioTrigger::ExperienceRewardFly);
        co_await _actions->AddAction<FlyRewardsAction>(medals)->WaitForCompletion();
        AudioHelper::TriggerPlay(AudioTrigger::DailyTaskComplete);
        // Called directly, because Show still returns early. The paid row turns into a rewarded
        // one, which has no medal to fly from, so this must come after the flight.
        ShowTasks();
        co_await _view->week->MoveTo(week);
        co_await _actions->AddAction<ShowRewardsAction>(checkPoints)->WaitForCompletion();
        // The flag falls before Show, which would otherwise do nothing and leave the new buttons
        // off.
        _isCollecting = false;
        _view->close->SetInteractable(true);
        Show();
        // This comes last, when the window can be used again, because the manager answers it by
        // trying to show an ad.
        _missions->FinishPayment();
    }

    std::vector<Ref<DailyQuestsItemView>> _rows;
    bool _isCollecting = false;

    Inject<ActionManager> _actions{this};
    Inject<GameMissionsManager> _missions{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};
};

// --- How it looks

constexpr float width = 880;

float RowHeight()
{
    return Tall(246, 370); // so that all three have room, one of them with its button
}

// Lays out what the unpaid tasks have in common. The caller's `below` fills the place under the
// description, with a progress bar or with the hint on how to unlock the task.
void BuildTask(Build& b, const Build::Children& below)
{
    const float icon = Tall(130, 150), prize = Tall(190, 270), above = Tall(40, 52);
    b.Image("icon", Left(Tall(34, 24)).Sized(icon, icon));
    b.Caption("description", Left(190).Moved(0, above).Sized(290, Tall(70, 84)), Tall(46, 54));
    below();
    b.Use<PaperRewardCellsView>("rewards", Right(118).Sized(284, prize));
    b.Image("medal", Right(30).Moved(0, 24).Sized(86, 86), "icon_medal");
    b.Caption("points", Right(30).Moved(0, -48).Sized(86, 50))->EditFormat().alignment = {0.5f, 0.5f};
}

// The names of these templates must match those in DailyQuestsWindowView, and the names inside
// them the slots of DailyQuestsItemView.
void BuildRows(Build& b)
{
    const float height = RowHeight(), below = -Tall(36, 46);
    auto progress = [&] { b.Progress("progress", Left(190).Moved(0, below).Sized(290, 44)); };
    b.Sleeping<DailyQuestsItemView>("open", Size(width, height), Theme::row, [&] { BuildTask(b, progress); });
    // This row is 136 higher than the others to make room for the button. The inner box keeps the
    // usual height, so the task itself looks the same as in an open row.
    b.Sleeping<DailyQuestsItemView>("completed", Size(width, height + 136), Theme::row, [&] {
         b.Box("task", Top().Sized(width, height), [&] { BuildTask(b, progress); });
         b.Button("collect", Bottom(34).Sized(800, 124), "COLLECT", Theme::yesButton)->isSilent = true;
     }).With<Image>([](Image& plate) { plate.SetBorder(8, Theme::leaf); });
    Plate pale{.color = Theme::sand.WithAlpha(0.5f), .corners = Theme::row.corners};
    b.Sleeping<DailyQuestsItemView>("locked", Size(width, height), pale, [&] {
        // The group exists so that one alpha value fades the whole task, hint included.
        b.Group("task", Fill(), [&] {
             BuildTask(b, [&] {
                 b.Caption("hint", Left(190).Moved(0, below).Sized(290, 50), 36,
                     "WINDOW_DAILY_INTERFACE_TO_UNLOCK");
             });
         })->SetAlpha(0.4f);
    });
    b.Sleeping<DailyQuestsItemView>("rewarded", Size(width, height), pale, [&] {
        b.Image("icon", Left(34).Sized(130, 130))->SetAlpha(0.4f);
        b.Caption("description", Left(190).Sized(480, 70))->SetColor(Theme::softInk.WithAlpha(0.5f));
        b.Caption("tick", Right(50).Sized(130, 130), 130, "✔")->SetColor(Theme::leaf.WithAlpha(0.4f));
    });
}

void BuildWeek(Build& b)
{
    b.Caption("caption", Corner(Edge::Left, Edge::Top, 40, 24).Sized(480, 60), Theme::counterSize,
        "WINDOW_DAILY_INTERFACE_COMPLETE_DAILY_MISSIONS");
    b.Caption("day", Corner(Edge::Right, Edge::Top, 40, 24).Sized(280, 60));
    b.Box("week", Top(100).Sized(820, 160), [&] {
        RewardTrackView::Build(b, [&] {
            b.Panel("coin", Left().Sized(120, 120), Theme::disc,
                [&] { b.Image("medals", Fill().Scaled(0.7f), "icon_medal"); });
            b.Caption("score", Left().Moved(0, -102).Sized(120, 60), 56)->EditFormat().alignment = {
                0.5f, 0.5f};
        });
    });
}

// A wide window has a larger clipboard, on which the tasks lie beside the week.
void BuildDailyQuestsWindow(Build& b)
{
    const bool isWide = Screen::IsWide();
    const Vec2 size = isWide ? Vec2(1940, 1200) : Vec2(1020, Tall(1700, 2150));
    const Place cards =
        isWide ? Centre(0, -50).Sized(size.x, size.y).Scaled(1.25f) : Centre(0, -80).Sized(size.x, size.y);
    const Place week = isWide ? Centre(-455).Sized(900, 640) : Fill();
    // The lists start just past the week. In the narrow layout the week's panel ends at 208 + 320
    // = 528 and the list begins at 546. In the wide one the list begins 930 from the left, beside
    // the page that is 900 wide.
    const Place tasks = isWide ? Stretch(930, 60, 30, 40) : Stretch(20, 546, 20, 90);
    b.Panel("veil", Fill(), Theme::veil);
    b.Box("safe", Fill(), [&] {
         Plate wood{.color = Theme::wood, .corners = 48, .edge = 14, .shadow = 10};
         b.Box("room", cards, [&] {
             b.Panel("card", Fill(), wood, [&] {
                 Plate steel{.color = Color::Hex(0xc5ccda), .corners = 36, .edge = 12, .shadow = 8};
                 b.Panel("paper", Stretch(40, 62, 40, 46), {.color = Theme::cream, .corners = 16}, [&] {
                     b.Box("page", week, [&] {
                         b.Caption(
                             "title", Top(78).Sized(860, 110), 84, "WINDOW_DAILY_INTERFACE_DAILY_MISSIONS");
                         b.Panel("panel", Top(208).Sized(width, 320),
                             {.color = Theme::azure, .corners = 36, .edge = 12}, [&] { BuildWeek(b); });
                         b.Text("timer", Bottom(20).Sized(800, 60));
                     });
                     b.Scroll("list", tasks);
                     BuildRows(b);
                 });
                 Color shade = Color::Hex(0x9ea7bb), hole = Color::Hex(0x73522f);
                 b.Panel("eye", Top(-70).Sized(130, 130), {.color = shade, .corners = Theme::round},
                     [&] { b.Panel("hole", Size(60, 60), {.color = hole, .corners = Theme::round}); });
                 b.Panel("clip", Top(8).Sized(420, 110), steel);
                 // The close button is created after the paper and the clip, outside the page, so
                 // its place doesn't depend on the layout of week and tasks.
                 b.CloseButton();
             });
         });
     }).With<SafeArea>([=](SafeArea& area) { area.leastWidth = size.x * cards.scale.x + 50; });
}

}

void AddDailyQuestsWindow(ModuleManager& modules)
{
    modules.AddWindow<DailyQuestsWindowMediator>(BuildDailyQuestsWindow);
}

}
