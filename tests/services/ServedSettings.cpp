/*
 * Loads the scopes of one service at construction and answers from memory afterwards, comparing
 * hashes to spare the game a download.
 */
#include "services/ServedSettings.h"

#include "base/Find.h"
#include "engine/assets/Assets.h"

namespace Game {

static std::string HashOf(const std::string& text)
{
    // The standard promises equal hashes for equal texts only within one run, so after a restart
    // the game may have to load the settings again.
    return fmt::to_string(std::hash<std::string>()(text));
}

ServedSettings::ServedSettings(SettingsService service)
{
    std::string all;
    for (const SettingsGroup& group : SettingsGroups()) {
        for (const SettingsScope& scope : group.Scopes) {
            if (group.Service != service)
                continue;
            auto file = Assets::Load<TextAsset>(fmt::format("JSON/{}", scope.LocalName));
            // A scope without a file is still listed, with no items.
            std::string text = file ? file->text : R"({"Items":[]})";
            _data.Scopes.push_back({.Scope = scope.Name, .Hash = HashOf(text), .Data = Json::Parse(text)});
            all += text;
        }
    }
    // Covers the texts of all scopes, so it stands for the summary as a whole.
    _data.Hash = HashOf(all);
}

LocalServer::Reply ServedSettings::Answer(const std::string& name, std::string_view knownHash) const
{
    // Null for the summaries, which are then compared by the common hash.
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
