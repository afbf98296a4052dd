#pragma once

#include "base/Color.h"
#include "base/Ease.h"
#include "base/Event.h"
#include "base/Task.h"
#include "base/Vector.h"

namespace Base {
class Curve;
}

namespace Engine {

class Image;
class ScrollView;
class Slider;
class TweenState;
enum class Axis : uint8_t;

// What a tween changes: an object, or any component of it. When it is destroyed, the tween ends silently, and
// so does a sequence that has nothing else to change.
using TweenTarget = Ref<Tracked>;

enum class PathKind {
    Smooth, // through all points, in even curves
    Bezier, // three points for each piece: two that it leans towards, and its end
};

// A change that takes its time. It runs by itself, whether or not anybody keeps this handle.
//
//     Tween::Move(_card, place, 0.3f).With(Ease::OutBack).Then(this, &CardView::OnLanded);
//     co_await Tween::Fade(_group, 0, 0.2f);
//
// The way begins where the target stands when the tween starts, which is with the next frame or after its
// delay. Without any time the target gets its new value at once, and the end is told with the next frame. A
// tween without a target only tells its end.
class Tween {
public:
    Tween() = default; // reads as over

    // --- What moves

    static Tween Move(const TweenTarget& target, const Vec3& to, float seconds); // in the world
    static Tween Move(const TweenTarget& target, Axis axis, float to, float seconds);
    static Tween MoveLocal(const TweenTarget& target, const Vec3& to, float seconds); // in the parent
    static Tween MoveLocal(const TweenTarget& target, Axis axis, float to, float seconds);
    static Tween MoveAnchored(const TweenTarget& target, const Vec2& to, float seconds);
    static Tween MoveAnchored(const TweenTarget& target, Axis axis, float to, float seconds);
    // Moves it in the world, with so many jumps on the way.
    static Tween Jump(const TweenTarget& target, const Vec3& to, float height, int32_t jumps, float seconds);
    // Moves it from where it stands along these points, at an even speed.
    static Tween Path(const TweenTarget& target, std::span<const Vec3> points, float seconds,
        PathKind kind = PathKind::Smooth);

    // Angles in the parent: the shortest way, or all of it, several rounds if need be.
    static Tween Rotate(const TweenTarget& target, const Vec3& degrees, float seconds);
    static Tween Spin(const TweenTarget& target, const Vec3& degrees, float seconds);

    static Tween Scale(const TweenTarget& target, const Vec3& to, float seconds);
    static Tween Scale(const TweenTarget& target, float to, float seconds);
    static Tween Resize(const TweenTarget& target, const Vec2& sizeDelta, float seconds);

    // Shakes it and leaves it as it was. Vibrato is the number of swings in a second; elasticity tells how
    // far it swings back beyond its place.
    static Tween PunchPosition(const TweenTarget& target, const Vec3& way, float seconds,
        int32_t vibrato = 10, float elasticity = 1);
    static Tween PunchRotation(const TweenTarget& target, const Vec3& degrees, float seconds,
        int32_t vibrato = 10, float elasticity = 1);
    static Tween PunchScale(const TweenTarget& target, const Vec3& growth, float seconds,
        int32_t vibrato = 10, float elasticity = 1);

    // --- What else changes

    // A graphic, a text or a group; of an object the group counts first.
    static Tween Fade(const TweenTarget& target, float alpha, float seconds);
    static Tween Tint(const TweenTarget& target, const Color& to, float seconds);
    static Tween Fill(const Ref<Image>& target, float amount, float seconds);
    static Tween Slide(const Ref<Slider>& target, float value, float seconds);
    static Tween Scroll(const Ref<ScrollView>& target, const Vec2& position, float seconds);

    // Changes any value of the owner: int32_t, int64_t, float, Vec2, Vec3 or Color.
    template <class Value>
    static Tween Change(const TweenTarget& owner, std::type_identity_t<std::function<Value()>> get,
        std::type_identity_t<std::function<void(const Value&)>> set, Value to, float seconds);
    template <class Value>
    static Tween Change(const TweenTarget& owner, Value from, Value to, float seconds,
        std::type_identity_t<std::function<void(const Value&)>> set);

    // --- How it moves

    Tween With(Ease ease) const;
    Tween With(const Curve& curve) const; // from 0 to 1 in a time of 1
    Tween After(float seconds) const;

    static constexpr int32_t endless = -1;
    Tween Repeat(int32_t times = endless) const;
    Tween BackAndForth(int32_t times = endless) const; // each way counts

    // --- What it tells: a method of an object, or an owner and a function

    template <class... Handler> Tween OnStart(Handler&&... handler) const
    {
        return Add(Moment::Start, std::forward<Handler>(handler)...);
    }
    template <class... Handler> Tween OnUpdate(Handler&&... handler) const // whenever it has moved
    {
        return Add(Moment::Update, std::forward<Handler>(handler)...);
    }
    template <class... Handler> Tween Then(Handler&&... handler) const // at its end
    {
        return Add(Moment::End, std::forward<Handler>(handler)...);
    }
    // Awaiting a tween lasts until it is over, however that came about.
    Task<> GetTask() const;

    // --- What becomes of it

    // Whether an end is still to come, even if the tween is paused.
    bool IsRunning() const { return Find() != nullptr; }
    void Pause() const;
    void Resume() const;
    void Rewind() const; // to its start, where it pauses
    void Kill() const;   // leaves the value as it is and tells nothing
    void Finish() const; // jumps to the end and tells it

    static void KillAll(const TweenTarget& target);
    static bool AnyRunning(const TweenTarget& target);

private:
    friend class Sequence;
    friend class TweenState;

    explicit Tween(TweenState& state);
    TweenState* Find() const; // none when it is over

    enum class Moment : uint8_t { Start, Update, End };

    template <class... Handler> Tween Add(Moment moment, Handler&&... handler) const
    {
        if (Event<>* event = EventOf(moment))
            event->Add(std::forward<Handler>(handler)...);
        return *this;
    }
    Event<>* EventOf(Moment moment) const;

    TweenState* _state = nullptr;
    uint32_t _number = 0; // the state serves one tween after the other
};

// Tweens that belong together. An ease counts for the whole.
//
//     Sequence().Append(Tween::Scale(_icon, 1.2f, 0.1f))
//         .Append(Tween::Scale(_icon, 1, 0.2f))
//         .Join(Tween::Fade(_icon, 0, 0.2f))
//         .Then(this, &RewardView::Close);
//
// Time that is left over at the end of one step counts for the next one.
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(const Tween& tween); // after everything
    Sequence& Join(const Tween& tween);   // together with the last one that was appended
    Sequence& Insert(float at, const Tween& tween);
    Sequence& Wait(float seconds); // before what is appended next
    template <class... Handler> Sequence& Call(Handler&&... handler)
    {
        return Append(Sequence().Then(std::forward<Handler>(handler)...));
    }

private:
    float Length() const;

    float _joint = 0; // where the last one begins
};

}
