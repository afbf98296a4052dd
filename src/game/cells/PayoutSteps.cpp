/*
 * Plays the payouts of a turn on the board and settles what is owed. Both steps note the items as
 * owed in Prepare, so Process has only to show them and pay. Items without a cell are paid at
 * once, while those from a cell may wait for a flight to the counters. Each owed entry is paid in
 * one place: here, or by the flight that it was handed to.
 */
#include "game/cells/PayoutSteps.h"

#include "app/audio/AudioHelper.h"
#include "framework/log/Log.h"
#include "game/attack/GameAttackManager.h"
#include "game/board/playback/RisingText.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/LobbyView.h"
#include "game/rewards/FlyRewardsAction.h"

namespace Game {

using Board::CellType;

// --- Without a cell

void ItemsOutputSubAction::Prepare()
{
    _payouts = _items->Owe(_output->Items);
}

Routine ItemsOutputSubAction::Process()
{
    // Paying comes first because nothing here waits for the money text that follows.
    PayAll();
    for (const Reward& payout : _payouts) {
        if (GetItemType(payout.Item.Template) == ItemType::Money)
            _actionManager->AddAction<ShowCellMoneyAction>(_board->CurrentPosition(), payout.Item.Amount);
    }
    co_return;
}

// --- From a cell

void CellItemsOutputSubAction::Prepare()
{
    _payouts = _items->Owe(_output->Items);
}

Routine CellItemsOutputSubAction::Process()
{
    const BaseCellView& cell = *_board->GetCellView(_output->Cell);
    for (const Reward& payout : _payouts) {
        ItemType type = GetItemType(payout.Item.Template);
        if (type == ItemType::Money) {
            PayMoney(payout, cell);
        } else if (type == ItemType::Dice) {
            if (_output->ObjectType != Board::CellObjectType::Shield)
                AudioHelper::TriggerPlay(AudioTrigger::DiceAdded);
            co_await PayDice(payout, cell.type);
        } else {
            Log::Warning(LogChannel::Board, "Unsupported reward type:{}", NameOf(type));
            // A type without a show of its own is still paid, so the player doesn't lose it.
            _owed->Pay(payout.Owed);
        }
    }
}

static bool IsGame(CellType type)
{
    return type == CellType::Casino || type == CellType::Police || type == CellType::Law;
}

void CellItemsOutputSubAction::PayMoney(const Reward& payout, const BaseCellView& cell)
{
    constexpr int64_t moneyPerCoin = 20;
    int64_t amount = payout.Item.Amount;
    // The text may show more than the payout, as it adds what TakeDoubled returns. The credit
    // below stays at the payout itself.
    _actionManager->AddAction<ShowCellMoneyAction>(cell.id, amount + _attack->TakeDoubled());
    AudioHelper::TriggerPlay(amount < 1 ? AudioTrigger::BoardMoneyMinus : AudioTrigger::BoardMoneyAdded);
    // Losses, zero amounts and money from ordinary cells don't fly, so they are settled right
    // here.
    if (amount < 1 || !(IsGame(cell.type) || cell.type == CellType::ShootingGallery))
        return _owed->Pay(payout.Owed);

    AudioHelper::TriggerPlay(AudioTrigger::MoneyAdded);
    // The flight takes over the owed entry, so it must not be paid here too. A payout of 1000
    // sends 50 coins.
    _actionManager->AddAction<FlyRewardsAction>(RewardFlight{.Amount = amount / moneyPerCoin,
        .Type = ItemType::Money,
        .Start = cell.GetTransform(),
        .Owed = payout.Owed});
}

// Takes the payout by value, since the routine goes on after waits and shouldn't depend on the
// caller's object.
Routine CellItemsOutputSubAction::PayDice(Reward payout, CellType from)
{
    if (IsGame(from)) {
        if (from == CellType::Police)
            co_await Seconds(1);
        auto flight = _actionManager->AddAction<FlyRewardsAction>(RewardFlight{
            .Amount = payout.Item.Amount, .Type = ItemType::Dice, .Start = _lobby->GetTransform()});
        // This flight carries no owed entry. The payment below waits for it, so the counter
        // doesn't rise before the dice arrive.
        co_await flight->WaitForCompletion();
    }
    _owed->Pay(payout.Owed);
}

}
