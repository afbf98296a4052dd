#pragma once

#include "clients/profile/EventRecords.h"
#include "clients/profile/NotifyMessages.h"
#include "features/analytics/AnalyticsEvents.h"
#include "server/RpcManager.h"

namespace Game {

class BackOffice;
class GameCheckPointsManager;
class GameDiceProgressManager;
class GameNotifyManager;
class GamePlayManager;
class GameSegmentsManager;
class GameSettingsManager;
class MovementAnalytics;

// Reports what the services have said, in their answers and in messages of their own.
class AnswerAnalytics : public Manager {
public:
    // Features report their side of an answer. What the player gets and spends by it is reported in between.
    Event<const RpcMove&> BEFORE_MOVEMENTS, AFTER_MOVEMENTS;

protected:
    void Initialize() override;

private:
    void OnAnswered(const RpcMove& move);
    void TellHeist(const RpcMove& move);
    void TellGame(const RpcMove& move);
    void TellBoosters(const List<SignedBooster>& boosters, const String& transactionId);

    void TellFair(const Profile::CheckPointsState& fair, CheckpointsStatus status,
        const String& transactionId, int64_t points = 0,
        const CheckPointsMultiplierBooster* booster = nullptr);

    int32_t _heistMultiplier = 0; // of the latest heist

    Inject<BackOffice> _backOffice{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<MovementAnalytics> _movements{this};
    Inject<RpcManager> _rpc{this};
};

}
