#pragma once

#include "game/city/GameCityManager.h"
#include "server/RpcManager.h"
#include "shared/Income.h"
#include "shared/board/TurnOutputs.h"

namespace Game {

class AnalyticsMetadataManager;
class BackOffice;
class GameCheckPointsManager;
class GameDiceProgressManager;
class OwedItems;

// Reports what the player gets and spends, why, and the new balance. BoardAnalytics and AnswerAnalytics call
// it, because the order of the reports matters.
class MovementAnalytics : public Manager {
public:
    void TellBet(const BoardPlayPayload& payload);
    void TellOutput(const Board::Output& output, const Poly<RpcPayload>& payload);
    void TellAnswer(const RpcMove& move);
    void TellUpgrade(const GameCityUpgradeResult& upgrade);

    // The same in units of income, which grow with the city.
    void TellOutputIncome(const Board::Output& output, const Poly<RpcPayload>& payload);
    void TellAnswerIncome(const RpcMove& move);
    void TellUpgradeIncome(const GameCityUpgradeResult& upgrade);

    void UpdateBalance(); // what the player has and is owed counts from now on

protected:
    void Initialize() override;

private:
    struct Cause {
        std::string Name; // empty: it isn't reported
        Poly<RpcPayload> Payload;
    };
    static Cause CauseOf(const GameCityUpgradeResult& upgrade);
    struct Payment {
        ItemDefinitionList Items;
        Cause Why;
    };
    Payment GetPayment(const Board::Output& output, const Poly<RpcPayload>& payload) const;

    void Tell(const ItemDefinition& item, const Cause& cause);
    void TellInventory(const DebitDeltaDto& debit, const CreditDeltaDto& credit, const Cause& cause);
    void Send(const ItemDefinition& item, int64_t balance, const Cause& cause);
    String GetProductType(const Item& item) const;
    void AddFairRewards();

    void TellMoneyIncome(const ItemDefinition& money, const SharedIncomeDto& income, const Cause& cause);
    void TellInventoryIncome(const DebitDeltaDto& debit, const CreditDeltaDto& credit, const Cause& cause);
    void SendIncome(const SharedIncomeDto& income, int64_t money, int64_t amount, const Cause& cause);
    const SharedIncomeDto& FindIncome(const String& key) const;

    int64_t _money = 0, _dice = 0; // the balance after all that was reported

    Inject<AnalyticsMetadataManager> _metadata{this};
    Inject<BackOffice> _backOffice{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameCityManager> _city{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<IContext> _context{this};
    Inject<InventoryManager> _inventory{this};
    Inject<OwedItems> _owed{this};
    Inject<PlayerModel> _player{this};
};

}
