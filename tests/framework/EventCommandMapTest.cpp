/*
 * Checks that commands mapped to an event name run when the dispatcher sends such an event, and
 * that they receive that very event. The commands append to the shared string calls, which shows
 * both order and number of runs.
 */
#include "framework/events/EventCommandMap.h"

#include "framework/context/Context.h"

using namespace ZandorraSDK;

namespace {

std::string calls;

struct Bought : NamedEvent {
    explicit Bought(int price) : NamedEvent("bought"), price(price) {}
    int price;
};

struct Thank : ICommand {
    void Execute(NamedEvent& event) override
    {
        // The cast to a reference throws std::bad_cast if this command is mapped to an event of
        // another type.
        calls += fmt::format("thanks for {} ", dynamic_cast<Bought&>(event).price);
    }
};

struct EndGame : ICommand {
    void Execute(NamedEvent&) override { context->Dispose(); }
    Inject<IContext> context{this};
};

struct Greet : ICommand {
    void Execute(NamedEvent&) override { calls += "welcome "; }
};

}

TEST(EventCommandMap, RunsCommandsWithTheirEvent)
{
    Context context;
    context.Install<EventDispatcher>();
    context.Install<EventCommandMap>();
    context.Initialize();
    auto& commands = *context.Get<EventCommandMap>();
    commands.Add<Greet>("bought", true);
    commands.Add<Thank>("bought");
    // Adding Thank again neither makes it run twice nor turns it into a one-time command: it still
    // answers the price 6, while Greet, added with true, is gone after the price 5.
    commands.Add<Thank>("bought", true);

    auto buy = [&](int price) {
        Bought event(price);
        context.Get<EventDispatcher>()->DispatchEvent(event);
    };
    buy(5);
    buy(6);
    EXPECT_TRUE(commands.Has<Thank>("bought"));
    EXPECT_FALSE(commands.Has<Greet>("bought"));
    commands.Remove<Thank>("bought");
    EXPECT_FALSE(commands.Has("bought"));
    buy(7);
    EXPECT_EQ(calls, "welcome thanks for 5 thanks for 6 ");
}

TEST(EventCommandMap, ACommandMayEndTheGame)
{
    Context context;
    context.Install<EventDispatcher>();
    context.Install<EventCommandMap>();
    context.Initialize();
    // EndGame was added first and disposes the context in the middle of the dispatch, so Greet,
    // next in line, must not run any more.
    context.Get<EventCommandMap>()->Add<EndGame>("lost");
    context.Get<EventCommandMap>()->Add<Greet>("lost");
    calls.clear();
    NamedEvent event("lost");
    context.Get<EventDispatcher>()->DispatchEvent(event);
    EXPECT_EQ(calls, "");
}
