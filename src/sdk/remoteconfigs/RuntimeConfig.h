#pragma once

#include "sdk/remoteconfigs/AbConfig.h"
#include "sdk/remoteconfigs/Segmentation.h"

#include <map>

namespace ZandorraSDK {

struct ConfigData : Record {
    String scope;
    String key;
    Json value;

    FIELDS(Record, FIELD(scope), FIELD(key, "field"), FIELD(value))
};

// A configuration as it lies on the device.
struct ConfigsLocalData : Record {
    std::optional<int64_t> userId; // whose it is
    String appVersion;             // that asked for it
    Nested<AbConfig> ab;
    List<ConfigData> configs;
    uint64_t configsSync = 0; // where the server goes on with its changes
    Nested<SegmentData> segmentData;

    FIELDS(Record, FIELD(userId, "uid", leftOutWhenNull), FIELD(appVersion, "av", leftOutWhenNull),
        FIELD(ab, "ab", leftOutWhenNull), FIELD(configs, "configs", leftOutWhenNull),
        FIELD(configsSync, "c", leftOutWhenZero), FIELD(segmentData, "s", leftOutWhenNull))
};

// The configuration that the game goes by. It never changes: a new one takes its place.
class RuntimeConfig {
public:
    RuntimeConfig() = default;
    RuntimeConfig(ConfigsLocalData data, const RuntimeConfig& previous);
    RuntimeConfig(const RuntimeConfig&) = delete;

    const ConfigsLocalData& Data() const { return _data; }
    const std::shared_ptr<const Segmentation>& GetSegmentation() const { return _segmentation; }

    // What the player's A/B group says counts before what holds for all.
    ConfigValues Find(std::string_view scope, std::string_view key) const;

private:
    using Name = std::pair<std::string_view, std::string_view>; // scope and key

    ConfigsLocalData _data;
    std::shared_ptr<const Segmentation> _segmentation; // none: the server has no segments
    std::multimap<Name, const Json*> _values;
};

}
