#pragma once

#include "clients/board/GameRecords.h"
#include "services/RulesConfigs.h"
#include "services/RulesService.h"
#include "shared/board/CommunityChest.h"
#include "shared/board/GameManager.h"

namespace Game {

class ProfileService;

// Repeats the player's throws by the same rules, takes the dice for them and refills the dice with time. All
// opponents are bots.
class BoardService : public RulesService, public Board::IExternalOutputProcessor {
public:
    BoardService(const RulesConfigs& configs, ClientEventBus& bus, ProfileService& profile);

    Event<const std::vector<Board::BoardEventData>&, const Board::RollDiceRequest&> THROWN; // what happened

    void SetCity(int32_t city);
    void SetRules(const List<String>& keys); // which the player's experience has opened
    void LoseShield() { _board.UseShield(); }

private:
    void ProcessOutputs(const Board::OutputList& outputs) override;
    Board::StateResponse BeginGame();
    Board::RollDiceResponse Roll(const Board::RollDiceRequest& roll);
    Board::ChestCollectResponse CollectChest();
    void AddDice(int64_t amount);
    void SetBoosters(const List<SignedBooster>& boosters);
    void SetFair(const String& rootKey); // which the game plays; none while it is switched off
    int64_t NextStranger() { return _stranger = 100 + (_stranger + 7) % 100; }

    RulesConfigs _configs;
    ProfileService& _profile;
    int64_t _stranger = 0;
    int32_t _spent = 0; // dice
    Board::GameManager _board;
    Board::DicesManager _dices;
    Board::CommunityChestManager _chest;
};

}
