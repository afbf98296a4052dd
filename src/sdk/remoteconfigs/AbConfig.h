#pragma once

#include "base/DateTime.h"
#include "base/Record.h"
#include "sdk/remoteconfigs/ConfigValues.h"

namespace ZandorraSDK {

inline constexpr std::string_view defaultConfigScope = "config";

// The A/B test that the player takes part in, and the configuration of that group.
struct AbConfig : Record {
    int32_t id = 0;
    String key;
    int32_t groupId = 0;
    String characterGroupId; // one letter
    int32_t endUnixTime = 0;
    Map<String, Json> values; // "$", "key" or "scope:key"

    FIELDS(Record, FIELD(id), FIELD(key), FIELD(groupId, "gid"), FIELD(characterGroupId, "g"),
        FIELD(endUnixTime, "u"), FIELD(values, "v"))

    std::optional<DateTime> GetEndTime() const; // none: open-ended

    // The test's whole payload.
    template <class T> std::optional<T> TryParseData() const
    {
        return Find(defaultConfigScope, "$").template As<T>();
    }

    ConfigValues Find(std::string_view scope, std::string_view name) const;
};

}
