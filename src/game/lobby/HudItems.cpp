/*
 * Keeps the buttons beside the board in step with what the features offer. State, feature and
 * tutorial events end in `Refill`, and a frame later `Fill` gathers the wanted items through
 * `FILL`, compares them with `_shown`, and removes or shows the difference. Each `HudItem` drives
 * one view and reports through `SetReady` whether it has a prize, from which `ChooseGolden` picks
 * the one golden button of both columns. Until `_isFilled` is set, requests to refill come to
 * nothing.
 */
#include "game/lobby/HudItems.h"

#include "app/kit/FeatureManager.h"
#include "app/services/TimeManager.h"
#include "app/states/AppStateManager.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "framework/application/TimerManager.h"
#include "framework/context/IContext.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/LobbyView.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

// --- HudItem

void HudItem::Take(Component& view, const AnyWindowData& data)
{
    Mediator::Take(view, data);
    _view->picture->SetSprite(Assets::Load<Sprite>(Info.Picture));
    // Empty texts also move the picture to its place for a button without words.
    _view->SetTitle("");
    _view->SetWords("");
    _view->button->CLICKED.Add(this, [this] {
        if (_ui->TakeTap())
            OnClick();
    });
    _timer->ONE_SECOND_TICK.Add(this, &HudItem::ShowTime);
}

void HudItem::SetReady(bool isReady)
{
    _view->hasPrize = isReady;
    // The golden button is chosen again only when the readiness really changes.
    if (std::exchange(_isReady, isReady) != isReady)
        _items->ChooseGolden();
}

void HudItem::ShowTimeUntil(std::optional<int64_t> unixSeconds)
{
    _end = unixSeconds;
    // Shows the time at once instead of with the next tick.
    ShowTime();
}

void HudItem::ShowTime()
{
    // Without an end the ticks leave the words as they are.
    if (!_end)
        return;
    int64_t left = *_end - _clock->GetCurrentUnixTimeInt();
    if (left > 0)
        _view->SetWords(_times->FormatShort(double(left)));
    else
        _items->Remove(this);
}

// --- HudItemsManager

void HudItemsManager::Initialize()
{
    Manager::Initialize();
    _states->CHANGE_STATE.Add(this, [this](GameState state) {
        bool isNew = state == GameState::Idle && !_isFilled; // for a new player the game skips `Show`
        if (state != GameState::Show && !isNew)
            return;
        // Set before `Refill`, because `Fill` gives up without it.
        _isFilled = true;
        Refill();
    });
    _features->STATE_CHANGED.Add(this, [this](FeatureType) { Refill(); });
    if (_tutorials)
        _tutorials->TUTORIAL_FINISHED.Add(this, [this](TutorialType) { Refill(); });
    _appStates->CHANGE_STATE.Add(this, [this](AppState state) {
        if (!state.Any(AppState::Lobby, AppState::OfflineGame))
            Clear();
    });
}

// `FILL` can deliver a new object for a button that is already shown, so type and key are
// compared, not addresses.
static bool AreSame(const HudItem& a, const HudItem& b)
{
    return typeid(a) == typeid(b) && a.Info.Key == b.Info.Key;
}

void HudItemsManager::Refill()
{
    if (!std::exchange(_isFilling, true))
        Start(Fill());
}

// Asks the features for their buttons, once for all requests in a frame.
Routine HudItemsManager::Fill()
{
    co_await NextFrame();
    // Reset before `FILL`, so that a request made while filling starts another round instead of
    // getting lost.
    _isFilling = false;
    // `Clear` may have run during the wait.
    if (!_isFilled)
        co_return;
    HudItems wanted;
    FILL.Invoke(wanted);
    std::erase_if(wanted, [this](const auto& entry) { return !MayShow(entry.second->Info); });

    // `Remove` changes `_shown`, hence the copy. With A and B shown and B and C wanted, A goes, B
    // keeps its button and leaves `wanted`, and only C is added below.
    for (const Ref<HudItem>& item : std::vector(_shown)) {
        auto isItem = [&](const auto& entry) { return AreSame(*entry.second, *item); };
        if (std::erase_if(wanted, isItem) == 0)
            Remove(item);
    }
    for (auto& [side, item] : wanted)
        Show(side, std::move(item));
}

bool HudItemsManager::MayShow(const HudItemInfo& item) const
{
    return _features->IsFeatureAvailable(item.Feature) == FeatureStatus::Available &&
           HasLearned(_tutorials.Get(), item.After);
}

bool HudItemsManager::HasButton(FeatureType feature) const
{
    return std::ranges::any_of(
        _shown, [feature](const Ref<HudItem>& item) { return item->Info.Feature == feature; });
}

void HudItemsManager::Show(HudSide side, std::shared_ptr<HudItem> item)
{
    // Listed before `Serve`, so that an item that gets ready while it is bound is already among
    // the candidates for gold. It also has to precede the move of the pointer.
    _shown.push_back(item.get());
    _context->GetInjector().Inject(*item);
    Ref<HudItemView> view = Columns()[size_t(side)]->Add(item->Info.Priority);
    view->Object()->Add<ModuleContainer>()->Serve(*view, std::move(item));
}

void HudItemsManager::Remove(const Ref<HudItem>& item)
{
    // Fetched first, since it is still needed after the item has left the list.
    Ref<HudItemView> view = item->View();
    std::erase(_shown, item);
    ChooseGolden();
    for (const Ref<HudColumnView>& column : Columns())
        column->Remove(view);
    // Released at once, although the view lives on while it shrinks.
    view->Object()->Get<ModuleContainer>()->Release();
}

void HudItemsManager::Clear()
{
    // Resetting the flag also stops a `Fill` that is still waiting, and lets the next `Show` or
    // `Idle` fill the columns again.
    if (!std::exchange(_isFilled, false) || !_lobby) // the end of the game has removed the lobby
        return;
    _shown.clear();
    ChooseGolden();
    for (const Ref<HudColumnView>& column : Columns())
        column->Clear();
}

void HudItemsManager::ChooseGolden()
{
    Ref<HudItem> golden;
    for (const Ref<HudItem>& item : _shown) {
        // The lowest priority wins, and among equals the one shown first, as only a lower value
        // replaces it.
        if (item->IsReady() && (!golden || item->Info.Priority < golden->Info.Priority))
            golden = item;
    }
    if (std::exchange(_golden, golden) == golden)
        return;
    // Both columns are told, so that the one that had the golden button before gives it up.
    for (const Ref<HudColumnView>& column : Columns())
        column->SetGolden(golden ? golden->View() : nullptr);
    GOLDEN_CHANGED.Invoke();
}

std::array<Ref<HudColumnView>, 2> HudItemsManager::Columns() const
{
    // `Show` indexes this with `HudSide`, so the order must match its values.
    return {_lobby->leftItems, _lobby->rightItems};
}

}
