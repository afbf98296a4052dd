/*
 * Measures two lookups in remote settings: one config among 300, and the segments that a player
 * belongs to. The data is built in code, and only the query is timed.
 */
#include "sdk/remoteconfigs/CheckContext.h"
#include "sdk/remoteconfigs/RuntimeConfig.h"

#include <benchmark/benchmark.h>

using namespace ZandorraSDK;

static void FindOneOf300Configs(benchmark::State& state)
{
    ConfigsLocalData data;
    for (int i = 0; i < 300; ++i)
        data.configs.push_back({.scope = "config", .key = fmt::format("feature_settings_{}", i)});
    data.ab = AbConfig{.values = {{"price", {}}, {"iap:price", {}}}};
    RuntimeConfig config(std::move(data), {});
    for (auto _ : state)
        benchmark::DoNotOptimize(config.Find("config", "feature_settings_250"));
}
BENCHMARK(FindOneOf300Configs);

static void Evaluate100Segments(benchmark::State& state)
{
    // A player's field k holds the value k, so the conditions on field 7 and on the country hold
    // for all segments. The last one needs field 20 or field 30 to equal i, so only segments 20
    // and 30 match.
    SegmentData data;
    for (int i = 0; i < 100; ++i)
        data.segments.push_back({{.id = fmt::format("segment {}", i)},
            FromJson<Map<String, Json>>(fmt::format(
                R"({{"field 7":{{"$gte":3,"$lt":9}},"$geo":{{"$in":["AT","DE"]}},"$or":[{{"field 20":{0}}},{{"field 30":{0}}}]}})",
                i))});
    CheckContext player{.segmentation = std::make_shared<const Segmentation>(data)};
    player.specialFields.Put("$geo", "DE");
    for (int i = 0; i < 40; ++i)
        player.customFields.Put(fmt::format("field {}", i), i);
    for (auto _ : state) {
        // Clears the cached answer; otherwise only the first pass would evaluate the conditions.
        player.ResetCache();
        benchmark::DoNotOptimize(player.GetActiveIds());
    }
}
BENCHMARK(Evaluate100Segments);
