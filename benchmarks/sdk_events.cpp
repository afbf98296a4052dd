#include "engine/Runtime.h"
#include "engine/platform/Files.h"
#include "framework/context/Context.h"
#include "sdk/core/CoreService.h"
#include "sdk/start/KitExtension.h"

#include <benchmark/benchmark.h>

using namespace ZandorraSDK;

namespace {

struct Kit {
    Kit()
    {
        context.Install<KitExtension>();
        context.Initialize();
        context.Get<CoreStorage>()->Change(
            [](CoreLocalData& data) { data.currentToken = std::string(300, 't'); });
    }
    ~Kit() { Files::DeleteFolder(folder); }

    std::string folder = "/tmp/kit-benchmark-" + std::to_string(getpid());
    Runtime runtime{{.root = folder}};
    Context context;
};

}

// From the game's call until the event is in the queue, with workers that write both files meanwhile.
static void SendEvent(benchmark::State& state)
{
    Kit kit;
    auto& core = *kit.context.Get<CoreService>();
    core.Init();
    CustomParams params = CustomParams().Put("city", 4).Put("level", 12).Put("source", "board");
    int64_t count = 0;
    for (auto _ : state) {
        core.SendEvent("BuildingFinished", params);
        if (++count % 100 == 0) {
            state.PauseTiming();
            kit.runtime.Step();
            state.ResumeTiming();
        }
    }
}
BENCHMARK(SendEvent)->Iterations(9000);

static void Load10000Events(benchmark::State& state)
{
    Kit kit;
    auto& files = *kit.context.Get<KitFiles>();
    const KitFile file{.name = "zandorra/db/events", .password = &KitPasswords::Core};
    AnalyticsEventData event{.currentToken = std::string(300, 't')};
    event.eventBody.systemData = kit.context.Get<SystemDataManager>()->CreateAnalyticsSystemData();
    event.eventBody.eventData = CustomParams().Put("city", 4).Put("level", 12).Put("source", "board");
    files.Write(file, List<String>::OfSize(10'000, ToJson(event)));
    while (!files.WriteOut().IsDone() || !Files::Exists(Files::PersistentPath() + "/" + file.name))
        kit.runtime.Step();
    for (auto _ : state) {
        EventQueue queue(file);
        Task<> load = queue.Load(files);
        while (!load.IsDone())
            kit.runtime.Step();
    }
}
BENCHMARK(Load10000Events)->Unit(benchmark::kMillisecond)->UseRealTime();
