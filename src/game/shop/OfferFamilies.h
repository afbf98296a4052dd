#pragma once

#include "app/kit/FeatureManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "framework/Manager.h"
#include "framework/log/Log.h"
#include "game/ITutorials.h"
#include "game/shop/OfferLogicInfo.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "server/IFeatures.h"

#include <set>

namespace ZandorraSDK {
class ChainOfferService;
class OfferProgressChainService;
class TriggerOfferService;
}

namespace Game {

class AdsManager;
class GameOffers;

// Some offers begin at a moment of the game and end some time later: single ones, chains, tasks, and what
// features add. This manager lets them begin. The services of the kit know which of them the player has.
class OfferFamilies : public Manager {
public:
    static constexpr TutorialType beforeTasks = TutorialType::Shields; // a new player gets tasks after it

    Event<> CHANGED; // the player has got new ones, or has come further

    // Call it when a moment of the game has come. The offers that belong to it begin as soon as the shop and
    // the feature are there.
    void Generate(std::string_view placement);

    // A feature adds the service of its own offers when it begins. The name is for the log. Those that would
    // run out before a new player sees them begin after a tutorial.
    template <class State>
    void Add(std::string name, FeatureType feature, OfferLogicService<State>& service,
        std::optional<TutorialType> after = {});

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
    template <class State>
    Routine Serve(std::string name, FeatureType feature, Ref<OfferLogicService<State>> service,
        std::optional<TutorialType> after);

    void PrepareAds();
    bool CanShow(const EndlessOfferInfo& chain) const;

    Map<FeatureType, List<String>> _moments; // moments for which the family hasn't been asked yet
    std::set<std::string> _seenTasks;

    Inject<AdsManager> _ads{this};
    Inject<ChainOfferService> _chains{this};
    Inject<FeatureManager> _features{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<INtpTimer> _clock{this};
    Inject<OfferProgressChainService> _progressChains{this};
    Inject<OfferService> _offers{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<TriggerOfferService> _triggered{this};
    Inject<ITutorials> _tutorials{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

template <class State>
void OfferFamilies::Add(std::string name, FeatureType feature, OfferLogicService<State>& service,
    std::optional<TutorialType> after)
{
    service.UPDATED.Add(this, [this, name](const String& key, const auto&) {
        Log::Info(LogChannel::Game, "{} updated: {}", name, key);
        CHANGED.Invoke();
    });
    _moments[feature] = {};
    Start(Serve(name, feature, Ref(&service), after));
}

template <class State>
Routine OfferFamilies::Serve(std::string name, FeatureType feature, Ref<OfferLogicService<State>> service,
    std::optional<TutorialType> after)
{
    constexpr double patience = 30; // seconds, before a server is asked again that hasn't answered
    while (true) {
        co_await Until([this, feature, after] {
            return !_moments[feature].empty() && _offers->HasCatalogue() &&
                   _features->IsFeatureAvailable(feature) == FeatureStatus::Available &&
                   (!after || HasLearned(_tutorials.Get(), *after));
        });
        if (!service->IsInitialized()) {
            bool isStarted = co_await service->Init();
            Log::Info(LogChannel::Game, "{} init: {}", name, isStarted ? "True" : "False");
            if (!isStarted) // unless the player needs it before
                co_await UntilOrLate([service] { return service->IsInitialized(); }, patience);
            if (!service->IsInitialized())
                continue;
            CHANGED.Invoke(); // the player may have had some before the game began
        }
        String placement = _moments[feature].front();
        _moments[feature].RemoveAt(0);
        co_await service->Generate(placement, _segmentation->GetCheckContext());
    }
}

}
