#pragma once

#include "base/Json.h"
#include "base/Map.h"

#include <variant>

namespace ZandorraSDK {

// What is known of the player under one name. Whole numbers are int64_t, all others float.
using FieldValue = std::variant<std::monostate, bool, int64_t, float, String>;

Json JsonOf(const FieldValue& value);

// Facts about the player, which filters ask for and the server of the configurations is told.
class Fields {
public:
    // The kit's own names begin with $.
    static bool IsSpecial(std::string_view name) { return name.starts_with('$'); }

    bool IsEmpty() const { return _values.empty(); }
    const FieldValue* Find(std::string_view name) const { return _values.Find(name); }
    auto begin() const { return _values.begin(); }
    auto end() const { return _values.end(); }

protected:
    // Adds a field. What is known already stays, and the log is told.
    void Add(std::string_view name, FieldValue value);

    Map<String, FieldValue> _values;
};

// The game's own fields:
//
//     context.customFields.Put("dice", dice);
class CustomFields : public Fields {
public:
    void Put(std::string_view name, FieldValue value);

    // Puts only what isn't known yet.
    void PutValues(const Map<String, FieldValue>& values);
};

// The kit's own fields. Each has one source.
class SpecialFields : public Fields {
public:
    void Put(std::string_view name, FieldValue value);
    void Override(std::string_view name, FieldValue value) { _values[name] = std::move(value); }
};

// The game's own fields as older games describe them, where each is put only once. For whoever takes over the
// code of such a game:
//
//     _configs->FetchConfigs(filters.ToCustomFields());
class ConfigFilters : public Fields {
public:
    void Put(std::string_view name, FieldValue value);
    CustomFields ToCustomFields() const;
};

}
