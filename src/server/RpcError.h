#pragma once

#include "base/Enum.h"
#include "base/Record.h"

namespace Game {

ENUM(RpcNetworkState,
    (Ok),
    (ServerNotReachable),
    (NetworkNotReachable),
    (SyncError), // a service disagrees with what the game has computed
    (Unauthorized),
    (Maintenance));

// Why a service refuses what the player did.
struct RpcResponseErrorData : Record {
    int32_t Code = 0;
    String Alias;
    String Reason;

    FIELDS(Record, FIELD(Code, "code"), FIELD(Alias, "alias"), FIELD(Reason, "reason"))
};

// Whether a service has decided with this status. Otherwise it can be asked again: nobody has answered, the
// service has troubles of its own, or it doesn't know the token yet.
constexpr bool IsDecision(int64_t status)
{
    bool isPostponed = status == 401 || status == 408 || status == 429;
    return status / 100 == 2 || (status / 100 == 4 && !isPostponed);
}

struct RpcErrorData {
    int64_t RpcCode = 0; // the status; 0 without an answer
    std::string RpcError;
    std::string Url;
    std::optional<RpcResponseErrorData> ResponseErrorData; // of a refusal by the game's rules
};

}
