/*
 * Declares a manager without public methods of its own: private handlers take in a throw, an
 * outcome, an upgrade or an aim, and private Tell methods report on them. Between calls it keeps a
 * booster name and the payload of an upgrade, and the rest comes from the injected managers.
 */
#pragma once

#include "framework/Manager.h"
#include "server/RpcPayload.h"
#include "shared/board/EventPointsHelper.h"
#include "shared/board/Output.h"
#include "shared/profile/CheckPoints.h"

namespace Game {

// Forward declarations are enough, because the class holds these types through Inject or takes
// them by reference.
class BackOffice;
class GameBoosterManager;
class GameCheckPointsManager;
class GameCityManager;
class GameDiceProgressManager;
class GameOpponentsManager;
class GamePlayManager;
class MovementAnalytics;
class PlayerModel;
struct GameCityUpgradeResult;

// Reports throws, the games on the board, and upgrades of the city.
class BoardAnalytics : public Manager {
protected:
    void Initialize() override;

private:
    void OnThrow(const Board::OutputList& outputs, const BoardPlayPayload& payload);
    void OnExternalOutput(const Board::Output& output);
    void OnUpgrade(const GameCityUpgradeResult& upgrade);
    void OnAim(const Profile::CheckPointsTargetGroupResult& target,
        const Board::EventPointsHelperMetrics& metrics, const BoardPlayPayload& payload);

    void TellThrow(const Board::OutputList& outputs, const BoardPlayPayload& payload);
    String GetStop(const Board::OutputList& outputs) const;
    bool TellGame(const Board::Output& output, const RpcPayload& payload); // false: the outcome is no game
    void TellSpies(const Board::OutputList& outputs, const BoardPlayPayload& payload);

    String _freeThrowsBooster; // the latest booster for free throws
    // Held by value, so it doesn't depend on the lifetime of an object that a handler got by
    // reference.
    RpcPayload _upgrade;       // the upgrade that is under way

    Inject<BackOffice> _backOffice{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameCityManager> _city{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<GamePlayManager> _play{this};
    // Called from here instead of listening to the throw's outcomes itself, which keeps its
    // reports in order with the others.
    Inject<MovementAnalytics> _movements{this};
    Inject<PlayerModel> _player{this};
};

}
