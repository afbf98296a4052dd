#pragma once

#include "sdk/shop/logics/EndlessChain.h"
#include "sdk/shop/logics/OfferLogicService.h"

namespace ZandorraSDK {

class ChainOfferService final : public OfferLogicService<EndlessChainState> {
public:
    // Buys the offer that the chain has come to, and moves on. `slots` are what the player has chosen in it.
    Task<PurchaseResult> Buy(String key, List<int32_t> slots = {}, Json metaData = {});

    // Moves on after an advertisement, of which only the game knows whether the player has seen it.
    Task<> Next(String key);

private:
    bool Prepare(LogicActionData& init, const Config& config, const CheckContext& player) const override;
    Task<> Resume(String key) override;
    Task<> Proceed(String key) override;
    void OnBought(const String& key, EndlessChainState& state, const IapHistoryOrder& order) override;
    Task<> CatchUp(String key);
};

}
