/*
 * Reports movements of money, dice and other items together with their cause and the balance after
 * them, and reports income in units that depend on the city. For payments that are told one by
 * one, Tell keeps running balances of money and dice, which UpdateBalance resets at the start of a
 * throw and at an upgrade. Changes told by the services go through TellInventory and carry
 * balances from the message or the inventory. Both ways end in Send, which picks the event by item
 * type. The income methods end in SendIncome and leave the running balances alone.
 */
#include "features/analytics/MovementAnalytics.h"

#include "app/PlayerModel.h"
#include "base/Find.h"
#include "base/Numbers.h"
#include "features/analytics/AnalyticsMetadataManager.h"
#include "features/analytics/BackOffice.h"
#include "features/analytics/ProductMovementHelper.h"
#include "game/OrEmpty.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/rewards/RewardKind.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "shared/board/EventPoints.h"
#include "shared/board/Stars.h"

namespace Game {

using namespace Board;
using namespace ProductMovementHelper;

void MovementAnalytics::Initialize()
{
    Manager::Initialize();
    // The payments of a throw are owed to the player before anybody hears of them.
    _play->PLAY_START.Add(this, &MovementAnalytics::UpdateBalance);
    // The message brings the new amount of dice itself, so the running balance is neither used nor
    // changed.
    _notify->ON_DICES_UPDATE.Add(this, [this](const auto& message, const Poly<RpcPayload>& payload) {
        Send({DiceItem(), message.DeltaValue}, message.DicesState->Amount,
            {GetTriggerSourceId(payload, message.OperationSource), payload});
    });
    _notify->ON_INVENTORY_UPDATE.Add(this, [this](const auto& message, const Poly<RpcPayload>& payload) {
        // One cause serves both reports, so the items and the income of a message can be matched
        // by source and transaction.
        Cause cause{GetTriggerSourceId(payload, message.OperationSource), payload};
        TellInventory(*message.DebitDelta, *message.CreditDelta, cause);
        TellInventoryIncome(*message.DebitDelta, *message.CreditDelta, cause);
    });
}

void MovementAnalytics::UpdateBalance()
{
    // Owed items aren't in the inventory yet but already belong to the player. The snapshot must
    // come before the reports of a throw: taken between them, it would include payments that Tell
    // is still going to add.
    _money = _inventory->GetItemAmount(MoneyItem()) + _owed->CountOwed(MoneyItem());
    _dice = _dices->Amount() + _owed->CountOwed(DiceItem());
}

// --- What moves

static std::string_view ActionOf(int64_t amount)
{
    // Amounts are sent without a sign, so this word carries the direction. Zero counts as "spend".
    return amount > 0 ? "received" : "spend";
}

void MovementAnalytics::Tell(const ItemDefinition& item, const Cause& cause)
{
    // Leaving here keeps the running balances untouched as well, so they match what was reported.
    if (cause.Name.empty())
        return;
    // One item may turn into several, and each gets its own event.
    for (const ItemDefinition& real : _items->Convert({item})) {
        ItemType type = GetItemType(real.Template);
        // The balance moves before it is sent. From 500, payments of 120 and 30 are reported with
        // balances of 620 and 650, though the inventory may not show them yet.
        if (type == ItemType::Money)
            Send(real, _money += real.Amount, cause);
        else if (type == ItemType::Dice)
            Send(real, _dice += real.Amount, cause);
        else
            Send(real, _inventory->GetServerItemAmount(real.Template), cause);
    }
}

void MovementAnalytics::Send(const ItemDefinition& item, int64_t balance, const Cause& cause)
{
    if (cause.Name.empty())
        return;
    ItemType type = GetItemType(item.Template);
    // For these types the amount isn't used as a quantity: one movement is one piece. The action
    // still follows the sign of the amount.
    bool isOne = type == ItemType::CardPack || type == ItemType::Booster || type == ItemType::Chest;
    MovementEvent movement;
    movement.InternalTransactionId = IdOf(cause.Payload);
    movement.ProductType = GetProductType(item.Template);
    movement.ProductAmount = isOne ? 1 : std::abs(item.Amount);
    movement.ProductBalance = balance;
    movement.Action = ActionOf(item.Amount);
    movement.TriggerSourceId = cause.Name;

    ProductMovementEvent event{movement};
    // Without a segment the income keys are empty, and FindIncome decides what that gives.
    const Profile::CommonSegmentDto& segment = OrEmpty(_segments->GetProfileSegment());
    switch (type) {
    case ItemType::Money:
        event.BaseCashMult = GetMoneyIncomeFactor(FindIncome(segment.IncomeKey), _player->City());
        return _backOffice->Send(event);
    case ItemType::Dice:
        event.BaseDiceMult = GetDiceIncomeFactor(FindIncome(segment.DiceIncomeKey), _player->City());
        return _backOffice->Send(event);
    case ItemType::CardPack:
        return _backOffice->Send(CardPackMovementEvent{movement});
    case ItemType::Booster:
    case ItemType::Chest:
    case ItemType::EventResource:
        return _backOffice->SendAlways(event);
    // Other types have no event, so calls with them end here without a report.
    default:
        return;
    }
}

String MovementAnalytics::GetProductType(const Item& item) const
{
    using namespace Profile;
    // The kind of a booster is found by the exact record type of its definition, so a new kind
    // needs a row here to get a name.
    static constexpr std::pair<const RecordType*, const char*> boosters[] = {
        {&recordType<CheckPointsMultiplierBoosterDefinitionDto>, "BoosterCheckpoints"},
        {&recordType<UnlimitedDicesBoosterDefinitionDto>, "BoosterFreeRolls"},
        {&recordType<PoliceEscapeBoosterDefinitionDto>, "BoosterPoliceTicket"},
        {&recordType<CardPackBoosterDefinitionDto>, "BoosterCards"},
    };
    if (const auto* resource = item.As<EventResourceItemTemplate>())
        return resource->ResourceKey;
    if (item.Is<CardPackItemTemplate>()) {
        std::string rarity = RewardKind::GetRarity(*_context, item);
        return rarity.empty() ? String() : String("Pack" + rarity);
    }
    if (const auto* booster = item.As<BoosterItemTemplate>()) {
        // A booster without a definition, or of a kind that isn't in the table, gets an empty
        // product type but is still reported.
        const auto* definition = _boosters->FindDefinition(booster->BoosterKey);
        for (const auto& [type, name] : boosters) {
            if (definition && definition->Type() == type)
                return name;
        }
        return {};
    }
    // "money" is also the name for whatever matched nothing above. Send drops the types it doesn't
    // know afterwards.
    return item.Is<ChestItemTemplate>() ? "Safe" : item.Is<DiceItemTemplate>() ? "dice" : "money";
}

// Reports changes of the inventory that the services have told. Dice have messages of their own.
void MovementAnalytics::TellInventory(
    const DebitDeltaDto& debit, const CreditDeltaDto& credit, const Cause& cause)
{
    auto tell = [&](const InventoryDeltaDto& delta, int64_t sign) {
        for (const InventoryDeltaRecordDto& record : delta) {
            Item item = AsTemplate(record.Item);
            // For money and event resources the record's own amount is the balance after the
            // change and replaces the one from the inventory.
            int64_t balance = _inventory->GetServerItemAmount(item);
            if (const auto* money = record.Item.As<MoneyItemDto>())
                balance = money->Amount;
            else if (const auto* resource = record.Item.As<EventResourceItemDto>())
                balance = resource->Amount;
            // The side of the delta decides the direction, whatever the sign in the record: 3 and
            // -3 in the debit are both sent as 3 spent. A missing value counts as 0.
            Send({item, sign * std::abs(record.DeltaValue.value_or(0))}, balance, cause);
        }
    };
    tell(debit.InventoryDelta, -1);
    tell(credit.InventoryDelta, 1);
}

// --- Where it comes from

void MovementAnalytics::TellBet(const BoardPlayPayload& payload)
{
    // With unlimited dice a throw costs none, so there is no movement. Otherwise the bet is the
    // multiplier: a throw at 5 takes 5 dice off the running balance.
    if (!_dices->IsUnlimitDice())
        Tell({DiceItem(), -payload.Multiplier}, Cause{"DiceRoll", payload});
}

// Returns what an outcome of a throw pays by itself.
MovementAnalytics::Payment MovementAnalytics::GetPayment(
    const Output& output, const Poly<RpcPayload>& payload) const
{
    const auto& cells = _play->Game().GetConfig().Cells;
    // The cell is used as an index without a check, so it must belong to the board that is being
    // played.
    if (const auto* paid = output.As<CellItemsOutput>())
        return {paid->Items, {GetTriggerSourceId(*paid, cells[size_t(paid->Cell)]), payload}};
    if (const auto* wheel = output.As<StarsCollectOutput>())
        return {wheel->Items, {"Wheel", payload}};
    // No items and no cause: the callers' loops then do nothing.
    return {};
}

void MovementAnalytics::TellOutput(const Output& output, const Poly<RpcPayload>& payload)
{
    auto [items, cause] = GetPayment(output, payload);
    for (const ItemDefinition& item : items)
        Tell(item, cause);
    // Event points can reach goals of the fair, whose money has to be in the balance before the
    // next payment is reported.
    if (output.As<EventPointsCollectOutput>())
        AddFairRewards();
}

// The fair's rewards land before the rest of what the throw pays, and the service's answer tells of them.
void MovementAnalytics::AddFairRewards()
{
    const Profile::CheckPointsState& fair = *_checkPoints->GetState();
    for (const Profile::MilestoneCheckPointDto& goal : _checkPoints->GetCheckPoints()) {
        // With goals at 10, 30 and 50 points, a counter of 30 and the first goal taken, just the
        // goal at 30 counts. Reaching the exact number is enough.
        if (goal.AggregatedPoints > fair.ProgressCounter ||
            fair.CheckPointsTaken.Contains(goal.CheckPointKey))
            continue;
        // This moves the money balance without sending an event, since reporting the rewards here
        // as well would tell of them twice.
        for (const ItemDefinition& item : _items->Convert(goal.RewardItems))
            _money += GetItemType(item.Template) == ItemType::Money ? item.Amount : 0;
    }
}

void MovementAnalytics::TellAnswer(const RpcMove& move)
{
    // The cause is derived from the request, because this answer holds the changes but not what
    // led to them.
    if (const auto* answer = move.Answer.As<InventoryDeltaResponse>())
        TellInventory(*answer->DebitDelta, *answer->CreditDelta,
            {GetTriggerSourceId(move.Request, move.Payload), move.Payload});
    if (const auto* event = move.Answer.As<Profile::BoosterEventActivateResponse>()) {
        // An activated booster is used up, so it is told as one spent.
        for (const SignedBooster& booster : event->ActivatedBoosters)
            Tell({BoosterItemTemplate{{}, booster.Booster->BoosterKey}, -1},
                Cause{"BoosterEventActivation", move.Payload});
    }
}

MovementAnalytics::Cause MovementAnalytics::CauseOf(const GameCityUpgradeResult& upgrade)
{
    // Shared by TellUpgrade and TellUpgradeIncome, so that both name the same source for one
    // upgrade.
    return {upgrade.Payload.IsHeal ? "TarvoniHeal" : "TarvoniUpgrade", upgrade.Payload};
}

// At this time the player has paid for the upgrade already.
void MovementAnalytics::TellUpgrade(const GameCityUpgradeResult& upgrade)
{
    UpdateBalance();
    if (!upgrade.Payload.IsAd) {
        // The price is put back first, because Tell takes it off again. With 700 left after paying
        // 300, the balance goes to 1000 and the report says 700. This relies on the price being in
        // money.
        _money += upgrade.Price.Amount;
        Tell({upgrade.Price.Template, -upgrade.Price.Amount}, CauseOf(upgrade));
    }
    // Rewards come after the price, so their balances build on what was left. They have a source
    // of their own, and an upgrade by ad gets them too.
    for (const ItemDefinition& reward : upgrade.CompleteRewards)
        Tell(reward, Cause{GetDistrictSourceId(upgrade.Payload), upgrade.Payload});
}

// --- Income

const SharedIncomeDto& MovementAnalytics::FindIncome(const String& key) const
{
    // An unknown key gives an empty record. Callers that must not go on without an income check
    // its key.
    return OrEmpty(FindBy(_settings->Get<SharedIncomeScopeDto>().Items, &SharedIncomeDto::Key, key));
}

void MovementAnalytics::TellOutputIncome(const Output& output, const Poly<RpcPayload>& payload)
{
    // The payment is worked out the same way as in TellOutput, so both reports share the cause.
    // Items other than money are dropped in TellMoneyIncome.
    auto [items, cause] = GetPayment(output, payload);
    for (const ItemDefinition& item : items)
        TellMoneyIncome(item, *_play->Game().GetConfig().Income, cause);
}

void MovementAnalytics::TellAnswerIncome(const RpcMove& move)
{
    if (const auto* answer = move.Answer.As<InventoryDeltaResponse>())
        TellInventoryIncome(*answer->DebitDelta, *answer->CreditDelta,
            Cause{GetTriggerSourceId(move.Request, move.Payload), move.Payload});
}

void MovementAnalytics::TellUpgradeIncome(const GameCityUpgradeResult& upgrade)
{
    // An upgrade by ad has no price, and so no income is spent.
    if (!upgrade.Payload.IsAd)
        TellMoneyIncome({upgrade.Price.Template, -upgrade.Price.Amount}, _city->GetCurrentConfig().CityIncome,
            CauseOf(upgrade));
}

void MovementAnalytics::TellMoneyIncome(
    const ItemDefinition& money, const SharedIncomeDto& income, const Cause& cause)
{
    if (GetItemType(money.Template) != ItemType::Money || income.Key.empty())
        return;
    // The city is the one noted for the transaction, not the player's current one, which an
    // upgrade may have changed. SendIncome looks it up in the same way, so its factor agrees with
    // this one.
    int32_t city = _metadata->Find(IdOf(cause.Payload)).City;
    int64_t factor = GetMoneyIncomeFactor(income, city);
    // Money is turned into units: 1000 at a factor of 300 is sent as 3. A sum of 100 rounds to 0,
    // and SendIncome drops it. The check for zero guards the division.
    if (factor != 0)
        SendIncome(income, money.Amount, int64_t(RoundToEven(float(money.Amount) / float(factor))), cause);
}

void MovementAnalytics::TellInventoryIncome(
    const DebitDeltaDto& debit, const CreditDeltaDto& credit, const Cause& cause)
{
    auto tell = [&](const List<ItemDefinition>& items, int64_t sign) {
        for (const ItemDefinition& item : items) {
            // Here the units are given and the money is derived from them, the reverse of
            // TellMoneyIncome. Plain items are left to TellInventory.
            const auto* kind = item.Template.As<IncomeItemTemplate>();
            if (!kind)
                continue;
            const SharedIncomeDto& own = FindIncome(kind->IncomeKey);
            // An income that the settings don't know falls back to the one of the player's
            // segment. If that is unknown too, the item isn't reported.
            const SharedIncomeDto& income =
                own.Key.empty() ? FindIncome(OrEmpty(_segments->GetProfileSegment()).IncomeKey) : own;
            int64_t amount = sign * std::abs(item.Amount);
            int32_t city = _metadata->Find(IdOf(cause.Payload)).City;
            if (!income.Key.empty())
                SendIncome(income, GetMoneyIncomeItem(income, city, amount).Amount, amount, cause);
        }
    };
    tell(debit.IncomeItems, -1);
    tell(credit.IncomeItems, 1);
}

void MovementAnalytics::SendIncome(
    const SharedIncomeDto& income, int64_t money, int64_t amount, const Cause& cause)
{
    // Zero units are no movement, even if some money stands behind them.
    if (cause.Name.empty() || amount == 0)
        return;
    IncomeMovementEvent event{.Action = ActionOf(amount),
        .MoneyAmount = std::abs(money),
        .IncomeAmount = std::abs(amount),
        .IncomeKey = income.Key,
        .InternalTransactionId = IdOf(cause.Payload),
        .TriggerSourceId = cause.Name};
    // The district has to be set before the factor, which is computed from it.
    event.District = _metadata->Find(event.InternalTransactionId).City;
    event.IncomeFactor = GetMoneyIncomeFactor(income, int32_t(*event.District));
    _backOffice->Send(event);
}

}
