#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

struct AdvertisingSettings : Record {
    int32_t day = 0;      // so many whole days the player has to be with us
    int32_t cooldown = 0; // minutes from one impression to the next
    int32_t impressionsPerDay = 0;
    int32_t impressionsPerSession = 0;

    FIELDS(Record, FIELD(day, "xday"), FIELD(cooldown), FIELD(impressionsPerDay, "imp_per_day"),
        FIELD(impressionsPerSession, "imp_per_session"))
};

// Who delivers the advertisements, and which part of them.
struct AdvertisingMediation : Record {
    String name;
    int32_t ratio = 0; // 0: none

    FIELDS(Record, FIELD(name, "mediator"), FIELD(ratio))
};

// What the remote configuration says of a place in the game where an advertisement may be shown.
struct AdvertisingConfig : Record {
    Map<String, Json> filters;
    String adUnit;
    AdvertisingSettings settings;
    Json customField;
    List<AdvertisingMediation> mediations;
    Map<String, int32_t> rewards;

    FIELDS(Record, FIELD(filters), FIELD(adUnit, "adunit"), FIELD(settings),
        FIELD(customField, "custom_field"), FIELD(mediations, "mediation"), FIELD(rewards, "reward"))
};

// What was shown in one place.
struct ImpressionCounters : Record {
    List<int32_t> dayImpressionTimes; // those that still count, in Unix seconds
    int32_t lastImpressionTime = 0;
    Map<String, int32_t> impressionsPerMediator;
    int32_t impressionsPerSession = 0; // not kept

    FIELDS(Record, FIELD(dayImpressionTimes, "dt"), FIELD(lastImpressionTime, "lt"),
        FIELD(impressionsPerMediator, "mi"))
};

}
