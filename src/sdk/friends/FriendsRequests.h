/*
 * The records that FriendsService sends and receives. FIELDS ties each member to its key in the
 * data, so a member may be renamed freely while the quoted key has to stay as the server knows it.
 */
#pragma once

#include "sdk/friends/FriendInfo.h"

namespace ZandorraSDK {

// Both start at 0, so a caller who sets only Limit asks from the beginning of the list.
struct FriendsListRequest : Record {
    int32_t Offset = 0;
    int32_t Limit = 0;

    FIELDS(Record, FIELD(Offset, "offset"), FIELD(Limit, "limit"))
};

struct FriendsGetListRequest : Record {
    bool NotInApp = false; // those who don't play this game
    int32_t Offset = 0;
    int32_t Limit = 0;

    FIELDS(Record, FIELD(NotInApp, "notInApp"), FIELD(Offset, "offset"), FIELD(Limit, "limit"))
};

// Names one player for several operations. The order of the members matters to callers that fill
// it by position, as in `{player.ZID, player.UID}`.
struct FriendsIdRequest : Record {
    std::optional<int64_t> ZID;
    int64_t UID = 0;

    FIELDS(Record, FIELD(ZID, "zid"), FIELD(UID, "uid"))
};

struct FriendsApplyReferralCodeRequest : Record {
    String Code;

    FIELDS(Record, FIELD(Code, "code"))
};

struct FriendsSyncFbRequest : Record {
    Secret Token; // the social network's

    FIELDS(Record, FIELD(Token, "token"))
};

struct CountData : Record {
    int64_t Friends = 0;
    int64_t Requests = 0;

    FIELDS(Record, FIELD(Friends, "friends"), FIELD(Requests, "requests"))
};

// FriendsService keeps this record after its start and answers ReferralCode(), FriendsCount() and
// RequestsCount() from it, without another call.
struct FriendsInitResponse : Record {
    String ReferralCode;
    CountData Count;

    FIELDS(Record, FIELD(ReferralCode, "code"), FIELD(Count, "count"))
};

struct FriendsListResponse : Record {
    List<FriendInfo> Friends;

    FIELDS(Record, FIELD(Friends, "list"))
};

struct FriendsResultResponse : Record {
    FriendsResultType Result = FriendsResultType::None;

    FIELDS(Record, FIELD(Result, "result"))
};

struct FriendsApplyReferralCodeResponse : Record {
    FriendsError Result = FriendsError::None; // of the code itself
    // Not optional, so it can't show by itself that there is nobody. Look at Result first.
    FriendInfo Friend;                        // whose it is

    FIELDS(Record, FIELD(Result, "result"), FIELD(Friend, "user"))
};

}
