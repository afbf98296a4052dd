/*
 * Lets offers begin at moments of the game and answers which chains and tasks can be shown now.
 * `Generate` serves triggered offers and advertisements at once, but for the families it only
 * queues the moment; the `Serve` routine of each family takes it from the queue when shop, feature
 * and tutorial allow. Updates of the families come back through `CHANGED`, which also prepares
 * advertisements. The getters build fresh copies from the services and leave out what is over or
 * can't be shown.
 */
#include "game/shop/OfferFamilies.h"

#include "base/Find.h"
#include "game/shop/AdsManager.h"
#include "game/shop/GameOffers.h"
#include "sdk/shop/logics/ChainOfferService.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "sdk/shop/offers/TriggerOfferService.h"
#include "sdk/time/INtpTimer.h"
#include "server/GrantedPurchases.h"

namespace Game {

void OfferFamilies::Initialize()
{
    Manager::Initialize();
    // The context and the `CHANGED` handler are set before the first `Add`, because `Add` starts a
    // routine that uses the service and may invoke `CHANGED`.
    _tasks->SetCheckContextService(&*_segmentation);
    CHANGED.Add(this, &OfferFamilies::PrepareAds);
    Add("ChainOffers", FeatureType::ChainOffers, *_chains);
    Add("OfferTaskChain", FeatureType::OfferTask, *_tasks, beforeTasks);
    Add("OfferProgressChain", FeatureType::ChainProgressOffers, *_progressChains);
}

void OfferFamilies::Generate(std::string_view placement)
{
    _triggered->GenerateTriggerOffers(placement, _segmentation->GetCheckContext());
    _ads->GenerateTriggerOffers(placement);
    for (auto& [feature, moments] : _moments) {
        // A moment that comes again while it still waits is queued once. `Serve` removes it before
        // it asks the service, so a repeat during that call counts as a new one.
        if (!moments.Contains(placement))
            moments.push_back(placement);
    }
}

template <class State> static Offer FindAd(const OfferLogicService<State>& chains)
{
    // Looks at all offers of a chain, not just the current one, so loading can start long before
    // the player gets there. Without an advertisement the result is an empty `Offer`, which
    // `PrepareAds` skips.
    for (const LogicInfo<State>& chain : chains.GetInfos()) {
        if (const Offer* ad = FindFirst(chain.Offers, &Offer::IsAd))
            return *ad;
    }
    return {};
}

// Loads advertisements if a chain may come to an offer that is paid by watching one.
void OfferFamilies::PrepareAds()
{
    for (const Offer& ad : {FindAd(*_chains), FindAd(*_progressChains)}) {
        if (ad)
            _ads->PrepareFor(ad);
    }
}

// --- What the player has

std::vector<EndlessOfferInfo> OfferFamilies::GetChains(std::string_view placement, const String& key) const
{
    std::vector<EndlessOfferInfo> chains;
    for (const EndlessChainInfo& chain : _chains->GetInfos(placement, key))
        chains.emplace_back(chain);
    for (const OfferProgressChainInfo& chain : _progressChains->GetInfos(placement, key))
        chains.emplace_back(chain);
    std::erase_if(chains, [this, now = _clock->GetCurrentUnixTimeInt()](const EndlessOfferInfo& chain) {
        // A chain whose end equals `now` is already over. A prize that can be claimed keeps it,
        // but not if `CanShow` fails.
        bool isOver = !chain.Current() || (chain.End && *chain.End <= now);
        return (isOver && !chain.CanClaim()) || !CanShow(chain);
    });
    return chains;
}

std::optional<EndlessOfferInfo> OfferFamilies::GetChain(const String& key) const
{
    std::optional<EndlessOfferInfo> found;
    if (auto chain = _chains->GetInfo(key))
        found = EndlessOfferInfo(*chain);
    else if (auto progressChain = _progressChains->GetInfo(key))
        found = EndlessOfferInfo(*progressChain);
    // This changes only the copy: the current item becomes bought and the next one stays locked,
    // so `Current` finds nothing to buy until the purchase is settled.
    if (found && (_chains->IsBuying(key) || _progressChains->IsBuying(key)))
        found->TickCurrent(); // the player may have it before the shop has answered
    return found && CanShow(*found) ? found : std::nullopt;
}

bool OfferFamilies::CanShow(const EndlessOfferInfo& chain) const
{
    // Checks the items in the row, not the whole chain. One unknown offer or prize hides the chain
    // entirely, and a chain without a checkpoint has no prize to check.
    bool knowsPrize = !chain.Checkpoint || KnowsAll(chain.Checkpoint->rewards);
    return knowsPrize && std::ranges::all_of(chain.Row, [this](const EndlessOfferItem& item) {
        return _gameOffers->GetInfo(item.Offer).has_value();
    });
}

std::vector<OfferTaskChainInfo> OfferFamilies::GetTasks(std::string_view placement, const String& key) const
{
    std::vector<OfferTaskChainInfo> tasks = _tasks->GetInfos(placement, key);
    std::erase_if(tasks, [this, now = _clock->GetCurrentUnixTimeInt()](const OfferTaskChainInfo& task) {
        // An ended task goes in any case, while one that has merely expired stays as long as its
        // prize can be claimed.
        bool isOver = task.State->IsEnded() || (task.State->IsExpired(now) && !task.State->CanClaim());
        return isOver || !_gameOffers->GetInfo(task.GetOffer(0));
    });
    return tasks;
}

// The next task of a chain is another one.
static std::string GetSeenKey(const OfferTaskChainInfo& task)
{
    return task.Key + "_" + task.GetOffer(0).Key();
}

bool OfferFamilies::IsTaskSeen(const OfferTaskChainInfo& task) const
{
    return _seenTasks.contains(GetSeenKey(task));
}

void OfferFamilies::SetTaskSeen(const OfferTaskChainInfo& task, bool isSeen)
{
    if (isSeen)
        _seenTasks.insert(GetSeenKey(task));
    else
        _seenTasks.erase(GetSeenKey(task));
}

}
