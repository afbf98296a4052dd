/*
 * Keeps two lists of changes to dice, money and card packs, one made by the game itself and one
 * reported by or foretold for the services, and logs where they differ. Events from the inventory
 * and the dice fill the client side; board outputs, answers to requests and notifications fill the
 * server side. Both meet in `_changes` through Of(), which files equal changes under one key.
 * Compare() runs for each type on entering Idle, pairs off what both sides have and keeps the rest
 * for the next round.
 */
#include "game/board/GameTransactionManager.h"

#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/items/InventoryManager.h"
#include "server/RpcManager.h"
#include "server/notify/GameNotifyManager.h"
#include "shared/board/TurnOutputs.h"

namespace Game {

std::string GameTransaction::ToString() const
{
    return fmt::format("Type: {}, Delta: {}, Key: {}, Source: {}", NameOf(Type), Delta, Key, Source);
}

// A change without a causing request gets an empty source. The source appears in the log text but
// takes no part in the matching.
static std::string SourceOf(const Poly<RpcPayload>& cause)
{
    return cause ? NameOf(cause->Type) : "";
}

void GameTransactionManager::Initialize()
{
    Manager::Initialize();
    // Offline nothing is subscribed, so both sides stay empty and no comparison runs.
    if (!_rpc->Settings.Online)
        return;
    _states->CHANGE_STATE.Add(this, [this](GameState state) {
        if (state != GameState::Idle)
            return;
        for (GameTransactionType type : EnumValues<GameTransactionType>())
            Compare(type);
    });
    _play->ON_OUTPUTS.Add(this, [this](const Board::OutputList& outputs, const BoardPlayPayload& payload) {
        for (const auto& output : outputs) {
            // The throw itself costs dice: a multiplier of 5 is filed as -5, under the key "-5".
            // Type is left out here and in the other dice entries, because its zero value is Dice.
            if (output->As<Board::CubesOutput>() && !_dices->IsUnlimitDice())
                AddServer({.Delta = -payload.Multiplier, .Source = "BoardPlay"});
            OnOutput(*output);
        }
    });
    _play->ON_EXTERNAL_OUTPUT.Add(this, &GameTransactionManager::OnOutput);
    _rpc->ANSWERED.Add(this, [this](const RpcMove& move) {
        if (const auto* answer = move.Answer.As<InventoryDeltaResponse>())
            OnInventory(*answer->DebitDelta, *answer->CreditDelta, move.Payload);
    });
    _notify->ON_DICES_UPDATE.Add(this, [this](const auto& message, const Poly<RpcPayload>& cause) {
        AddServer({.Delta = message.DeltaValue, .Source = SourceOf(cause)});
    });
    _notify->ON_INVENTORY_UPDATE.Add(this, [this](const auto& message, const Poly<RpcPayload>& cause) {
        OnInventory(*message.DebitDelta, *message.CreditDelta, cause);
    });
    _inventory->ITEM_ADDED.Add(this, &GameTransactionManager::OnItem);
    // Removed amounts are negated, so that losing 200 money is filed under "-200" and can't pair
    // with a gain of 200.
    _inventory->ITEM_REMOVED.Add(this, [this](const Item& item, int64_t amount) { OnItem(item, -amount); });
    _dices->DICE_ADDED.Add(this, [this](int64_t delta) { AddClient({.Delta = delta}); });
}

// The board's rules say what the board service will do.
void GameTransactionManager::OnOutput(const Board::Output& output)
{
    if (const auto* items = output.As<Board::ItemsOutput>()) {
        for (const ItemDefinition& item : items->Items) {
            if (GetItemType(item.Template) == ItemType::Dice)
                AddServer({.Delta = item.Amount, .Source = "BoardPlay"});
        }
    }
}

// Dice are passed over here, since DICE_ADDED reports them. Packs count when they come in, not
// when they are removed.
void GameTransactionManager::OnItem(const Item& item, int64_t amount)
{
    if (GetItemType(item) == ItemType::Money)
        AddClient({.Type = GameTransactionType::Money, .Delta = amount});
    else if (const auto* pack = item.As<CardPackItemTemplate>(); pack && amount > 0)
        AddClient({.Type = GameTransactionType::Pack, .Key = pack->PackRootKey}); // one change for each
}

void GameTransactionManager::OnInventory(
    const DebitDeltaDto& debit, const CreditDeltaDto& credit, const Poly<RpcPayload>& cause)
{
    for (const InventoryDeltaDto* delta : {&debit.InventoryDelta, &credit.InventoryDelta}) {
        for (const InventoryDeltaRecordDto& record : *delta) {
            Item item = AsTemplate(record.Item);
            // The address tells which half is being read. Packs in the debit half give null and
            // are left out, as removed packs are on the client side.
            const auto* pack = delta == &credit.InventoryDelta ? item.As<CardPackItemTemplate>() : nullptr;
            if (GetItemType(item) == ItemType::Money)
                AddServer({GameTransactionType::Money, record.DeltaValue.value_or(0), {}, SourceOf(cause)});
            else if (pack)
                AddServer({GameTransactionType::Pack, 0, pack->PackRootKey, SourceOf(cause)});
        }
    }
}

// Packs are matched by their key, because their Delta stays 0; dice and money are matched by the
// amount. The first use of a key creates an empty pair of lists.
GameTransactionManager::Sides& GameTransactionManager::Of(const GameTransaction& change)
{
    bool isPack = change.Type == GameTransactionType::Pack;
    return _changes[{change.Type, isPack ? std::string(change.Key) : fmt::to_string(change.Delta)}];
}

void GameTransactionManager::AddServer(const GameTransaction& transaction)
{
    // The entry must be filed before the comparison, or it would be missed. In Idle it is compared
    // at once, since the state change that normally starts a comparison has already happened.
    Of(transaction).Server.push_back(transaction);
    if (_states->Current() == GameState::Idle)
        Compare(transaction.Type);
}

static std::string Describe(std::string_view side, const std::vector<GameTransaction>& transactions)
{
    std::string text;
    for (const GameTransaction& transaction : transactions)
        text += fmt::format("{}: {}\r\n", side, transaction.ToString());
    return text;
}

// Logs where the two sides differ, and forgets the changes that both have made.
void GameTransactionManager::Compare(GameTransactionType type)
{
    bool isSame = true;
    for (auto& [subject, sides] : _changes) {
        auto& [client, server] = sides;
        if (subject.first != type)
            continue;
        if (client.size() != server.size()) {
            isSame = false;
            Log::Info(LogChannel::Transactions, "{} transactions: {} Client: {}, Server: {}\r\n{}{}",
                NameOf(type), subject.second, client.size(), server.size(), Describe("Client", client),
                Describe("Server", server));
        }
        // With two client entries of 500 and one from the server, the log shows 2 against 1, then
        // one of each goes and one client entry stays. A late server entry of 500 settles it at a
        // later comparison. This must follow the logging, which prints the full lists.
        auto agreeing = ptrdiff_t(std::min(client.size(), server.size()));
        client.erase(client.begin(), client.begin() + agreeing);
        server.erase(server.begin(), server.begin() + agreeing);
    }
    // Emptied pairs are removed after the loop, because erasing the current map element inside it
    // would invalidate the iterator.
    std::erase_if(_changes,
        [](const auto& change) { return change.second.Client.empty() && change.second.Server.empty(); });
    Log::Info(
        LogChannel::Transactions, "{} transactions sync result: {}", NameOf(type), isSame ? "True" : "False");
}

}
