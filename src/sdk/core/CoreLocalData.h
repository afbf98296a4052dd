#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// What goes with a player's account. All times are in Unix seconds.
struct CoreAccountData {
    Secret token;
    int64_t userId = 0;
    String sessionId; // missing between sessions
    String gameUseId; // the player's id in the game itself
    int32_t ab = 0;
    int32_t abGroup = 0;
    String mediaCampaign;
    String mediaSource;
    String trafficType;
    int32_t registrationTime = 0;
    int32_t loginTime = 0;
    Json iapData; // what the shop adds to each event
};

// What the kit knows of this install, its account and its session. It outlives the program.
struct CoreLocalData : Record {
    bool isAutoSessionManagementEnable = false;
    int32_t lastOrder = 0; // of the events

    CoreAccountData current;
    CoreAccountData previous; // of the player who was signed in before

    Secret sessionToken; // of the account that began the session
    int64_t sessionUserId = 0;
    int32_t sessionStartTime = 0;
    int32_t sessionFinishTime = 0;
    int32_t lastActiveTime = 0;
    int32_t interSessionTime = 0; // after a longer pause a new session begins

    int16_t appId = 0;
    String installUid;
    String bundleId;
    String language;
    String pluginVersion;
    String clientVersion;
    String serverId;
    int32_t installTime = 0;
    String installGeo; // a country's code

    String advertisingId;
    bool isLimitAdTracking = false;
    String nativeVersion;
    String referrer;
    String deviceId;
    String gpuType;

    FIELDS(Record, FIELD(isAutoSessionManagementEnable, "isAutoSessionManagementEnabled", leftOutWhenZero),
        FIELD(lastOrder, "ord", leftOutWhenZero), FIELD(current.token, "current_token", leftOutWhenZero),
        FIELD(current.userId, "current_uid", leftOutWhenZero),
        FIELD(sessionToken, "session_token", leftOutWhenZero),
        FIELD(sessionUserId, "session_uid", leftOutWhenZero),
        FIELD(current.sessionId, "sid", leftOutWhenZero), FIELD(sessionStartTime, "Start", leftOutWhenZero),
        FIELD(sessionFinishTime, "finishSessionTime", leftOutWhenZero),
        FIELD(lastActiveTime, "lastActiveTime", leftOutWhenZero),
        FIELD(interSessionTime, "interSessionTime", leftOutWhenZero), FIELD(appId, "app", leftOutWhenZero),
        FIELD(installUid, "iid", leftOutWhenZero), FIELD(current.gameUseId, "gid", leftOutWhenZero),
        FIELD(bundleId, "bid", leftOutWhenZero), FIELD(language, "ln", leftOutWhenZero),
        FIELD(pluginVersion, "pv", leftOutWhenZero), FIELD(clientVersion, "cv", leftOutWhenZero),
        FIELD(current.ab, "ab", leftOutWhenZero), FIELD(current.abGroup, "abg", leftOutWhenZero),
        FIELD(current.mediaCampaign, "mc", leftOutWhenZero),
        FIELD(current.mediaSource, "ms", leftOutWhenZero), FIELD(current.trafficType, "mt", leftOutWhenZero),
        FIELD(current.registrationTime, "reg", leftOutWhenZero),
        FIELD(current.loginTime, "log", leftOutWhenZero), FIELD(serverId, "srv", leftOutWhenZero),
        FIELD(installTime, "tsi", leftOutWhenZero), FIELD(installGeo, "igeo", leftOutWhenZero),
        FIELD(advertisingId, "aid", leftOutWhenZero), FIELD(isLimitAdTracking, "lat", leftOutWhenZero),
        FIELD(nativeVersion, "cnv", leftOutWhenZero), FIELD(referrer, "ref", leftOutWhenZero),
        FIELD(deviceId, "did", leftOutWhenZero), FIELD(gpuType, "gpu", leftOutWhenZero),
        FIELD(previous.token, "previous_token", leftOutWhenZero),
        FIELD(previous.userId, "prev_uid", leftOutWhenZero),
        FIELD(previous.sessionId, "prev_sid", leftOutWhenZero),
        FIELD(previous.gameUseId, "prev_gid", leftOutWhenZero),
        FIELD(previous.ab, "prev_ab", leftOutWhenZero), FIELD(previous.abGroup, "prev_abg", leftOutWhenZero),
        FIELD(previous.mediaCampaign, "prev_mc", leftOutWhenZero),
        FIELD(previous.mediaSource, "prev_ms", leftOutWhenZero),
        FIELD(previous.trafficType, "prev_mt", leftOutWhenZero),
        FIELD(previous.registrationTime, "prev_reg", leftOutWhenZero),
        FIELD(previous.loginTime, "prev_log", leftOutWhenZero), FIELD(current.iapData, "pd", leftOutWhenZero),
        FIELD(previous.iapData, "prev_pd", leftOutWhenZero))

    // Both are called when another player signs in: the first keeps what later events of the old account
    // need.
    void SavePreviousAccountData() { previous = current; }
    void ClearAccountData();
};

}
