#pragma once

#include "sdk/core/CustomParams.h"

namespace ZandorraSDK {

// What the kit's other services ask of the analytics.
class IAnalyticsService {
public:
    virtual ~IAnalyticsService() = default;

    // The event counts for the previous account if that is asked for. An event that can't be sent is logged.
    virtual void SendEvent(
        std::string_view eventName, const CustomParams& params = {}, bool sendWithPreviousToken = false) = 0;
    virtual void AppOpen() = 0;
    virtual void Install() = 0;

    virtual void SetAbInfo(int32_t ab, int32_t abGroup) = 0;
    virtual void SetEventsBlocked(bool isBlocked) = 0; // those of the game; the kit's own go on

    // Called when the account changes.
    virtual void RestartSessionIfNecessary() = 0;
    virtual void ClearAccountData() = 0;
    virtual void StartLastActiveTimeUpdater() = 0;
};

}
