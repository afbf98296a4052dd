#pragma once

#include "game/shop/OfferLook.h"
#include "sdk/shop/logics/EndlessChain.h"
#include "sdk/shop/logics/OfferProgressChain.h"
#include "shared/GameActionType.h"

namespace Game {

RECORD(OfferGoalAdditionalData, Record, (GameActionType) Type, (String) Title);

RECORD(OfferLogicAdditionalData, OfferLook,
    (String) PointsIconImage,              // of a progress chain
    (List<OfferGoalAdditionalData>) Goals, // of a task chain
    (String) BannerPrefab,                 // and how its picture is framed: see `PictureFrame.h`
    (String) RewardHeaderPrefab,           // the same above the prizes of a pass or a stamp card
    (String) HeaderImageUnclaimed,         // of a pass: above the prizes that are handed over after its end
    (String) GetUpItemType,                // an ItemType, and a title and a text for its amount
    (String) GetUpItemText1,
    (String) GetUpItemText2);

// Empty if the data can't be read, which is logged.
OfferLogicAdditionalData GetAdditionalData(CustomLogicType type, const LogicConfig& config);
template <class State> OfferLogicAdditionalData GetAdditionalData(const LogicInfo<State>& logic)
{
    return GetAdditionalData(State::Config::type, *logic.Config);
}

// The key with the player's variant, as payloads and analytics have it: "summer_chain:newcomers".
template <class State> std::string GetFullKey(const LogicInfo<State>& logic)
{
    return logic.Key + ":" + logic.State->conditionalKey;
}

// --- Chains

ENUM(EndlessOfferType, (EndlessChain), (OfferProgress));
ENUM(EndlessOfferItemState, (Bought), (CanBuy), (Locked));

struct EndlessOfferItem {
    ZandorraSDK::Offer Offer;
    int32_t Position = 0; // in its chain
    int32_t Points = 0;   // that the player gets with it
    EndlessOfferItemState State = EndlessOfferItemState::Locked;
};

// A chain of either kind, as it is now.
struct EndlessOfferInfo {
    EndlessOfferType Type = EndlessOfferType::EndlessChain;
    String Key;
    std::string FullKey;
    int32_t Priority = 0;
    std::optional<int64_t> End; // in Unix seconds; none: it stays
    int64_t Generated = 0;      // the same; 0 for a progress chain
    OfferLogicAdditionalData Look;

    // The next offers. If the last one is among them, all stay in their places, also those that were bought.
    std::vector<EndlessOfferItem> Row;

    // Only for a progress chain that still has prizes.
    int32_t Points = 0;
    std::optional<OfferProgressChainCheckpoint> Checkpoint; // the next prize

    EndlessOfferInfo() = default;
    explicit EndlessOfferInfo(const EndlessChainInfo& chain);
    explicit EndlessOfferInfo(const OfferProgressChainInfo& chain);

    // Differs from before whenever the player has come further.
    std::pair<int32_t, int32_t> GetStage() const { return {Current() ? Current()->Position : -1, Points}; }

    bool CanClaim() const { return Checkpoint && Points >= Checkpoint->cost; } // the next prize
    const EndlessOfferItem* Current() const; // none after the last one, and while the chain waits to move on
    void TickCurrent();                      // it is bought, and the chain has yet to move on
};

}
