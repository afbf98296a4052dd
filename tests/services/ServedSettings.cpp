#include "services/ServedSettings.h"

#include "base/Find.h"
#include "engine/assets/Assets.h"

namespace Game {

static std::string HashOf(const std::string& text)
{
    return fmt::to_string(std::hash<std::string>()(text));
}

ServedSettings::ServedSettings(SettingsService service) : _service(service)
{
    for (const SettingsGroup& group : SettingsGroups()) {
        for (const SettingsScope& scope : group.Scopes) {
            auto file = Assets::Load<TextAsset>(fmt::format("JSON/{}", scope.LocalName));
            Publish(scope.LocalName, file ? file->text : R"({"Items":[]})");
        }
    }
}

void ServedSettings::Publish(std::string_view localName, const std::string& text)
{
    for (const SettingsGroup& group : SettingsGroups()) {
        const SettingsScope* scope = FindBy(group.Scopes, &SettingsScope::LocalName, localName);
        if (!scope || group.Service != _service)
            continue;
        _data.Scopes.RemoveWhere([&](const auto& data) { return data.Scope == scope->Name; });
        _data.Scopes.push_back({.Scope = scope->Name, .Hash = HashOf(text), .Data = Json::Parse(text)});
        _data.Hash = HashOf(std::string(_data.Hash) + text);
    }
}

LocalServer::Reply ServedSettings::Answer(const std::string& name, std::string_view knownHash) const
{
    const Shared::SettingsData* scope = FindBy(_data.Scopes, &Shared::SettingsData::Scope, name);
    const String& hash = scope ? scope->Hash : _data.Hash;
    if (hash == knownHash)
        return {.status = 304};
    if (scope)
        return {.body = fmt::format(R"({{"settings":{},"hash":"{}"}})", scope->Data.Text(), hash)};
    if (name == "summary/data")
        return {.body = ToJson(_data)};

    SettingsInfoResponse info{.Hash = hash};
    for (const Shared::SettingsData& data : _data.Scopes)
        info.Scopes.push_back({.Scope = data.Scope, .Hash = data.Hash});
    return {.body = ToJson(info)};
}

}
