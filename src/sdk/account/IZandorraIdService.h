#pragma once

#include "base/String.h"

namespace ZandorraSDK {

// What the kit's other services ask of the player's account. Without one the texts are missing and the
// numbers are 0.
class IZandorraIdService {
public:
    virtual ~IZandorraIdService() = default;

    virtual String Token() const = 0;        // for the kit's own services
    virtual Secret JsonWebToken() const = 0; // for those of the game's backend
    virtual String CountryCode() const = 0;
    virtual int64_t GetAccountId() const = 0;             // as players see it
    virtual int64_t GetAccountInternalUserId() const = 0; // as services and files know it
    virtual int32_t GetAccountCreateTimestamp() const = 0;
    virtual int32_t GetAccountLoginTimestamp() const = 0;
    virtual int32_t GetAccountRegistrationPlatform() const = 0;
    virtual uint32_t GetAverageSessionTime() const = 0; // in seconds
    virtual String GetTrafficType() const = 0;
    virtual String GetMediaCampaign() const = 0;
    virtual String GetMediaSource() const = 0;
};

}
