/*
 * Guards the names under which facts about the player are stored, and turns their values into
 * JSON. Names with $ are kept for SpecialFields, and a refused value is told to the log, not to
 * the caller.
 */
#include "sdk/remoteconfigs/Fields.h"

#include "base/ValueType.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

Json JsonOf(const FieldValue& value)
{
    return std::visit(
        []<class T>(const T& plain) {
            // An unset value becomes a default Json.
            if constexpr (std::is_same_v<T, std::monostate>)
                return Json();
            else
                return Json::Of(plain);
        },
        value);
}

void Fields::Add(std::string_view name, FieldValue value)
{
    if (Find(name))
        return ZandorraDebug::LogError("CONFIGS", "The parameter {} is known already, and stays", name);
    _values[name] = std::move(value);
}

static bool IsFree(std::string_view name)
{
    if (Fields::IsSpecial(name))
        ZandorraDebug::LogError("CONFIGS",
            "Cann't put parameter with key: {}. All keys that start with $ are reserved by sdk.", name);
    return !Fields::IsSpecial(name);
}

void CustomFields::Put(std::string_view name, FieldValue value)
{
    if (IsFree(name))
        _values[name] = std::move(value);
}

// Unlike Put, which overwrites, this leaves known fields alone. Names with $ are refused one by
// one, and the rest still goes in.
void CustomFields::PutValues(const Map<String, FieldValue>& values)
{
    for (const auto& [name, value] : values) {
        if (Find(name))
            ZandorraDebug::LogWarning(
                "CONFIGS", "Can't put parameter with key: {}. Value already exist", name);
        else
            Put(name, value);
    }
}

void SpecialFields::Put(std::string_view name, FieldValue value)
{
    if (!IsSpecial(name))
        return ZandorraDebug::LogError(
            "CONFIGS", "Cann't put parameter with key: {}. Special field key must start with $.", name);
    Add(name, std::move(value));
}

void ConfigFilters::Put(std::string_view name, FieldValue value)
{
    // Goes through Add, so a second value under one name is refused, where CustomFields::Put would
    // take it.
    if (IsFree(name))
        Add(name, std::move(value));
}

CustomFields ConfigFilters::ToCustomFields() const
{
    CustomFields fields;
    fields.PutValues(_values);
    return fields;
}

}
