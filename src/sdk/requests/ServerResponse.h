#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

enum class ServerResponseErrorType : int32_t {
    NoError = 0,
    NetworkError = 1,        // no answer, or one that says nothing more than its status
    InternalServerError = 2, // the server refuses and says why
    ParseError = 4,          // an answer that can't be read
};

// What a server says when it refuses.
struct ErrorData : Record {
    int32_t Code = 0;
    String Message;

    FIELDS(Record, FIELD(Code, "code"), FIELD(Message, "msg"))
};

// The result of a request.
struct ServerResult {
    ServerResponseErrorType errorType = ServerResponseErrorType::NoError;
    ErrorData internalClientError;
    int64_t httpStatusCode = 0; // 0 without an answer
    std::string errorText;      // of the connection

    bool IsError() const { return errorType != ServerResponseErrorType::NoError; }

    // The server is silent or has failed. Whoever only wants to read something may ask again at once.
    bool IsLost() const
    {
        bool isSilent = errorType == ServerResponseErrorType::NetworkError && httpStatusCode == 0;
        return isSilent || httpStatusCode / 100 == 5;
    }

    // Whether something must be wrong with the request, so that it has little hope when it is sent again.
    // Other refusals may speak of the player or the server.
    bool IsRefused() const { return httpStatusCode == 400 || httpStatusCode == 413 || httpStatusCode == 422; }

    bool IsCodeExpiredError() const { return internalClientError.Code == 2 || internalClientError.Code == 4; }
    bool IsTokenExpiredError() const { return internalClientError.Code == 7; }
    bool IsTooEarlyResendError() const { return internalClientError.Code == 30; }
};

template <class T> struct ServerResponse : ServerResult {
    T data{}; // of a success
};

}
