/*
 * Keeps the state of a chain of offers: a bought offer's points go to both the total and the
 * balance, and the balance decides whether a checkpoint can be claimed.
 */
#include "sdk/shop/logics/OfferProgressChain.h"

namespace ZandorraSDK {

void OfferProgressChainState::MoveOn(const Config& config)
{
    if (IsEnded(config))
        return;
    points += config.chain[position].points;
    balance += config.chain[position].points;
    ++position;
    // With 3 endless offers, position 2 becomes 3 and then 0; points and balance stay.
    if (IsEnded(config) && config.IsEndless())
        position = 0;
    offerKey = IsEnded(config) ? String("") : config.chain[position].offerKey;
}

List<String> OfferProgressChainState::GetOffers(const Config& config) const
{
    List<String> keys;
    for (const OfferProgressChainItem& item : config.chain) {
        // The keys found so far give the item's index. An empty variant falls back to the config.
        bool hasVariant = keys.Count() < offers.Count() && !offers[keys.size()].empty();
        keys.push_back(hasVariant ? offers[keys.size()] : item.offerKey);
    }
    return keys;
}

bool OfferProgressChainState::CanClaim(const Config& config) const
{
    return progress >= 0 && progress < config.progress.Count() && balance >= config.progress[progress].cost;
}

List<Entity> OfferProgressChainState::GetCheckpointRewards(const Config& config) const
{
    bool isThere = progress >= 0 && progress < config.progress.Count();
    return isThere ? config.progress[progress].rewards : List<Entity>();
}

}
