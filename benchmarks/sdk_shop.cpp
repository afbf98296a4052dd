/*
 * Measures how long the offer service takes to find the offers of one placement for one player.
 * The catalogue of 50 offers is generated as JSON and handed over after the context is
 * initialized. A simple clock provides the time the service may ask for.
 */
#include "framework/context/Context.h"
#include "sdk/remoteconfigs/CheckContext.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/time/INtpTimer.h"

#include <benchmark/benchmark.h>

using namespace ZandorraSDK;

struct Clock : Tracked, INtpTimer {
    NtpTime GetTime() const override { return {DateTime::UtcNow(), true}; }
};

// The lobby asks whenever a window closes: less than 0.1 ms.
static void Find50OffersOfAPlacement(benchmark::State& state)
{
    OfferResponseData data;
    for (int i = 0; i < 50; ++i)
        data.offers.push_back(Json::Parse(fmt::format(
            R"({{"key":"offer {0}","pri":{0},"pla":["shop"],"sch":"{0} 8 * * *","dur":86000,
                "fil":{{"level":{{"$gte":{1}}},"$geo":{{"$in":["AT","DE"]}}}},"ent":[{{"id":"Dice","num":{0}}}],
                "con":[{{"suf":"a","fil":{{"level":{{"$gte":90}}}}}},{{"suf":"b","fil":{{"$ltc":0}}}}]}})",
            i, i % 10)));
    Context context;
    context.Install<INtpTimer>(std::make_shared<Clock>());
    context.Install<OfferService>();
    context.Initialize();
    auto& offers = *context.Get<OfferService>();
    offers.SetCatalogue(std::make_shared<const OfferCatalogue>(data));
    CheckContext player;
    player.customFields.Put("level", 50);
    player.specialFields.Put("$geo", "DE");
    player.specialFields.Put("$ltc", 0);
    for (auto _ : state)
        benchmark::DoNotOptimize(offers.GetOffers("shop", player));
}
BENCHMARK(Find50OffersOfAPlacement);
