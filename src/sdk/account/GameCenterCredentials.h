#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// A proof of who the phone's local player is, instead of a token.
struct GameCenterSignature : Record {
    String playerId;
    String publicKey;
    Secret signature;
    String salt;
    uint64_t timestamp = 0;

    FIELDS(Record, FIELD(playerId, "id"), FIELD(publicKey, "key"), FIELD(signature, "sign"), FIELD(salt),
        FIELD(timestamp, "ts"))
};

// The credentials travel as one JSON text where other login services have a token.
struct GameCenterCredentials : Record {
    String displayName;
    GameCenterSignature teamPlayerSignature;
    Nested<GameCenterSignature> playerSignatureDeprecated; // of the older kind, where the phone still has it

    FIELDS(Record, FIELD(displayName, "name"), FIELD(teamPlayerSignature, "tid"),
        FIELD(playerSignatureDeprecated, "pid", leftOutWhenNull))
};

}
