/*
 * Parses input as the shop's answer, builds a catalogue from it and then uses what came out: a
 * state for each offer in "shop", and the conditions and lifetimes of five kinds of offer logic.
 * There is no expected result; the run fails only by crashing or by an exception that isn't
 * caught.
 */
#include "sdk/shop/logics/BattlePass.h"
#include "sdk/shop/logics/EndlessChain.h"
#include "sdk/shop/logics/OfferProgressChain.h"
#include "sdk/shop/logics/OfferTaskChain.h"
#include "sdk/shop/logics/Stamps.h"
#include "sdk/shop/offers/OfferCatalogue.h"
#include "sdk/shop/offers/OfferState.h"

using namespace ZandorraSDK;

// A fixed moment instead of the clock, so that the same input takes the same path each time.
static const DateTime now(2024, 5, 6, 12, 0, 0, DateKind::Utc);

// Asks every variant of one kind of logic, whether or not it applies, so IsFor's answer doesn't
// hide a broken lifetime.
template <class Logic> static void Begin(const OfferCatalogue& catalogue)
{
    for (const auto& [key, logic] : catalogue.GetLogics<OfferLogic<Logic>>()) {
        for (const auto& variant : logic->conditionals) {
            variant.IsFor({});
            variant.config.GetLifetime(now.ToUnixSeconds());
        }
    }
}

// Whatever the shop's server answers, the game goes on.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size)
{
    OfferResponseData answer;
    try {
        answer = FromJson<OfferResponseData>(std::string(data, size));
    } catch (const JsonError&) {
        return 0;
    }
    OfferCatalogue catalogue(answer);
    for (const Offer& offer : catalogue.GetOffers("shop", {}))
        OfferState(offer, {now.ToUnixSeconds() - 5, now.ToUnixSeconds()}, now);
    Begin<EndlessChain>(catalogue);
    Begin<OfferTaskChain>(catalogue);
    Begin<OfferProgressChain>(catalogue);
    Begin<BattlePass>(catalogue);
    Begin<Stamps>(catalogue);
    return 0;
}
