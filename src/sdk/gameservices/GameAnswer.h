#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

ENUM(GameServerError, (NoError),
    (NetworkError),         // the server can't be reached
    (InternalServerError)); // it failed, or its answer can't be read

// The result of an operation. One that failed has a server error, or the service has refused it for a reason
// of its own.
struct GameResult {
    bool Success = false;
    GameServerError ServerError = GameServerError::NoError;
    int32_t Refusal = 0;
    bool IsLost = false; // the server was silent or has failed, see `ServerResult`
};

template <class T, ListedEnum ErrorType> struct GameAnswer : GameResult {
    Nested<T> Data; // also null when nothing has changed since the last answer

    ErrorType Error() const { return ErrorType(Refusal); }
};

}
