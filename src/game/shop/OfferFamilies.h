#pragma once

#include "framework/Manager.h"
#include "game/shop/OfferLogicInfo.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "server/IFeatures.h"

#include <set>

namespace ZandorraSDK {
class BattlePassService;
class ChainOfferService;
class OfferProgressChainService;
class StampsService;
class TriggerOfferService;
}

namespace Game {

class AdsManager;
class FeatureManager;
class GameOffers;
class ZandorraSegmentationManager;

// Lets come to the player what the moments of the game bring: offers for a while, chains, tasks, passes and
// stamp cards. The services of the kit know which of them the player has.
class OfferFamilies : public Manager {
public:
    Event<> CHANGED; // the player has got new ones, or has come further

    // Call it when a moment of the game has come. The offers that belong to it begin as soon as the shop and
    // the feature are there.
    void Generate(std::string_view placement);

    // The running chains of both kinds for a place of the game, and with a key only that one. One that is
    // over stays until the player has taken all prizes. Chains with something that this version can't sell
    // are left out.
    std::vector<EndlessOfferInfo> GetChains(std::string_view placement, const String& key = {}) const;
    std::optional<EndlessOfferInfo> GetChain(const String& key) const; // also a finished one

    // The same for tasks. Finished ones stay until the player has taken the prize.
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

    void PrepareAds();
    bool CanShow(const EndlessOfferInfo& chain) const;

    Map<FeatureType, List<String>> _moments; // moments for which the family hasn't been asked yet
    std::set<std::string> _seenTasks;

    Inject<AdsManager> _ads{this};
    Inject<BattlePassService> _passes{this};
    Inject<ChainOfferService> _chains{this};
    Inject<FeatureManager> _features{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<INtpTimer> _clock{this};
    Inject<OfferProgressChainService> _progressChains{this};
    Inject<OfferService> _offers{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<StampsService> _stamps{this};
    Inject<TriggerOfferService> _triggered{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
