#pragma once

#include "sdk/shop/logics/OfferLogicService.h"
#include "sdk/shop/logics/Stamps.h"

namespace ZandorraSDK {

class StampsService final : public OfferLogicService<StampsState> {
public:
    // Places so many of the player's stamps. If that fills the row, the same call can claim its reward.
    Task<LogicClaimResult> Place(String key, int32_t stamps, bool claim, Json developerPayload = {});
    Task<LogicClaimResult> Claim(String key, Json developerPayload = {});

    void ProcessNotifyData(const String& key, const StampsProgressNotifyData& data);

private:
    void Initialize() override;
    void OnOrdering(const Offer& offer, List<String>& logicKeys);
    void OnBought(const String& key, StampsState& state, const IapHistoryOrder& order) override;
    List<Entity> GetRewards(const String& key) const;
};

}
