/*
 * Shapes the messages between the game and the tourneys service, and the statuses that the game
 * works out for itself. FIELDS ties each member to its name in the message and names the parent
 * record, so a derived request carries the parent's fields too. A claim for steps thus holds the
 * tourney's id, the payload and the steps. TourneysService fills the requests and copies what it
 * needs from the answers into its own data.
 */
#pragma once

#include "sdk/tourneys/TourneysRecords.h"

namespace ZandorraSDK {

struct TourneysRequestData : Record {
    String TourneyId;

    const String& Subject() const { return TourneyId; }

    FIELDS(Record, FIELD(TourneyId, "tournamentId"))
};

struct TourneysJoinRequestData : TourneysRequestData {
    String SegmentKey;

    FIELDS(TourneysRequestData, FIELD(SegmentKey, "segmentKey"))
};

struct TourneysRewardRequestData : TourneysRequestData {
    String DeveloperPayload;

    FIELDS(TourneysRequestData, FIELD(DeveloperPayload, "developerPayload"))
};

struct TourneysCheckPointsRewardRequestData : TourneysRewardRequestData {
    // Points of the steps, not their places in the settings: ClaimCheckPoints translates the one
    // into the other before it sends.
    List<int64_t> CheckPoints;

    FIELDS(TourneysRewardRequestData, FIELD(CheckPoints, "checkPoints"))
};

// FetchEntries fills one of these for each path, because tourneys of different types are asked
// about on different paths.
struct TourneysIdsRequestData : Record {
    List<String> TourneyIds;

    FIELDS(Record, FIELD(TourneyIds, "tournamentIds"))
};

struct TourneysListResponseData : Record {
    List<TourneysItem> Tournaments;

    FIELDS(Record, FIELD(Tournaments, "tournaments"))
};

struct TourneysUserInfosResponse : Record {
    // FetchEntries refuses the whole answer if this is null, whereas FetchClan takes a null list
    // as no news and keeps the old one.
    List<TourneysUserInfo> Statuses;

    FIELDS(Record, FIELD(Statuses, "tournamentUserStatuses"))
};

struct TourneysClanInfosResponse : Record {
    List<TourneysClanInfo> Statuses;

    FIELDS(Record, FIELD(Statuses, "tournamentClanStatuses"))
};

struct TourneysInfoResponseData : Record {
    List<TourneysInfo> Infos;

    FIELDS(Record, FIELD(Infos, "tournamentInfos"))
};

struct TourneysStatesResponse : Record {
    // FetchStates overwrites only the entries whose tourneys are listed here. Others keep what
    // they had.
    List<TourneysRewardState> States;

    FIELDS(Record, FIELD(States, "achievements"))
};

// Join copies both members into the player's TourneysInfo, so that the ladder is known without
// another request.
struct TourneysJoinResponse : Record {
    String PartyId;
    LeaderboardKey LadderKey;

    FIELDS(Record, FIELD(PartyId, "partyId"), FIELD(LadderKey, "ladderKey"))
};

struct TourneysCheckPointsResponse : Record {
    Map<String, List<Json>> Items; // by checkpoint

    FIELDS(Record, FIELD(Items, "items"))
};

struct TourneysPositionResponse : Record {
    List<Json> Items;

    FIELDS(Record, FIELD(Items, "items"))
};

// --- Clans, whose players win together

struct TourneysPartiesRequestData : Record {
    List<String> PartyIds;

    FIELDS(Record, FIELD(PartyIds, "partyIds"))
};

struct TourneysPartyClan : Record {
    String PartyId;
    List<String> ClanIds;

    // The ladder on which members of that clan compete with each other. None if the clan isn't here.
    std::optional<LeaderboardKey> GetLadderKey(const String& guid, const String& clanId) const
    {
        if (!ClanIds.Contains(clanId))
            return {};
        // Party "p7" and clan "c3" give the type "p7_c3". The guid is passed on unchanged.
        return LeaderboardKey{.Type = PartyId + "_" + clanId, .Guid = guid};
    }

    FIELDS(Record, FIELD(PartyId, "partyId"), FIELD(ClanIds, "clanIds"))
};

struct TourneysClansPartiesResponse : Record {
    List<TourneysPartyClan> Parties;

    FIELDS(Record, FIELD(Parties, "partyClans"))
};

// How many members have got to a checkpoint.
struct TourneysCheckPointInfo : Record {
    // The points of the step. GetCheckPoints finds the entry by them, so they must equal the
    // points in the settings.
    int64_t CheckPoint = 0;
    int32_t UsersCount = 0;

    FIELDS(Record, FIELD(CheckPoint, "checkPoint"), FIELD(UsersCount, "usersCount"))
};

struct TourneysCheckpointsUsersResponse : Record {
    List<TourneysCheckPointInfo> CheckPoints;

    FIELDS(Record, FIELD(CheckPoints, "checkPointsInfos"))
};

// CountMembers turns CanBeTaken into CheckpointNotFound or NotEnoughMembers and leaves the others
// alone, so an earlier reason against a claim isn't lost.
ENUM(TourneysRewardStatus,
    (TourneyNotFound),
    (RewardStateNotFound),
    (RewardSettingsNotFound),
    (RewardNotFound),
    (CheckpointNotFound),
    (AlreadyTaken),
    (NotAllowedDueToState),
    (NotEnoughPoints),
    (CanBeTaken),
    (ServerError),
    (NotAllowedByServer),
    (NotEnoughMembers),
    (TourneySettingsNotFound));

RECORD(TourneysCheckPointStatus, Record,
    (int64_t) Points,
    (TourneysRewardStatus) Status,
    (int32_t) ActualMembers, // only where a clan needs some
    (int32_t) RequiredMembers);

// The steps must stand in the order of the settings, because GetCheckPoints writes the member
// counts by index.
RECORD(TourneysCheckpointsResult, Record, (List<TourneysCheckPointStatus>) CheckpointsResult);

struct TourneysLadderAction : Record {
    int32_t Key = 0;
    int64_t Value = 0;

    FIELDS(Record, FIELD(Key, "key"), FIELD(Value, "value"))
};

struct TourneysLadderActionsResponse : Record {
    List<TourneysLadderAction> Actions;

    FIELDS(Record, FIELD(Actions, "actions"))
};

// --- What has come of earlier tourneys of some series

struct TourneysSeriesRequestData : Record {
    List<String> RootKeys;

    FIELDS(Record, FIELD(RootKeys, "tournamentRootKeys"))
};

// GetSummary sends this for the player as well as for the clan, and leaves the operation at Sum.
struct TourneysClanSummaryRequestData : TourneysSeriesRequestData {
    TourneysOperation Operation = TourneysOperation::Sum;

    FIELDS(TourneysSeriesRequestData, FIELD(Operation, "operation"))
};

struct TourneysPointsStatsRequestData : TourneysClanSummaryRequestData {
    int32_t Count = 0; // of the last tourneys

    FIELDS(TourneysClanSummaryRequestData, FIELD(Count, "count"))
};

struct TourneysCheckpointsCountStatsRequestData : TourneysSeriesRequestData {
    // Goes out as "tournamentsCount", while the request for points statistics sends its own Count
    // as "count". The two names can't be swapped.
    int32_t Count = 0;
    int32_t Threshold = 0;

    FIELDS(TourneysSeriesRequestData, FIELD(Count, "tournamentsCount"),
        FIELD(Threshold, "checkPointsCountThreshold"))
};

struct TourneysActionPointInfo : Record {
    int32_t Key = 0;
    int64_t Value = 0;
    int32_t Count = 0;

    FIELDS(Record, FIELD(Key, "key"), FIELD(Value, "value"), FIELD(Count, "count"))
};

struct TourneysSummary : Record {
    String RootKey;
    int64_t Place = 0;
    List<TourneysActionPointInfo> ActionPointInfos;

    // Two names lead to ActionPointInfos, so summaries of players and of clans can be read by the
    // same code. The second is for reading alone.
    FIELDS(Record, FIELD(RootKey, "tournamentRootKey"), FIELD(Place, "place"),
        FIELD(ActionPointInfos, "actionPointsInfo"),
        FIELD(ActionPointInfos, "actionPointsAggregatedInfo", onlyRead)) // of a clan
};

struct TourneysSummaryResponse : Record {
    List<TourneysSummary> Summaries;

    FIELDS(Record, FIELD(Summaries, "summaries"))
};

struct TourneysPointsStats : Record {
    String RootKey;
    int64_t Points = 0;

    FIELDS(Record, FIELD(RootKey, "tournamentRootKey"), FIELD(Points, "points"))
};

struct TourneysPointsStatsResponse : Record {
    List<TourneysPointsStats> Statistics;

    FIELDS(Record, FIELD(Statistics, "pointsStatistics"))
};

struct TourneysCheckpointsStats : Record {
    String RootKey;
    int64_t Count = 0;

    FIELDS(Record, FIELD(RootKey, "tournamentRootKey"), FIELD(Count, "count"))
};

struct TourneysCheckpointsCountStatsResponse : Record {
    List<TourneysCheckpointsStats> Statistics;

    FIELDS(Record, FIELD(Statistics, "checkPointsStatistics"))
};

}
