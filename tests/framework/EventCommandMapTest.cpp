#include "framework/events/EventCommandMap.h"

#include "framework/context/Context.h"

using namespace ZandorraSDK;
using namespace ZandorraSDK::Events;

namespace {

std::string calls;

struct Bought : Events::Event {
    explicit Bought(int price) : Event("bought"), price(price) {}
    int price;
};

struct Thank : ICommand {
    void Execute() override { calls += fmt::format("thanks for {} ", event->price); }
    Inject<Bought> event{this};
};

struct EndGame : ICommand {
    void Execute() override { context->Dispose(); }
    Inject<IContext> context{this};
};

struct Greet : ICommand {
    void Execute() override { calls += "welcome "; }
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
    commands.Add<Thank>("bought", true);

    auto buy = [&](int price) {
        Bought event(price);
        context.Get<EventDispatcher>()->DispatchEvent(event);
    };
    buy(5);
    buy(6);
    commands.Remove<Thank>("bought");
    buy(7);
    EXPECT_EQ(calls, "welcome thanks for 5 thanks for 6 ");
    EXPECT_EQ(context.Get<Bought>(), nullptr);
}

TEST(EventCommandMap, ACommandMayEndTheGame)
{
    Context context;
    context.Install<EventDispatcher>();
    context.Install<EventCommandMap>();
    context.Initialize();
    context.Get<EventCommandMap>()->Add<EndGame>("lost");
    context.Get<EventCommandMap>()->Add<Greet>("lost");
    calls.clear();
    Events::Event event("lost");
    context.Get<EventDispatcher>()->DispatchEvent(event);
    EXPECT_EQ(calls, "");
}
