#pragma once

#include "framework/Manager.h"
#include "game/shop/OfferLogicInfo.h"
#include "sdk/shop/logics/BattlePass.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "server/IFeatures.h"
#include "server/RpcPayload.h"

#include <set>

namespace ZandorraSDK {
class BattlePassService;
class ChainOfferService;
class OfferProgressChainService;
class StampsService;
}

namespace Game {

class FeatureManager;
class ZandorraIapManager;
class ZandorraSegmentationManager;

// Lets the kit's offer logics begin for the player: chains, tasks, passes and stamp cards. What he has of
// them, their services know.
class OfferFamilies : public Manager {
public:
    Event<> CHANGED; // he has others, or has come further
    Event<const OfferTaskChainInfo&, const OfferTaskPayload&> TASK_CLAIMED; // its prize, as it was before

    // A moment of the game has come. What belongs to it begins as soon as the shop and the feature are there.
    void Generate(std::string_view placement);

    // Chains of both kinds that go on, of a place of the game and the one with that key. Those are left out
    // that have something which this version can't sell.
    std::vector<EndlessOfferInfo> GetChains(std::string_view placement, const String& key = {}) const;
    std::optional<EndlessOfferInfo> GetChain(const String& key) const; // also when it has come to its end

    // The same for passes. One that is over stays as long as its player has something to take from it.
    std::vector<BattlePassInfo> GetPasses(std::string_view placement, const String& key = {}) const;

    // The same for tasks. Those that are done wait for the player.
    std::vector<OfferTaskChainInfo> GetTasks(std::string_view placement, const String& key = {}) const;
    // Whether the player has looked at it since the game began.
    bool IsTaskSeen(const OfferTaskChainInfo& task) const;
    void SetTaskSeen(const OfferTaskChainInfo& task, bool isSeen = true);

protected:
    void Initialize() override;

private:
    template <class State> void Run(std::string name, FeatureType feature, OfferLogicService<State>& service);
    template <class State>
    Routine Serve(std::string name, FeatureType feature, Ref<OfferLogicService<State>> service);

    bool CanShow(const EndlessOfferInfo& chain) const;

    Map<FeatureType, List<String>> _moments; // that each family hasn't heard of yet
    std::set<std::string> _seenTasks;

    Inject<BattlePassService> _passes{this};
    Inject<ChainOfferService> _chains{this};
    Inject<FeatureManager> _features{this};
    Inject<INtpTimer> _clock{this};
    Inject<OfferProgressChainService> _progressChains{this};
    Inject<OfferService> _offers{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<StampsService> _stamps{this};
    Inject<ZandorraIapManager> _iap{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
