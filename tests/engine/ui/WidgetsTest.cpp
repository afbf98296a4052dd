/*
 * Drives the UI widgets as a player would: fingers are injected or played by `driver`, the runtime
 * is stepped, and the tests then read values, anchors and the events that were told. Nearly every
 * test collects what a widget tells in a local counter, string or list, so the order and the
 * number of calls are checked along with the state. Touches take effect when the runtime steps, so
 * an injected touch is followed by a step before anything is expected. `ScrollTest` adds lists in
 * a view of 400 by 400 units, the size on which the positions in its tests are reckoned.
 */
#include "engine/platform/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Indicators.h"
#include "engine/ui/InertiaSlider.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/LongClickButton.h"
#include "engine/ui/PageScroll.h"
#include "engine/ui/ScrollRectNested.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Steps.h"
#include "engine/ui/Tabs.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiTest.h"

using namespace Engine;

namespace {

// `ScreenPoint` turns canvas units, counted from the middle, into pixels of a screen 720 wide that
// shows 1080 units: {150, 0} becomes 360 + 150 * 2/3 = 460 across and 640 up. Finger paths and
// widget sizes can thus be written in the same units.
class WidgetsTest : public UiTest {
protected:
    // A widget on a graphic that can be touched.
    template <class T> Ref<T> AddWidget(Vec2 position, Vec2 size, const Ref<SceneObject>& parent = nullptr)
    {
        // The image gives the widget a surface of the given size for the finger to hit, and the
        // widget sits on the same object.
        return Add<Image>("widget", position, size, parent)->Object()->Add<T>();
    }

    // A point of the canvas, from its middle.
    static Vec2 ScreenPoint(Vec2 onCanvas) { return Vec2(360, 640) + onCanvas * (720 / 1080.f); }
};

}

TEST_F(WidgetsTest, ALockedButtonTellsNothing)
{
    int clicks = 0, presses = 0, releases = 0;
    auto button = AddWidget<Button>({0, 0}, {200, 100});
    button->CLICKED.Add(button.Get(), [&] { ++clicks; });
    button->PRESSED.Add(button.Get(), [&] { ++presses; });
    button->RELEASED.Add(button.Get(), [&] { ++releases; });
    // Taps once by finger and clicks once by code, which explains two clicks beside one press and
    // one release. The exchange sets the counters back to 0, so one call reports nothing of the
    // call before it.
    auto tapEverywhere = [&] {
        driver.Tap(ScreenPoint({0, 0}));
        button->Click();
        return std::tuple(std::exchange(clicks, 0), std::exchange(presses, 0), std::exchange(releases, 0));
    };

    EXPECT_EQ(tapEverywhere(), std::tuple(2, 1, 1));
    button->SetInteractable(false);
    EXPECT_EQ(tapEverywhere(), std::tuple(0, 0, 0));
    button->SetInteractable(true);
    // The button itself can be used again by now, so the zeros that follow come from the group on
    // the canvas above it.
    canvas->Object()->Add<CanvasGroup>()->interactable = false;
    EXPECT_EQ(tapEverywhere(), std::tuple(0, 0, 0));
}

TEST_F(WidgetsTest, AButtonIsReleasedAsOftenAsItIsPressed)
{
    std::string told;
    auto button = AddWidget<Button>({0, 0}, {200, 100});
    button->PRESSED.Add(canvas, [&] { told += "pressed "; });
    button->RELEASED.Add(canvas, [&] { told += "released "; });
    auto touch = [&](int finger, TouchPhase phase) {
        Input::InjectTouch(finger, phase, ScreenPoint({0, 0}));
        driver.Steps();
    };
    touch(0, TouchPhase::Began);
    // A button that is switched off under the finger gets its release at once, without waiting for
    // the finger to lift.
    button->Object()->SetActive(false);
    EXPECT_EQ(told, "pressed released ");
    // This end of the touch comes when the release has already been told, so it must add nothing
    // to the text.
    touch(0, TouchPhase::Ended);
    button->Object()->SetActive(true);
    EXPECT_EQ(std::exchange(told, {}), "pressed released ");

    // Both fingers go down before either goes up, and the two together count as one press and one
    // release.
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        touch(0, phase);
        touch(1, phase);
    }
    EXPECT_EQ(told, "pressed released ");
}

TEST_F(WidgetsTest, ALongPressIsToldAfterItsRelease)
{
    std::string told;
    auto button = AddWidget<LongClickButton>({0, 0}, {200, 100});
    button->RELEASED.Add(canvas, [&] { told += "released "; });
    button->LONG_CLICKED.Add(canvas, [&] { told += "long "; });
    // The button is held for two steps, so for 1 second and then for 2.4 seconds. The first hold
    // brings a release alone, the second a release and then the long click.
    for (float seconds : {0.5f, 1.2f}) {
        Input::InjectTouch(0, TouchPhase::Began, ScreenPoint({0, 0}));
        runtime.Step(seconds);
        runtime.Step(seconds);
        Input::InjectTouch(0, TouchPhase::Ended, ScreenPoint({0, 0}));
        // A step of no length delivers the lifted finger without making the hold any longer.
        runtime.Step(0);
    }
    EXPECT_EQ(told, "released released long ");
}

TEST_F(WidgetsTest, ATapIsHeardUnlessTheButtonIsSilent)
{
    int32_t sounds = 0;
    // `TAPPED` belongs to the class and not to one button, so this handler hears the taps of
    // whichever button tells them.
    Button::TAPPED.Add(canvas, [&] { ++sounds; });
    auto button = AddWidget<Button>({0, 0}, {200, 100});
    driver.Tap(ScreenPoint({0, 0}));
    button->isSilent = true;
    driver.Tap(ScreenPoint({0, 0}));
    EXPECT_EQ(sounds, 1);
}

TEST_F(WidgetsTest, ACopyOfAPressedButtonIsNotPressed)
{
    Ref<Button> copy;
    auto card = AddWidget<Button>({0, 0}, {200, 100});
    // The copy is made inside the handler, at the moment when the original is held down, so a
    // pressed state copied along with the other fields would show up in it.
    card->PRESSED.Add(canvas, [&] { copy = Clone(card, canvas->Object()); });
    driver.Tap(ScreenPoint({0, 0}));
    EXPECT_FALSE(copy->IsPressed());
}

TEST_F(WidgetsTest, AToggleTellsChangesOnly)
{
    std::string told;
    auto toggle = AddWidget<Toggle>({0, 0}, {100, 100});
    toggle->CHANGED.Add(toggle.Get(), [&](bool isOn) { told += isOn ? "on " : "off "; });
    toggle->mark = Add<Graphic>("mark", {0, 0}, {50, 50}, toggle->Object());

    // The tap turns it on and tells "on". The next call changes nothing and tells nothing, and the
    // silent one turns it off without a word but still hides the mark. The last two calls are real
    // changes, hence "on on off".
    driver.Tap(ScreenPoint({0, 0}));
    toggle->SetOn(true);
    toggle->SetSilently(false);
    EXPECT_FALSE(toggle->mark->IsEnabled());
    toggle->SetOn(true);
    toggle->SetOn(false);
    EXPECT_EQ(told, "on on off ");
}

TEST_F(WidgetsTest, ASliderFollowsTheFinger)
{
    std::vector<float> told;
    auto slider = AddWidget<Slider>({0, 0}, {400, 50});
    slider->SetRange(10, 20);
    slider->CHANGED.Add(slider.Get(), [&](float value) { told.push_back(value); });
    slider->fill = Add<LayoutRect>("fill", {0, 0}, {0, 0}, slider->Object());

    // The slider reaches from -200 to 200, so a finger at -100 stands at a quarter of the way: 10
    // + 0.25 * 10 = 12.5. The drag ends far beyond the right edge, where the value stops at 20.
    driver.Drag(ScreenPoint({-100, 0}), ScreenPoint({500, 0}), 3);
    EXPECT_NEAR(told.front(), 12.5f, 0.01f);
    EXPECT_EQ(told.back(), 20);
    EXPECT_EQ(slider->fill->AnchorMax().x, 1);

    slider->SetDirection(SliderDirection::RightToLeft);
    // 12.5 is a quarter of the range. Counted from the right, the fill covers the last quarter, so
    // it begins at 0.75.
    slider->SetValue(12.5f);
    EXPECT_EQ(slider->fill->AnchorMin().x, 0.75f);
    // A value that is not a number falls back to the lower limit. That change is told, which is
    // why 10 is still the last entry after the silent 15.
    slider->SetValue(NAN);
    EXPECT_EQ(slider->Value(), 10);
    slider->SetSilently(15);
    EXPECT_EQ(told.back(), 10);

    // The finger lands in the middle, which is 15 in either direction. Had the locked slider
    // followed it on to 100, the value would be 12.5.
    Input::InjectTouch(0, TouchPhase::Began, ScreenPoint({0, 0}));
    driver.Steps();
    slider->SetInteractable(false);
    Input::InjectTouch(0, TouchPhase::Moved, ScreenPoint({100, 0}));
    driver.Steps();
    EXPECT_EQ(slider->Value(), 15);
}

TEST_F(WidgetsTest, AScrollbarIsDraggedByItsHandle)
{
    auto bar = AddWidget<Scrollbar>({0, 0}, {50, 400});
    bar->handle = Add<LayoutRect>("handle", {0, 0}, {50, 0}, bar->Object());
    bar->SetDirection(SliderDirection::BottomToTop);
    // The handle takes up half of the bar, 200 of its 400 units, and leaves 200 units to travel.
    bar->SetSize(0.5f);
    EXPECT_EQ(bar->handle->AnchorMax().y, 0.5f);

    // The finger grips the handle, which lies between -200 and 0, and moves it by 100 of the 200
    // free units, so the value becomes 0.5. The lower edge of the handle is then at 0.5 * (1 -
    // 0.5) = 0.25 of the bar.
    driver.Drag(ScreenPoint({0, -150}), ScreenPoint({0, -50}));
    EXPECT_NEAR(bar->Value(), 0.5f, 0.01f);
    EXPECT_NEAR(bar->handle->AnchorMin().y, 0.25f, 0.01f);
}

TEST_F(WidgetsTest, AQuickFingerThrowsASlider)
{
    auto slider = AddWidget<InertiaSlider>({0, 0}, {400, 100});
    slider->SetRange(0, 100);
    // The path is the same for both calls, 200 units to the middle, and the number of steps sets
    // the speed: 1 unit a step with 200 of them, 20 units a step with 10. The slow finger leaves
    // the value at 50, the quick one carries it past 60.
    auto drag = [&](int32_t steps) {
        slider->SetValueInstant(0);
        driver.Drag(ScreenPoint({-200, 0}), ScreenPoint({0, 0}), steps);
        driver.Steps(30);
        return slider->ValueByInertia();
    };
    EXPECT_EQ(drag(200), 50);
    EXPECT_GT(drag(10), 60);
    EXPECT_EQ(slider->Value(), slider->ValueByInertia());
}

namespace {

class ScrollTest : public WidgetsTest {
protected:
    // The content becomes a child of the list and is centred in it, so its place is 0 when the
    // list is halfway down.
    template <class T> Ref<T> AddScroll(Vec2 contentSize)
    {
        auto scroll = AddWidget<T>({0, 0}, {400, 400});
        scroll->content = Add<LayoutRect>("content", {0, 0}, contentSize, scroll->Object());
        return scroll;
    }
};

}

TEST_F(ScrollTest, AListIsDraggedRollsOnAndComesBack)
{
    auto scroll = AddScroll<ScrollView>({400, 2000});
    // Position 1 is the top. The content is 2000 high in a view of 400, which leaves 1600 to
    // scroll, half of it either way from the middle: hence -800.
    scroll->SetPosition({0, 1});
    driver.Steps();
    EXPECT_EQ(scroll->Position().y, 1);
    EXPECT_EQ(scroll->content->AnchoredPosition(), Vec2(0, -800));

    int scrolled = 0;
    scroll->SCROLLED.Add(scroll.Get(), [&](Vec2) { ++scrolled; });
    // Pulling down at the top drags the content past its end, and the list brings it back after
    // the finger has gone. The 100 units sideways have no effect, as the content is just as wide
    // as the view.
    driver.Drag(ScreenPoint({0, 0}), ScreenPoint({100, -200}), 5);
    float released = scroll->content->AnchoredPosition().y;
    EXPECT_LT(released, -800) << "beyond its end";
    EXPECT_TRUE(driver.Until([&] { return scroll->Position().y == 1; }, 2));

    driver.Drag(ScreenPoint({0, -100}), ScreenPoint({0, 100}), 5);
    released = scroll->content->AnchoredPosition().y;
    driver.Steps(10);
    EXPECT_GT(scroll->content->AnchoredPosition().y, released + 20) << "rolls on";
    EXPECT_EQ(scroll->content->AnchoredPosition().x, 0);

    EXPECT_TRUE(driver.Until([&] { return scroll->Velocity() == Vec2(); }));
    // One more step lets the last movement of the roll be told before the counter is set to 0. A
    // list at rest must then stay quiet.
    driver.Steps();
    scrolled = 0;
    driver.Steps(10);
    EXPECT_EQ(scrolled, 0);
}

TEST_F(ScrollTest, AListFollowsTheFirstOfTwoFingers)
{
    auto scroll = AddScroll<ScrollView>({400, 2000});
    // The fingers start together and part, one going up and the other down, so the sign of the
    // result shows which of them the list obeys.
    for (float way : {0, 30, 60, 90}) {
        Input::InjectTouch(0, way == 0 ? TouchPhase::Began : TouchPhase::Moved, ScreenPoint({0, way}));
        Input::InjectTouch(1, way == 0 ? TouchPhase::Began : TouchPhase::Moved, ScreenPoint({0, -way}));
        driver.Steps();
    }
    EXPECT_NEAR(scroll->content->AnchoredPosition().y, 60, 0.1f); // the first 30 units only began the drag
    // The finger that did not lead the drag goes up, and the drag must outlast it.
    Input::InjectTouch(1, TouchPhase::Ended, ScreenPoint({0, -90}));
    driver.Steps();
    EXPECT_TRUE(scroll->IsDragged());
}

// A window grows and shrinks while it opens and closes, with a list that may be dragged just then.
TEST_F(ScrollTest, AListThatGrowsStaysUnderTheFinger)
{
    auto scroll = AddScroll<ScrollView>({400, 4000});
    // At a tenth of its size the list is 40 units high, so a finger between -15 and 15 is still on
    // it.
    scroll->GetTransform()->SetLocalScale(Vec3(0.1f));
    auto touch = [&](TouchPhase phase, float height) {
        Input::InjectTouch(0, phase, ScreenPoint({0, height}));
        driver.Steps();
        return scroll->content->AnchoredPosition().y;
    };
    touch(TouchPhase::Began, -15);
    float place = touch(TouchPhase::Moved, 15);
    // The same finger place now means another point inside the list, 15 units from its middle
    // where it was 150. The content must still move by just the 3 units that the finger goes next,
    // without a leap.
    scroll->GetTransform()->SetLocalScale(Vec3(1));
    EXPECT_NEAR(touch(TouchPhase::Moved, 18), place + 3, 0.01f);
    // At scale 0 no screen point can be turned back into a place inside the list, so the finger's
    // move is left out and the content stays.
    scroll->GetTransform()->SetLocalScale(Vec3(0));
    EXPECT_NEAR(touch(TouchPhase::Moved, 15), place + 3, 0.01f);
}

// A list that uses its rows again moves them to the other end and its content back. Nobody sees it.
TEST_F(ScrollTest, AHandlerMayShiftTheContentUnderTheFinger)
{
    auto scroll = AddScroll<ScrollView>({400, 4000});
    PointerEvent finger;
    // Ending the drag and beginning it again makes the list take the shifted place as its new
    // start. `finger` is captured by reference and gets its position before the touch is injected,
    // so the new drag begins where the finger is now.
    scroll->SCROLLED.Add(scroll.Get(), [&](Vec2) {
        if (scroll->content->AnchoredPosition().y < 200)
            return;
        scroll->OnEndDrag(finger);
        scroll->content->SetAnchoredPosition(Axis::Y, scroll->content->AnchoredPosition().y - 500);
        scroll->OnBeginDrag(finger);
    });
    // The content reaches 210 when the finger is at 240. There the handler moves it to -290, and
    // the two steps left bring it to -230.
    for (float height = 0; height <= 300; height += 30) {
        finger.position = ScreenPoint({0, height});
        Input::InjectTouch(0, height == 0 ? TouchPhase::Began : TouchPhase::Moved, finger.position);
        driver.Steps();
    }
    // The first 30 units only began the drag.
    EXPECT_NEAR(scroll->content->AnchoredPosition().y, 270 - 500, 0.1f);
    // The finger makes 30 units a step at 60 steps a second. The leap of 500 must not count as
    // speed.
    EXPECT_NEAR(scroll->Velocity().y, 30 * 60, 100);
}

TEST_F(ScrollTest, AListAtItsEndHandsTheFingerToTheOneAroundIt)
{
    auto around = AddScroll<ScrollView>({400, 2000});
    around->SetPosition({0, 0.5f});
    auto list = AddWidget<ScrollRectNested>({0, 0}, {400, 400}, around->Object());
    list->content = Add<LayoutRect>("rows", {0, 0}, {400, 1000}, list->Object());
    list->parentScroll = around;
    list->SetPosition({0, 1});
    driver.Steps();

    // Tells two things after a step: whether the inner list has left its top, and whether the
    // outer one has moved up from its middle.
    auto touch = [&](TouchPhase phase, float height) {
        Input::InjectTouch(0, phase, ScreenPoint({0, height}));
        driver.Steps();
        return std::tuple(list->Position().y < 0.99f, around->Position().y > 0.51f);
    };
    touch(TouchPhase::Began, 0);
    touch(TouchPhase::Moved, -40);
    // The inner list is at its top and cannot follow the finger down, so the outer one moves: 80
    // of its 1600 units are 0.05, enough to pass 0.51.
    EXPECT_EQ(touch(TouchPhase::Moved, -120), std::tuple(false, true));
    // With the outer list back in the middle, the way up is measured afresh. The finger has not
    // been lifted, so the stroke changes hands on its way.
    around->SetPosition({0, 0.5f});
    touch(TouchPhase::Moved, -80);
    EXPECT_EQ(touch(TouchPhase::Moved, 0), std::tuple(true, false));
    touch(TouchPhase::Ended, 0);
    EXPECT_FALSE(around->IsDragged());
}

TEST_F(ScrollTest, ShortContentStaysAtTheTop)
{
    auto scroll = AddScroll<ScrollView>({400, 100});
    driver.Drag(ScreenPoint({0, 0}), ScreenPoint({0, -100}));
    // Content 100 high in a view of 400 touches the top when its middle is at (400 - 100) / 2 =
    // 150.
    EXPECT_TRUE(driver.Until([&] { return scroll->content->AnchoredPosition().y == 150; }, 2));
}

TEST_F(ScrollTest, BarAndContentMoveTogether)
{
    auto scroll = AddScroll<ScrollView>({400, 800});
    auto bar = AddWidget<Scrollbar>({300, 0}, {50, 400});
    bar->SetDirection(SliderDirection::BottomToTop);
    // The bar is put in while the list is inactive, so the list is switched on with its bar in
    // place.
    SetActive(scroll, false);
    scroll->verticalBar = bar;
    SetActive(scroll, true);

    scroll->SetPosition({0, 0.75f});
    driver.Steps();
    EXPECT_FLOAT_EQ(bar->Value(), 0.75f);
    // The bar's size is the part of the content that is in view, 400 of 800.
    EXPECT_FLOAT_EQ(bar->Size(), 0.5f);
    // The other way round no step is needed: the list has its new position as soon as the bar's
    // value is set.
    bar->SetValue(0.25f);
    EXPECT_FLOAT_EQ(scroll->Position().y, 0.25f);
}

TEST_F(ScrollTest, PagesComeToRestInTheMiddle)
{
    std::string selected;
    auto pages = AddScroll<PageScroll>({1200, 400});
    pages->pageLabel = Add<Text>("label", {0, 300}, {200, 50});
    pages->SELECTED.Add(pages.Get(), [&](int32_t page) { selected += std::to_string(page); });
    for (float x : {-400, 0, 400})
        Add<LayoutRect>("page", {x, 0}, {400, 400}, pages->content->Object());
    // Called once the pages lie below the content. The first page is at -400, so the content rests
    // at 400 to bring it to the middle.
    pages->Reset();

    auto restsAt = [&](float x) {
        return driver.Until([&] { return std::abs(pages->content->AnchoredPosition().x - x) < 0.01f; }, 2);
    };
    EXPECT_TRUE(restsAt(400));
    driver.Drag(ScreenPoint({100, 0}), ScreenPoint({0, 0}), 3); // short but quick
    EXPECT_TRUE(restsAt(0));
    EXPECT_EQ(pages->pageLabel->GetText(), "2/3");
    // There is no page 7, so this call changes nothing, and `selected` holds no 7 at the end.
    pages->GoTo(7);
    pages->GoTo(2);
    EXPECT_TRUE(restsAt(-400));
    // Removing the last page while it is shown leads back to the one before it. The second call
    // finds no page 2 and does nothing. The move back is not told either, so `selected` stays
    // "12".
    pages->Remove(2);
    pages->Remove(2);
    EXPECT_EQ(pages->Current(), 1);
    EXPECT_EQ(pages->pageLabel->GetText(), "2/2");
    EXPECT_EQ(selected, "12");
}

TEST_F(ScrollTest, PagesPassStrokesUpAndDownOnToTheListAroundThem)
{
    auto list = AddScroll<ScrollView>({400, 2000});
    list->SetPosition({0, 1});
    // At the list's top its content lies at -800, which brings pages placed at 800 to the middle
    // of the canvas, under the finger.
    auto pages = Add<PageScroll>("pages", {0, 800}, {400, 400}, list->content->Object());
    // `Add` gives the pages no image as `AddWidget` would, so they need a graphic of their own to
    // be touched.
    pages->Object()->Add<Graphic>();
    pages->content = Add<LayoutRect>("content", {0, 0}, {800, 400}, pages->Object());
    for (float x : {-200, 200})
        Add<LayoutRect>("page", {x, 0}, {400, 400}, pages->content->Object());
    pages->Reset();
    driver.Steps();

    // The stroke goes 200 up and 10 aside, so it belongs to the list and the page stays. The
    // second drag has these the other way round.
    driver.Drag(ScreenPoint({0, -100}), ScreenPoint({10, 100}), 5);
    EXPECT_LT(list->Position().y, 1);
    EXPECT_EQ(pages->Current(), 0);
    float place = list->Position().y;
    // The list may still be rolling from the stroke, which would spoil the comparison with `place`
    // further down.
    list->StopMovement();
    driver.Drag(ScreenPoint({100, 0}), ScreenPoint({-100, 10}), 5);
    EXPECT_EQ(pages->Current(), 1);
    EXPECT_EQ(list->Position().y, place);

    Input::InjectTouch(1, TouchPhase::Began, ScreenPoint({0, 100}));
    driver.Steps();
    Input::InjectTouch(1, TouchPhase::Moved, ScreenPoint({0, 300}));
    driver.Steps();
    EXPECT_TRUE(list->IsDragged());
    // The pages have handed this drag on to the list. When they go, they must end it there too, or
    // the list would go on waiting for the finger.
    pages->Object()->SetActive(false); // under the finger
    EXPECT_FALSE(list->IsDragged());
}

// In their first frame already, not one frame later, when the layout has run.
TEST_F(ScrollTest, PagesLieInPlaceFromTheFirstFrameOn)
{
    auto pages = AddScroll<PageScroll>({1200, 400});
    pages->content->Object()->Add<Row>()->SetSpacing(50);
    for (int i = 0; i < 3; ++i)
        Add<LayoutRect>("page", {0, 0}, {300, 400}, pages->content->Object());
    pages->Reset();
    pages->GoTo(1);
    driver.Steps();
    float place = pages->content->AnchoredPosition().x;
    // The row sets the pages from the left edge at -600. The first has its middle at -450 and the
    // second 300 + 50 further on, at -100, so the content must lie at 100.
    EXPECT_EQ(place, 100);
    driver.Steps();
    EXPECT_EQ(pages->content->AnchoredPosition().x, place);
}

TEST_F(ScrollTest, ADropdownOpensItsList)
{
    std::string told;
    auto dropdown = AddWidget<Dropdown>({0, 500}, {400, 100});
    dropdown->caption = Add<Text>("caption", {0, 0}, {400, 100}, dropdown->Object());
    auto list = AddScroll<ScrollView>({400, 0});
    list->Object()->SetParent(dropdown->Object(), true);
    dropdown->list = list;
    auto row = AddWidget<Button>({0, 0}, {400, 100}, list->Object());
    Add<Text>("name", {0, 0}, {400, 100}, row->Object());
    // The row is a pattern for the options. It sleeps, so its own text is not among the visible
    // ones.
    row->Object()->Sleep();
    dropdown->row = row;
    dropdown->Close();
    // The first option becomes the caption when it is added, yet it is not told, as `told` holds
    // just "German" in the end.
    dropdown->CHANGED.Add(dropdown.Get(), [&](int32_t option) { told += dropdown->Options()[option]; });
    for (const char* option : {"English", "German", "French"})
        dropdown->Add(option);
    EXPECT_EQ(dropdown->caption->GetText(), "English");

    driver.Tap(ScreenPoint({0, 500}));
    // The first "English" is the caption, and the other three are the rows of the open list.
    EXPECT_EQ(driver.VisibleTexts(), (std::vector<std::string>{"English", "English", "German", "French"}));
    EXPECT_TRUE(driver.Press("German"));
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(dropdown->caption->GetText(), "German");

    driver.Tap(ScreenPoint({0, 500}));
    // A tap far away from both the button and its list closes the list.
    driver.Tap(ScreenPoint({0, -800}));
    EXPECT_FALSE(dropdown->IsOpen());
    dropdown->Open();
    // Opening an open list must not add its rows again: the caption and three rows make 4 texts.
    dropdown->Open();
    EXPECT_EQ(driver.VisibleTexts().size(), 4u);
    SetActive(dropdown, false); // as its window does
    SetActive(dropdown, true);
    EXPECT_FALSE(dropdown->IsOpen());
    // With three options 9 is out of range, so nothing is told.
    dropdown->SetValue(9);
    EXPECT_EQ(told, "German");

    // A window's own layer lies above its canvas.
    Canvas::SetSortingLayers({"Windows"});
    auto window = AddWidget<Canvas>({0, 0}, {1000, 1600});
    window->overridesOrder = true;
    window->sortingLayer = "Windows";
    dropdown->Object()->SetParent(window->Object());
    // The dropdown now lies in a window whose layer is drawn above the canvas. Its list must come
    // out above that window, or the finger would not reach "French".
    dropdown->Open();
    driver.Steps();
    EXPECT_TRUE(driver.Press("French"));

    dropdown->Open();
    dropdown->SetInteractable(false);
    driver.Steps();
    EXPECT_FALSE(dropdown->IsOpen());
    dropdown->Open();
    dropdown->Clear(); // nobody can choose what is no longer there
    EXPECT_FALSE(dropdown->IsOpen());
}

// --- Indicators

TEST_F(WidgetsTest, ANewTextEndsACount)
{
    auto text = Add<Text>("text", {0, 0}, {200, 100});
    // Counts from 0 to 1000 in one second. The second count begins while this one is halfway.
    CountIn(text, 0, 1000, 1, WriteInFull);
    driver.Steps(30);
    EXPECT_NE(text->GetText(), "0");
    CountIn(text, 5000, 2000, 1, WriteInFull);
    driver.Steps(45);
    // This compares texts, not numbers. What the second count writes on its way from 5,000 sorts
    // after "2,000", while the "1,000" of the first count would not.
    EXPECT_GT(text->GetText(), "2,000");
    driver.Steps(45);
    EXPECT_EQ(text->GetText(), "2,000");

    Tween late = CountIn(text, 0, 9, 1, WriteInFull).After(1);
    text->SetText("0"); // the text is "0" already, but this still ends the counting
    // Two and a half seconds are more than the wait and the count together, so a count still alive
    // would have written its 9.
    driver.Steps(150);
    EXPECT_FALSE(late.IsRunning());
    EXPECT_EQ(text->GetText(), "0");
}

TEST_F(WidgetsTest, AProgressBarLooksCompleteOnlyAtItsEnd)
{
    auto bar = Add<ProgressBar>("bar", {0, 0}, {0, 40});
    bar->fill = Add<Image>("fill", {0, 0}, {0, 0}, bar->Object());
    RectOf(*bar->fill)->SetAnchors({0, 0}, {1, 1});
    bar->SetPart(0.01f);
    // The bar has no width yet, so the part is shown as it is.
    EXPECT_FLOAT_EQ(bar->fill->FillAmount(), 0.01f);

    RectOf(*bar)->SetSizeDelta({400, 40});
    driver.Steps(1);
    // Between the ends a tenth of the width, 40 of 400 units, is kept back on either side: 0.1 +
    // 0.8 * 0.01 = 0.108 and 0.1 + 0.8 * 0.99 = 0.892. Exactly 0 and 1 are shown as they are, so a
    // bar that is nearly full does not look full.
    for (auto [part, shown] :
        {std::pair(0.f, 0.f), {0.01f, 0.108f}, {0.5f, 0.5f}, {0.99f, 0.892f}, {1.f, 1.f}}) {
        bar->SetPart(part);
        EXPECT_FLOAT_EQ(bar->fill->FillAmount(), shown);
    }

    bar->MoveTo(0, 1);
    driver.Steps(30);
    bar->SetPart(0.5f); // ends the motion
    // These steps would have taken the motion to its end at 0, so a fill of 0.5 shows that it has
    // stopped.
    driver.Steps(60);
    EXPECT_FLOAT_EQ(bar->fill->FillAmount(), 0.5f);
}

TEST_F(WidgetsTest, StepsHaveEqualShares)
{
    // Each goal is worth a third, however far it is from the one before. 20 points are the first
    // third and half of the way from 10 to 30, so 1/3 + 1/6 = 0.5. Points past the last goal still
    // give 1.
    constexpr std::array<int64_t, 3> goals{10, 30, 60};
    for (auto [points, part] : {std::pair(0, 0.f), {5, 1 / 6.f}, {10, 1 / 3.f}, {20, 0.5f}, {60, 1}, {99, 1}})
        EXPECT_FLOAT_EQ(PartOfSteps(points, goals), part) << points;

    auto row = Add<StepRow>("steps", {0, 0}, {300, 40});
    for (float size : {20.f, 20.f, 80.f})
        Add<Graphic>("step", {}, {size, size}, row->Object());
    // The row is 300 wide and gives 100 to each step. A step lies at the right end of its share,
    // -150 + 100 = -50 for the first, and the wide third one shifts nothing.
    driver.Steps();
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(row->Object()->Children()[i]->GetTransform()->LocalPosition(), Vec3(-50 + 100 * i, 0, 0));
}

TEST_F(WidgetsTest, TabsRefuseToShowWhatIsNotThere)
{
    auto tabs = Add<Tabs>("tabs", {0, 0}, {400, 100});
    for (int i = 0; i < 3; ++i)
        tabs->toggles.Add(AddWidget<Toggle>({0, 0}, {100, 100}));
    tabs->Choose(2);
    // Announced before the two calls that log it. -1 and 3 are the nearest indices outside the
    // three tabs.
    ExpectError("Can't activate tab with index:");
    tabs->Choose(-1);
    tabs->Choose(3);
    EXPECT_EQ(tabs->Chosen(), 2);
    EXPECT_TRUE(tabs->toggles[2]->IsOn());
}
