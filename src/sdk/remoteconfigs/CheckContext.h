#pragma once

#include "sdk/remoteconfigs/Fields.h"
#include "sdk/remoteconfigs/Segment.h"

#include <set>

namespace ZandorraSDK {

class Segmentation;

using Ids = std::set<std::string, std::less<>>;

// What filters can ask for that the shop knows.
struct SpecialFeatureFields {
    std::shared_ptr<const Ids> boughtOffers; // their keys; none: nobody knows
};

// All that filters are checked against.
struct CheckContext {
    CustomFields customFields;
    SpecialFields specialFields;
    std::shared_ptr<const Segmentation> segmentation;
    SpecialFeatureFields specialFeatureFields;

    // The player's segments, found out at the first question. Whatever changes later, they stay until
    // `ResetCache`.
    const std::vector<Segment>& GetActiveSegments() const;
    const Ids* GetActiveIds() const; // none without a segmentation
    void ResetCache() { cache = {}; }

    // Whether the other one has all fields of this one with the same values, whatever the time.
    bool IsMatch(const CheckContext& other) const;

    // The same player, for whoever asks what another one would get: without the purchases, and the segments
    // are found out anew.
    //
    //     CheckContext traveller = context.Clone();
    //     traveller.OverrideSpecialField("$geo", "DE");
    CheckContext Clone() const { return {customFields, specialFields, segmentation, {}, {}}; }
    void OverrideSpecialField(std::string_view name, FieldValue value)
    {
        specialFields.Override(name, std::move(value));
    }

    // None for a field of another type.
    template <class T> std::optional<T> GetSpecialField(std::string_view name) const
    {
        const FieldValue* value = specialFields.Find(name);
        const T* typed = value ? std::get_if<T>(value) : nullptr;
        return typed ? std::optional(*typed) : std::nullopt;
    }

    void LogFields() const;

    struct Cache {
        std::vector<Segment> segments;
        Ids ids;
    };
    mutable std::optional<Cache> cache;
};

}
