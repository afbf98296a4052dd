#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/notify/NotifyMessage.h"
#include "sdk/tourneys/TourneysRequests.h"
#include "services/LadderService.h"
#include "shared/board/Output.h"

#include <set>

namespace Game {

// Lets the player race against 19 rivals, who earn points as time passes. One race follows the other. It can
// fail, come late and lose answers:
//
//     services.race.Server.Answer({.status = 503});
//     services.race.Disturb();
class RaceService : public Tracked {
public:
    using PlayerOf = std::function<int64_t(const std::string& token)>;

    RaceService(LadderService& ladders, PlayerOf playerOf);

    std::string Url() const { return Server.Url("/v1/"); }

    Event<const NotifyMessage&> PUSHED;
    Event<const List<Json>&, const Json&> PAID; // and the payload of the claim

    void AddPoints(
        const std::vector<Shared::Board::BoardEventData>& events, int32_t bet, const Json& payload = {});

    void SetLength(int32_t seconds); // of a race; before the first one
    void SetTime(DateTime now);      // it goes on from there
    // From now on every third request or its answer is lost. Unlike `Server.Disturb`, this never loses two in
    // a row, so a second attempt succeeds.
    void Disturb();

private:
    struct Race {
        std::map<int32_t, TourneysActionPointInfo> Done; // by action
        bool HasFinished = false;
        TourneysRewardState State;
        List<LeaderboardItem> Guests; // whom a developer has sent
    };
    struct Payment {
        List<Json> Items;
        Json Payload;
    };
    struct Refusal {
        TourneysError Reason;
    };
    // Races of the same length. The next ones begin at once, though the last isn't over.
    struct Season {
        int32_t First; // of its races
        int64_t Begin;
        int64_t Length;
    };
    using Operation = std::string (RaceService::*)(const std::string& body);
    static const std::map<std::string, Operation> operations;

    LocalServer::Reply Answer(const LocalServer::Request& request);
    LocalServer::Reply AnswerOnce(const LocalServer::Request& request);

    int64_t Now() const;
    int32_t Current() const;
    TourneysItem ItemOf(int32_t number) const;
    Race& Find(const String& id); // one that the player has joined
    int64_t ScoreOf(int32_t rival, const TourneysItem& race) const;
    List<LeaderboardItem> Ranking(const String& id) const;

    std::string GetLive(const std::string&);
    std::string GetEnded(const std::string&);
    std::string GetUserInfos(const std::string&);
    std::string GetInfos(const std::string& body);
    std::string GetStates(const std::string& body);
    std::string Join(const std::string& body);
    std::string Finish(const std::string& body);
    std::string ClaimSteps(const std::string& body);
    std::string ClaimPlace(const std::string& body);
    std::string Prejoin(const std::string& body);
    std::string GetSummary(const std::string& body);
    std::string GetPoints(const std::string& body);
    std::string GetMostPoints(const std::string& body);
    std::string CountSteps(const std::string& body);
    std::string GetClans(const std::string& body);
    std::string GetClanSteps(const std::string& body);
    std::string GetClanActions(const std::string& body);
    std::string CheatBegin(const std::string& body);
    std::string CheatFinish(const std::string& body);
    std::string CheatDelete(const std::string& body);
    std::string CheatJoin(const std::string& body);
    std::string CheatActions(const std::string& body);

    std::optional<NotifyMessage> Score(
        const std::vector<Shared::Board::BoardEventData>& events, int32_t bet, const Json& payload);
    void Announce(const char* change, int32_t number);
    void BeginSeason(int64_t length);
    std::vector<const Race*> LatestRaces(int32_t count) const; // that the player has joined

    std::mutex _mutex;
    PlayerOf _playerOf;
    int64_t _player = 0;
    int64_t _ahead = 0; // how far its clock is ahead of this machine's; in milliseconds, like `_length`
    int64_t _length = 600'000;
    std::vector<Season> _seasons;
    std::map<String, Race> _races; // that the player has joined, by id
    std::set<String> _deletedRaces;
    std::map<std::string, std::string> _claims; // answers by payload, for whoever asks again
    std::vector<Payment> _payments;             // to be made after the answer was computed
    std::vector<NotifyMessage> _news;
    bool _isDisturbed = false;
    int32_t _asked = 0;

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
