#pragma once

#include "sdk/gameservices/leaderboard/LeaderboardService.h"

namespace ZandorraSDK {

// Why the service refuses.
ENUM(TourneysError,
    (NoError),
    (TournamentNotFound),
    (TournamentTypeMismatch),
    (TournamentSettingsNotFound),
    (NotParticipateTournament),
    (TournamentRewardTaken),
    (NotAllowedDueToStage),
    (CannotJoinTournament),
    (AlreadyJoinTournament),
    (UnsupportedUserClanActionType),
    (ClanNotFound),
    (LeaderboardNotFound),
    (SummaryNotFound),
    (UnsupportedSummaryOperation),
    (UnsupportedContributionType),
    (InvalidUserState),
    (CannotJoinTournamentInNewClan),
    (CannotPrejoinTournament),
    (AlreadyPrejoinTournament),
    (CannotPrejoinTournamentInNewClan, 19),
    (UnsupportedJoinType),
    (RewardKeyNotFound),
    (RewardKeyMismatch),
    (StatisticsNotAdded),
    (InvalidArgument),
    (TournamentSegmentDetailsNotFound),
    (TournamentSegmentSettingsNotFound),
    (TournamentCheckPointTargetSettingsNotFound),
    (TournamentCheckPointRewardSettingsNotFound),
    (TournamentPositionRewardSettingsNotFound),
    (GameCreateError, 100),
    (GameInitError),
    (CannotProcessTourneys, 500), // from here on the game's own
    (SettingsFetching),
    (RewardNotFound),
    (RewardSettingsNotFound),
    (NotEnoughPoints),
    (SegmentKeyNotFound),
    (B2BDuplicatedTransaction, 1000),
    (B2BRemoteServerUnavailable));

ENUM(TourneyType, (Ladder), (Grid), (League));
ENUM(TourneyOpponentType, (PVP), (CVC)); // players or clans
ENUM(TourneyState, (Upcoming), (Active), (Finished), (Ended), (Expired));
ENUM(TourneysUserState, (None), (PreJoin), (Join), (Finish), (Suspended));
ENUM(TourneysClanState, (None), (PreJoin), (Join));
ENUM(TourneysOperation, (Sum), (Min), (Max), (Average));

// What is played in a tourney, for makers who have several games.
struct TourneysGame : Record {
    String GameId;
    int32_t Type = 0;
    String Key;

    FIELDS(Record, FIELD(GameId, "gameId"), FIELD(Type, "type"), FIELD(Key, "key"))
};

// The same for some players.
struct TourneysGameSegment : Record {
    String SegmentKey;
    TourneysGame Game;

    FIELDS(Record, FIELD(SegmentKey, "segmentKey"), FIELD(Game, "tournamentGame"))
};

// A competition, one of a series. Times are Unix milliseconds.
struct TourneysItem : Record {
    String Id;
    String RootKey; // of the series
    String Key;     // of its settings
    TourneyType Type = TourneyType::Ladder;
    TourneyOpponentType OpponentType = TourneyOpponentType::PVP;
    TourneysGame Game;
    List<TourneysGameSegment> GameSegments;
    int64_t UpcomingStartsAt = 0;
    int64_t ActiveStartsAt = 0;
    int64_t FinishStartsAt = 0;
    int64_t EndedStartsAt = 0;
    int64_t ExpiresAt = 0;

    TourneyState StateAt(int64_t time) const;
    int64_t EndOf(TourneyState state) const; // 0: it has none

    FIELDS(Record, FIELD(Id, "tournamentId"), FIELD(RootKey, "rootKey"), FIELD(Key, "tournamentKey"),
        FIELD(Type, "tournamentType"), FIELD(OpponentType, "opponentType"), FIELD(Game, "tournamentGame"),
        FIELD(GameSegments, "tournamentSegments"), FIELD(UpcomingStartsAt, "upcomingStartsAt"),
        FIELD(ActiveStartsAt, "activeStartsAt"), FIELD(FinishStartsAt, "finishStartsAt"),
        FIELD(EndedStartsAt, "endedStartsAt"), FIELD(ExpiresAt, "expiresAt"))
};

// The player's part in a tourney.
struct TourneysUserInfo : Record {
    String TourneyId;
    String SegmentKey;
    String GameId;
    String ClanId;
    TourneysUserState UserState = TourneysUserState::None;
    ZandorraSDK::TourneyState TourneyState = {}; // when the service told it; the tourney's times tell it now

    bool HasJoined() const
    {
        return UserState == TourneysUserState::Join || UserState == TourneysUserState::Finish;
    }

    FIELDS(Record, FIELD(TourneyId, "tournamentId"), FIELD(SegmentKey, "segmentKey"), FIELD(GameId, "gameId"),
        FIELD(ClanId, "clanId"), FIELD(UserState, "userState"), FIELD(TourneyState, "tournamentStage"))
};

// The part of the player's clan in a tourney.
struct TourneysClanInfo : Record {
    String TourneyId;
    String SegmentKey;
    String GameId;
    TourneysClanState ClanState = TourneysClanState::None;

    FIELDS(Record, FIELD(TourneyId, "tournamentId"), FIELD(SegmentKey, "segmentKey"), FIELD(GameId, "gameId"),
        FIELD(ClanState, "clanState"))
};

// The tourney in which the player competes.
struct TourneysInfo : Record {
    String TourneyId;
    String PartyId;
    LeaderboardKey LadderKey;

    FIELDS(Record, FIELD(TourneyId, "tournamentId"), FIELD(PartyId, "partyId"), FIELD(LadderKey, "ladderKey"))
};

// What the player has reached and been paid for. Each kind of tourney uses its own part.
struct TourneysRewardState : Record {
    String TourneyId;
    int64_t UserPoints = 0;
    int64_t MaxUserPoints = 0;
    int64_t ClanPoints = 0;
    int64_t MaxClanPoints = 0;
    int32_t League = 0; // its place in the list
    bool IsPositionRewardTaken = false;
    List<int64_t> CheckPointsRewardsTaken = List<int64_t>::Empty();

    FIELDS(Record, FIELD(TourneyId, "tournamentId"), FIELD(UserPoints, "userPoints"),
        FIELD(MaxUserPoints, "maxUserPoints"), FIELD(ClanPoints, "clanPoints"),
        FIELD(MaxClanPoints, "maxClanPoints"), FIELD(League, "league"),
        FIELD(IsPositionRewardTaken, "isPositionRewardTaken"),
        FIELD(CheckPointsRewardsTaken, "checkPointsRewardTaken"))
};

// --- What the service tells on its own

struct TourneysPoints : Record {
    int64_t Value = 0;
    String Payload;

    FIELDS(Record, FIELD(Value, "value"), FIELD(Payload, "payload"))
};

struct TourneysPointsSummary : Record {
    int64_t TotalPoints = 0; // of a player who competes alone
    int64_t MaxPoints = 0;
    int64_t UserTotalPoints = 0; // of one in a clan
    int64_t ClanTotalPoints = 0;
    int64_t ClanMaxTotalPoints = 0;

    FIELDS(Record, FIELD(TotalPoints, "totalPoints"), FIELD(MaxPoints, "maxTotalPoints"),
        FIELD(UserTotalPoints, "userTotalPoints"), FIELD(ClanTotalPoints, "clanTotalPoints"),
        FIELD(ClanMaxTotalPoints, "clanMaxTotalPoints"))
};

// The players who compete with each other.
struct TourneysParty : Record {
    String PartyId;
    int32_t MembersCount = 0;

    FIELDS(Record, FIELD(PartyId, "partyId"), FIELD(MembersCount, "membersCount"))
};

// What has raised the points.
struct UserBuffInfo : Record {
    String BuffId;
    std::optional<int64_t> ValueAdd;
    std::optional<double> ValueMult; // a factor

    FIELDS(Record, FIELD(BuffId, "buffId"), FIELD(ValueAdd, "valueAdd"), FIELD(ValueMult, "valueMult"))
};

// Points that the player has earned.
struct TourneysSupplyPoints : Record {
    String TourneyId;
    String DeveloperPayload;             // of the request that has brought them
    Map<int32_t, TourneysPoints> Points; // by what the player did for them
    Nested<TourneysPointsSummary> PointsSummary;
    TourneysParty Party;
    UserBuffInfo UserBuff;

    int64_t Sum() const;

    FIELDS(Record, FIELD(TourneyId, "tournamentId"), FIELD(DeveloperPayload, "developerPayload"),
        FIELD(Points, "points"), FIELD(PointsSummary, "pointsSummary"), FIELD(Party, "party"),
        FIELD(UserBuff, "userBuff"))
};

struct TourneysClanPoints : Record {
    String TourneyId;
    int64_t ClanTotalPoints = 0;
    int64_t ClanMaxTotalPoints = 0;

    FIELDS(Record, FIELD(TourneyId, "tournamentId"), FIELD(ClanTotalPoints, "clanTotalPoints"),
        FIELD(ClanMaxTotalPoints, "clanMaxTotalPoints"))
};

struct TourneysSettingsNotifyScope : Record {
    String Scope;

    FIELDS(Record, FIELD(Scope, "scope"))
};

struct TourneysSettingsNotifyPayload : Record {
    List<TourneysSettingsNotifyScope> Settings;

    FIELDS(Record, FIELD(Settings, "settings"))
};

}
