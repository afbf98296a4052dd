#pragma once

#include "sdk/shop/logics/OfferLogic.h"

namespace ZandorraSDK {

// The game and the server agree on the numbers of actions.
RECORD(BattlePassActionPoints, Record, (int32_t) id, (int32_t) points);

RECORD(BattlePassProgress, Record, (int32_t) points, (List<Entity>) rewards);

// Rewards one after another, which an offer unlocks.
struct BattlePassChain : Record {
    String offerKey;
    List<BattlePassProgress> progress;

    FIELDS(Record, FIELD(offerKey, "offer"), FIELD(progress))
};

// What the player does brings points, and points bring rewards.
struct BattlePass : LogicConfig {
    static constexpr CustomLogicType type = CustomLogicType::BattlePass;

    List<BattlePassActionPoints> actions;
    List<BattlePassChain> chains;

    FIELDS(LogicConfig, FIELD(actions), FIELD(chains))

    // None where there is no such place.
    const BattlePassProgress* FindProgress(int64_t chain, int64_t progress) const;
};

struct BattlePassChainState : Record {
    String order; // the offer that unlocks it
    bool locked = false;
    List<int64_t> claimed; // the places of the rewards that the player has

    FIELDS(Record, FIELD(order), FIELD(locked), FIELD(claimed))
};

struct BattlePassState : LogicState {
    using Config = BattlePass;
    static constexpr std::string_view type = "logic12";

    int32_t points = 0;
    List<BattlePassChainState> chains; // as in the config

    FIELDS(LogicState, FIELD(points), FIELD(chains))

    bool HasUnclaimedRewards(const Config& config) const;
    // Whether it may go, and another pass may follow.
    bool CanClean(const Config& config, int64_t now) const;

    size_t GetStage() const;
    List<String> GetOffers(const Config&) const { return {}; }
};

RECORD(BattlePassProgressNotifyData, Record, (int32_t) points);

using BattlePassInfo = LogicInfo<BattlePassState>;

}
