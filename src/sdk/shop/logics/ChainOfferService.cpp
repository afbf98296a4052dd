/*
 * Sells a chain of offers one at a time and lets the server move it on. The flag `done` marks a
 * finished step, and Resume turns it into the action "next". Buy, Next and a late payment all lead
 * to Proceed, which resumes first, then resets an ended chain that may begin anew, and last runs
 * the common part.
 */
#include "sdk/shop/logics/ChainOfferService.h"

namespace ZandorraSDK {

bool ChainOfferService::Prepare(LogicActionData& init, const Config& config, const CheckContext& player) const
{
    // The offers by priority. When each is sold otherwise is of no interest here.
    std::vector<Offer> offers = _offers->GetCatalogue().GetOffers(config.offersPlacement, player);
    for (const Offer& offer : offers)
        init.offers.push_back(offer.Key());
    if (config.endless) {
        auto priorityOf = [](const Offer& offer) { return offer.Data().priority; };
        // Both searches need offers in ascending priority. Priorities 1, 2, 2, 3 with min and max
        // 2 give {1, 3}, the end being exclusive.
        auto first = std::ranges::lower_bound(offers, config.endless->offersPriorityMin, {}, priorityOf);
        auto end = std::ranges::upper_bound(offers, config.endless->offersPriorityMax, {}, priorityOf);
        init.endless = {
            first == offers.end() ? 0 : int32_t(first - offers.begin()), int32_t(end - offers.begin())};
    }
    return !offers.empty();
}

Task<PurchaseResult> ChainOfferService::Buy(String key, List<int32_t> slots, Json metaData)
{
    co_await BeReady();
    auto info = GetInfo(key);
    if (info && info->State->done) { // it is bought, and the chain has to move on
        co_await Proceed(key);
        co_return {.status = PurchaseStatus::DuplicateProductError};
    }
    Offer offer = info ? info->GetOffer(info->State->position) : Offer();
    // Kept from before the order: if the chain has moved on meanwhile, setting `done` would skip
    // the next offer.
    auto stage = _states.GetStage(key);
    PurchaseResult result = co_await Order(key, offer, slots, metaData);
    if (result.status == PurchaseStatus::Success && !offer.IsAd() && _states.GetStage(key) == stage)
        _states.Find(key)->done = true;
    co_await Proceed(key);
    co_return result;
}

Task<> ChainOfferService::Next(String key)
{
    if (auto state = _states.Find(key)) {
        state->done = true;
        _states.Store();
    }
    co_await Proceed(key);
}

Task<> ChainOfferService::Resume(String key)
{
    auto state = _states.Find(key);
    if (state && state->done && !state->IsExpired(Now()))
        co_await Act(key, "next");
}

Task<> ChainOfferService::Proceed(String key)
{
    co_await Resume(key);
    // Looked up after Resume, since the step it takes may be the one that ends the chain.
    auto state = _states.Find(key);
    ConfigRef config = FindConfig(key);
    if (config && state->CanReset(*config, Now()))
        co_await Act(key, "reset", {.conditionalKey = state->conditionalKey, .offers = state->offersKeys});
    co_await OfferLogicService::Proceed(key);
}

// A payment that is confirmed late: the server knows whether the chain has to move on.
void ChainOfferService::OnBought(const String& key, EndlessChainState& state, const IapHistoryOrder& order)
{
    // During a purchase Buy calls Proceed itself, so only other payments need the state read anew.
    if (!IsBuying(key))
        CatchUp(key);
}

Task<> ChainOfferService::CatchUp(String key)
{
    if (co_await _states.Read())
        co_await Proceed(key);
}

}
