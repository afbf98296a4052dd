/*
 * Flattens a server's profile into a map from paths to JSON values. AddFields walks each level
 * and, through ObjectIn, opens texts that hold an object. The short form keeps just what is inside
 * them, the full form the texts too.
 */
#include "sdk/profiles/ProfileAnswer.h"

#include "base/Text.h"

namespace ZandorraSDK {

// A text may hold an object.
static Map<String, Json> ObjectIn(const Json& value)
{
    // Just JSON strings are opened; a real object stays one value under its path.
    if (!value.Text().starts_with('"'))
        return {};
    try {
        std::string text = value.As<String>();
        return Trim(text).starts_with('{') ? FromJson<Map<String, Json>>(text) : Map<String, Json>();
    } catch (const JsonError&) {
        return {};
    }
}

// If two fields have the same path, the first counts.
static void AddFields(
    const std::string& start, const Map<String, Json>& values, bool keepsTexts, Map<String, Json>& fields)
{
    for (const auto& [key, value] : values) {
        std::string path = start + "." + key;
        Map<String, Json> object = ObjectIn(value);
        // If "hero" holds the text {"level":3}, this adds "data.hero.level". A null map adds
        // nothing and ends the descent.
        AddFields(path, object, keepsTexts, fields);
        if ((object.IsNull() || keepsTexts) && !fields.Contains(path))
            fields[path] = value;
    }
}

ProfileInfo ProfileAnswer::ToProfileInfo() const
{
    ProfileInfo info{.Uid = Uid};
    AddFields("data", Data, false, info.Data);
    return info;
}

ProfileInfo ProfileAnswer::ToFullProfileInfo() const
{
    ProfileInfo info{.Uid = Uid, .Data = {{"uid", Json::Of(Uid)}, {"analytics", Analytics}, {"core", Core}}};
    AddFields("data", Data, true, info.Data);
    AddFields("clan", Clan, true, info.Data);
    return info;
}

}
