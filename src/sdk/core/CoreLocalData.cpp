#include "sdk/core/CoreLocalData.h"

namespace ZandorraSDK {

void CoreLocalData::SavePreviousAccountData()
{
    previousToken = currentToken;
    previousUserId = currentUserId;
    previousSessionId = sessionId;
    previousGameUseId = gameUseId;
    previousAb = ab;
    previousAbGroup = abGroup;
    previousMediaCampaign = mediaCampaign;
    previousMediaSource = mediaSource;
    previousTrafficType = trafficType;
    previousRegistrationTime = registrationTime;
    previousLoginTime = loginTime;
    previousIapData = iapData;
}

void CoreLocalData::ClearAccountData()
{
    gameUseId = mediaCampaign = mediaSource = trafficType = {};
    ab = abGroup = 0;
    iapData = {};
}

}
