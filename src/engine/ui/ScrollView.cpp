/*
 * Moves a content behind its viewport by finger, wheel, scrollbar or call. Ways are reckoned in
 * the viewport's space: SeenEnds gives the corners of the content, and MissingWay the gap that
 * dragging, rolling and the wheel have to close. While a finger holds the content, OnLateUpdate
 * measures its speed; afterwards Roll uses that speed up. SCROLLED is raised there too, at most
 * once a frame, whatever moved the content.
 */
#include "engine/ui/ScrollView.h"

#include "base/Time.h"

#include <glm/common.hpp>

namespace Engine {

// --- Where the content is

// Reckoned without the world, where a unit is so small that the content would never quite rest.
Rect ScrollView::Seen(const Ref<LayoutRect>& part) const
{
    Rect rect = part->GetRect();
    Ref<SceneObject> shown = ShownRect()->Object();
    // Climbs from the part to the viewport, scaling before shifting at each parent: 0 to 100 with
    // scale 2 and place 10 becomes 10 to 210. Rotation is left out.
    for (Ref<SceneObject> object = part->Object(); object && object != shown; object = object->Parent()) {
        Vec2 place = object->GetTransform()->LocalPosition(), scale = object->GetTransform()->LocalScale();
        rect = Rect::Between(rect.Min() * scale + place, rect.Max() * scale + place);
    }
    return rect;
}

ScrollView::Ends ScrollView::SeenEnds() const
{
    Rect all = Seen(content);
    return {all.Min(), all.Max()};
}

void ScrollView::MoveOrigin(const Vec2& way)
{
    // All three shift alike, so that neither a running drag nor the measured speed nor SCROLLED
    // takes this for a movement.
    content->SetAnchoredPosition(content->AnchoredPosition() + way);
    _wantedPlace += way;
    _toldPosition += way;
}

// A content that is smaller than what could be shown lies left and at the top.
Vec2 ScrollView::MissingWay() const
{
    Ends all = SeenEnds();
    Rect shown = ShownRect()->GetRect();
    // The way must lie between these two. A content from -150 to 50 behind a view from 0 to 100
    // gives 50 and 150, so it moves by 50. If the content is smaller, they change order, which
    // std::clamp doesn't allow; hence the cases below.
    Vec2 least = shown.Max() - all.max, most = shown.Min() - all.min;
    Vec2 way{least.x > most.x ? most.x : std::clamp(0.f, least.x, most.x),
        least.y > most.y ? least.y : std::clamp(0.f, least.y, most.y)};
    return {std::abs(way.x) > noise ? way.x : 0, std::abs(way.y) > noise ? way.y : 0};
}

Vec2 ScrollView::Position() const
{
    Ends all = SeenEnds();
    Rect shown = ShownRect()->GetRect();
    // With 300 units of content in a view of 100, 200 are hidden; if 50 of them lie below, the
    // position is 0.25. Pulled beyond an end, it leaves the range from 0 to 1.
    Vec2 hidden = all.max - all.min - shown.Size(), below = shown.Min() - all.min;
    return {hidden.x > 0 ? below.x / hidden.x : 0, hidden.y > 0 ? below.y / hidden.y : 1};
}

void ScrollView::SetPosition(const Vec2& position)
{
    SetPosition(Axis::X, position.x);
    SetPosition(Axis::Y, position.y);
}

void ScrollView::SetPosition(Axis axis, float position)
{
    Ends all = SeenEnds();
    Rect shown = ShownRect()->GetRect();
    auto i = static_cast<int>(axis);
    float hidden = all.max[i] - all.min[i] - shown.Size()[i];
    Vec2 way{};
    // The reverse of Position: with 200 hidden and 50 below, position 1 moves the content by 50 -
    // 200 = -150. This doesn't go through MoveBy, so it also works along an axis that is locked
    // for the player.
    way[i] = hidden > 0 ? shown.Min()[i] - all.min[i] - position * hidden : MissingWay()[i];
    SetContentPosition(content->AnchoredPosition() + way);
}

void ScrollView::BringIntoView(const Ref<LayoutRect>& part)
{
    StopMovement();
    Rect seen = Seen(part), shown = ShownRect()->GetRect();
    // A part from 80 to 130 in a view from 0 to 100 moves by -30, one that is in view by 0. The
    // next step takes back whatever would open a gap at an end.
    MoveBy(max(shown.Min() - seen.Min(), Vec2(0)) + min(shown.Max() - seen.Max(), Vec2(0)));
    MoveBy(MissingWay());
}

void ScrollView::SetContentPosition(const Vec2& anchoredPosition)
{
    content->SetAnchoredPosition(anchoredPosition);
}

void ScrollView::MoveBy(const Vec2& way)
{
    SetContentPosition(content->AnchoredPosition() + way * Vec2(horizontal, vertical));
}

// --- Dragging

void ScrollView::OnBeginDrag(PointerEvent& event)
{
    if (IsDragged())
        return;
    _finger = event.finger;
    _fingerPlace = event.position;
    _wantedPlace = content->AnchoredPosition();
}

void ScrollView::OnDrag(PointerEvent& event)
{
    if (_finger != event.finger)
        return;
    Ref<LayoutRect> shown = ShownRect();
    // Summed up apart from the real place, so that the resistance below applies once to the
    // finger's whole way: 80 units beyond the end show as 40, and on the way back the content
    // meets the finger at the end.
    _wantedPlace += shown->ScreenToLocal(event.position) - shown->ScreenToLocal(_fingerPlace);
    _fingerPlace = event.position;
    MoveBy(_wantedPlace - content->AnchoredPosition());
    MoveBy(MissingWay() * 0.5f); // beyond its ends it follows unwillingly
}

void ScrollView::OnEndDrag(PointerEvent& event)
{
    if (_finger == event.finger)
        _finger.reset();
}

void ScrollView::OnWheel(PointerEvent& event)
{
    constexpr float wayOfATurn = 100;
    // Where both axes are free, the wheel moves the content along its height only. Unlike a drag,
    // it stops at the ends at once.
    MoveBy(Vec2(vertical ? 0 : event.wheel, -event.wheel) * wayOfATurn);
    MoveBy(MissingWay());
}

// --- Each frame

void ScrollView::OnEnable()
{
    for (const Ref<Scrollbar>& bar : {horizontalBar, verticalBar}) {
        if (bar)
            bar->CHANGED.Add(this, &ScrollView::FollowBar);
    }
}

void ScrollView::OnDisable()
{
    // A finger that was kept would make OnBeginDrag refuse the next one after the object is
    // enabled again.
    LetGo();
    StopMovement();
    for (const Ref<Scrollbar>& bar : {horizontalBar, verticalBar}) {
        if (bar)
            bar->CHANGED.Remove(this, &ScrollView::FollowBar);
    }
}

void ScrollView::OnLateUpdate()
{
    if (!content)
        return;
    float seconds = Time::UnscaledDelta();
    if (!IsDragged())
        Roll(seconds);
    else if (seconds > 0)
        _velocity = Lerp(_velocity, (content->AnchoredPosition() - _toldPosition) / seconds, seconds * 20);

    // Before the return below, since the content can change its size without moving.
    ShowBars();
    if (content->AnchoredPosition() == _toldPosition)
        return;
    SCROLLED.Invoke(Position());
    if (content)
        _toldPosition = content->AnchoredPosition(); // a handler may have moved it on
}

void ScrollView::Roll(float seconds)
{
    // A gap along a locked axis can't be closed, and would otherwise keep this from coming to
    // rest.
    Vec2 missing = MissingWay() * Vec2(horizontal, vertical);
    if (_velocity == Vec2() && missing == Vec2())
        return;

    Vec2 way{};
    for (int axis : {0, 1}) {
        bool isBeyond = missing[axis] != 0;
        // Exponential, so that the slowing doesn't depend on the frame rate; beyond an end it is
        // ten times as strong. The gap closes likewise, by about 15 percent in a sixtieth of a
        // second.
        _velocity[axis] *= std::exp(-seconds * (isBeyond ? 20 : 2));
        if (std::abs(_velocity[axis]) < 1)
            _velocity[axis] = 0;
        way[axis] = _velocity[axis] * seconds + missing[axis] * (1 - std::exp(-seconds * 10));
        // The last half unit is done in one step, as the exponential alone would only come nearer
        // and nearer.
        if (_velocity[axis] == 0 && std::abs(missing[axis]) < 0.5f)
            way[axis] = missing[axis];
    }
    MoveBy(way);
}

// --- Scrollbars

void ScrollView::FollowBar(float)
{
    StopMovement();
    if (horizontalBar)
        SetPosition(Axis::X, horizontalBar->Value());
    if (verticalBar)
        SetPosition(Axis::Y, verticalBar->Value());
}

void ScrollView::ShowBars()
{
    if (!horizontalBar && !verticalBar)
        return;
    Ends all = SeenEnds();
    // At least 1, so that an empty content doesn't divide by zero. A view of 100 on 400 units
    // gives a handle of 0.25.
    Vec2 size = ShownRect()->Size() / glm::max(all.max - all.min, 1.f), position = Position();
    auto show = [](const Ref<Scrollbar>& bar, float size, float position) {
        if (!bar)
            return;
        SetActive(bar, size < 1);
        bar->SetSize(size);
        // Silently, because CHANGED would call FollowBar, and that stops the movement.
        bar->SetSilently(position);
    };
    show(horizontalBar, size.x, position.x);
    show(verticalBar, size.y, position.y);
}

}
