#pragma once

#include "sdk/remoteconfigs/CheckContext.h"

namespace ZandorraSDK {

ENUM(CustomLogicType, (Unknown), (Premium, 4), (PeriodicCard), (Coupon), (OffersPriority), (OfferTask),
    (EndlessChain), (OfferTaskChain), (OfferProgressChain), (BattlePass), (Stamps), (Chain, 29601));

// Rules that the shop's designers have written, as the catalogue carries them.
struct CustomLogicData : Record {
    CustomLogicType type = CustomLogicType::Unknown;
    String key;
    int32_t version = 0;
    Json data; // in a form of its own for each type

    FIELDS(Record, FIELD(type, "typ"), FIELD(type, "type", onlyRead), FIELD(key), FIELD(version, "v"),
        FIELD(data, "dat"), FIELD(data, "data", onlyRead))

    // None for rules of another type, and for what can't be read, which is logged.
    template <class Logic> std::shared_ptr<Logic> GetConcreteLogic() const
    {
        if (type != Logic::type)
            return nullptr;
        try {
            return std::make_shared<Logic>(data.As<Logic>());
        } catch (const JsonError& error) {
            LogUnreadable(error);
            return nullptr;
        }
    }

private:
    void LogUnreadable(const JsonError& error) const;
};

struct ConditionalRecord : Record {
    String key;
    Map<String, Json> filters;

    FIELDS(Record, FIELD(key), FIELD(filters, "fil"), FIELD(filters, "filter", onlyRead))

    // As soon as one of the conditions holds. What makes no sense is for nobody.
    // `segments` gets those that were asked for and found.
    bool IsFor(const CheckContext& player, std::vector<Segment>* segments = nullptr) const;
};

// A variant of the rules.
template <class Config> struct Conditional : ConditionalRecord {
    Config config;

    FIELDS(ConditionalRecord, FIELD(config, "cfg"), FIELD(config, "config", onlyRead))
};

// A variant that is meant for the player by name, and the segments by which it was found.
template <class Config> struct ConditionalResult {
    Conditional<Config> conditional;
    std::vector<Segment> segments;
};

// The common part of the data of all types.
template <class Config> struct ConditionalLogic : Record {
    Config defaultConfig;
    List<Conditional<Config>> conditionals; // the first that fits counts
    String hash;

    FIELDS(Record, FIELD(defaultConfig, "def"), FIELD(defaultConfig, "default", onlyRead),
        FIELD(conditionals, "con"), FIELD(conditionals, "conditionals", onlyRead), FIELD(hash, "h"))

    // For a game with rules of its own, such as for coupons. Variants without filters are for whoever gets no
    // other, so they aren't among these.
    std::vector<ConditionalResult<Config>> GetConditionals(const CheckContext& player) const
    {
        std::vector<ConditionalResult<Config>> found;
        for (const Conditional<Config>& variant : conditionals) {
            std::vector<Segment> segments;
            if (!variant.filters.empty() && variant.IsFor(player, &segments))
                found.push_back({variant, std::move(segments)});
        }
        return found;
    }
    std::optional<ConditionalResult<Config>> GetFirstConditional(const CheckContext& player) const
    {
        auto found = GetConditionals(player);
        return found.empty() ? std::nullopt : std::optional(std::move(found[0]));
    }
};

}
