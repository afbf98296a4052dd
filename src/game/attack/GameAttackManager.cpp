/*
 * Carries an attack from the throw of the dice to its payment. The throw stores the output and
 * owes the smallest reward, the server's answer brings the ticket, choosing another opponent
 * exchanges it, and the attack sends it and owes the rest. The output must be stored before the
 * attack or any reading of the rewards. The ticket, or the heist's state, also names the
 * advertisement that can pay the winnings again.
 */
#include "game/attack/GameAttackManager.h"

#include "app/helpers/ItemsHelper.h"
#include "base/Find.h"
#include "base/Waits.h"
#include "framework/log/Log.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/board/GamePlayManager.h"
#include "game/items/GameItemsManager.h"
#include "game/shop/AdsManager.h"
#include "game/shop/GameOffers.h"
#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "ui/core/ToastManager.h"

namespace Game {

using namespace Board;

void GameAttackManager::Initialize()
{
    Manager::Initialize();
    // Also drops doubled money that nobody has taken. The ticket is cleared later, in
    // `StoreAttackOutput`.
    _play->PLAY_START.Add(this, [this] {
        _bankHeist = {};
        _doubled = 0;
    });
    _boardServer->ROLLED.Add(this, [this](const RollDiceResponse& answer) {
        _shutDown = answer.ShutDownState;
        _bankHeist = answer.BankHeistState;
    });
}

// --- Whom it is for

Task<> GameAttackManager::LoadOpponent(std::optional<OtherOpponent> wanted)
{
    // The ticket for the attack comes with the answer to the throw.
    co_await Until([this] { return !_rpc->IsAhead() || !_rpc->IsConnected(); });
    if (wanted && _shutDown)
        co_await ChangeTicket(*wanted);
    // Read after a possible exchange, so that the opponent and the city belong to the ticket that
    // `Attack` will send.
    _opponent = co_await _opponents->FetchExistsShutDownOpponent(*_shutDown->Reservation);
    _city = co_await _opponents->FetchShutDownOpponentCity(_opponent.UserId);
}

// Exchanges the ticket for one against the wanted opponent. `_shutDown` is replaced only once a
// new ticket is there, so a failed call leaves the old one in place and ends in a toast, and
// `LoadOpponent` goes on with the last opponent.
Task<> GameAttackManager::ChangeTicket(OtherOpponent wanted)
try {
    // A copy, because an answer to a throw can replace `_shutDown` while this waits.
    ShutDownTicket old = *_shutDown, ticket;
    if (wanted.Type == SwitchOpponentType::Revenge)
        ticket = co_await _boardServer->ShutDownReserveRevenge(old.Payload, old.Signature, wanted.UserId);
    else if (wanted.UserId)
        ticket = co_await _boardServer->ShutDownReserveFriend(wanted.UserId, old.Payload, old.Signature);
    else
        ticket = co_await _boardServer->ShutDownReserveRandom(old.Payload, old.Signature);
    if (!ticket.Payload)
        throw std::runtime_error("the answer has no ticket");
    _shutDown = ShutDownStateDto{ticket};
} catch (const std::exception& error) {
    Log::Warning(LogChannel::Game, "Nobody else can be attacked: {}", error.what());
    _toasts->Show("TRY_AGAIN_SOON");
}

bool GameAttackManager::GetOpponentShieldOn() const
{
    return _shutDown ? _shutDown->Payload->ShieldOn : _city.ShieldOn;
}

// --- What it pays

static int64_t MoneyOf(const DarkScamShutDownReward& reward)
{
    return ItemsHelper::GetItemsByType(reward.Items, ItemType::Money);
}

// Compares the rewards by their money alone. Without rewards the list is empty.
ItemDefinitionList GameAttackManager::GetSmallestReward() const
{
    auto smallest = std::ranges::min_element(_output->Rewards, {}, MoneyOf);
    return smallest == _output->Rewards.end() ? ItemDefinitionList() : smallest->Items;
}

// Needs the shield and the bonus to match both conditions of a reward; if none fits, nothing is
// won.
ItemDefinitionList GameAttackManager::GetCurrentReward() const
{
    auto fits = [this](const DarkScamShutDownReward& reward) {
        return reward.Condition.ShieldOn == GetOpponentShieldOn() && reward.Condition.BonusOn == _isBonusOn;
    };
    const DarkScamShutDownReward* reward = FindFirst(_output->Rewards, fits);
    return reward ? reward->Items : ItemDefinitionList();
}

Rewards GameAttackManager::StoreAttackOutput(std::shared_ptr<const DarkScamShutDownOutput> output)
{
    _output = std::move(output);
    _shutDown = {}; // the ticket for this attack comes with the answer to the throw
    return _items->Owe(GetSmallestReward());
}

Rewards GameAttackManager::Attack(const String& itemKey, bool isBonusOn)
{
    // Must come first, since `GetCurrentReward` chooses by it.
    _isBonusOn = isBonusOn;
    if (_shutDown)
        _cityServer->Attack(_shutDown->Payload, _shutDown->Signature, itemKey, isBonusOn);

    ItemDefinitionList rest = GetCurrentReward();
    // Takes off what `StoreAttackOutput` has owed already: if the smallest reward is 100 and the
    // current one 250, 150 remain. Items found only in the smallest reward are passed over.
    for (const ItemDefinition& owed : GetSmallestReward()) {
        if (auto* item = FindBy(rest, &ItemDefinition::Template, owed.Template))
            item->Amount -= owed.Amount;
    }
    return _items->Owe(rest);
}

AdsPayload GameAttackManager::FindPlacement(std::string_view placement) const
{
    if (placement == OfferPlacement::AdsBankHeist)
        return {.Placement = _bankHeist ? _bankHeist->AdsPlacement : nullptr};
    if (!_shutDown)
        return {};
    return {.Placement = _isBonusOn ? _shutDown->BonusOnPlacement : _shutDown->BonusOffPlacement};
}

// Both must agree: the server has to have named a placement, and the offers must have an
// advertisement for it.
bool GameAttackManager::CanDouble(std::string_view placement) const
{
    return FindPlacement(placement).Placement && _gameOffers->PresentAd(placement);
}

Task<bool> GameAttackManager::Double(std::string_view placement, ItemDefinitionList won, std::string openId)
{
    bool isWatched = co_await _ads->Watch(placement, openId, FindPlacement(placement));
    if (isWatched) {
        _items->AddItems(won);
        // Replaces the last amount instead of adding to it, and waits for `TakeDoubled`.
        _doubled = ItemsHelper::GetItemsByType(won, ItemType::Money);
    }
    co_return isWatched;
}

}
