#pragma once

#include "sdk/shop/logics/OfferLogic.h"

namespace ZandorraSDK {

// The priorities of the offers that repeat. Both ends belong to them.
struct EndlessChainOffers : Record {
    int32_t offersPriorityMin = 0;
    int32_t offersPriorityMax = 0;

    FIELDS(Record, FIELD(offersPriorityMin, "min"), FIELD(offersPriorityMax, "max"))
};

// The player buys one offer after another. Behind the last one the chain ends, or a part of it repeats
// without end.
struct EndlessChain : LogicConfig {
    static constexpr CustomLogicType type = CustomLogicType::EndlessChain;

    String offersPlacement;             // whose offers it has, by priority
    Nested<EndlessChainOffers> endless; // the part that repeats

    FIELDS(LogicConfig, FIELD(offersPlacement, "placement"), FIELD(endless))
};

struct EndlessChainState : LogicState {
    using Config = EndlessChain;
    static constexpr std::string_view type = "logic9";

    List<String> offersKeys;
    int32_t position = 0; // of the offer that is on sale
    int32_t count = 0;    // of those that were bought
    int64_t generated = 0;
    bool done = false;     // the present offer is bought, and the chain has to move on
    List<int32_t> endless; // the first position of the part that repeats, and the first one behind it

    FIELDS(LogicState, FIELD(offersKeys, "offers"), FIELD(position, "pos"), FIELD(count), FIELD(generated),
        FIELD(done), FIELD(endless, "endless", leftOutWhenNull))

    bool IsEnded() const { return endless.empty() && position >= offersKeys.Count(); }
    int32_t GetPositionAfter(int32_t last) const;

    // The part of the state that only the player's steps change.
    auto GetStage() const { return std::tuple(generated, position, count); }
    List<String> GetOffers(const Config&) const { return offersKeys; }

    // Whether it begins anew at once, with the same offers.
    bool CanReset(const Config& config, int64_t now) const;
    // Whether it may go. Then it can begin anew when the player comes by.
    bool CanClean(const Config&, int64_t now) const { return IsExpired(now) || (IsEnded() && !expire); }
};

using EndlessChainInfo = LogicInfo<EndlessChainState>;

}
