#pragma once

#include "sdk/profiles/ProfileAnalytics.h"
#include "sdk/profiles/ProfileDataMap.h"

namespace ZandorraSDK {

struct CoreData : Record {
    Map<String, int32_t> Debug; // log levels

    FIELDS(Record, FIELD(Debug, "debug"))
};

// A whole profile. The game's own fields are read with it, but each stands on its own in the cache; read here
// they are empty.
struct ProfileData : ProfileInfoBase {
    int64_t Uid = 0;
    Map<String, Json> Data;
    Map<String, Json> Clan;
    Nested<ProfileAnalytics> Analytics;
    Nested<CoreData> Core;

    FIELDS(ProfileInfoBase, FIELD(Uid, "uid"), FIELD(Data, "data"), FIELD(Clan, "clan"),
        FIELD(Analytics, "analytics"), FIELD(Core, "core"))
};

}
