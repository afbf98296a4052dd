#pragma once

#include "sdk/shop/logics/OfferLogic.h"

namespace ZandorraSDK {

struct OfferProgressChainItem : Record {
    String offerKey;    // may name a variant: "dice:vip"
    int32_t points = 0; // that the player gets with it

    FIELDS(Record, FIELD(offerKey, "offer"), FIELD(points))
};

RECORD(OfferProgressChainCheckpoint, Record, (int32_t) cost, (List<Entity>) rewards);

// Bits.
ENUM(OfferProgressChainFlags, (None), (FlagEndlessChain), (FlagEndlessProgress));

// One offer after another, as in an endless chain. Each brings points, which buy rewards.
struct OfferProgressChain : LogicConfig {
    static constexpr CustomLogicType type = CustomLogicType::OfferProgressChain;

    List<OfferProgressChainItem> chain;
    List<OfferProgressChainCheckpoint> progress;
    OfferProgressChainFlags flags = OfferProgressChainFlags::None;

    bool IsEmpty() const { return chain.empty(); }

    FIELDS(LogicConfig, FIELD(chain), FIELD(progress), FIELD(flags))

    // Whether it begins again behind its last offer.
    bool IsEndless() const { return int32_t(flags) & int32_t(OfferProgressChainFlags::FlagEndlessChain); }
};

struct OfferProgressChainState : LogicState {
    using Config = OfferProgressChain;
    static constexpr std::string_view type = "logic11";

    int32_t points = 0;   // all that the player has ever got
    int32_t balance = 0;  // those that the player still has
    int32_t position = 0; // of the offer that is on sale
    String offerKey;      // none behind the last one
    int32_t progress = 0; // the next checkpoint
    int32_t claimed = 0;  // how many checkpoints were claimed
    List<String> offers;  // with the variants that held when the chain began
    bool isAhead = false; // the server has yet to hear of a step

    int32_t completed = 0; // for the server

    FIELDS(LogicState, FIELD(points), FIELD(balance), FIELD(position, "pos"), FIELD(offerKey, "offer"),
        FIELD(progress), FIELD(claimed), FIELD(offers, "offers", leftOutWhenNull), FIELD(isAhead, "ahead"),
        FIELD(completed))

    bool IsEnded(const Config& config) const { return position < 0 || position >= config.chain.Count(); }
    bool CanClean(const Config& config, int64_t now) const { return IsOver(now, CanClaim(config)); }
    bool CanClaim(const Config& config) const; // whether the next prize can be taken

    // Goes to the next offer when the present one is bought.
    void MoveOn(const Config& config);

    auto GetStage() const { return claimed; } // only this: the chain moves on by itself
    List<String> GetOffers(const Config& config) const;
    List<Entity> GetCheckpointRewards(const Config& config) const;
};

using OfferProgressChainInfo = LogicInfo<OfferProgressChainState>;

}
