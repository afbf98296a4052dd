#pragma once

#include "sdk/gameservices/GameService.h"
#include "sdk/profiles/ProfileAnswer.h"

namespace ZandorraSDK {

ENUM(ProfilesError, (None), (Unauthorized), (InvalidInput), (AccessRestricted));

// Asks for fields from the profiles of one or several players. Without a player it is the own profile.
struct ProfilesRequest : Record {
    std::optional<int64_t> Uid;
    List<int64_t> Uids;
    String Tag;
    String Preset;
    List<String> Paths;

    FIELDS(Record, FIELD(Uid, "uid", leftOutWhenNull), FIELD(Uids, "uids", leftOutWhenNull),
        FIELD(Tag, "tag", leftOutWhenNull), FIELD(Preset, "preset", leftOutWhenNull), FIELD(Paths, "fields"))
};

// For developers: marks the player, so that `ProfilesRequest` finds the profile. Several marks can only be
// dropped.
struct ProfilesCheatTagRequest : Record {
    String Tag;
    List<String> Tags;

    FIELDS(Record, FIELD(Tag, "tag", leftOutWhenNull), FIELD(Tags, "tags", leftOutWhenNull))
};

struct ProfilesSetDataRequest : Record {
    Map<String, Json> Data; // by paths

    FIELDS(Record, FIELD(Data, "set"))
};

struct ProfilesListAnswer : Record {
    List<ProfileAnswer> Profiles;

    FIELDS(Record, FIELD(Profiles, "profiles"))
};

struct ProfilesPreset : Record {
    List<String> Paths;

    FIELDS(Record, FIELD(Paths, "fields"))
};

// Who may write a field; 3 is both.
ENUM(ProfilesWritePermission, (Server, 1), (Client));

struct ProfilesSettings : Record {
    int64_t Lifetime = 0; // of what was read, in seconds; 0: the usual one
    Map<String, ProfilesPreset> Presets;
    Map<String, ProfilesWritePermission> Flags; // by paths; only the server holds on to them

    FIELDS(Record, FIELD(Lifetime, "cacheTime"), FIELD(Presets, "presets"), FIELD(Flags, "flags"))
};

struct ProfilesSettingsScope : GameSettings {
    ProfilesSettings Settings;

    FIELDS(GameSettings, FIELD(Settings, "settings"))
};

}
