#pragma once

#include "framework/Manager.h"
#include "server/RpcPayload.h"
#include "shared/Inventory.h"
#include "shared/board/Output.h"

#include <map>

namespace Game {

class GameDiceProgressManager;
class GameNotifyManager;
class GamePlayManager;
class GameStateManager;
class InventoryManager;
class RpcManager;

ENUM(GameTransactionType, (Dice), (Money), (Pack));

// A change that either the game or a service has made.
struct GameTransaction {
    GameTransactionType Type{};
    int64_t Delta = 0;
    String Key;         // only of a card pack
    std::string Source; // the type of the request that has caused it, if there was one

    std::string ToString() const;
};

// The game changes dice, money and card packs before its services do. Whenever the board has come to rest,
// the log says where they haven't done the same. Nothing depends on it.
class GameTransactionManager : public Manager {
protected:
    void Initialize() override;

private:
    struct Sides {
        std::vector<GameTransaction> Client, Server;
    };

    Sides& Of(const GameTransaction& transaction);
    void AddClient(const GameTransaction& transaction) { Of(transaction).Client.push_back(transaction); }
    void AddServer(const GameTransaction& transaction);
    void OnOutput(const Board::Output& output);
    void OnItem(const Item& item, int64_t amount);
    void OnInventory(const DebitDeltaDto& debit, const CreditDeltaDto& credit, const Poly<RpcPayload>& cause);
    void Compare(GameTransactionType type);

    std::map<std::pair<GameTransactionType, std::string>, Sides> _changes; // by the amount, or the pack's key

    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<InventoryManager> _inventory{this};
    Inject<RpcManager> _rpc{this};
};

}
