/*
 * Describes, as records, the bodies of requests that begin a tourney, carry actions or let rivals
 * join. FIELDS ties each member to its name in the JSON, so a member can be renamed here without
 * touching what is sent, while a change of a quoted name changes the message itself.
 */
#pragma once

#include "sdk/tourneys/TourneysSettings.h"

// What only developers ask of the service.
namespace ZandorraSDK {

struct TourneysCheatBeginRequest : Record {
    String Key; // of its settings
    TourneyType Type = TourneyType::Ladder;
    TourneyOpponentType OpponentType = TourneyOpponentType::PVP;
    TimePeriod Upcoming, Active, Finish, Ended;

    FIELDS(Record, FIELD(Key, "tournamentKey"), FIELD(Type, "tournamentType"),
        FIELD(OpponentType, "opponentType"), FIELD(Upcoming, "upcomingDuration"),
        FIELD(Active, "activeDuration"), FIELD(Finish, "finishDuration"), FIELD(Ended, "endedDuration"))
};

struct TourneysCheatAction : Record {
    int32_t Key = 0; // what the player does
    int64_t Value = 0;
    String Payload;

    FIELDS(Record, FIELD(Key, "key"), FIELD(Value, "value"), FIELD(Payload, "payload"))
};

struct TourneysCheatActionRequest : Record {
    String TransactionId = "";
    List<TourneysCheatAction> Actions;

    FIELDS(Record, FIELD(TransactionId, "transactionId"), FIELD(Actions, "actions"))
};

struct TourneysCheatRival : Record {
    int64_t UserId = 0;
    // A rival's points are listed like actions, by key, value and payload, and go out under the
    // name "points".
    List<TourneysCheatAction> Points;

    FIELDS(Record, FIELD(UserId, "userId"), FIELD(Points, "points"))
};

struct TourneysCheatJoinRequest : Record {
    String TourneyId;
    String SegmentKey;
    List<TourneysCheatRival> Rivals;

    FIELDS(
        Record, FIELD(TourneyId, "tournamentId"), FIELD(SegmentKey, "segmentKey"), FIELD(Rivals, "joinInfos"))
};

}
