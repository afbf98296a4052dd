/*
 * Keeps the chest on the board in step with its stored state and answers taps on it. State changes
 * and the tick of each second lead to ShowContent, which redraws the view from the state. A tap
 * has one of three ends: a toast for an empty chest, a popup with the opening time for a closed
 * one, or collecting the items and showing reward windows for an open one.
 */
#include "game/cells/CommunityChest.h"

#include "app/helpers/ItemsHelper.h"
#include "base/Waits.h"
#include "framework/application/TimerManager.h"
#include "game/board/scene/BoardView.h"
#include "game/cells/CommunityChestPopup.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/RewardWindow.h"
#include "ui/core/ToastManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// Shows how much is in the van, which opens with a tap.
class CommunityChestMediator : public Mediator<CommunityChestView> {
    void Bind() override;

    void ShowContent(bool isAnimated);
    Routine HideContentSoon();
    void OnSecond();
    void OnClick();
    void Open();

    // What ShowContent saw last. OnSecond compares it with the present to notice that the chest
    // has opened.
    bool _isAvailable = false;
    RoutineHandle _hiding;

    Inject<BoardView> _boardView{this};
    Inject<GameCommunityChestManager> _chest{this};
    Inject<GameItemsManager> _items{this};
    Inject<ITimer> _timer{this};
    Inject<UILinkStorageManager> _links{this};
    Inject<ToastManager> _toasts{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
};

void CommunityChestMediator::Bind()
{
    _chest->CHANGE_STATE.Add(this, [this] { ShowContent(true); });
    _timer->ONE_SECOND_TICK.Add(this, &CommunityChestMediator::OnSecond);
    _boardView->touch->ON_COMMUNITY_CHEST_CLICK.Add(this, &CommunityChestMediator::OnClick);
    _links->Link(UILinkKey::Board_CommunityChest, _view);
    _view->eye = _boardView->camera->Object()->Get<Camera>();
    ShowContent(false);
}

// Returns how many piles of money are seen, by how often something was put in.
static int32_t GetMoneyLevel(int32_t debitCount)
{
    // Counts the limits that are reached: 0 gives no pile, 1 to 9 give one, 10 gives two, and 100
    // or more give all four.
    constexpr int32_t levels[] = {1, 10, 50, 100};
    return int32_t(std::ranges::upper_bound(levels, debitCount) - levels);
}

void CommunityChestMediator::ShowContent(bool isAnimated)
{
    const Board::CommunityChestState& state = *_chest->GetState();
    bool hasItems = !state.Items.empty();
    _isAvailable = _chest->IsAvailable();
    // A closed chest shows its content only in an animated call, so the first call from Bind
    // leaves it hidden.
    _view->SetContentEnabled(hasItems && (_isAvailable || isAnimated), isAnimated);
    _view->SetMoneyText(ItemsHelper::GetItemsByType(state.Items, ItemType::Money), isAnimated);
    _view->SetMoneyObjectsEnabled(GetMoneyLevel(state.DebitCount));
    _view->openSign->SetActive(hasItems && _isAvailable);

    // Otherwise the wait of an earlier call could hide what was just added before its own three
    // seconds are over.
    Stop(_hiding);
    if (hasItems && !_isAvailable && isAnimated)
        _hiding = Start(HideContentSoon());
}

// Lets the player see for a moment what was added, though the chest is closed.
Routine CommunityChestMediator::HideContentSoon()
{
    co_await Seconds(3);
    _view->SetContentEnabled(false, true);
}

void CommunityChestMediator::OnSecond()
{
    // The chest can open by the passing of time alone, so the tick looks for a difference and
    // redraws only then.
    if (_chest->IsAvailable() != _isAvailable)
        ShowContent(true);
}

void CommunityChestMediator::OnClick()
{
    if (!_queue->IsPlayerFree())
        return;
    const Board::CommunityChestState& state = *_chest->GetState();
    if (state.Items.empty())
        _toasts->Show("COMMUNITY_CHEST_EMPTY");
    else if (_chest->IsAvailable())
        Open();
    else
        _windows->Open(CommunityChestPopupData{.Items = state.Items, .AvailableAt = state.AvailableAt});
}

void CommunityChestMediator::Open()
{
    // Collect takes the items out of the chest, so they are noted as owed to the player before the
    // window is shown.
    _windows->ShowChain(RewardWindowData{
        .Items = _items->Owe(_chest->Collect()), .Picture = "icon_van", .Title = "COMMUNITY_CHEST_TITLE"});
}

}

void AddCommunityChest(ModuleManager& modules)
{
    modules.Add<CommunityChestMediator>();
}

}
