/*
 * Offers battle passes to the game on top of OfferLogicService: buying, claiming and the points
 * that come in by notification. The events report a step only after it has taken effect.
 */
#pragma once

#include "sdk/shop/logics/BattlePass.h"
#include "sdk/shop/logics/OfferLogicService.h"

namespace ZandorraSDK {

struct BattlePassClaimData {
    String Key;
    List<BattlePassClaimDataItem> Items;
    Json DeveloperPayload;
};

struct BattlePassPointsResult {
    // What was just added; the points known before are Current minus Delta.
    int32_t Delta = 0;
    int32_t Current = 0;
};

class BattlePassService final : public OfferLogicService<BattlePassState> {
public:
    // The player has more points. UPDATED comes first.
    Event<const String&, const std::optional<Info>&, const BattlePassPointsResult&> POINTS_ADDED;

    Event<const BattlePassClaimData&> CLAIMED; // when the server has agreed

    // Unlocks the first chain.
    Task<PurchaseResult> Buy(String key, Json metaData = {});

    Task<LogicClaimResult> Claim(BattlePassClaimData data);

    // Data without more points than are known change nothing and raise no event.
    void ProcessNotifyData(const String& key, const BattlePassProgressNotifyData& data);

private:
    void OnBought(const String& key, BattlePassState& state, const IapHistoryOrder& order) override;
};

}
