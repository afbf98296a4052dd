#pragma once

#include "sdk/shop/logics/OfferLogic.h"

namespace ZandorraSDK {

// What the player has to do so many times. The game and the server agree on the numbers of actions.
RECORD(OfferTaskChainItemGoal, Record, (int32_t) action, (int32_t) goal);

struct OfferTaskChainItem : Record {
    String offerKey; // what the player gets for it
    int32_t duration = 0;
    int32_t throttle = 0; // for the server
    List<OfferTaskChainItemGoal> goals;

    FIELDS(Record, FIELD(offerKey, "offer"), FIELD(duration), FIELD(throttle), FIELD(goals))
};

// One task after another, each for a while.
struct OfferTaskChain : LogicConfig {
    static constexpr CustomLogicType type = CustomLogicType::OfferTaskChain;

    List<OfferTaskChainItem> chain;

    bool IsEmpty() const { return chain.empty(); }

    FIELDS(LogicConfig, FIELD(chain))
};

RECORD(OfferTaskChainProgressState, Record, (int32_t) action, (int32_t) progress, (int32_t) goal);

struct OfferTaskChainState : LogicState {
    using Config = OfferTaskChain;
    static constexpr std::string_view type = "logic10";

    int32_t position = 0; // of the present task
    String offerKey;      // with the variant
    List<OfferTaskChainProgressState> progress;
    bool done = false;
    bool claimed = false;
    int64_t generated = 0;

    FIELDS(LogicState, FIELD(position), FIELD(offerKey, "offer"), FIELD(progress), FIELD(done),
        FIELD(claimed), FIELD(generated))

    bool IsEnded() const { return done && claimed; }
    bool CanClaim() const;
    bool CanClean(const Config& config, int64_t now) const;

    auto GetStage() const { return std::tuple(position, claimed); }
    List<String> GetOffers(const Config&) const { return {offerKey}; }
};

using OfferTaskChainInfo = LogicInfo<OfferTaskChainState>;

}
