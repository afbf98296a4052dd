/*
 * Measures the framework's context, events, actions and injection. Each benchmark creates its own
 * context, installs what it needs and initializes it before asking it for services. The timed
 * parts are a tick heard by 100 managers, an action from creation to completion, access to an
 * injected field, and the creation of an object with five of them.
 */
#include "framework/GameContext.h"
#include "framework/actions/ActionManager.h"
#include "framework/application/TimerManager.h"
#include "framework/states/StateDispatcher.h"
#include "framework/views/PrefabManager.h"

#include <benchmark/benchmark.h>

using namespace ZandorraSDK;

namespace {

class IdleManager : public Manager {
protected:
    void Initialize() override
    {
        // The base goes first, and only then is the injected timer used.
        Manager::Initialize();
        _timer->TICK.Add(this, &IdleManager::OnTick);
    }

private:
    void OnTick() { ++_ticks; }

    Inject<ITimer> _timer{this};
    int64_t _ticks = 0;
};

}

static void TickWith100IdleManagers(benchmark::State& state)
{
    GameContext context;
    // 100 separate instances of one class are installed before Initialize, which sets up their
    // subscriptions.
    for (int i = 0; i < 100; ++i)
        context.Install(std::make_shared<IdleManager>());
    context.Initialize();
    auto& tick = *context.Get<ITick>();
    for (auto _ : state) {
        // The three events of a frame are raised by hand and in this order; the managers
        // themselves listen to the timer, not to this object.
        tick.TICK.Invoke();
        tick.POST_TICK.Invoke();
        tick.END_OF_FRAME.Invoke();
    }
}
BENCHMARK(TickWith100IdleManagers);

static void RunEmptyAction(benchmark::State& state)
{
    GameContext context;
    context.Install<ActionManager>();
    context.Initialize();
    auto& actions = *context.Get<ActionManager>();
    int64_t completed = 0;
    for (auto _ : state) {
        auto action = std::make_shared<ActionBase>();
        // The handler is added before the action is handed over, because the pointer is moved away
        // in the next line.
        action->COMPLETE.Add(&context, [&](bool) { ++completed; });
        actions.AddAction(std::move(action));
    }
    // Counts the actions that completed, not those that were added.
    state.SetItemsProcessed(completed);
}
BENCHMARK(RunEmptyAction);

static void ReadInjectedField(benchmark::State& state)
{
    struct Reader : Tracked, Injectable {
        Inject<TimerManager> timer{this};
    };
    GameContext context;
    context.Initialize();
    Reader reader;
    // The field is filled once, before the timing, so the loop measures only the access through
    // it.
    context.GetInjector().Inject(reader);
    for (auto _ : state)
        benchmark::DoNotOptimize(reader.timer->DeltaTime());
}
BENCHMARK(ReadInjectedField);

static void MakeAClassWithFiveServices(benchmark::State& state)
{
    struct Mediator : Tracked, Injectable {
        Inject<TimerManager> timer{this};
        Inject<ITimer> ticks{this};
        Inject<IContext> context{this};
        Inject<IPrefabManager> prefabs{this};
        Inject<IStateListener> states{this};
    };
    GameContext context;
    context.Initialize();
    // The object is dropped at once, so its destruction is part of the time.
    for (auto _ : state)
        benchmark::DoNotOptimize(context.GetInjector().Create<Mediator>());
}
BENCHMARK(MakeAClassWithFiveServices);
