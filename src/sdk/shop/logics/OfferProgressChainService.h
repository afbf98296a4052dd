#pragma once

#include "sdk/shop/logics/OfferLogicService.h"
#include "sdk/shop/logics/OfferProgressChain.h"

namespace ZandorraSDK {

class OfferProgressChainService final : public OfferLogicService<OfferProgressChainState> {
public:
    // (key, what the game has said about the purchase)
    Event<const String&, const Json&> OFFER_BOUGHT;

    // Buys the offer that the chain has come to. It moves on at once, and lets the server verify that.
    // `slots` are what the player has chosen in it.
    Task<PurchaseResult> Buy(String key, List<int32_t> slots = {}, Json metaData = {});

    // Moves on after an advertisement, of which only the game knows whether the player has seen it.
    Task<> Next(String key);

    // Takes the next reward for the points.
    Task<LogicClaimResult> ClaimCheckpoint(String key, Json developerPayload = {});

private:
    bool Prepare(LogicActionData& init, const Config& config, const CheckContext& player) const override;
    Task<> Resume(String key) override;
    void OnBought(const String& key, OfferProgressChainState& state, const IapHistoryOrder& order) override;
};

}
