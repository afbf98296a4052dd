/*
 * Answers when the test ends and which of its values match a scope and name.
 */
#include "sdk/remoteconfigs/AbConfig.h"

namespace ZandorraSDK {

std::optional<DateTime> AbConfig::GetEndTime() const
{
    return endUnixTime > 0 ? std::optional(DateTime::FromUnixSeconds(endUnixTime)) : std::nullopt;
}

ConfigValues AbConfig::Find(std::string_view scope, std::string_view name) const
{
    ConfigValues found;
    if (values.empty())
        return found;
    // For "price" in the default scope, "price" comes before "config:price"; other scopes have
    // just the prefixed key.
    const Json* plain = scope == defaultConfigScope ? values.Find(name) : nullptr;
    for (const Json* value : {plain, values.Find(fmt::format("{}:{}", scope, name))}) {
        if (value)
            found.push_back(value);
    }
    return found;
}

}
