/*
 * Compares four ways through the same JSON text: the bare parser, reading into records, writing
 * from records, and the pass through WithoutSecrets. The text is made from generated cells on
 * first use and then kept, so the benchmarks share identical input. Each reports bytes per second
 * of that text, which lets the record conversions be set against the bare parser.
 */
#include "base/Poly.h"
#include "base/WithoutSecrets.h"
#include "base_parser.h"

using namespace Base;

namespace {

RECORD(Reward, Record,
    (String) Kind,
    (String) IncomeKey,
    (int64_t) Amount);

RECORD(Cell, Record,
    (String) Key,
    (int32_t) Type,
    (DateTime) StartsAt,
    (int64_t) Price,
    (double) Weight,
    (bool) IsActive,
    (List<Reward>) Rewards,
    (std::optional<int32_t>) Limit,
    (String) Title);

// An answer of 1 MB, much like a service's list of settings.
const std::string& Answer()
{
    static const std::string text = [] {
        List<Cell> cells;
        for (int i = 0; i < 3300; ++i) {
            // The modulo keeps the day between 1 and 30, so every date exists in May. The price
            // factor does not fit in 32 bits, so the product is computed in 64: the last cell,
            // 3299, gets about 4.07e13. Limit is left unset, and the second reward has no
            // IncomeKey.
            cells.push_back({.Key = fmt::format("cell_{}", i),
                .Type = i % 9,
                .StartsAt = DateTime(2024, 5, 1 + i % 30, DateKind::Utc),
                .Price = i * 12'345'678'901,
                .Weight = i / 7.0,
                .IsActive = i % 2 == 0,
                .Rewards = {{.Kind = "Money", .IncomeKey = "board_income", .Amount = i},
                    {.Kind = "Dice", .Amount = 5}},
                .Title = "A cell with a name like many others"});
        }
        return ToJson(cells);
    }();
    return text;
}

}

static void JsonParserAlone(benchmark::State& state)
{
    MeasureParser(state, Answer());
}
BENCHMARK(JsonParserAlone)->Unit(benchmark::kMicrosecond);

static void JsonIntoRecords(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(FromJson<List<Cell>>(Answer()));
    state.SetBytesProcessed(int64_t(state.iterations() * Answer().size()));
}
BENCHMARK(JsonIntoRecords)->Unit(benchmark::kMicrosecond);

static void JsonFromRecords(benchmark::State& state)
{
    // Parsed once before the timing, so the loop pays for writing alone.
    auto cells = FromJson<List<Cell>>(Answer());
    for (auto _ : state)
        benchmark::DoNotOptimize(ToJson(cells));
    // Counts the source text, not the string just written.
    state.SetBytesProcessed(int64_t(state.iterations() * Answer().size()));
}
BENCHMARK(JsonFromRecords)->Unit(benchmark::kMicrosecond);

static void JsonWithoutSecrets(benchmark::State& state)
{
    // The time covers both building the object from the text and turning it back into a string.
    for (auto _ : state)
        benchmark::DoNotOptimize(WithoutSecrets(Answer()).ToString());
    state.SetBytesProcessed(int64_t(state.iterations() * Answer().size()));
}
BENCHMARK(JsonWithoutSecrets)->Unit(benchmark::kMicrosecond);
