/*
 * These records nest into the JSON of one event: AnalyticsEventData adds a token and a user to a
 * body, and the body holds the system data, the core data, the parameters and the shop's JSON. On
 * the way to the server, EventSender keeps the whole as text in a queue, reads back the token, the
 * user and the body, and sends the bodies. FIELDS gives each member its key, and a flag there
 * tells when the key is left out. A member can be renamed freely, but its key can't, because
 * stored events hold it as well.
 */
#pragma once

#include "sdk/core/CustomParams.h"

// What travels to the analytics server. The keys, misspelled ones too, are those that it knows.
namespace ZandorraSDK {

// The application, the install, the account and the session.
struct AnalyticsCoreData : Record {
    int32_t appId = 0;
    String sessionId;
    String installUid;
    String advertisingId;
    String gameUserId;
    String bundleId;
    bool isLimitAdTracking = false;
    String language;
    // Part of the body and so sent to the server, unlike the order in AnalyticsEventData.
    int32_t order = 0;
    String pluginVersion;
    String nativeVersion;
    String clientVersion;
    String referrer;
    String serverId;
    String installGeo;
    int32_t ab = 0;
    int32_t abGroup = 0;
    String mediaCampaign;
    String mediaSource;
    String trafficType;
    int32_t registrationTime = 0;
    int32_t loginTime = 0;
    int64_t installTimeStamp = 0;

    // Only "ln" has no flag and is written whatever it holds. For the others a missing key stands
    // for zero: an isLimitAdTracking of false leaves no "lat".
    FIELDS(Record, FIELD(appId, "app"), FIELD(sessionId, "sid", leftOutWhenZero),
        FIELD(installUid, "iid", leftOutWhenZero), FIELD(advertisingId, "aid", leftOutWhenZero),
        FIELD(gameUserId, "gid", leftOutWhenZero), FIELD(bundleId, "bid", leftOutWhenZero),
        FIELD(isLimitAdTracking, "lat", leftOutWhenZero), FIELD(language, "ln"),
        FIELD(order, "ord", leftOutWhenZero), FIELD(pluginVersion, "pv", leftOutWhenZero),
        FIELD(nativeVersion, "cnv", leftOutWhenZero), FIELD(clientVersion, "cv", leftOutWhenZero),
        FIELD(referrer, "ref", leftOutWhenZero), FIELD(serverId, "srv", leftOutWhenZero),
        FIELD(installGeo, "igeo", leftOutWhenZero), FIELD(ab, "ab", leftOutWhenZero),
        FIELD(abGroup, "abg", leftOutWhenZero), FIELD(mediaCampaign, "mc", leftOutWhenZero),
        FIELD(mediaSource, "ms", leftOutWhenZero), FIELD(trafficType, "mt", leftOutWhenZero),
        FIELD(registrationTime, "reg", leftOutWhenZero), FIELD(loginTime, "log", leftOutWhenZero),
        FIELD(installTimeStamp, "tsi", leftOutWhenZero))
};

// The device and its network.
struct AnalyticsSystemData : Record {
    String deviceId;
    String deviceModel;
    String deviceManufacturer;
    String deviceCategory;
    String osVersion;
    String openglVersion;
    String batteryLevel; // in percent
    String spaceTotal;
    String spaceFree;
    int32_t screenWidth = 0;
    int32_t screenHeight = 0;
    String screenDpi;
    String cpuModel;
    String cpuMake;
    String gpuType;
    int32_t deviceRam = 0; // in megabytes
    uint8_t osPlatfrom = 0;
    int32_t store = 0;
    int32_t paymentProvider = 0;
    String network;
    String networkCarrier;
    String networkOperator;
    String macAdress;
    bool isWifi = false;
    int32_t timeZone = 0; // in minutes

    // "pl", "stid", "pmp" and "tz" are written at 0 too. For the time zone 0 is a real value: a
    // device on UTC tells "tz" as 0, while one without Wi-Fi has no "wifi" at all.
    FIELDS(Record, FIELD(deviceId, "did", leftOutWhenZero), FIELD(deviceModel, "dm", leftOutWhenZero),
        FIELD(deviceManufacturer, "dmf", leftOutWhenZero), FIELD(deviceCategory, "dc", leftOutWhenZero),
        FIELD(osVersion, "os", leftOutWhenZero), FIELD(openglVersion, "glv", leftOutWhenZero),
        FIELD(batteryLevel, "bat", leftOutWhenZero), FIELD(spaceTotal, "spt", leftOutWhenZero),
        FIELD(spaceFree, "spf", leftOutWhenZero), FIELD(screenWidth, "scw", leftOutWhenZero),
        FIELD(screenHeight, "sch", leftOutWhenZero), FIELD(screenDpi, "scd", leftOutWhenZero),
        FIELD(cpuModel, "cpu", leftOutWhenZero), FIELD(cpuMake, "cpm", leftOutWhenZero),
        FIELD(gpuType, "gpu", leftOutWhenZero), FIELD(deviceRam, "ram", leftOutWhenZero),
        FIELD(osPlatfrom, "pl"), FIELD(store, "stid"), FIELD(paymentProvider, "pmp"),
        FIELD(network, "net", leftOutWhenZero), FIELD(networkCarrier, "car", leftOutWhenZero),
        FIELD(networkOperator, "opr", leftOutWhenZero), FIELD(macAdress, "mac", leftOutWhenZero),
        FIELD(isWifi, "wifi", leftOutWhenZero), FIELD(timeZone, "tz"))
};

// The part of an event that the server gets, either alone from SendAtOnce or as one entry in the
// list of a batch.
struct AnalyticsEventBody : Record {
    String eventName;
    int64_t currentTimeStamp = 0; // when it is sent, unless its batch tells that
    String hash;
    int64_t eventTimeStamp = 0;
    AnalyticsSystemData systemData;
    AnalyticsCoreData coreData;
    Nested<CustomParams> eventData;
    Json iapData;

    // A null name or null parameters leave their key out. The other keys are there in each event,
    // "tsc" too when it is still 0 because the batch tells the time.
    FIELDS(Record, FIELD(eventName, "evn", leftOutWhenNull), FIELD(currentTimeStamp, "tsc"),
        FIELD(hash, "hash"), FIELD(eventTimeStamp, "tse"), FIELD(systemData, "sd"), FIELD(coreData, "cd"),
        FIELD(eventData, "ed", leftOutWhenNull), FIELD(iapData, "pd"))
};

// An event as it waits on the device.
struct AnalyticsEventData : Record {
    // Events share a batch only if their tokens are equal. The token goes into a request header,
    // not into the body.
    Secret currentToken; // whose event it is
    // Compared with the current account at sending time: if they match, the account's present
    // token is used in place of the stored one.
    int64_t currentUserId = 0;
    int32_t order = 0;
    AnalyticsEventBody eventBody;

    // QueuedEvent in EventSender.cpp reads "current_token", "current_uid" and "event_json" back,
    // so these keys have to be the same in both places. Events that already wait on a device keep
    // the keys they were written with.
    FIELDS(Record, FIELD(currentToken, "current_token"), FIELD(currentUserId, "current_uid", leftOutWhenZero),
        FIELD(order, "ord"), FIELD(eventBody, "event_json"))
};

}
