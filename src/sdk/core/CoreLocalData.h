#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// What the kit knows of this install, its account and its session. It outlives the program; all times are in
// Unix seconds.
struct CoreLocalData : Record {
    bool isAutoSessionManagementEnable = false;
    int32_t lastOrder = 0; // of the events

    Secret currentToken; // of the account
    int64_t currentUserId = 0;

    Secret sessionToken; // of the account that began the session
    int64_t sessionUserId = 0;
    String sessionId; // missing between sessions
    int32_t sessionStartTime = 0;
    int32_t sessionFinishTime = 0;
    int32_t lastActiveTime = 0;
    int32_t interSessionTime = 0; // after a longer pause a new session begins

    int16_t appId = 0;
    String installUid;
    String gameUseId; // the player's id in the game itself
    String bundleId;
    String language;
    String pluginVersion;
    String clientVersion;
    int32_t ab = 0;
    int32_t abGroup = 0;
    String mediaCampaign;
    String mediaSource;
    String trafficType;
    int32_t registrationTime = 0;
    int32_t loginTime = 0;
    String serverId;
    int32_t installTime = 0;
    String installGeo; // a country's code

    String advertisingId;
    bool isLimitAdTracking = false;
    String nativeVersion;
    String referrer;
    String deviceId;
    String gpuType;

    Secret previousToken; // of the account before, as all that follows
    int64_t previousUserId = 0;
    String previousSessionId;
    String previousGameUseId;
    int32_t previousAb = 0;
    int32_t previousAbGroup = 0;
    String previousMediaCampaign;
    String previousMediaSource;
    String previousTrafficType;
    int32_t previousRegistrationTime = 0;
    int32_t previousLoginTime = 0;

    Json iapData; // what the shop adds to each event
    Json previousIapData;

    FIELDS(Record, FIELD(isAutoSessionManagementEnable, "isAutoSessionManagementEnabled", leftOutWhenZero),
        FIELD(lastOrder, "ord", leftOutWhenZero), FIELD(currentToken, "current_token", leftOutWhenZero),
        FIELD(currentUserId, "current_uid", leftOutWhenZero),
        FIELD(sessionToken, "session_token", leftOutWhenZero),
        FIELD(sessionUserId, "session_uid", leftOutWhenZero), FIELD(sessionId, "sid", leftOutWhenZero),
        FIELD(sessionStartTime, "Start", leftOutWhenZero),
        FIELD(sessionFinishTime, "finishSessionTime", leftOutWhenZero),
        FIELD(lastActiveTime, "lastActiveTime", leftOutWhenZero),
        FIELD(interSessionTime, "interSessionTime", leftOutWhenZero), FIELD(appId, "app", leftOutWhenZero),
        FIELD(installUid, "iid", leftOutWhenZero), FIELD(gameUseId, "gid", leftOutWhenZero),
        FIELD(bundleId, "bid", leftOutWhenZero), FIELD(language, "ln", leftOutWhenZero),
        FIELD(pluginVersion, "pv", leftOutWhenZero), FIELD(clientVersion, "cv", leftOutWhenZero),
        FIELD(ab, "ab", leftOutWhenZero), FIELD(abGroup, "abg", leftOutWhenZero),
        FIELD(mediaCampaign, "mc", leftOutWhenZero), FIELD(mediaSource, "ms", leftOutWhenZero),
        FIELD(trafficType, "mt", leftOutWhenZero), FIELD(registrationTime, "reg", leftOutWhenZero),
        FIELD(loginTime, "log", leftOutWhenZero), FIELD(serverId, "srv", leftOutWhenZero),
        FIELD(installTime, "tsi", leftOutWhenZero), FIELD(installGeo, "igeo", leftOutWhenZero),
        FIELD(advertisingId, "aid", leftOutWhenZero), FIELD(isLimitAdTracking, "lat", leftOutWhenZero),
        FIELD(nativeVersion, "cnv", leftOutWhenZero), FIELD(referrer, "ref", leftOutWhenZero),
        FIELD(deviceId, "did", leftOutWhenZero), FIELD(gpuType, "gpu", leftOutWhenZero),
        FIELD(previousToken, "previous_token", leftOutWhenZero),
        FIELD(previousUserId, "prev_uid", leftOutWhenZero),
        FIELD(previousSessionId, "prev_sid", leftOutWhenZero),
        FIELD(previousGameUseId, "prev_gid", leftOutWhenZero), FIELD(previousAb, "prev_ab", leftOutWhenZero),
        FIELD(previousAbGroup, "prev_abg", leftOutWhenZero),
        FIELD(previousMediaCampaign, "prev_mc", leftOutWhenZero),
        FIELD(previousMediaSource, "prev_ms", leftOutWhenZero),
        FIELD(previousTrafficType, "prev_mt", leftOutWhenZero),
        FIELD(previousRegistrationTime, "prev_reg", leftOutWhenZero),
        FIELD(previousLoginTime, "prev_log", leftOutWhenZero), FIELD(iapData, "pd", leftOutWhenZero),
        FIELD(previousIapData, "prev_pd", leftOutWhenZero))

    // When another player signs in: first what later events of the old account need, then a clean start.
    void SavePreviousAccountData();
    void ClearAccountData();
};

}
