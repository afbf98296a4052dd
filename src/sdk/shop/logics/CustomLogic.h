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
    bool IsFor(const CheckContext& player) const;
};

// A variant of the rules.
template <class Config> struct Conditional : ConditionalRecord {
    Config config;

    FIELDS(ConditionalRecord, FIELD(config, "cfg"), FIELD(config, "config", onlyRead))
};

// What the data of all types have in common.
template <class Config> struct ConditionalLogic : Record {
    Config defaultConfig;
    List<Conditional<Config>> conditionals; // the first that fits counts
    String hash;

    FIELDS(Record, FIELD(defaultConfig, "def"), FIELD(defaultConfig, "default", onlyRead),
        FIELD(conditionals, "con"), FIELD(conditionals, "conditionals", onlyRead), FIELD(hash, "h"))
};

}
