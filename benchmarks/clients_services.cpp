/*
 * Measures a generated service client without a network, and the reading of a large profile. For
 * the client, a transport that answers at once and a handler with empty hooks stand in for the
 * real ones, so what remains is the work around the request. For the profile, one generated text
 * is read by the bare parser and then into records, and the two throughputs can be compared.
 */
#include "base_parser.h"
#include "clients/board/BoardApi.h"
#include "clients/profile/StateRecords.h"

using namespace Shared;

namespace {

// Ends every request as soon as it is built.
struct NoTransport : Tracked, IHttpClient {
    Task<Engine::WebAnswer> SendAsync(ServiceQuery request, CancelToken) override
    {
        // Keeps the compiler from dropping the work of building a request that is not sent
        // anywhere.
        benchmark::DoNotOptimize(request);
        co_return Engine::WebAnswer::Of(200, "{}");
    }
};

struct NoHooks : Tracked, IHttpHandler {
    void PrepareRequest(Engine::WebQuery&) override {}
    void ProcessResponse(const Engine::WebQuery&, const Engine::WebAnswer&) override {}
};

// Calls make with 0 up to count - 1 and keeps that order. T has to be named by the caller, because
// it can't be deduced from a lambda passed as std::function. A count of zero gives an empty list.
template <class T> List<T> Repeat(int count, std::function<T(int)> make)
{
    List<T> items;
    for (int i = 0; i < count; ++i)
        items.push_back(make(i));
    return items;
}

// The profile of a player of many years: 200 kB.
const std::string& ProfileState()
{
    using namespace Shared::Profile;
    // Serialized once, on the first call; later calls return the same string, so both profile
    // benchmarks read the same bytes.
    static const std::string text = [] {
        StateResponse state{.Items = Repeat<Poly<ItemDto>>(800,
                                [](int i) -> Poly<ItemDto> {
                                    return EventResourceItemDto{{},
                                        EventResourceItemTemplate{.ResourceKey = fmt::format("event_{}", i)},
                                        i};
                                }),
            .ActiveBoosters = {{.Booster = Poly<Booster>(CardPackBooster{{.BoosterId = "1"}, 1.5}),
                .Signature = std::string(344, 'x')}},
            .ChallengeStates = Repeat<ChallengeDto>(20,
                [](int i) {
                    // 20 challenges with 10 equal tasks give 200 task records.
                    return ChallengeDto{.EventKey = fmt::format("challenge_{}", i),
                        .Tasks =
                            List<ChallengeTaskDto>::OfSize(10, {.TaskKey = "throw", .TargetAmount = 100})};
                }),
            .JournalRecords = Repeat<Poly<JournalRecordDto>>(450,
                [](int i) -> Poly<JournalRecordDto> {
                    return ShutDownJournalRecordDto{{.Id = fmt::to_string(i), .Nonce = "a1b2c3"}, i, true};
                }),
            .Rewards = List<RewardDto>::OfSize(100, {.RewardId = "reward", .Items = {{MoneyItem(), 5000}}})};
        // The cards are filled in after the rest, through Edit. Their counts run 0, 1, 2, 3 and
        // repeat, so a quarter of the 500 cards has a count of 0.
        state.CardsPermanentState.Edit().Cards = Repeat<CardsItemState>(
            500, [](int i) { return CardsItemState{.CardKey = fmt::format("card_{}", i), .Count = i % 4}; });
        return ToJson(state);
    }();
    return text;
}

}

static void ServiceRequest(benchmark::State& state)
{
    // The client gets plain pointers to both objects, so they are declared before it and are
    // destroyed after it.
    NoTransport transport;
    NoHooks hooks;
    Board::GameV1Client game({"https://board.example", &transport, &hooks});
    for (auto _ : state)
        benchmark::DoNotOptimize(game.DiceRollAsync({.Multiplier = 5, .CheckPointSegmentKey = "default"}));
}
BENCHMARK(ServiceRequest)->Unit(benchmark::kMicrosecond);

static void ProfileParserAlone(benchmark::State& state)
{
    MeasureParser(state, ProfileState());
}
BENCHMARK(ProfileParserAlone)->Unit(benchmark::kMicrosecond);

static void ProfileIntoRecords(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(FromJson<Profile::StateResponse>(ProfileState()));
    state.SetBytesProcessed(int64_t(state.iterations() * ProfileState().size()));
}
BENCHMARK(ProfileIntoRecords)->Unit(benchmark::kMicrosecond);
