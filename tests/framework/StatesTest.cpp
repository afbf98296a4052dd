/*
 * Checks how states compare and in which order StateDispatcher tells its listeners about a change.
 * Place supplies three states, of which the shop is a child of the city. Handlers write down what
 * they hear, or interfere by stopping the event, disposing the context or changing the state
 * again, and the tests look at what later handlers still get.
 */
#include "framework/states/StateDispatcher.h"

#include "framework/GameContext.h"

using namespace ZandorraSDK;

namespace {

struct Place : State {
    using State::State;
    // Only declared here, as Place is incomplete inside its own body; the definitions follow
    // below. The array needs just their addresses.
    static const Place Road, City, Shop;
    static constexpr const Place* States[] = {&Road, &City, &Shop};
};
inline constexpr Place Place::Road{"road", 1};
inline constexpr Place Place::City{"city", 2};
inline constexpr Place Place::Shop{"shop", 3, &City};

}

TEST(States, AStateIsWhatItDescendsFrom)
{
    // Equality goes one way: a child equals its parent, but the parent does not equal the child.
    static_assert(Place::Shop == Place::City && Place::City != Place::Shop);
    static_assert(Place::Shop.Any(Place::Road, Place::City) && !Place::Shop.Any(Place::Road));
    static_assert(State() == State() && State() != Place::Road);
    static_assert(State::GetState<Place>(3) == &Place::Shop && !State::GetState<Place>(4));
}

TEST(States, ListenersHearWhatTheDispatcherDoes)
{
    GameContext context;
    context.Initialize();
    auto& dispatcher = *context.Get<StateDispatcher>();
    auto* listener = context.Get<IStateListener>();

    std::string calls;
    auto tell = [&](std::string_view what) {
        return [&, what](State previous, State current, State next) {
            calls += fmt::format("{}:{},{},{} ", what, previous.Name(), current.Name(), next.Name());
        };
    };
    // Set before there are listeners, so the log starts with road as the current state and no
    // previous one.
    dispatcher.SetCurrent(Place::Road);
    listener->ENTER.Add(&context, tell("enter"));
    listener->EXIT.Add(&context, tell("exit"));
    listener->CHANGE.Add(
        &context, [&](State previous, State current) { tell("change")(previous, current, {}); });
    dispatcher.EnterStateHandler(Place::Shop).Add(&context, tell("to shop"));
    dispatcher.EnterStateHandler(Place::City).Add(&context, tell("to city"));
    dispatcher.ExitStateHandler(Place::Road).Add(&context, tell("from road"));
    // The same state again is no change and tells nothing.
    dispatcher.SetCurrent(Place::Road);
    dispatcher.SetCurrent(Place::Shop);
    // "to city" is missing although the shop counts as city: handlers for one state go by the
    // exact state. They come before the general ones, and CHANGE comes last.
    EXPECT_EQ(calls, "from road:,road,shop exit:,road,shop "
                     "to shop:road,road,shop enter:road,road,shop change:road,shop, ");
}

TEST(States, AHandlerMayKeepAnEventFromTheOthers)
{
    GameContext context;
    context.Initialize();
    auto& dispatcher = *context.Get<StateDispatcher>();
    std::string calls;
    dispatcher.ENTER.Add(&context, [&](State, State, State next) {
        // Stops only this round and only the handlers added later: city is kept from the next one,
        // road gets through.
        if (next == Place::City)
            dispatcher.ENTER.Stop();
    });
    dispatcher.ENTER.Add(&context, [&](State, State, State next) { calls += next.Name(); });
    dispatcher.SetCurrent(Place::City);
    dispatcher.SetCurrent(Place::Road);
    EXPECT_EQ(calls, "road");
    EXPECT_THROW(dispatcher.SetCurrent(State()), std::invalid_argument);
}

TEST(States, AHandlerMayEndTheGame)
{
    for (auto event : {&IStateListener::EXIT, &IStateListener::ENTER}) {
        GameContext context;
        context.Initialize();
        int32_t changes = 0;
        auto& dispatcher = *context.Get<StateDispatcher>();
        (dispatcher.*event).Add(&context, [&](State, State, State) { context.Dispose(); });
        dispatcher.CHANGE.Add(&context, [&](State, State) { ++changes; });
        dispatcher.SetCurrent(Place::Road);
        EXPECT_EQ(changes, 0);
    }
}

TEST(States, ListenersEndUpWithTheStateThatAnotherOneChangedTo)
{
    GameContext context;
    context.Initialize();
    auto& dispatcher = *context.Get<StateDispatcher>();
    State last;
    // Setting city calls this handler again, but then city is already current, so it ends there.
    // The second handler must not be left with road after it heard of city.
    dispatcher.CHANGE.Add(&context, [&](State, State) { dispatcher.SetCurrent(Place::City); });
    dispatcher.CHANGE.Add(&context, [&](State, State current) { last = current; });
    dispatcher.SetCurrent(Place::Road);
    EXPECT_EQ(last, Place::City);
}
