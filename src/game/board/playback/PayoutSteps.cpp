/*
 * Pays what a turn has earned or cost, in two phases. Prepare converts the items and registers
 * each with AddItemLater. Process then shows them: without a cell all is paid first, while from a
 * cell each item is paid on its own, at once or when its flight has landed.
 */
#include "game/board/playback/PayoutSteps.h"

#include "app/audio/AudioHelper.h"
#include "framework/log/Log.h"
#include "game/board/playback/RisingText.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/LobbyView.h"
#include "game/rewards/FlyRewardsAction.h"

namespace Game {

using Board::CellType;

// --- Without a cell

void ItemsOutputSubAction::Prepare()
{
    _payouts = _items->Convert(_output->Items);
    for (const ItemDefinition& item : _payouts)
        _owed.push_back(_items->AddItemLater(item));
}

Routine ItemsOutputSubAction::Process()
{
    PayAll();
    for (const ItemDefinition& item : _payouts) {
        if (GetItemType(item.Template) == ItemType::Money)
            _actionManager->AddAction<ShowCellMoneyAction>(_board->CurrentPosition(), item.Amount);
    }
    co_return;
}

// --- From a cell

void CellItemsOutputSubAction::Prepare()
{
    _payouts = _items->Convert(_output->Items);
    // Keeps the order of _payouts, since Process pairs the two lists by index.
    for (const ItemDefinition& item : _payouts)
        _owed.push_back(_items->AddItemLater(item));
}

Routine CellItemsOutputSubAction::Process()
{
    const BaseCellView& cell = *_board->GetCellView(_output->Cell);
    // Money does not hold up the loop, but dice do: an item after them waits until they are paid.
    for (size_t i = 0; i < _payouts.size(); ++i) {
        ItemType type = GetItemType(_payouts[i].Template);
        if (type == ItemType::Money) {
            PayMoney(_payouts[i].Amount, _owed[i], cell);
        } else if (type == ItemType::Dice) {
            if (_output->ObjectType != Board::CellObjectType::Shield)
                AudioHelper::TriggerPlay(AudioTrigger::DiceAdded);
            co_await PayDice(_payouts[i].Amount, _owed[i], cell.type);
        } else {
            // Still paid, or it would stay owed.
            Log::Warning(LogChannel::Board, "Unsupported reward type:{}", NameOf(type));
            _credits->Pay(_owed[i]);
        }
    }
}

// The shooting gallery is not among these: its money flies like theirs, but its dice are credited
// without a flight.
static bool IsGame(CellType type)
{
    return type == CellType::Casino || type == CellType::Police || type == CellType::Law;
}

void CellItemsOutputSubAction::PayMoney(int64_t amount, ItemCredits::Id credit, const BaseCellView& cell)
{
    constexpr int64_t moneyPerCoin = 20;
    _actionManager->AddAction<ShowCellMoneyAction>(cell.id, amount);
    AudioHelper::TriggerPlay(amount < 1 ? AudioTrigger::BoardMoneyMinus : AudioTrigger::BoardMoneyAdded);
    // Losses, zero and money from other cells have no flight to wait for, so they are credited
    // here.
    if (amount < 1 || !(IsGame(cell.type) || cell.type == CellType::ShootingGallery))
        return _credits->Pay(credit);

    AudioHelper::TriggerPlay(AudioTrigger::MoneyAdded);
    // The flight gets a whole number, so 250 becomes 12, while the credit is left whole. The
    // callback holds the credits and the id instead of the step, since Process does not wait for
    // the landing.
    _actionManager->AddAction<FlyRewardsAction>(RewardFlight{.Amount = amount / moneyPerCoin,
        .Type = ItemType::Money,
        .Start = cell.GetTransform(),
        .OnFinish = [credits = Ref(_credits.Get()), credit] { credits->Pay(credit); }});
}

Routine CellItemsOutputSubAction::PayDice(int64_t amount, ItemCredits::Id credit, CellType from)
{
    if (IsGame(from)) {
        if (from == CellType::Police)
            co_await Seconds(1);
        auto flight = _actionManager->AddAction<FlyRewardsAction>(
            RewardFlight{.Amount = amount, .Type = ItemType::Dice, .Start = _lobby->GetTransform()});
        co_await flight->WaitForCompletion();
    }
    _credits->Pay(credit);
}

}
