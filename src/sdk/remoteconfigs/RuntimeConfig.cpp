#include "sdk/remoteconfigs/RuntimeConfig.h"

namespace ZandorraSDK {

RuntimeConfig::RuntimeConfig(ConfigsLocalData data, const RuntimeConfig& previous) : _data(std::move(data))
{
    for (const ConfigData& config : _data.configs)
        _values.emplace(Name(config.scope, config.key), &config.value);

    if (!_data.segmentData)
        return;
    const auto& known = previous._segmentation;
    bool isSame = known && known->GetNonce() == _data.segmentData->nonce && !known->IsDamaged();
    _segmentation = isSame ? known : std::make_shared<const Segmentation>(*_data.segmentData);
}

ConfigValues RuntimeConfig::Find(std::string_view scope, std::string_view key) const
{
    ConfigValues found = _data.ab->Find(scope, key);
    auto [value, end] = _values.equal_range(Name(scope, key));
    for (; value != end; ++value)
        found.push_back(value->second);
    return found;
}

}
