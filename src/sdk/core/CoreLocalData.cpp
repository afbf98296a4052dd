#include "sdk/core/CoreLocalData.h"

namespace ZandorraSDK {

void CoreLocalData::ClearAccountData()
{
    current = {.token = current.token,
        .userId = current.userId,
        .sessionId = current.sessionId,
        .registrationTime = current.registrationTime,
        .loginTime = current.loginTime};
}

}
