/*
 * Shows the content of the chest on the board and hands it out on a tap. Changes of the chest, the
 * tick of each second and the police window all end in ShowContent, which reads the state anew. A
 * tap counts only while the game is idle and no window is open. Opening takes the items out first,
 * keeps them as credits, and pays these when the flight of coins has finished.
 */
#include "game/cells/CommunityChestMediator.h"

#include "app/helpers/ItemsHelper.h"
#include "base/Waits.h"
#include "framework/actions/ActionManager.h"
#include "framework/application/TimerManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "game/cells/CommunityChestPopup.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/FlyRewardsAction.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/core/UINotificationManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

bool CommunityChestMediator::Do()
{
    _chest->CHANGE_PROGRESS.Add(this, [this] { ShowContent(true); });
    _timer->ONE_SECOND_TICK.Add(this, &CommunityChestMediator::OnSecond);
    _board->touch->ON_COMMUNITY_CHEST_CLICK.Add(this, &CommunityChestMediator::OnClick);
    _links->Link(UILinkKey::Board_CommunityChest, &*_board->environment->communityChest);
    // While the police window is open, the view treats the chest as empty, though its state stays
    // as it is. Closing redraws without animation, so a chest that is still closed doesn't flash
    // its content.
    auto forbid = [this](WindowId window, bool isForbidden) {
        if (window != WindowId::PoliceWindow)
            return;
        _isForbidden = isForbidden;
        ShowContent(false);
    };
    _windows->OPEN.Add(this, [forbid](WindowId window, const AnyWindowData&) { forbid(window, true); });
    _windows->CLOSE.Add(this, [forbid](WindowId window) { forbid(window, false); });
    ShowContent(false);
    return false;
}

// Piles of money, by how often something was put in.
static int32_t GetMoneyLevel(int32_t debitCount)
{
    // For example, 49 has reached 1 and 10 and gives 2, while 50 gives 3.
    constexpr int32_t levels[] = {1, 10, 50, 100};
    return int32_t(std::ranges::upper_bound(levels, debitCount) - levels);
}

void CommunityChestMediator::ShowContent(bool isAnimated)
{
    const Board::CommunityChestState& state = *_chest->GetState();
    CommunityChestView& view = *_board->environment->communityChest;
    bool hasItems = !state.Items.empty() && !_isForbidden;
    _isAvailable = _chest->IsAvailable();
    view.SetContentEnabled(hasItems && (_isAvailable || isAnimated), isAnimated);
    view.SetMoneyText(ItemsHelper::GetItemsByType(state.Items, ItemType::Money), isAnimated);
    view.SetMoneyObjectsEnabled(GetMoneyLevel(state.DebitCount));
    view.openSign->SetActive(hasItems && _isAvailable);

    // Each call drops the pending hiding. Only a closed chest with something to show begins the
    // three seconds anew.
    Stop(_hiding);
    if (hasItems && !_isAvailable && isAnimated)
        _hiding = Start(HideContentSoon());
}

// What was added is seen for a moment, though the chest is closed.
Routine CommunityChestMediator::HideContentSoon()
{
    co_await Seconds(3);
    _board->environment->communityChest->SetContentEnabled(false, true);
}

void CommunityChestMediator::OnSecond()
{
    // A change of availability during the police window needs no redraw here, since closing that
    // window calls ShowContent anyway.
    if (!_isForbidden && _chest->IsAvailable() != _isAvailable)
        ShowContent(true);
}

void CommunityChestMediator::OnClick()
{
    if (_states->Current() != GameState::Idle || _windows->TotalOpened() > 0)
        return;
    const Board::CommunityChestState& state = *_chest->GetState();
    // Emptiness is asked first, so an empty chest gives the notice whether or not its pause is
    // over.
    if (state.Items.empty())
        _toasts->ShowNotification("COMMUNITY_CHEST_EMPTY");
    else if (_chest->IsAvailable())
        Open();
    else
        _windows->Open(CommunityChestPopupData{.Items = state.Items, .AvailableAt = state.AvailableAt});
}

void CommunityChestMediator::Open()
{
    // The number of coins that fly, whatever the chest held. The credits carry the real amounts.
    constexpr int64_t coins = 20;
    // The flight finishes after this method has returned, so the callback shares ownership of the
    // list instead of referring to a local.
    auto owed = std::make_shared<std::vector<ItemCredits::Id>>();
    for (const ItemDefinition& item : _chest->Collect())
        owed->push_back(_items->AddItemLater(item));
    _actionManager->AddAction<FlyRewardsAction>(RewardFlight{.Amount = coins,
        .Type = ItemType::Money,
        .Start = _board->environment->communityChest->GetTransform(),
        .OnFinish = [owed, credits = Ref(_credits.Get())] {
            std::ranges::for_each(*owed, [&](ItemCredits::Id id) { credits->Pay(id); });
        }});
}

}
