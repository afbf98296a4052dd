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

struct RpcErrorData {
    int64_t RpcCode = 0; // the status; 0 without an answer
    std::string RpcError;
    std::string Url;
    std::optional<RpcResponseErrorData> ResponseErrorData; // of a refusal by the game's rules
};

}
