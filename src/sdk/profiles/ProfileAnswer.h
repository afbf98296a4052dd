#pragma once

#include "sdk/profiles/ProfileInfo.h"

namespace ZandorraSDK {

// A profile as the server sends it. What can't be understood of it must not keep the rest away.
struct ProfileAnswer : Record {
    int64_t Uid = 0;
    Map<String, Json> Data; // the game's fields
    Map<String, Json> Clan;
    Json Analytics;
    Json Core;

    FIELDS(Record, FIELD(Uid, "uid"), FIELD(Data, "data"), FIELD(Clan, "clan"), FIELD(Analytics, "analytics"),
        FIELD(Core, "core"))

    // The game's fields by their paths. Texts that hold an object are taken apart.
    ProfileInfo ToProfileInfo() const;

    // All fields, and those texts as well.
    ProfileInfo ToFullProfileInfo() const;
};

}
