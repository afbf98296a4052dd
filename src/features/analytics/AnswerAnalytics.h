#pragma once

#include "clients/profile/EventRecords.h"
#include "clients/profile/NotifyMessages.h"
#include "features/analytics/AnalyticsEvents.h"
#include "server/RpcManager.h"

namespace Game {

class BackOffice;
class CardAnalytics;
class GameCalendarManager;
class GameChallengeTasksManager;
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
    CalendarEvent DescribeCalendar(CalendarStatus status, const String& transactionId = {}) const;

protected:
    void Initialize() override;

private:
    void OnAnswered(const RpcMove& move);
    void TellHeist(const RpcMove& move);
    void TellCards(const RpcMove& move);
    void TellGame(const RpcMove& move);
    void TellBoosters(const List<SignedBooster>& boosters, const String& transactionId);

    void TellFair(const Profile::CheckPointsState& fair, CheckpointsStatus status,
        const String& transactionId, int64_t points = 0,
        const CheckPointsMultiplierBooster* booster = nullptr);

    void TellChallengeAnswer(const RpcMove& move);
    void OnChallengeUpdate(
        const Profile::ChallengesUpdateNotifyMessage& message, const Poly<RpcPayload>& payload);
    ChallengeTasksEvent DescribeChallenge(const Profile::ChallengeDto& challenge, ChallengeStatus status,
        const String& transactionId, const Profile::ChallengeTaskDto* task = nullptr) const;

    int32_t _heistMultiplier = 0; // of the latest heist

    Inject<BackOffice> _backOffice{this};
    Inject<CardAnalytics> _cards{this};
    Inject<GameCalendarManager> _calendar{this};
    Inject<GameChallengeTasksManager> _challenges{this};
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
