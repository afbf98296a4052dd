/*
 * Sends touches and wheel turns through the event system and compares the log of who heard what.
 * Listener adds "name.event " to a shared string, and a test empties it with std::exchange before
 * the next gesture. The fixture places a large listener called outer, and the tests put smaller
 * things over its middle to see which events they take and which go on to outer.
 */
#include "engine/ui/EventSystem.h"

#include "engine/platform/Input.h"
#include "engine/ui/UiTest.h"

using namespace Engine;

namespace {

std::string heard;

class Listener : public Component,
                 public PressHandler,
                 public ClickHandler,
                 public DragHandler,
                 public WheelHandler {
public:
    void OnPointerDown(PointerEvent& event) override { Note("down"); }
    void OnPointerUp(PointerEvent& event) override { Note("up"); }
    void OnPointerClick(PointerEvent& event) override { Note("click"); }
    void OnPotentialDrag(PointerEvent& event) override { Note("potential"); }
    void OnBeginDrag(PointerEvent& event) override { Note("begin"); }
    // Adds up the way instead of noting each call, since a drag may send any number of them.
    void OnDrag(PointerEvent& event) override { way += event.delta; }
    void OnEndDrag(PointerEvent& event) override { Note("end"); }
    void OnWheel(PointerEvent& event) override { Note(fmt::format("wheel{}", event.wheel)); }

    Vec2 way{};

private:
    void Note(std::string_view event) { heard += fmt::format("{}.{} ", Object()->Name(), event); }
};

class ClickListener : public Component, public ClickHandler {
public:
    void OnPointerClick(PointerEvent& event) override
    {
        heard += "inner.click ";
        // Thrown after the note, so the log shows that the click arrived although its handler
        // failed.
        throw std::runtime_error("an error that must not stop the frame");
    }
};

class EventSystemTest : public UiTest {
protected:
    void SetUp() override { heard.clear(); }
    Ref<Listener> outer = AddGraphic("outer", {0, 0}, {600, 600})->Object()->Add<Listener>();
    // Must stay below outer, because members are initialised in the order of their declaration.
    Vec2 middle = ScreenPointOf(*outer);
};

}

TEST_F(EventSystemTest, TheNearestHandlerGetsEachEvent)
{
    ExpectError("inner (ClickListener): an error");
    auto inner = AddGraphic("inner", {0, 0}, {100, 100}, outer->Object());
    inner->Object()->Add<ClickListener>();
    driver.Tap(middle);
    // The inner object handles nothing but clicks. Press and drag events therefore go up to outer,
    // while the click ends at inner and isn't heard twice.
    EXPECT_EQ(std::exchange(heard, {}), "outer.down outer.potential outer.up inner.click ");

    Input::InjectWheel(-2, 1);
    driver.Steps();
    Input::InjectWheel(1, 3); // mostly to the right
    driver.Steps();
    // The greater of the two directions counts: -2 beats 1, then 3 to the right beats 1 and
    // arrives as -3.
    EXPECT_EQ(heard, "outer.wheel-2 outer.wheel-3 ");
}

TEST_F(EventSystemTest, ADragIsNoClick)
{
    driver.Drag(middle, middle + Vec2(5, 0)); // no finger lies quite still
    EXPECT_EQ(std::exchange(heard, {}), "outer.down outer.potential outer.up outer.click ");

    driver.Drag(middle, middle + Vec2(0, 100));
    // Once a drag has begun the finger's release is no click, and "up" comes before "end".
    EXPECT_EQ(std::exchange(heard, {}), "outer.down outer.potential outer.begin outer.up outer.end ");
    // Less than the full 100 pixels, to leave room for the way the finger goes before the drag
    // begins.
    EXPECT_GT(outer->way.y, 70);

    // A thing in a list is let go when the list begins to move.
    auto button = AddGraphic("button", {0, 0}, {100, 100}, outer->Object())->Object()->Add<Button>();
    button->RELEASED.Add(button.Get(), [] { heard += "released "; });
    button->CLICKED.Add(button.Get(), [] { heard += "clicked "; });
    driver.Drag(middle, middle + Vec2(30, 0));
    // The button takes the press, so outer hears no "down" and no "up". It does handle drags, and
    // when one begins the button is released without a click.
    EXPECT_EQ(heard, "outer.potential released outer.begin outer.end ");
}

TEST_F(EventSystemTest, LetsGoWhenItIsDisabled)
{
    Input::InjectTouch(0, TouchPhase::Began, middle);
    Input::InjectTouch(0, TouchPhase::Moved, middle + Vec2(100, 0));
    driver.Steps(2);
    heard.clear();
    // No step follows: the press and the drag must be ended by the disabling itself, or their
    // handlers would wait for an end that doesn't come.
    events->SetEnabled(false);
    EXPECT_EQ(std::exchange(heard, {}), "outer.up outer.end ");

    // The finger is lifted while nobody listens. The tap after enabling must start afresh and not
    // continue the old press.
    Input::InjectTouch(0, TouchPhase::Ended, middle);
    driver.Steps(2);
    driver.Tap(middle);
    EXPECT_EQ(heard, "");
    // Current still returns the event system while it is disabled.
    EventSystem::Current()->SetEnabled(true);
    driver.Tap(middle);
    EXPECT_EQ(heard, "outer.down outer.potential outer.up outer.click ");
}

TEST_F(EventSystemTest, ThingsMayVanishWhileTheyArePressed)
{
    auto button = AddGraphic("button", {0, 0}, {100, 100})->Object()->Add<Button>();
    // Destroys the button inside its own handler, while the event system is still busy with the
    // press.
    button->PRESSED.Add(button.Get(), [&] { DestroyNow(button->Object()); });
    driver.Tap(middle);
    EXPECT_FALSE(button);
    // The rest of the tap doesn't pass to outer, although it lies beneath the button.
    EXPECT_EQ(heard, "");
}

// Otherwise a reward would be collected twice.
TEST_F(EventSystemTest, TwoFingersPressWhatVanishesOnlyOnce)
{
    int clicks = 0;
    auto button = AddGraphic("button", {0, 0}, {100, 100}, outer->Object())->Object()->Add<Button>();
    // Bound to the canvas, which isn't destroyed along with outer.
    button->CLICKED.Add(canvas, [&] {
        ++clicks;
        // Destroy doesn't act at once, so the button is still there when the second finger is
        // lifted in the same step. The second click has to be held back although the object
        // exists.
        Destroy(outer->Object());
    });
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        for (int finger : {0, 1})
            Input::InjectTouch(finger, phase, middle);
        driver.Steps();
    }
    EXPECT_EQ(clicks, 1);
}
