/*
 * Runs the window in which the player's stamp card fills, pays and gives way to the next. Bind
 * calls Refresh, which fetches the newest state, draws the cards and starts PlaceBalls. That
 * routine sends waiting balls or a claim to the service, animates the outcome and, after a
 * success, calls Refresh again, until no ball waits and no card is full. _isBusy keeps other
 * refreshes out meanwhile, and SetPaying locks the controls while a full card pays.
 */
#include "features/stampclub/StampClubWindow.h"

#include "engine/assets/LongPhones.h"
#include "features/stampclub/StampCardView.h"
#include "features/stampclub/StampClubPopups.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/EventPage.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferPrizes.h"
#include "game/shop/ShopCounters.h"
#include "game/shop/ShopWindow.h"
#include "sdk/shop/logics/StampsService.h"
#include "ui/core/ToastManager.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/TimedMediator.h"

namespace Game {

using namespace Placement;

namespace {

class NextStampCardView : public Component {
public:
    SLOT(Text, name);
    SLOT(RewardLineView, rewards);
};

class EventStampClubWindowView : public Component {
public:
    SLOT(ShopCountersView, counters);
    SLOT(OfferPictureView, picture);
    SLOT(Text, title);
    SLOT(Button, info);
    SLOT(Button, close);
    SLOT(Text, timer);
    SLOT(StampCardView, current);
    SLOTS(NextStampCardView, next, 2);
    SLOT(Button, get);
};

class EventStampClubWindowMediator
    : public TimedMediator<EventStampClubWindowView, EventStampClubWindowData> {
    // Follows the close button, so SetPaying locks both ways out at once.
    bool CanCloseByEscape() const override { return _view->close->Interactable(); }
    bool IsBusy() const override { return _isBusy; }
    bool IsOver() const { return _data->Info.State->IsExpired(_clock->GetCurrentUnixTimeInt()); }

    void Bind() override
    {
        OfferLook look = GetAdditionalData(_data->Info);
        _view->title->SetText(_texts->Get(look.Title));
        ShowLook(look, {.title = _view->title, .picture = _view->picture});
        _view->info->CLICKED.Add(this, [this] { _windows->Open(EventStampClubInfoPopupData{}); });
        _view->get->CLICKED.Add(this, [this] { LeadTo(ShopWindowData{}); });
        _families->CHANGED.Add(this, &EventStampClubWindowMediator::Refresh);
        Refresh();
        ShowTimeUntil(_data->Info.State->expire);
    }

    void OnSecond() override
    {
        const StampsState& state = *_data->Info.State;
        // The button needs three things: the event isn't over, state.end is absent or still ahead,
        // and there is a present card to fill.
        bool bringsMore = !IsOver() && (!state.end || _clock->GetCurrentUnixTimeInt() < *state.end);
        SetActive(_view->get, bringsMore && FindStep(0));
        // Comes before the text below, so that this text has the last word on the timer.
        TimedMediator::OnSecond();
        if (IsOver() && _isBusy) // a full card still pays
            _view->timer->SetText(_texts->Get("PIGGY_PATH_UNCLAIMED"));
    }

    void Refresh()
    {
        // While PlaceBalls runs, a redraw would destroy the holes into which its balls are
        // rolling. It calls Refresh itself after a success.
        if (_isBusy)
            return;
        auto newest = _stamps->GetInfo(_data->Info.Key);
        if (!newest)
            return Close();
        // IsOver, ShowCards and PlaceBalls all read _data->Info, so the new state must be in place
        // before them.
        _data->Info = *newest;
        if (IsOver() && !newest->State->IsFull(*newest->Config))
            return Close();
        // The cards come first, since PlaceBalls rolls its balls into the holes that are made
        // here.
        ShowCards();
        Start(PlaceBalls());
    }

    void ShowCards()
    {
        // Slot 0 shows the card after the present one, slot 1 the one after that. A slot without a
        // card is hidden.
        for (int32_t i = 0; i < _view->next.Count(); ++i) {
            const StampsStep* step = FindStep(i + 1);
            SetActive(_view->next[i], step);
            if (!step)
                continue;
            _view->next[i]->name->SetText(GetName(i + 1));
            _view->next[i]->rewards->SetItems(ToRewards(*step));
        }
        if (const StampsStep* step = FindStep(0))
            return _view->current->Show(
                GetName(0), step->stamps, _data->Info.State->placed, ToRewards(*step));
        // Past the last card the window shows a finished one, with all its holes filled and no
        // prize. If the last step has 6 stamps, that is 6 of 6; without steps there are no holes.
        const auto& steps = _data->Info.Config->steps;
        int32_t last = steps.empty() ? 0 : steps.back().stamps;
        _view->current->Show(_texts->Get("STAMP_CLUB_DONE"), last, last, {});
    }

    // Finds the card that comes `later` cards after the present one. None after the last one.
    const StampsStep* FindStep(int32_t later) const
    {
        return _data->Info.Config->FindStep(_data->Info.State->step + later);
    }
    std::string GetName(int32_t later) const
    {
        // Steps count from 0 and names from 1: at step 2 the next card is number 2 + 1 + 1 = 4.
        return Format(_texts->Get("STAMP_CLUB_CARD"), _data->Info.State->step + later + 1);
    }
    Rewards ToRewards(const StampsStep& step) const
    {
        return _items->ToRewards(_gameOffers->ConvertToItems(step.rewards));
    }

    // The new balls roll in. A full card turns over and pays, and the next one begins.
    Routine PlaceBalls()
    {
        const StampsState& state = *_data->Info.State;
        // Read before the call, so that the balls start from the old count even if placing changes
        // the state. With 3 placed and 2 waiting, holes 3 and 4 fill.
        int32_t placed = std::max(0, state.placed), waiting = state.CountWaiting(*_data->Info.Config);
        bool isFull = state.IsFull(*_data->Info.Config);
        // Here the circle of Refresh and PlaceBalls ends.
        if (waiting == 0 && !isFull)
            co_return;

        // Set before the first co_await, so that no Refresh can slip in between.
        _isBusy = true;
        SetPaying(isFull);
        StampsPayload payload;
        payload.OpenId = _data->OpenId;
        payload.StampsKey = _data->Info.Key;
        // Waiting balls go through Place, which is also told whether the card is full. A full card
        // with no ball waiting has only its prize left to claim.
        auto placing = waiting > 0 ? _stamps->Place(_data->Info.Key, waiting, isFull, Json::Of(payload))
                                   : _stamps->Claim(_data->Info.Key, Json::Of(payload));
        // Only a full card has a prize. Otherwise this is an empty task, which isn't awaited.
        auto prize = isFull ? _prizes->Receive(placing, payload) : Task<std::optional<Rewards>>();
        if (isFull) {
            _windows->Open(LoadingPopupData{.Animated = true}); // else the window seems to be stuck
            // Waits for the end only. The prize itself is taken further down, once the balls have
            // rolled in.
            co_await prize.Ended();
            _windows->Close(LoadingPopupData::Id());
        }
        bool isPlaced = (co_await placing).Success;
        if (!isPlaced)
            _toasts->Show("TRY_AGAIN_SOON");
        else
            co_await _view->current->RollIn(placed, placed + waiting);
        if (isPlaced && isFull)
            co_await Pay(*co_await prize);
        // This must be cleared before Refresh, which returns at once while it is set. After a
        // failure there is no Refresh, since it could find the same balls waiting and try again
        // without a pause.
        _isBusy = false;
        SetPaying(false);
        if (isPlaced)
            Refresh();
    }

    Task<> Pay(Rewards prize)
    {
        co_await _view->current->TurnOver();
        // Without items there is no reward window, but the card has still turned over.
        if (!prize.empty())
            co_await _windows->ShowChain(RewardWindowData{.Items = prize,
                .Picture = "icon_stamp_club",
                .Frame = GetAdditionalData(_data->Info).RewardHeaderPrefab});
        if (IsOver())
            co_await Seconds(2); // the window goes, but not while the prize flies to its counters
    }

    // While a card pays, the window can't be closed, so that the player sees the prize.
    void SetPaying(bool isPaying)
    {
        _view->close->SetInteractable(!isPaying);
        _view->get->SetInteractable(!isPaying);
        _view->Object()->Get<CanvasGroup>()->interactable = !isPaying; // so that no tap opens an explanation
    }

    bool _isBusy = false;

    Inject<GameItemsManager> _items{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<OfferFamilies> _families{this};
    Inject<OfferPrizes> _prizes{this};
    Inject<StampsService> _stamps{this};
    Inject<ToastManager> _toasts{this};
};

// --- How it looks

void BuildStampClubWindow(Build& b)
{
    BuildEventPage(b, Color::Hex(0x3163a8), Color::Hex(0x67a9e0), [&] {
        b.Rays("light", Centre(0, 100).Sized(3000, 3000), Colors::white.WithAlpha(0.08f));
        BuildTimer(b, Top(264));
        b.Panel("current", Top(350).Sized(980, Tall(850, 1150)).Turned(-2), StampCardView::paper,
            [&] { StampCardView::Build(b); });
        Plate later{.color = Color::Hex(0xdfe6ee), .corners = 36, .edge = 12, .shadow = 6};
        b.Row("later", Bottom(434).Sized(1000, 240), [&] {
             // Two panels, to match the count of the view's `next` slots, which ShowCards fills.
             b.Repeat(2, [&] {
                 b.Panel("next", Size(470, 240), later, [&] {
                     b.Caption("name", Top(16).Sized(300, 60), 42)->SetColor(Theme::softInk);
                     b.Use<RewardLineView>("rewards", Centre(0, -24).Sized(420, 100));
                     b.Image("lock", Corner(Edge::Right, Edge::Top, -8, -22).Sized(84, 84), "icon_lock");
                 });
             });
         })->SetChildAlignment(Alignment::MiddleCenter);
        b.Button("get", Bottom(130).Sized(680, 184), Theme::yesButton, [&] {
            b.Caption("caption", Fill(), 84, "BINGO_CLUB_GET_BALLS");
            b.Caption("hint", Bottom(-92).Sized(900, 60), 42, "BINGO_CLUB_PURCHASE_GIVE_BALL");
        });
    });
}

}

void AddStampClubWindow(ModuleManager& modules)
{
    modules.AddWindow<EventStampClubWindowMediator>(BuildStampClubWindow);
}

}
