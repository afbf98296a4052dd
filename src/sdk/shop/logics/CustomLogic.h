#pragma once

#include "base/Workers.h"
#include "sdk/remoteconfigs/CheckContext.h"

#include <mutex>

namespace ZandorraSDK {

ENUM(CustomLogicType, (Unknown), (Premium, 4), (PeriodicCard), (Coupon), (OffersPriority), (OfferTask),
    (EndlessChain), (OfferTaskChain), (OfferProgressChain), (BattlePass), (Stamps), (Chain, 29601));

// Rules that the shop's designers have written, as the catalogue carries them.
struct CustomLogicData : Record {
    CustomLogicType type = CustomLogicType::Unknown;
    String key;
    int32_t version = 0;
    Json data;              // in a form of its own for each type
    bool isIndexed = false; // the data say where and for whom it is; only set by the catalogue's database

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

    // False: it is for another place of the game, or none of its variants is for the player. Either may be
    // left out.
    bool IsFor(std::string_view placement, const CheckContext* player) const;

private:
    void LogUnreadable(const JsonError& error) const;
};

// The same rules, read when somebody asks for them first. All copies share what was read.
class CustomLogic {
public:
    CustomLogic() = default;
    explicit CustomLogic(CustomLogicData data) : _data(std::move(data)) {}

    const CustomLogicData& Data() const { return _data; }

    // Each type has one class, which names it.
    template <class Logic> std::shared_ptr<const Logic> GetConcreteLogic() const
    {
        if (_data.type != Logic::type)
            return nullptr;
        std::call_once(_reading->once, [this] { _reading->logic = _data.GetConcreteLogic<Logic>(); });
        return std::static_pointer_cast<const Logic>(_reading->logic);
    }

private:
    struct Reading {
        std::once_flag once;
        std::shared_ptr<const void> logic;
    };

    CustomLogicData _data;
    std::shared_ptr<Reading> _reading = std::make_shared<Reading>();
};

struct ConditionalRecord : Record {
    String key;
    Map<String, Json> filters;

    FIELDS(Record, FIELD(key), FIELD(filters, "fil"), FIELD(filters, "filter", onlyRead))

    // Whether one of the conditions holds. What makes no sense is for nobody. `segments` gets those that were
    // asked for and found.
    bool IsFor(const CheckContext& player, std::vector<Segment>* segments = nullptr) const;
    // Whether all conditions hold.
    bool MeetsAll(const CheckContext& player, std::vector<Segment>* segments = nullptr) const;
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
    using Result = ConditionalResult<Config>;
    std::vector<Result> GetConditionals(const CheckContext& player) const
    {
        return Find(conditionals, player, conditionals.size());
    }
    std::optional<Result> GetFirstConditional(const CheckContext& player) const
    {
        return First(Find(conditionals, player, 1));
    }

    // The same questions, answered beside the main thread: for rules with very many variants.
    Task<std::vector<Result>> GetConditionalsAsync(CheckContext player) const
    {
        return Workers::Run([variants = conditionals, player = std::move(player)] {
            return Find(variants, player, variants.size());
        });
    }
    Task<std::optional<Result>> GetFirstConditionalAsync(CheckContext player) const
    {
        return Workers::Run([variants = conditionals, player = std::move(player)] {
            return First(Find(variants, player, 1));
        });
    }

private:
    static std::vector<Result> Find(
        const List<Conditional<Config>>& variants, const CheckContext& player, size_t most)
    {
        std::vector<Result> found;
        for (const Conditional<Config>& variant : variants) {
            std::vector<Segment> segments;
            if (found.size() < most && !variant.filters.empty() && variant.IsFor(player, &segments))
                found.push_back({variant, std::move(segments)});
        }
        return found;
    }
    static std::optional<Result> First(std::vector<Result> found)
    {
        return found.empty() ? std::nullopt : std::optional(std::move(found[0]));
    }
};

}
