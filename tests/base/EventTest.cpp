/*
 * Checks which handlers an event calls, in which order, and what happens when they change the
 * event during a raise. The listeners write their name and the value into one shared string, so a
 * single comparison shows both the calls and their order. Handlers belong to a tracked object and
 * end with it. The last tests cover SharedEvent, whose handlers here have no owner and are removed
 * by the number that Add returns.
 */
#include "base/Event.h"
#include "base/SharedEvent.h"

using namespace Base;

namespace {

struct Listener : Tracked {
    explicit Listener(std::string name, std::string& calls) : name(std::move(name)), calls(calls) {}

    void OnRaised(int value) { calls += fmt::format("{}{} ", name, value); }

    std::string name;
    std::string& calls;
};

class EventTest : public testing::Test {
protected:
    std::string calls;
    // All three write to the calls string above, which must be declared first because they hold a
    // reference to it.
    Listener a{"a", calls}, b{"b", calls}, c{"c", calls};
    Event<int> event;
};

}

TEST_F(EventTest, CallsInOrderOfAddingAndForgetsTheDead)
{
    event.Add(&a, &Listener::OnRaised);
    {
        Listener shortLived("x", calls);
        event.Add(&shortLived, &Listener::OnRaised);
        // A lambda names no object itself; the pointer given with it ties it to the listener's
        // life.
        event.Add(&shortLived, [&](int) { calls += "lambda "; });
    }
    event.Add(&b, &Listener::OnRaised);
    event.Invoke(1);
    EXPECT_EQ(calls, "a1 b1 ");
    EXPECT_EQ(event.Count(), 2);
    EXPECT_TRUE(event.Contains(&b, &Listener::OnRaised));
    EXPECT_FALSE(event.Contains(&c, &Listener::OnRaised));
    EXPECT_THROW(event.Add(Ref<Listener>(), [](int) {}), MissingObject);
}

TEST_F(EventTest, AnObjectWithANewUserKeepsItsMethodsButNotTheLambdas)
{
    event.Add(&a, &Listener::OnRaised);
    event.Add(&a, [&](int) { calls += "late answer "; });
    // The same object lives on under a new life: its method stays, but a lambda added for the
    // earlier life is not called.
    a.RenewLife();
    event.Invoke(1);
    EXPECT_EQ(calls, "a1 ");
}

// A raise skips handlers removed before their turn and leaves out those added since it began. The
// raise with 1 removes b and adds c. The nested raise with 2 began later, so it does call c, but
// not the second c added during it.
TEST_F(EventTest, HandlersChangeTheListWhileItIsCalled)
{
    EventToken self;
    event.Add(&a, [&](int) {
        event.Remove(&b, &Listener::OnRaised);
        event.Add(&c, &Listener::OnRaised);
    });
    event.Add(&b, &Listener::OnRaised);
    // The text is too long to be stored inside the string object, so reading it after Remove would
    // touch freed memory if the running handler were destroyed at once.
    self = event.Add(&a, [&, text = std::string("a text long enough to need memory of its own ")](int value) {
        event.Remove(self);
        if (value == 1)
            event.Invoke(2);
        calls += text;
    });
    event.Invoke(1);
    EXPECT_EQ(calls, "c2 a text long enough to need memory of its own ");
}

// With once, adding a handler again moves it to the end, or leaves it where it was if keepsPlace
// is set. With passesErrors an exception ends the raise and reaches the caller; otherwise it is
// logged and the next handler runs.
TEST_F(EventTest, RulesChooseDuplicatesAndErrors)
{
    // Announced first, because the error is logged only at the end of the test.
    ExpectError("event handler of Listener: logged");
    Event<int> once({.once = true, .passesErrors = true});
    for (Listener* listener : {&a, &b, &c, &a})
        once.Add(listener, &Listener::OnRaised);
    once.Invoke(1);
    EXPECT_EQ(calls, "b1 c1 a1 ");

    Event<int> bus({.once = true, .keepsPlace = true});
    // Adds a again before its turn. It keeps its place, so it is still called, once and before b.
    bus.Add(&c, [&](int) { bus.Add(&a, &Listener::OnRaised); });
    for (Listener* listener : {&a, &b, &a})
        bus.Add(listener, &Listener::OnRaised);
    calls.clear();
    bus.Invoke(1);
    EXPECT_EQ(calls, "a1 b1 ");

    once.Add(&a, [](int) { throw std::runtime_error("no"); });
    once.Add(&b, &Listener::OnRaised);
    calls.clear();
    // Adding b again has moved it behind the throwing lambda, so only c and a are called.
    EXPECT_THROW(once.Invoke(2), std::runtime_error);
    EXPECT_EQ(calls, "c2 a2 ");

    event.Add(&a, [](int) { throw std::runtime_error("logged"); });
    event.Add(&b, &Listener::OnRaised);
    calls.clear();
    event.Invoke(3);
    EXPECT_EQ(calls, "b3 ");
}

// Stop ends only the raise in which it is called. The raise with 1 never reaches b, but the nested
// one with 3 does. The raise with 2 isn't stopped, so b gets 4 from the nested raise and then 2.
TEST_F(EventTest, AHandlerMayKeepARaiseFromTheOthers)
{
    event.Add(&a, [&](int value) {
        if (value == 1)
            event.Stop();
        if (value < 3)
            event.Invoke(value + 2);
    });
    event.Add(&b, &Listener::OnRaised);
    event.Invoke(1);
    event.Invoke(2);
    EXPECT_EQ(calls, "b3 b4 b2 ");
}

TEST_F(EventTest, MayVanishWhileItIsRaised)
{
    auto owned = std::make_unique<Event<int>>();
    // Destroys the event from within its own raise, which must still go on to b.
    owned->Add(&a, [&](int) { owned.reset(); });
    owned->Add(&b, &Listener::OnRaised);
    owned->Invoke(1);
    EXPECT_EQ(calls, "b1 ");
}

// Both listeners lie at the same address, one after the other. Remove has to match the living one:
// if it went by address alone it could take the dead entry and leave the other to be called.
TEST_F(EventTest, TakesAMethodFromTheLivingNotFromWhoWasThereBefore)
{
    std::optional<Listener> place;
    for (int i = 0; i < 2; ++i)
        event.Add(&place.emplace("x", calls), &Listener::OnRaised);
    event.Remove(&*place, &Listener::OnRaised);
    event.Invoke(1);
    EXPECT_EQ(calls, "");
}

TEST_F(EventTest, TheDeadDoNotPileUpWhereNothingIsRaised)
{
    SharedEvent<> shared;
    auto held = std::make_shared<int>();
    for (int i = 0; i < 100; ++i) {
        Listener shortLived("x", calls);
        event.Add(&shortLived, [held](int) {});
        shared.Add(&shortLived, [held] {});
    }
    // Each handler holds a copy of the pointer, so the count shows how many are left. Adding must
    // clear out dead ones, as no raise does it here.
    EXPECT_LT(held.use_count(), 10);
}

// The first handler removes itself and adds another, yet the running raise still calls b and not
// the new one. Its own captured name must also outlive the removal.
TEST(SharedEvent, ARaiseCallsTheListAsItStoodWhenItBegan)
{
    SharedEvent<> event;
    std::string calls;
    uint32_t first = 0;
    first = event.Add(nullptr, [&, name = std::string("a name that lies in memory of its own")] {
        event.Remove(first);
        event.Add(nullptr, [&] { calls += "new "; });
        calls += name.substr(0, 2);
    });
    event.Add(nullptr, [&] { calls += "b "; });
    event.Invoke();
    EXPECT_EQ(calls, "a b ");
    event.Invoke();
    EXPECT_EQ(calls, "a b b new ");
}

TEST(SharedEvent, MayBeRaisedByWhatARemovedHandlerHeld)
{
    SharedEvent<> event;
    int calls = 0;
    event.Add(nullptr, [&] { ++calls; });
    // The deleter runs when the last copy goes, even though the pointer is null. That copy is in
    // the removed handler, so Remove itself starts a raise and must leave the event ready for one.
    std::shared_ptr<void> last(nullptr, [&](void*) { event.Invoke(); });
    event.Remove(event.Add(nullptr, [last = std::move(last)] {}));
    EXPECT_EQ(calls, 1);
}
