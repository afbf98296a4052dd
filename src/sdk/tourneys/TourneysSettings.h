#pragma once

#include "sdk/gameservices/GameService.h"
#include "sdk/tourneys/TourneysRecords.h"

namespace ZandorraSDK {

struct TimePeriod : Record {
    int32_t Days = 0;
    int32_t Hours = 0;
    int32_t Minutes = 0;
    int32_t Seconds = 0;

    FIELDS(Record, FIELD(Days, "days"), FIELD(Hours, "hours"), FIELD(Minutes, "minutes"),
        FIELD(Seconds, "seconds"))
};

struct TourneysActionPoint : Record {
    int32_t Key = 0; // what the player does
    double Factor = 0;

    FIELDS(Record, FIELD(Key, "key"), FIELD(Factor, "factor"))
};

struct TourneysLeague : Record {
    int32_t Index = 0;
    int64_t Threshold = 0;
    String Name;

    FIELDS(Record, FIELD(Index, "index"), FIELD(Threshold, "threshold"), FIELD(Name, "name"))
};

struct TourneysRules : Record {
    int32_t PartySize = 100;
    int32_t MinPointsThreshold = 0; // below it nothing is paid
    List<TourneysActionPoint> ActionPoints;
    List<TourneysLeague> Leagues;

    FIELDS(Record, FIELD(PartySize, "partySize"), FIELD(MinPointsThreshold, "minimumPointsThreshold"),
        FIELD(ActionPoints, "actionPoints"), FIELD(Leagues, "leagues"))
};

// The keys of a tourney's steps and prizes in the settings.
struct TourneysRewardKeys : Record {
    String CheckPointTargetKey;
    String CheckPointRewardKey;
    String PositionRewardKey;

    FIELDS(Record, FIELD(CheckPointTargetKey, "checkPointTargetKey"),
        FIELD(CheckPointRewardKey, "checkPointRewardKey"), FIELD(PositionRewardKey, "positionRewardKey"))
};

// Some players, who may have steps, prizes and points of their own.
struct TourneysSegment : TourneysRewardKeys {
    String SegmentKey;
    String GameKey;
    Map<String, Json> Filters;
    Json Custom;
    Nested<TourneysRules> Rules;

    FIELDS(TourneysRewardKeys, FIELD(SegmentKey, "segmentKey"), FIELD(GameKey, "gameKey"),
        FIELD(Filters, "filters"), FIELD(Custom, "custom"), FIELD(Rules, "rules"))
};

// How long each state of a tourney lasts.
struct TourneyCalendarSettings : Record {
    TimePeriod UpcomingDuration, ActiveDuration, FinishDuration, EndDuration;

    FIELDS(Record, FIELD(UpcomingDuration, "upcomingDuration"), FIELD(ActiveDuration, "activeDuration"),
        FIELD(FinishDuration, "finishDuration"), FIELD(EndDuration, "endedDuration"))
};

struct TourneysSettings : TourneysRewardKeys {
    String Key;
    String RootKey; // of the series
    std::optional<int32_t> GameType;
    String GameKey;            // of what is played, for makers who have several games
    Map<String, Json> Filters; // who may take part
    Json Custom;               // for the game
    TourneyCalendarSettings Calendar;
    List<TourneysSegment> Segments;
    Nested<TourneysRules> Rules;

    FIELDS(TourneysRewardKeys, FIELD(Key, "configKey"), FIELD(RootKey, "rootKey"),
        FIELD(GameType, "gameType"), FIELD(GameKey, "gameKey"), FIELD(Filters, "filters"),
        FIELD(Custom, "custom"), FIELD(Calendar, "calendar"), FIELD(Segments, "segments"),
        FIELD(Rules, "rules"))
};

// Says whose points lead to a clan's steps.
ENUM(TourneysContributionType, (Clan), (Personal));

struct TourneysCheckPointCriteria : Record {
    int32_t MinMembers = 0; // of a clan, who must all have come so far

    FIELDS(Record, FIELD(MinMembers, "minMembers"))
};

struct TourneysCheckPointTarget : Record {
    int32_t Id = 0;
    int64_t Points = 0;
    TourneysCheckPointCriteria Criteria;

    FIELDS(Record, FIELD(Id, "id"), FIELD(Points, "points"), FIELD(Criteria, "criteria"))
};

struct TourneysCheckPointTargets : Record {
    String Key;
    List<TourneysCheckPointTarget> CheckPointTargets;
    TourneysContributionType ContributionType = TourneysContributionType::Clan;

    FIELDS(Record, FIELD(Key, "configKey"), FIELD(CheckPointTargets, "checkPointTargets"),
        FIELD(ContributionType, "contributionType"))
};

struct TourneysCheckPointReward : Record {
    int32_t Id = 0; // of the target
    List<Json> Items;
    TourneysCheckPointCriteria Criteria; // in a league

    FIELDS(Record, FIELD(Id, "id"), FIELD(Id, "league", onlyRead), FIELD(Items, "items"),
        FIELD(Criteria, "criteria"))
};

struct TourneysCheckPointRewards : Record {
    String Key;
    List<TourneysCheckPointReward> CheckpointRewards;

    FIELDS(Record, FIELD(Key, "configKey"), FIELD(CheckpointRewards, "checkPointRewards"))
};

// What the players on these places win.
struct TourneysPositionReward : Record {
    int32_t From = 0;
    int32_t To = 0;
    List<Json> Items;

    FIELDS(Record, FIELD(From, "from"), FIELD(To, "to"), FIELD(Items, "items"))
};

struct TourneysPositionRewards : Record {
    String Key;
    List<TourneysPositionReward> PositionRewards;

    FIELDS(Record, FIELD(Key, "configKey"), FIELD(PositionRewards, "positionRewards"))
};

// What clans win in leagues, each of which counts as a step.
struct TourneysLeagueSteps : Record {
    TourneysContributionType ContributionType = TourneysContributionType::Clan;
    List<TourneysCheckPointReward> CheckPoints;

    FIELDS(Record, FIELD(ContributionType, "contributionType"), FIELD(CheckPoints, "checkPoints"))
};

struct TourneysLeagueRewards : Record {
    String Key;                                                // of a segment
    Map<String, List<TourneysPositionReward>> PositionRewards; // by the league's number
    List<TourneysCheckPointReward> CheckPoints;                // for players
    Nested<TourneysLeagueSteps> CheckPointsSettings;           // for clans

    FIELDS(Record, FIELD(Key, "key"), FIELD(PositionRewards, "positionRewards"),
        FIELD(CheckPoints, "checkPoints"), FIELD(CheckPointsSettings, "checkPointSettings"))
};

// The entries of one scope, as the service answers them.
template <class T> struct TourneysScope : GameSettings {
    List<T> Entries;

    FIELDS(GameSettings, FIELD(Entries, "tourneys"), FIELD(Entries, "targets", onlyRead),
        FIELD(Entries, "rewards", onlyRead))
};

struct TourneysStep {
    int64_t Points = 0; // at which it is reached, or the league's number
    List<Json> Items;
    int32_t MinMembers = 0; // of a clan
};

// What counts for one player in one tourney.
struct TourneysTerms {
    Json Custom;
    TourneysRules Rules;
    TourneysContributionType ContributionType = TourneysContributionType::Personal;
    std::vector<TourneysStep> Steps;
    List<TourneysPositionReward> PositionRewards;
};

// The scopes as they were last read.
class TourneysModuleSettings {
public:
    template <class T> using Entries = Map<String, List<T>>; // by scope
    Entries<TourneysSettings> Tourneys;
    Entries<TourneysCheckPointTargets> CheckPointTargets;
    Entries<TourneysCheckPointRewards> CheckPointRewards;
    Entries<TourneysPositionRewards> PositionRewards;
    Entries<TourneysLeagueRewards> LeagueRewards;

    const TourneysSettings* Find(const TourneysItem& tourney) const; // or none

    // None without settings. A segment's own ones come before those for everybody.
    std::optional<TourneysTerms> GetTerms(
        const TourneysItem& tourney, const String& segmentKey, const TourneysRewardState& state) const;
};

// "gs.pvp.ladder.v2"
std::string ScopeName(TourneyOpponentType opponents, std::string_view name);

}
