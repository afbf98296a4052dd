/*
 * The popups around a thimbles event: its intro, the list of floors, its end, the exchange of
 * leftover tokens and the help. The intro and the floors share a base that shows the time left and
 * closes them when the event is over. Their Bind has to call Begin first and stop if it returns
 * false, since only then is there no event to show. The end and the exchange come when an event is
 * over, so they do without that base.
 */
#include "features/thimbles/ThimblesPopups.h"

#include "app/services/TimeManager.h"
#include "base/Format.h"
#include "features/thimbles/GameThimblesManager.h"
#include "features/thimbles/ThimblesLift.h"
#include "framework/application/TimerManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/CollectMediator.h"
#include "game/rewards/PathStep.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/popups/InfoPopup.h"
#include "ui/widgets/FittedGrid.h"
#include "ui/widgets/TimerPill.h"

namespace Game {

using namespace Placement;

namespace {

// Serves a popup that is gone when its event is.
template <class TView, class TData> class EventMediator : public WindowMediator<TView, TData> {
protected:
    // Returns false if the event is over.
    bool ShowTime()
    {
        // Asked anew each time, since the answer changes with time. No info counts as -1 seconds,
        // so a missing event and an expired one take the same way out. The text is clamped to zero
        // and never shows a negative time.
        auto info = _thimbles->GetInfo(this->_data->EventKey);
        double left = info ? (info->ThimbleState->ExpiresAt - _clock->GetTime().dateTime).TotalSeconds() : -1;
        if (left < 0)
            this->Close();
        this->_view->timer->SetText(_texts->Get("ENDS_IN") + " " + _times->Format(std::max(left, 0.)));
        return left >= 0;
    }

    // Called by the derived class, which knows what to show.
    bool Begin()
    {
        // The first check runs at once and not a second later, so that the caller learns whether
        // it may go on.
        _timer->ONE_SECOND_TICK.Add(this, [this] { ShowTime(); });
        return ShowTime();
    }

    Inject<GameItemsManager> _items{this};
    Inject<GameThimblesManager> _thimbles{this};
    Inject<LocalizationManager> _texts{this};

private:
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<TimeManager> _times{this};
};

// --- The beginning

class EventThimblesIntroPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(PorterView, porter);
    SLOT(Text, timer);
    SLOT(RewardLineView, rewards);
    SLOT(Button, go);
};

class EventThimblesIntroPopupMediator
    : public EventMediator<EventThimblesIntroPopupView, EventThimblesIntroPopupData> {
    void Bind() override
    {
        if (!Begin())
            return;
        // Begin has returned true, which means that GetInfo had an answer, so it can be
        // dereferenced here.
        GameThimbleInfo info = *_thimbles->GetInfo(_data->EventKey);
        _view->title->SetText(_texts->Get(info.UI.Name));
        _view->rewards->SetItems(_items->ToRewards(info.GetMainReward()));
        _view->porter->Start(_view->porter->Wave());
        _view->go->CLICKED.Add(this, [this] {
            // The callback is taken out of the data before the popup closes and is handed to the
            // event's window. So the chain goes on when that window is done with it, and not
            // already with this popup.
            auto finish = std::exchange(_data->OnChainFinished, nullptr);
            Close();
            _thimbles->OpenWindow(_data->EventKey, finish);
        });
    }
};

void BuildIntroPopup(Build& b)
{
    b.Popup([&] {
        b.Title({}, Theme::coral);
        b.CloseButton();
        // The porter in this stage is the one that waves in Bind.
        BuildPorterStage(b, Size(860, 520));
        b.Text("words", {}, Theme::textSize, "CUPS_INTRO");
        b.Panel(
            "prize", Size(760, 150), Theme::row, [&] { b.Use<RewardLineView>("rewards", Size(700, 110)); });
        BuildTimer(b, {}, Theme::well);
        b.Answers([&] { b.Button("go", {}, "PLAY", Theme::mainButton); });
    });
}

// --- The floors

class EventThimblesCheckpointsPopupMediator
    : public EventMediator<EventThimblesCheckpointsPopupView, EventThimblesCheckpointsPopupData> {
    void Bind() override
    {
        if (!Begin())
            return;
        _links->Link(UILinkKey::ThimblesEvent_Checkpoints_CloseButton, _view->close);
        GameThimbleInfo info = *_thimbles->GetInfo(_data->EventKey);
        // The last floor has a place of its own above the grid. Of 5 floors the grid gets indexes
        // 0 to 3, and index 4 is the main one. The clamp keeps the count from going below zero
        // when there are no floors.
        int32_t steps = std::max(0, info.FloorsCount() - 1);
        // Fits the small floors into the box, whatever their number. Each clone then takes both
        // its position and its scale from the grid.
        FittedGrid grid(size_t(steps), PathStepView::size, _view->floors->Size(), 1.4f);
        for (int32_t i = 0; i < steps; ++i) {
            Ref<ThimbleFloorView> floor = Clone(_view->floor, _view->floors->Object());
            RectOf(*floor)->SetAnchoredPosition(grid.PlaceOf(size_t(i)));
            RectOf(*floor)->SetLocalScale(Vec3(grid.Scale()));
            ShowFloor(floor, info, i);
        }
        ShowFloor(_view->main, info, steps);
    }

    void ShowFloor(const Ref<ThimbleFloorView>& floor, const GameThimbleInfo& info, int32_t index)
    {
        int32_t current = info.ThimbleState->StageIndex;
        // The index counts from 0 and the label from 1. With a StageIndex of 2, the floors
        // labelled 1 and 2 are passed, 3 is reached, and 4 and up are ahead.
        PathStepState state = index < current    ? PathStepState::Passed
                              : index == current ? PathStepState::Reached
                                                 : PathStepState::Ahead;
        const ItemDefinitionList& prize = info.GetFloor(index).StageReward;
        // The main floor and the clones both come through here, so they must be built with the
        // same named parts.
        floor->step->Show(
            state, info.ConvertStageReward(prize, _items->ToRewards(prize)), fmt::to_string(index + 1));
        SetActive(floor->lock, state == PathStepState::Ahead);
        // The lock only shakes and sounds when tapped. The handler keeps its own copy of the
        // reference, because the one in the loop is gone by then.
        floor->lock->CLICKED.Add(this, [floor] {
            Tween::PunchRotation(floor->lock, {0, 0, 24}, 0.5f);
            AudioHelper::TriggerPlay(AudioTrigger::BlockedItemOffer, 0.1);
        });
    }

    Inject<UILinkStorageManager> _links{this};
};

// Shared by both kinds of floor, which differ only in where the lock sits. The size is set here,
// whatever the place brings.
void BuildLock(Build& b, const Place& place)
{
    b.Button("lock", place.Sized(76, 76), Theme::clear, [&] { b.Image("sign", Fill(), "icon_lock"); });
}

// Larger than the other floors, with the same parts.
void BuildMainFloor(Build& b)
{
    b.Box("step", Fill(), [&] {
        b.Panel("tile", Fill(), Theme::row, [&] {
            b.Rays("light", Size(700, 290), Theme::light.WithAlpha(0.5f));
            b.Rays("rays", Size(700, 290), Theme::light);
            b.Group("content", Fill(), [&] { b.Use<PaperRewardCellsView>("rewards", Size(600, 270)); });
            // The lock below has the same corner: a floor ahead shows the lock there, and it is
            // hidden on the others.
            b.Image("tick", Corner(Edge::Right, Edge::Bottom, 24, 20).Sized(90, 90), "icon_check");
        });
        b.Medal("sign", Left(24).Sized(96, 96), [&] { b.Caption("label", Fill(), 52); });
    });
    BuildLock(b, Corner(Edge::Right, Edge::Bottom, 24, 20));
}

void BuildCheckpointsPopup(Build& b)
{
    b.Popup([&] {
        b.Title("CUPS_FLOORS", Theme::coral);
        b.CloseButton();
        BuildTimer(b, {}, Theme::well);
        b.Box("main", Size(760, 300), [&] { BuildMainFloor(b); });
        // Bind reads the size of this box to lay out the grid, so a change here also changes the
        // scale of the floors.
        b.Box("floors", Size(760, 740), [&] {
            // Only a pattern that stays asleep. Bind clones it once for each floor but the last.
            b.Sleeping<ThimbleFloorView>("floor", Size(PathStepView::size.x, PathStepView::size.y), [&] {
                b.Box("step", Fill(), [&] { PathStepView::BuildFloor(b); });
                BuildLock(b, Corner(Edge::Right, Edge::Bottom, -10, 6));
            });
        });
    });
}

// --- The end

class EventThimblesEndPopupView : public Component {
public:
    SLOT(PorterView, porter);
    SLOT(Button, ok);
};

// Not an EventMediator: that one closes itself when the event is over, which is just when this
// popup is shown.
class EventThimblesEndPopupMediator
    : public WindowMediator<EventThimblesEndPopupView, EventThimblesEndPopupData> {
    void Bind() override
    {
        _view->porter->Shrug();
        _view->ok->CLICKED.Add(this, &EventThimblesEndPopupMediator::Close);
    }
};

void BuildEndPopup(Build& b)
{
    b.Popup([&] {
        b.Title("CUPS_END", Theme::coral);
        BuildPorterStage(b, Size(860, 520));
        b.Text("words", {}, Theme::textSize, "CUPS_END_TEXT");
        b.Answers([&] { b.Button("ok", {}, "OK", Theme::yesButton); });
    });
}

// --- What is left

class EventThimblesConversionPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(RewardCellsView, rewards);
    SLOT(Button, collect);
};

// Exchanges the tokens at once: the items are owed before they are shown.
class EventThimblesConversionPopupMediator
    : public CollectMediator<EventThimblesConversionPopupView, EventThimblesConversionPopupData> {
    void Bind() override
    {
        // Runs as soon as the popup is bound, so the exchange does not depend on a tap on the
        // button.
        Rewards paid = _thimbles->Exchange(_data->ResourceKey);
        // Nothing was exchanged, so there is nothing to celebrate and the popup closes at once.
        if (paid.empty())
            return Close();
        Celebrate("CUPS_EXCHANGE", "CUPS_EXCHANGE_TEXT", paid);
    }

    Inject<GameThimblesManager> _thimbles{this};
};

void BuildConversionPopup(Build& b)
{
    // The shared stage for rewards supplies the rest of the layout, and only the picture of the
    // token is added.
    BuildRewardStage(b, [&] { b.Image("picture", Fill(), "thimble-token"); });
}

}

void AddThimblesPopups(ModuleManager& modules)
{
    modules.AddWindow<EventThimblesIntroPopupMediator>(BuildIntroPopup);
    modules.AddWindow<EventThimblesCheckpointsPopupMediator>(BuildCheckpointsPopup);
    modules.AddWindow<EventThimblesEndPopupMediator>(BuildEndPopup);
    modules.AddWindow<EventThimblesConversionPopupMediator>(BuildConversionPopup);
    // The help needs no mediator here. Each pair is a picture and the key of the text beside it.
    AddInfoPopup<EventThimblesInfoPopupData>(modules, "CUPS_INFO",
        {{"thimble-token", "CUPS_INFO_TOKENS"}, {"thimble_event", "CUPS_INFO_PICK"},
            {"icon_exp_thimbles_01", "CUPS_INFO_POINTS"}, {"icon_reward_box_thimbles_01", "CUPS_INFO_PRIZE"}},
        Theme::coral);
}

}
