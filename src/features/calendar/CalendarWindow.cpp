/*
 * Shows the calendar's days as a grid of tiles, with a track of safes and a button to collect
 * today's gift. The build functions create the window and one sleeping template for each kind of
 * day; the view clones these into tiles, and the mediator fills them from the calendar manager.
 * Show refreshes everything when the calendar changes. Collecting takes the rewards first and
 * animates them afterwards, and while it runs _isCollecting holds Show back, because the routine
 * updates the tiles itself and closes the window at the end.
 */
#include "features/calendar/CalendarWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "features/calendar/GameCalendarManager.h"
#include "framework/actions/ActionManager.h"
#include "framework/application/TimerManager.h"
#include "game/items/OwedItems.h"
#include "game/rewards/CollectRewardAction.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardTrack.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// One tile of the grid. The optional parts depend on the template it was cloned from, so test them
// before use, unless the kind of day guarantees them.
class CalendarDayView : public Component {
public:
    SLOT(Text, title);
    OPTIONAL(RewardCellsView, rewards); // missing on days that were taken
    OPTIONAL(Button, button);           // takes today's
};

class CalendarWindowView : public Component {
public:
    SLOT(LayoutRect, days);
    TEMPLATE(CalendarDayView, next);
    TEMPLATE(CalendarDayView, seventh);
    TEMPLATE(CalendarDayView, current);
    TEMPLATE(CalendarDayView, completed);
    SLOT(RewardTrackView, safes);
    SLOT(Button, points);
    SLOT(Button, collect);
    SLOT(Image, wait); // shown until the next gift
    SLOT(Text, timer);
    SLOT(Button, close);

    void ShowDays(const std::vector<CalendarDayInfo>& infos);
    const Ref<CalendarDayView>& Today() const { return _today; }

private:
    const Slot<CalendarDayView>& TemplateFor(CalendarDay day) const;

    std::vector<Ref<CalendarDayView>> _tiles;
    Ref<CalendarDayView> _today;
};

const Slot<CalendarDayView>& CalendarWindowView::TemplateFor(CalendarDay day) const
{
    // Any state without a case of its own gets the plain "next" tile.
    switch (day) {
    case CalendarDay::Seventh:
        return seventh;
    case CalendarDay::Current:
        return current;
    case CalendarDay::Completed:
        return completed;
    default:
        return next;
    }
}

// Lays the days out row by row. Those of the last row share its width, and today's is larger than its
// neighbours.
void CalendarWindowView::ShowDays(const std::vector<CalendarDayInfo>& infos)
{
    // The list is emptied by the exchange, so the tiles of the last call are destroyed once and
    // new ones can be added to it. Pointers to old tiles must not be used after this, and so
    // _today is reset as well.
    for (const Ref<CalendarDayView>& old : std::exchange(_tiles, {}))
        Destroy(old->Object());
    _today = nullptr;
    // Seven days: the root is 2.65, rounded up to 3 columns, and (7 + 2) / 3 gives 3 rows. There
    // are at least three columns, however few the days.
    size_t count = infos.size(), columns = std::max<size_t>(3, std::ceil(std::sqrt(count)));
    size_t rows = (count + columns - 1) / columns;
    for (size_t i = 0; i < count; ++i) {
        // With seven days, the last tile (i = 6) is in row 2, where 7 - 6 = 1 tile remains. It
        // gets the full width of 936, while tiles in the rows above get 312.
        size_t row = i / columns, inRow = std::min(columns, count - row * columns);
        Vec2 room = days->Size() / Vec2(inRow, rows);
        bool isToday = infos[i].State == CalendarDay::Current;

        Ref<CalendarDayView> tile = Clone(TemplateFor(infos[i].State), days->Object());
        _tiles.push_back(tile);
        RectOf(*tile)->SetAnchors({0, 1}, {0, 1});
        // Counted from the top left corner, where down is negative: i = 4 of three columns lies in
        // column 1 and row 1, so 1.5 rooms to the right and 1.5 down.
        RectOf(*tile)->SetAnchoredPosition(room * Vec2(0.5f + float(i % columns), -0.5f - float(row)));
        // Other tiles shrink by the gap, which leaves space between them, while today's grows by
        // it and reaches into that space.
        RectOf(*tile)->SetSizeDelta(room + Vec2(isToday ? Theme::gap : -Theme::gap));
        if (isToday)
            _today = tile;
        else
            tile->title->SetText(Format(tile->title->GetText(), i + 1));
        if (tile->rewards)
            tile->rewards->SetItems(infos[i].Reward);
    }
    // Siblings with a higher index are drawn later, so today's larger tile lies over its
    // neighbours and not under the ones that follow it.
    if (_today)
        _today->Object()->SetSiblingIndex(int32_t(count));
}

class CalendarWindowMediator : public WindowMediator<CalendarWindowView, CalendarWindowData> {
    // Follows the close button, which Show hides while a gift waits, so escape can't skip the gift
    // either.
    bool CanCloseByEscape() const override { return _view->close->IsActiveAndEnabled(); }

    void Bind() override
    {
        _calendar->CHANGE_STATE.Add(this, &CalendarWindowMediator::Show);
        _calendar->ON_NEW_DAY.Add(this, &CalendarWindowMediator::Show);
        _timer->ONE_SECOND_TICK.Add(this, &CalendarWindowMediator::ShowTime);
        _view->collect->CLICKED.Add(this, &CalendarWindowMediator::Collect);
        _view->points->CLICKED.Add(this, [this] {
            _tooltips->ShowTooltip(
                {.Target = _view->points->Object()}, _texts->Get("WINDOW_REWARD_CHART_WIN_BIGGER"));
        });
        Show();
        // Checkpoints that can be completed on opening are completed right away, without waiting
        // for the day's gift.
        _actions->AddAction<ShowRewardsAction>(_calendar->TryCompleteCheckpoints());
    }

    void Show()
    {
        // A change of state during collecting would otherwise rebuild the tiles and destroy the
        // one whose rewards are being animated.
        if (_isCollecting)
            return;
        _view->ShowDays(_calendar->GetDays());
        // ShowDays has just made new tiles, so the handler has to be added again on each call.
        // Today's tile comes from the "current" template, the one with a button.
        if (_view->Today())
            _view->Today()->button->CLICKED.Add(this, &CalendarWindowMediator::Collect);
        _view->safes->Show(_calendar->GetSafes());
        // Either the player can collect, or the window can be closed and shows the time until the
        // next gift.
        bool hasGift = _calendar->HasUncollectedDay();
        SetActive(_view->collect, hasGift);
        SetActive(_view->close, !hasGift);
        SetActive(_view->wait, !hasGift);
        ShowTime();
    }

    void ShowTime()
    {
        _view->timer->SetText(Format("{0}: {1}", _texts->Get("WINDOW_REWARD_CHART_NEXT_REWARD"),
            _times->FormatDynamicTimer(_calendar->GetTimeLeft().TotalSeconds(), 2)));
    }

    // All rewards are owed at once, then they are shown one after another.
    void Collect()
    {
        // Both today's tile and the button below lead here, so a second tap must not collect
        // again. The flag is never cleared, as the window closes when the routine ends.
        if (std::exchange(_isCollecting, true))
            return;
        VibrationHelper::TriggerPlay(VibrationTrigger::CalendarCollect);
        AudioHelper::TriggerPlay(AudioTrigger::CalendarCollectDayReward);
        SetActive(_view->collect, false);
        _view->Object()->Get<CanvasGroup>()->interactable = false; // no tap opens an explanation
        // The day is taken in a statement of its own, so it is done before the checkpoints are
        // tried.
        Rewards gift = _calendar->TryCompleteDaily();
        Start(Collect(gift, _calendar->TryCompleteCheckpoints(), _calendar->GetSafes()));
    }

    // Plays back what has already been taken: the day's gift first, then the track's move to its
    // new position, then the contents of the safes. The parameters are values because the routine
    // goes on after the call that started it.
    Routine Collect(Rewards gift, std::vector<Rewards> safes, RewardTrack track)
    {
        if (_view->Today()) {
            _view->Today()->rewards->SetItems(gift);
            co_await _actions->AddAction<CollectRewardAction>(_view->Today()->rewards)->WaitForCompletion();
        } else {
            _owed->Pay(gift); // no day shows it, so nothing flies
        }
        // Must wait until the gift's action has finished, because it destroys the tile that the
        // action works with.
        _view->ShowDays(_calendar->GetDays());
        co_await _view->safes->MoveTo(track);
        co_await _actions->AddAction<ShowRewardsAction>(std::move(safes))->WaitForCompletion();
        Close();
    }

    bool _isCollecting = false;

    Inject<ActionManager> _actions{this};
    Inject<GameCalendarManager> _calendar{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
    Inject<OwedItems> _owed{this};
    Inject<TimeManager> _times{this};
};

// Creates the four sleeping templates that ShowDays clones. Their names have to match the slots of
// the window's view, and those of their children the slots of the day's view. "completed" has no
// rewards, and "current" alone has a button.
void BuildDays(Build& b)
{
    Place top = Top(16).Sized(220, 60), room = Stretch(12, 74, 12, 16);
    Place gift = room.Moved(0, -16); // a pack's marks lie above it
    auto title = [&](const char* words) { return b.Caption("title", top, Theme::counterSize, words); };
    constexpr const char* day = "WINDOW_REWARD_CHART_DAY";

    Plate pale{.color = Theme::sand.WithAlpha(0.5f), .corners = Theme::row.corners};
    b.Sleeping<CalendarDayView>("completed", Size(280, 280), pale, [&] {
        title(day)->SetColor(Theme::softInk.WithAlpha(0.5f));
        b.Caption("tick", room, 150, "✔")->SetColor(Theme::leaf.WithAlpha(0.4f));
    });
    b.Sleeping<CalendarDayView>("next", Size(280, 280), Theme::row, [&] {
        title(day);
        b.Use<PaperRewardCellsView>("rewards", gift);
    });
    Plate prize{.color = Theme::grape, .corners = Theme::row.corners, .edge = 12, .shadow = 6};
    b.Sleeping<CalendarDayView>("seventh", Size(280, 280), prize, [&] {
        title(day);
        b.Use<RewardLineView>("rewards", room.Scaled(Tall(1.4f, 2)));
    });
    b.Sleeping<CalendarDayView>("current", Size(320, 320), [&] {
        b.Button("button", Fill(), Theme::mainButton, [&] {
             title("WINDOW_REWARD_CHART_TODAY");
             b.Use<BareRewardCellsView>("rewards", gift);
         })->isSilent = true;
    });
}

void BuildCalendarWindow(Build& b)
{
    constexpr float width = 1000, header = 210;
    b.Window(Centre(0, 40).Sized(width, Tall(1480, 1900)), [&] {
        Plate band{.color = Theme::coral, .corners = Theme::card.corners, .roundAt = Edge::Top, .edge = 6};
        b.Panel("header", Top().Sized(width, header), band,
            [&] { b.Caption("title", Centre(0, -20).Sized(800, 130), 100, "WINDOW_REWARD_CHART_TITLE"); });
        constexpr int32_t rings = 6;
        for (int32_t i = 0; i < rings; ++i) {
            // Centres the six rings around the middle: i = 0 gives 150 * -2.5 = -375 and i = 5
            // gives 375, with 150 between neighbours.
            Place place = Top().Moved(150 * (float(i) - (rings - 1) / 2.f), 0);
            b.Panel(
                "hole", place.Moved(0, -14).Sized(44, 44), {.color = Theme::shadow, .corners = Theme::round});
            b.Panel("ring", place.Moved(0, 56).Sized(26, 100),
                {.color = Color::Hex(0xdfe3ee), .corners = Theme::round, .edge = 4});
        }
        b.CloseButton();

        b.Mask(
            "sheet", Stretch(0, header, 0, 0), [&] { b.Box("days", Top(28).Sized(936, Tall(936, 1340))); });
        BuildDays(b);

        Plate coin{.color = Theme::amber, .corners = Theme::round, .shadow = 6};
        b.Box("safes", Bottom(82).Sized(900, 160), [&] {
            RewardTrackView::Build(b, [&] {
                b.Button("points", Left().Sized(130, 130), coin,
                    [&] { b.Caption("score", Fill(), Theme::buttonSize); });
            });
        });
        // The button and the waiting panel share this place, so only one of them may be active.
        // The panel starts hidden and Show switches between them.
        Place below = Bottom(-230).Sized(560, 168);
        b.Button("collect", below, Theme::yesButton, [&] {
             b.Caption("caption", Fill(), 80, "COLLECT");
         })->isSilent = true;
        b.Panel("wait", below, Theme::card, [&] { b.Caption("timer", Stretch(40, 20, 40, 20)); }).Hidden();
    });
}

}

void AddCalendarWindow(ModuleManager& modules)
{
    modules.AddWindow<CalendarWindowMediator>(BuildCalendarWindow);
}

}
