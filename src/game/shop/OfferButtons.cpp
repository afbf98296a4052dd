/*
 * Turns the shop, single offers, chains, tasks and whatever features add into notices, and each
 * notice into a button beside the board. A refill of the HUD runs `LookAround`, which rebuilds the
 * whole list, then lets the standing buttons redraw, then adds an item for each notice. A button
 * keeps no notice of its own: it looks its key up when it draws and when it is clicked. Game
 * states, closed windows and news from the offer managers ask for refills, but news during a turn
 * waits.
 */
#include "game/shop/OfferButtons.h"

#include "app/settings/LocalizationManager.h"
#include "app/states/AppStateManager.h"
#include "base/Find.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/shop/AdsManager.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferTaskPopup.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ShopWindow.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

constexpr PlacementOfferData fromButton{
    OfferPlacement::Shop, PurchaseTriggerId::OfferPopup, PurchaseTriggerSourceId::Manual};
constexpr const char* shopKey = "shop";

class OfferButton : public HudItem {
public:
    using HudItem::HudItem;

private:
    void Bind() override
    {
        // For this refill `CHANGED` has gone out before the button was added, so the button must
        // also draw itself once here.
        _offers->CHANGED.Add(this, &OfferButton::Show);
        Show();
    }

    void Show()
    {
        // The notice may be gone while its button still stands, because `CHANGED` comes before the
        // HUD changes its items. The button then keeps its last look.
        const OfferNotice* notice = _offers->Find(Info.Key);
        if (!notice)
            return;
        ShowLook(notice->Look, {.icon = _view->picture, .iconFrame = _view->frame});
        _view->SetTitle(_texts->Get(notice->Look.IconTitle));
        _view->SetWords(_texts->Get(notice->Words));
        ShowTimeUntil(notice->End);
        _view->countsStock = notice->IsNewsLocked;
        _view->ShowNews(notice->News);
        SetReady(notice->IsReady);
        if (notice->HasMoved)
            Tween::PunchRotation(_view->picture, {0, 0, 15}, 0.8f, 4);
    }

    void OnClick() override
    {
        if (Info.Key == shopKey)
            _ui->TellClick("LobbyShop");
        const OfferNotice* notice = _offers->Find(Info.Key);
        // Looked up anew at each click, since `LookAround` clears the list and a pointer kept from
        // an earlier look would dangle. If the notice has an advertisement, its window isn't
        // opened, even though `AddOffers` fills in both.
        if (notice && notice->Ad) {
            IapPayload payload = MakePayload(notice->Ad, {OfferPlacement::MainScreen}, "");
            payload.TriggerId = payload.TriggerSourceId = ""; // nothing but the player has led there
            _ads->Watch(notice->Ad, payload);
        } else if (notice) {
            _windows->Open(notice->Window.Id(), notice->Window);
        }
    }

    Inject<AdsManager> _ads{this};
    Inject<LocalizationManager> _texts{this};
    Inject<OfferButtons> _offers{this};
    Inject<WindowsManager> _windows{this};
};

}

void OfferButtons::Initialize()
{
    Manager::Initialize();
    _hudItems->FILL.Add(this, [this](HudItems& items) {
        // The list must be new before `CHANGED` goes out, as the buttons that hear it read their
        // notices from there.
        LookAround();
        CHANGED.Invoke();
        for (const OfferNotice& notice : _notices)
            items.Add<OfferButton>(notice.Side, notice.Button);
    });
    // `GoIdle` refills without asking for the state, which brings up the news that `OnNews` has
    // held back during the turn.
    _states->CHANGE_STATE.Add(this, [this](GameState state) {
        if (state == GameState::Show)
            _families->Generate(OfferPlacement::MainScreenTrigger);
        if (state == GameState::GoIdle)
            _hudItems->Refill();
    });
    // Closing a window counts as a moment at which offers may begin, but only in the lobby or the
    // offline game. `OnNews` follows even if nothing has begun, because a visit can change a
    // notice silently: `SetTaskSeen`, for one, sends no event.
    _windows->CLOSE.Add(this, [this](WindowId) {
        if (!_appStates->Current().Any(AppState::Lobby, AppState::OfflineGame))
            return;
        _families->Generate(OfferPlacement::MainScreenTrigger);
        OnNews();
    });
    _families->CHANGED.Add(this, &OfferButtons::OnNews);
    _gameOffers->OFFERS_CHANGED.Add(this, &OfferButtons::OnNews);
    // Goes straight to `Refill`, past the check in `OnNews`, so what the throw has brought appears
    // even if the state is still `Turn`.
    _play->PLAY_FINISH.Add(_hudItems.Get(), &HudItemsManager::Refill);
}

// News that a throw has brought wait until the player has seen the throw. Those that follow it, such as the
// offer for whoever has no dice left, wait for the end of the turn.
void OfferButtons::OnNews()
{
    if (_states->Current() != GameState::Turn)
        _hudItems->Refill();
}

void OfferButtons::LookAround()
{
    _notices.clear();
    AddShop();
    AddOffers();
    AddChains();
    AddTasks();
    COLLECT.Invoke(_notices);
    // Has to come after `COLLECT`, so that notices from features are also dropped if no module has
    // their window. One with an advertisement stays, as its button needs no window.
    std::erase_if(_notices,
        [this](const OfferNotice& notice) { return !notice.Ad && !_modules->HasWindow(notice.Window.Id()); });
}

const OfferNotice* OfferButtons::Find(const std::string& key) const
{
    return FindFirst(_notices, [&](const OfferNotice& notice) { return notice.Button.Key == key; });
}

// --- Where they come from

void OfferButtons::AddShop()
{
    std::vector<OfferItemInfo> offers = _gameOffers->GetOffers(OfferPlacement::Shop);
    if (offers.empty()) // it hasn't opened
        return;
    // One gift or several give the same -1, a mark without a number.
    bool hasGift = std::ranges::any_of(offers, &OfferItemInfo::IsGift);
    _notices.push_back(
        {.Button = {.Picture = "icon_shop", .Feature = FeatureType::ShopMainIcon, .Key = shopKey},
            .Window = ShopWindowData{},
            .News = hasGift ? -1 : 0});
}

void OfferButtons::AddOffers()
{
    std::vector<OfferItemInfo> offers = _gameOffers->GetOffers(OfferPlacement::MainScreen);
    std::erase_if(offers, std::not_fn(&OfferItemInfo::IsThere));
    _gameOffers->TellShown(OfferPlacement::MainScreen, offers);
    for (const OfferItemInfo& offer : offers) {
        // The prefix keeps an offer whose own key is "shop" apart from the shop button, which
        // `OnClick` recognises by exactly that key.
        _notices.push_back(
            {.Button = {.Picture = "icon_gift", .Priority = offer.Priority(), .Key = "offer " + offer.Key()},
                .Window = MakeOfferWindow(offer, fromButton),
                .Look = offer.Look,
                .End = offer.End,
                .Ad = offer.Offer.IsAd() ? offer.Offer : Offer()});
    }
}

std::string GetButtonKey(const std::string& fullKey, std::optional<int64_t> end)
{
    // A key "spring" that ends at 1700000000 gives "spring 1700000000", and without an end "spring
    // 0".
    return fmt::format("{} {}", fullKey, end.value_or(0));
}

void OfferButtons::AddChains()
{
    for (const EndlessOfferInfo& chain : _families->GetChains(OfferPlacement::MainScreen)) {
        bool isEndless = chain.Type == EndlessOfferType::EndlessChain;
        // Null once nothing in the row can be bought. Such a chain is still listed while a prize
        // waits, so the check below is needed.
        const EndlessOfferItem* current = chain.Current();
        // A waiting prize takes the time off the button and marks it ready, since the chain then
        // outlives its end until the prize is taken.
        _notices.push_back(
            {.Button = {.Picture = "icon_chain",
                 .Priority = chain.Priority,
                 .Feature = isEndless ? FeatureType::ChainOffers : FeatureType::ChainProgressOffers,
                 .After = TutorialType::Wheel,
                 .Key = GetButtonKey(chain.FullKey, chain.End)},
                .Window = EndlessOfferWindowData{.ChainInfo = chain, .From = fromButton},
                .Look = chain.Look,
                .End = chain.CanClaim() ? std::nullopt : chain.End,
                .News = current && current->Offer.IsFree() ? -1 : 0,
                .IsReady = chain.CanClaim()});
    }
}

void OfferButtons::AddTasks()
{
    for (const OfferTaskChainInfo& task : _families->GetTasks(OfferPlacement::MainScreen)) {
        // A finished task shows "OPEN" in place of the time and is marked ready, so it needs no
        // news mark. An unfinished one has the mark until the player has looked at it.
        bool isDone = _tasks->CanClaim(task.Key);
        _notices.push_back({.Button = {.Picture = "icon_task",
                                .Priority = task.Config->priority,
                                .Feature = FeatureType::OfferTask,
                                .After = OfferFamilies::beforeTasks,
                                .Key = GetButtonKey(GetFullKey(task), task.State->expire)},
            .Window = OfferTaskPopupData{.Info = task, .From = fromButton},
            .Look = GetAdditionalData(task),
            .Words = isDone ? "OPEN" : "",
            .End = isDone ? std::nullopt : task.State->expire,
            .News = isDone || _families->IsTaskSeen(task) ? 0 : -1,
            .IsReady = isDone});
    }
}

}
