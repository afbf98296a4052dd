/*
 * Measures the analytics events of the kit on real files: sending one from the game's side, and
 * loading a stored queue of 10,000. Both use a Kit, which joins a temporary folder, a runtime
 * rooted in it and a context. Waiting is done by stepping the runtime until a task reports that it
 * is done.
 */
#include "engine/Runtime.h"
#include "engine/platform/Files.h"
#include "framework/context/Context.h"
#include "sdk/core/CoreService.h"
#include "sdk/start/KitExtension.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <unistd.h>

using namespace ZandorraSDK;

namespace {

struct TemporaryFolder {
    ~TemporaryFolder() { Files::DeleteFolder(path); }
    // The process id keeps two runs at the same time out of each other's folder.
    std::string path = std::filesystem::temp_directory_path() / fmt::format("kit-benchmark-{}", getpid());
};

struct Kit {
    explicit Kit(bool isManual = false) : runtime({.manual = isManual, .root = folder.path})
    {
        context.Install<KitExtension>();
        context.Initialize();
        context.Get<CoreStorage>()->Change(
            [](CoreLocalData& data) { data.current.token = std::string(300, 't'); });
    }

    // The order matters: the runtime needs the path when it is made, and as members are destroyed
    // in reverse, the folder is deleted only after the context and the runtime are gone.
    TemporaryFolder folder;
    Runtime runtime;
    Context context;
};

}

// From the game's call until the event is in the queue, while a worker writes what was changed.
static void SendEvent(benchmark::State& state)
{
    Kit kit;
    auto& core = *kit.context.Get<CoreService>();
    core.Init();
    while (!kit.context.Get<EventSender>()->Start().IsDone())
        kit.runtime.Step();
    CustomParams params = CustomParams().Put("city", 4).Put("level", 12).Put("source", "board");
    for (auto _ : state)
        core.SendEvent("BuildingFinished", params);
}
// A fixed count makes every run send the same number of events.
BENCHMARK(SendEvent)->Iterations(1000);

static void Load10000Events(benchmark::State& state)
{
    Kit kit(true); // the workers' part too is done by this thread
    auto& files = *kit.context.Get<KitFiles>();
    const KitFile file{.name = "zandorra/db/events", .password = &KitPasswords::Core};
    AnalyticsEventData event{.currentToken = std::string(300, 't')};
    event.eventBody.systemData = kit.context.Get<SystemDataManager>()->CreateAnalyticsSystemData();
    event.eventBody.eventData = CustomParams().Put("city", 4).Put("level", 12).Put("source", "board");
    files.Write(file, List<String>::OfSize(10'000, ToJson(event)));
    // In manual mode the write needs this step before the file can be loaded.
    kit.runtime.Step();
    for (auto _ : state) {
        // A new queue in each pass starts without events, so the whole file is loaded again.
        EventQueue queue(file);
        Task<> load = queue.Load(files);
        while (!load.IsDone())
            kit.runtime.Step();
    }
}
BENCHMARK(Load10000Events)->Unit(benchmark::kMillisecond);
