#pragma once

#include "sdk/gameservices/GameSegmentationService.h"
#include "sdk/shop/logics/OfferLogicService.h"
#include "sdk/shop/logics/OfferTaskChain.h"

namespace ZandorraSDK {

struct OfferTaskChainPointsResult {
    int32_t Delta = 0;
    int32_t Current = 0;
    int32_t Target = 0;
};

class OfferTaskChainService final : public OfferLogicService<OfferTaskChainState> {
public:
    // The player has come further in a task. UPDATED comes first.
    Event<const String&, const std::optional<Info>&, const OfferTaskChainPointsResult&> POINTS_ADDED;

    // Asked whenever a task begins. The game hands it over at each start.
    void SetCheckContextService(Ref<IGameCheckContextService> service) { _players = service; }

    // Gives the player the prize of the present task, and the next task unless that is left to `Next`.
    Task<bool> Claim(String key, Json developerPayload = {}, bool sendNextAction = true);
    bool CanClaim(const String& key) const;

    // Leaves the present task for the next one. False: there is none, or the server refuses.
    Task<bool> Next(String key);

    Task<> AddTaskProgressCheat(); // for developers: a step in each goal

    void ProcessNotifyData(const String& key, const OfferTaskChainProgressState& data);

private:
    bool Prepare(LogicActionData& init, const Config& config, const CheckContext& player) const override;
    bool ProceedsAt(const String&, const String&) const override { return true; } // wherever it has begun
    Task<> Proceed(String key) override;
    Offer FindOffer(const String& extKey) const override;

    const CheckContext& GetCheckContext() const;
    String GetOffer(const Config& config, int32_t position) const;
    String GetNextOffer(const String& key) const;

    Ref<IGameCheckContextService> _players; // none: what the kit knows
};

}
