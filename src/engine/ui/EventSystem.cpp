/*
 * Turns the frame's touches and the mouse into calls of handlers on scene objects. A touch that
 * begins becomes a press, which fixes the objects that hear of the finger. Moving far enough makes
 * it a drag and costs it the click; its end lets everything go before a click is told. Handlers
 * may disable the system or switch objects off in the middle of this, so such states are asked for
 * again between calls.
 */
#include "engine/ui/EventSystem.h"

#include "base/Console.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// Set on enabling and left as it is on disabling, so Update() has to check that it is enabled.
static Ref<EventSystem> current;

Ref<EventSystem> EventSystem::Current()
{
    return current;
}

// --- Who hears of it

static Ref<SceneObject> TopmostAt(const Vec2& point)
{
    std::vector<Ref<Graphic>> graphics = GraphicsAt(point);
    return graphics.empty() ? nullptr : graphics.front()->Object();
}

// Calls every active handler of this kind on the object. The check comes right before each call,
// so one that an earlier handler has disabled is skipped. What a handler throws is logged and
// stops neither the others nor the caller.
template <class Handler>
static void Tell(const Ref<SceneObject>& object, void (Handler::*handle)(PointerEvent&), PointerEvent& event)
{
    if (!object)
        return;
    for (const Ref<Component>& component : object->GetAll<Component>()) {
        auto* handler = dynamic_cast<Handler*>(component.Get());
        if (!handler || !component->IsActiveAndEnabled())
            continue;
        try {
            (handler->*handle)(event);
        } catch (...) {
            // The handler may have destroyed its own component before it threw.
            Console::CaughtException(component ? component->ToString() : "pointer event");
        }
    }
}

// Unlike FindHandler(), this also asks the handler whether it takes this finger. One that refuses
// leaves the drag to an object further up.
static Ref<SceneObject> FindDraggable(Ref<SceneObject> object, int64_t finger)
{
    auto isDragged = [=](const Ref<Component>& component) {
        auto* handler = dynamic_cast<DragHandler*>(component.Get());
        return handler && component->IsActiveAndEnabled() && handler->IsDraggedBy(finger);
    };
    while (object && std::ranges::none_of(object->GetAll<Component>(), isDragged))
        object = object->Parent();
    return object;
}

// --- From touches to events

void EventSystem::OnEnable()
{
    current = this;
}

// Held objects hear of the release and of the end of a drag, but of no click.
void EventSystem::OnDisable()
{
    for (Press& press : _presses)
        LetGo(press);
}

void EventSystem::Update()
{
    // The current system is looked up before each step, as a handler of a touch may have disabled
    // or replaced it.
    for (auto handle : {&EventSystem::HandleTouches, &EventSystem::HandleMouse}) {
        if (current && current->IsActiveAndEnabled())
            (current.Get()->*handle)();
    }
}

void EventSystem::HandleTouches()
{
    for (const Touch& touch : Input::Touches()) {
        if (!IsActiveAndEnabled())
            return;
        auto isOwn = [&](const Press& press) { return press.event.finger == touch.finger; };
        if (touch.phase == TouchPhase::Began) {
            // A press left over from the same finger would be found first below and get the events
            // of the new one.
            std::erase_if(_presses, isOwn);
            // A touch now at 110 with a delta of 10 begins at 100; the Move() below takes it to
            // 110 within the same frame.
            Vec2 start = touch.position - touch.delta; // it may have moved since
            Begin(_presses.emplace_back(
                PointerEvent{.finger = touch.finger, .position = start, .pressPosition = start}));
        }
        auto press = std::ranges::find_if(_presses, isOwn);
        // A touch that began while the system was disabled has no press and is passed over.
        if (press == _presses.end())
            continue;

        press->event.position = touch.position;
        press->event.delta = touch.delta;
        if (touch.delta != Vec2())
            Move(*press);
        if (touch.IsOver()) {
            // A touch that is over in any other way than Ended is released without a click.
            End(*press, touch.phase == TouchPhase::Ended);
            std::erase_if(_presses, isOwn);
        }
    }
}

void EventSystem::HandleMouse()
{
    PointerEvent event{.position = Input::PrimaryPointer().position, .wheel = Input::Wheel()};
    // The stronger direction wins: a wheel of 1 and a sideways 3 give -3.
    if (float sideways = Input::SidewaysWheel(); std::abs(sideways) > std::abs(event.wheel))
        event.wheel = -sideways; // to the right is onwards, as towards the player
    event.delta = event.position - std::exchange(_mouse, event.position);
    if (event.wheel != 0)
        Tell(FindHandler<WheelHandler>(TopmostAt(event.position)), &WheelHandler::OnWheel, event);
    // While there are touches, Move() tells the move handlers itself.
    if (event.delta != Vec2() && Input::Touches().empty())
        Tell(FindHandler<MoveHandler>(TopmostAt(event.position)), &MoveHandler::OnPointerMove, event);
}

void EventSystem::Begin(Press& press)
{
    Ref<SceneObject> hit = TopmostAt(press.event.position);
    press.pressed = FindHandler<PressHandler>(hit);
    press.clickable = FindHandler<ClickHandler>(hit);
    press.draggable = FindDraggable(hit, press.event.finger);

    // This comes before OnPointerDown, so a handler may select its object there and keep it
    // selected.
    if (_selected && !(hit && hit->IsBelow(*_selected)))
        Select(nullptr);
    Tell(press.pressed, &PressHandler::OnPointerDown, press.event);
    Tell(press.draggable, &DragHandler::OnPotentialDrag, press.event);
}

void EventSystem::Move(Press& press)
{
    PointerEvent& event = press.event;
    Tell(FindHandler<MoveHandler>(TopmostAt(event.position)), &MoveHandler::OnPointerMove, event);

    // A sixteenth of an inch: 10 pixels at 160 dpi.
    const float unrest = Screen::Dpi() / 16; // a finger that presses never lies quite still
    if (press.draggable && !press.isDragged && distance(event.position, event.pressPosition) >= unrest) {
        press.isDragged = true;
        press.clickable = nullptr;
        // Another object that was pressed is released before the drag begins. If it is the dragged
        // object itself, it stays pressed until LetGo().
        if (press.pressed != press.draggable)
            Tell(std::exchange(press.pressed, nullptr), &PressHandler::OnPointerUp, event);
        Tell(press.draggable, &DragHandler::OnBeginDrag, event);
    }
    if (press.isDragged)
        Tell(press.draggable, &DragHandler::OnDrag, event);
}

void EventSystem::End(Press& press, bool isClick)
{
    Ref<SceneObject> clicked = isClick ? std::exchange(press.clickable, nullptr) : nullptr;
    // A click needs the same click handler under the finger at the end as at the start. This is
    // settled before LetGo(), whose handlers may change what lies there.
    isClick = clicked && clicked == FindHandler<ClickHandler>(TopmostAt(press.event.position));
    LetGo(press);
    if (isClick)
        Tell(clicked, &ClickHandler::OnPointerClick, press.event);
}

// Each object is taken out of the press before it is told, so a second call tells nobody twice. A
// draggable that heard only OnPotentialDrag gets no OnEndDrag.
void EventSystem::LetGo(Press& press)
{
    press.clickable = nullptr;
    Tell(std::exchange(press.pressed, nullptr), &PressHandler::OnPointerUp, press.event);
    if (Ref<SceneObject> dragged = std::exchange(press.draggable, nullptr); press.isDragged)
        Tell(dragged, &DragHandler::OnEndDrag, press.event);
}

}
