/*
 * Steps a manual loop, hands each frame to TimerManager through ITick and compares the events and
 * times it reports.
 */
#include "framework/application/TimerManager.h"

#include "base/MainLoop.h"
#include "framework/context/Context.h"

using namespace ZandorraSDK;

TEST(TimerManager, TellsFramesAndSeconds)
{
    MainLoop loop({.manual = true});
    Context context;
    context.Install<TimerExtension>();
    context.Initialize();
    auto& timer = *context.Get<TimerManager>();
    EXPECT_EQ(context.Get<ITimer>(), &timer);

    std::string calls;
    timer.ONE_SECOND_TICK.Add(&timer, [&] { calls += "second "; });
    timer.TICK.Add(&timer, [&] { calls += "frame "; });
    auto step = [&](double seconds) {
        loop.Step(seconds);
        context.Get<ITick>()->TICK.Invoke();
    };
    step(0.5);
    step(0.5);
    // A negative scale counts as 0, so Time stays at 1 while UnscaledTime goes on to 4.75 and
    // still drives the seconds.
    timer.SetTimeScale(-2);
    step(3.25); // seconds missed are not made up for
    step(0.5);
    EXPECT_EQ(calls, "frame frame second frame second frame ");
    EXPECT_DOUBLE_EQ(timer.Time(), 1);
    EXPECT_DOUBLE_EQ(timer.UnscaledTime(), 4.75);

    int32_t spared = 0;
    ITick& tick = *context.Get<ITick>();
    for (auto* event : {&timer.TICK, &timer.POST_TICK, &timer.ONE_SECOND_TICK, &tick.END_OF_FRAME}) {
        EventToken clumsy = event->Add(&timer, [] { throw std::runtime_error("no luck"); });
        // Called although the handler before it throws, once for each of the four events.
        event->Add(&timer, [&] { ++spared; });
        event->Invoke();
        event->Remove(clumsy);
    }
    EXPECT_EQ(spared, 4);
    ExpectError("event handler of TimerManager: no luck");

    Tracked owner;
    // The timer must get through a tick in which its context is disposed.
    timer.TICK.Add(&owner, [&] { context.Dispose(); });
    context.Get<ITick>()->TICK.Invoke();
}
