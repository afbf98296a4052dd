#pragma once

#include "base/Enum.h"
#include "base/String.h"

namespace ZandorraSDK {

ENUM(SocialTokenResponseStatus, (Success), (Canceled), (SocialSdkError), (NetworkError), (InternalSdkError));

// The result of signing in with a service outside of the game.
struct SocialTokenResponse {
    SocialTokenResponseStatus status = SocialTokenResponseStatus::Success;
    Secret token;
    int64_t errorCode = 0; // the service's own

    bool IsSuccess() const { return status == SocialTokenResponseStatus::Success; }
};

}
