#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// Why the server refuses.
ENUM(FriendsError, (None), (FriendOperationResultNotFound, -1), (FriendOperationResultSelf, -2),
    (FriendOperationResultBlocked, -3));

// The result of a friend request.
ENUM(FriendsResultType, (None), (FriendOperationResultOk), (FriendOperationResultNotChanged),
    (FriendOperationResultRequestSent), (FriendOperationResultFriendAdded),
    (FriendOperationResultFriendRemoved));

struct FriendInfo : Record {
    std::optional<int64_t> ZID; // the player's account in all games of the maker
    int64_t UID = 0;            // in this one
    String Name;
    String Avatar;
    int64_t Experience = 0;

    FIELDS(Record, FIELD(ZID, "zid"), FIELD(UID, "uid"), FIELD(Name, "name"), FIELD(Avatar, "picture"),
        FIELD(Experience, "rank"))
};

}
