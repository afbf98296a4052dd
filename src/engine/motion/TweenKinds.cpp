/*
 * Builds the tweens that move, turn, scale, fade and otherwise change things in a scene. A public
 * function of Tween picks an Access, the getter and setter of one property, and Begin finds the
 * component that has it, takes a TweenState from the pool and constructs a Motion inside.
 * TweenState then drives the motion: Start notes where the target stands when the tween's turn
 * comes, and Show sets the value for a part of the way. Punches also share a list of those now
 * swinging, so that overlapping ones return to the same place.
 */
#include "base/Numbers.h"
#include "base/Rotation.h"
#include "engine/motion/PathMotion.h"
#include "engine/motion/TweenState.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/WorldText.h"

#include <cmath>
#include <numbers>

#include <glm/gtc/quaternion.hpp>

namespace Engine {

namespace {

// One property of a kind of thing.
template <class Owner, class Type> struct Access {
    // Returns a copy, which lets AxisMotion change one component before it writes the whole back.
    Type (*get)(const Owner&);
    void (*set)(Owner&, const Type&);
};

// Motions keep references to these objects and PunchMotion compares their addresses, so each
// property needs a single object that lasts. With a local copy the reference would dangle, and
// punches of one property wouldn't recognise each other.
constexpr Access<Transform, Vec3> worldPosition{
    [](const Transform& transform) { return transform.Position(); },
    [](Transform& transform, const Vec3& position) { transform.SetPosition(position); }};
constexpr Access<Transform, Vec3> localPosition{
    [](const Transform& transform) { return transform.LocalPosition(); },
    [](Transform& transform, const Vec3& position) { transform.SetLocalPosition(position); }};
constexpr Access<Transform, Vec3> localAngles{
    [](const Transform& transform) { return transform.LocalEulerAngles(); },
    [](Transform& transform, const Vec3& degrees) { transform.SetLocalEulerAngles(degrees); }};
constexpr Access<Transform, Quat> localRotation{
    [](const Transform& transform) { return transform.LocalRotation(); },
    [](Transform& transform, const Quat& rotation) { transform.SetLocalRotation(rotation); }};
constexpr Access<Transform, Vec3> localScale{
    [](const Transform& transform) { return transform.LocalScale(); },
    [](Transform& transform, const Vec3& scale) { transform.SetLocalScale(scale); }};
constexpr Access<LayoutRect, Vec2> anchoredPosition{
    [](const LayoutRect& rect) { return rect.AnchoredPosition(); },
    [](LayoutRect& rect, const Vec2& position) { rect.SetAnchoredPosition(position); }};
constexpr Access<LayoutRect, Vec2> sizeDelta{[](const LayoutRect& rect) { return rect.SizeDelta(); },
    [](LayoutRect& rect, const Vec2& size) { rect.SetSizeDelta(size); }};
constexpr Access<Image, float> fillAmount{[](const Image& image) { return image.FillAmount(); },
    [](Image& image, const float& amount) { image.SetFillAmount(amount); }};
constexpr Access<Slider, float> sliderValue{[](const Slider& slider) { return slider.Value(); },
    [](Slider& slider, const float& value) { slider.SetValue(value); }};
constexpr Access<ScrollView, Vec2> scrollPosition{[](const ScrollView& view) { return view.Position(); },
    [](ScrollView& view, const Vec2& position) { view.SetPosition(position); }};
template <class T>
constexpr Access<T, float> alphaOf{[](const T& shown) { return shown.Alpha(); },
    [](T& shown, const float& alpha) { shown.SetAlpha(alpha); }};
template <class T>
constexpr Access<T, Color> colorOf{[](const T& shown) { return shown.GetColor(); },
    [](T& shown, const Color& color) { shown.SetColor(color); }};

template <class Value> Value Between(const Value& from, const Value& to, float part)
{
    // The end must be met exactly; interpolation could miss it by a rounding error.
    if (part == 1)
        return to;
    if constexpr (std::same_as<Value, Quat>) {
        // Takes the shorter way round, since slerp negates one quaternion where the other way
        // would be longer.
        return glm::slerp(from, to, part);
    } else if constexpr (std::integral<Value>) {
        // The difference is taken in double, because that of two distant integers could overflow.
        // The step is rounded, not cut off: from 10 to 15 at part 0.5 it is 2.5, which becomes 3
        // and gives 13.
        double way = static_cast<double>(to) - static_cast<double>(from);
        return from + static_cast<Value>(std::llround(way * part));
    } else {
        return Mix(from, to, part);
    }
}

// --- Ways that a value can take

template <class Owner, class Value> class StraightMotion final : public Motion {
public:
    StraightMotion(Owner& owner, const Access<Owner, Value>& access, const Value& to)
        : _owner(owner),
          _access(access),
          _to(to)
    {}
    // Read here and not in the constructor, since the owner may still move during a delay or an
    // earlier part of a sequence.
    void Start() override { _from = _access.get(_owner); }
    void Show(float part) override { _access.set(_owner, Between(_from, _to, part)); }

private:
    // A bare reference will do, because TweenState checks that the target isn't gone before it
    // calls Start or Show.
    Owner& _owner;
    const Access<Owner, Value>& _access;
    Value _from{}, _to;
};

// Leaves the other axes to whoever moves them.
template <class Owner, class Vector> class AxisMotion final : public Motion {
public:
    AxisMotion(Owner& owner, const Access<Owner, Vector>& access, Axis axis, float to)
        : _owner(owner),
          _access(access),
          _axis(static_cast<int>(axis)),
          _to(to)
    {}
    void Start() override { _from = _access.get(_owner)[_axis]; }
    void Show(float part) override
    {
        // Read anew at each step, so that tweens of x and y can run on one owner: each writes back
        // the other's latest value beside its own.
        Vector value = _access.get(_owner);
        value[_axis] = Between(_from, _to, part);
        _access.set(_owner, value);
    }

private:
    Owner& _owner;
    const Access<Owner, Vector>& _access;
    int _axis;
    float _from = 0, _to;
};

class JumpMotion final : public Motion {
public:
    JumpMotion(Transform& transform, const Vec3& to, float height, int32_t jumps)
        : _transform(transform),
          _to(to),
          _height(height),
          _jumps(static_cast<float>(std::max(1, jumps)))
    {}
    void Start() override { _from = _transform.Position(); }
    void Show(float part) override
    {
        // How far the present jump has come: with 2 jumps, part 0.75 gives 1.5 - 1 = 0.5. Thanks
        // to floor this also holds for parts below 0 or above 1.
        float jump = part * _jumps - std::floor(part * _jumps);
        Vec3 position = Between(_from, _to, part);
        // A parabola that is 0 where a jump begins and ends and reaches _height halfway, as 4 *
        // 0.5 * 0.5 is 1. At part 1 jump is 0, so it lands exactly on _to.
        position.y += 4 * _height * jump * (1 - jump);
        _transform.SetPosition(position);
    }

private:
    Transform& _transform;
    Vec3 _from{}, _to;
    float _height, _jumps;
};

// Swings around its place, less and less. One that begins while another one swings takes over that one's
// place; its own would be wherever the swing has led.
class PunchMotion final : public Motion {
public:
    PunchMotion(Transform& transform, const Access<Transform, Vec3>& access, const Vec3& way, float swings,
        float elasticity)
        : _transform(transform),
          _access(access),
          _id(transform.InstanceId()),
          _way(way),
          _swings(std::max(1.f, std::round(swings))),
          _elasticity(elasticity)
    {}
    // The list holds bare pointers, so a motion must leave it before its memory serves another
    // tween.
    ~PunchMotion() override { std::erase(swinging, this); }

    void Start() override
    {
        auto isSame = [&](const PunchMotion* other) {
            return other->_id == _id && &other->_access == &_access;
        };
        // Copying the place makes a chain of punches return to where the first began: if one began
        // at 0 and has swung to 0.3 when the next starts, that one swings around 0 too.
        auto other = std::ranges::find_if(swinging, isSame);
        _from = other == swinging.end() ? _access.get(_transform) : (*other)->_from;
    }
    void Show(float part) override
    {
        // Taken off first, so that it is listed at most once, and not at all at 0 or 1, where it
        // stands in its place.
        std::erase(swinging, this);
        if (part > 0 && part < 1)
            swinging.push_back(this);
        // Each swing is half a sine wave, damped by 1 - part, and every second one goes backwards,
        // scaled by _elasticity. With 2 swings and an elasticity of 0.5, part 0.25 gives 1 * 0.75
        // = 0.75 of _way, and part 0.75 gives -1 * 0.25 * 0.5 = -0.125.
        float swing = std::sin(part * _swings * std::numbers::pi_v<float>) * (1 - part);
        _access.set(_transform, part == 1 ? _from : _from + _way * (swing < 0 ? swing * _elasticity : swing));
    }

private:
    inline static std::vector<PunchMotion*> swinging;

    Transform& _transform;
    const Access<Transform, Vec3>& _access;
    // Kept here so that another punch can compare it without touching this one's transform, which
    // may be gone.
    uint64_t _id; // of the transform
    Vec3 _from{}, _way;
    float _swings, _elasticity;
};

template <class Value> class FunctionMotion final : public Motion {
public:
    FunctionMotion(
        const Tracked&, std::function<Value()> get, std::function<void(const Value&)> set, const Value& to)
        : _get(std::move(get)),
          _set(std::move(set)),
          _to(to)
    {}
    void Start() override { _from = _get(); }
    void Show(float part) override { _set(Between(_from, _to, part)); }

private:
    std::function<Value()> _get;
    std::function<void(const Value&)> _set;
    Value _from{}, _to;
};

// --- How they begin

// The target itself, or what is on the same object.
template <class T> T* PartOf(const TweenTarget& target)
{
    // Goes first, so that a component named directly is meant even if its object holds another of
    // that type.
    if (auto* part = dynamic_cast<T*>(target.Get()))
        return part;
    auto* component = dynamic_cast<Component*>(target.Get());
    Ref<SceneObject> object = component ? component->Object() : dynamic_cast<SceneObject*>(target.Get());
    return object ? object->Get<T>().Get() : nullptr;
}

// Without a target the tween gets no motion and keeps its length of 0 seconds. It still runs: at
// its first step after the delay it ends, so handlers and waiters hear of it as usual.
template <class Kind, class T, class... Args>
TweenState& Begin(const TweenTarget& named, T* target, float seconds, Args&&... args)
{
    TweenState& tween = TweenPool::Get().Add();
    if (target) {
        // Target and seconds must be set before SetMotion, which shows the end at once if the
        // tween takes no time.
        tween.target = {target, target->GetLife()};
        // The owner is what the caller named, the target what is changed, such as the Transform of
        // a named SceneObject. KillOn accepts either.
        tween.owner = {named.Get(), named->GetLife()};
        tween.seconds = std::max(0.f, seconds);
        tween.SetMotion<Kind>(*target, std::forward<Args>(args)...);
    }
    return tween;
}

template <class T, class Value>
TweenState& Begin(const TweenTarget& target, const Access<T, Value>& access, const Value& to, float seconds)
{
    return Begin<StraightMotion<T, Value>>(target, PartOf<T>(target), seconds, access, to);
}

template <class T, class Vector>
TweenState& Begin(
    const TweenTarget& target, const Access<T, Vector>& access, Axis axis, float to, float seconds)
{
    return Begin<AxisMotion<T, Vector>>(target, PartOf<T>(target), seconds, access, axis, to);
}

TweenState& BeginPunch(const TweenTarget& target, const Access<Transform, Vec3>& access, const Vec3& way,
    float seconds, int32_t vibrato, float elasticity)
{
    // vibrato counts swings per second: 10 over 0.5 seconds makes 5. PunchMotion rounds the
    // product to a whole number, at least 1, so that the last swing is complete.
    TweenState& tween = Begin<PunchMotion>(target, PartOf<Transform>(target), seconds, access, way,
        static_cast<float>(vibrato) * seconds, elasticity);
    // The default ease would stretch some swings and squeeze others; the damping is already in
    // PunchMotion.
    tween.ease = Ease::Linear;
    return tween;
}

}

// --- What moves

Tween Tween::Move(const TweenTarget& target, const Vec3& to, float seconds)
{
    return Tween(Begin(target, worldPosition, to, seconds));
}
Tween Tween::Move(const TweenTarget& target, Axis axis, float to, float seconds)
{
    return Tween(Begin(target, worldPosition, axis, to, seconds));
}
Tween Tween::MoveLocal(const TweenTarget& target, const Vec3& to, float seconds)
{
    return Tween(Begin(target, localPosition, to, seconds));
}
Tween Tween::MoveLocal(const TweenTarget& target, Axis axis, float to, float seconds)
{
    return Tween(Begin(target, localPosition, axis, to, seconds));
}
Tween Tween::MoveAnchored(const TweenTarget& target, const Vec2& to, float seconds)
{
    return Tween(Begin(target, anchoredPosition, to, seconds));
}
Tween Tween::MoveAnchored(const TweenTarget& target, Axis axis, float to, float seconds)
{
    return Tween(Begin(target, anchoredPosition, axis, to, seconds));
}

Tween Tween::Jump(const TweenTarget& target, const Vec3& to, float height, int32_t jumps, float seconds)
{
    return Tween(Begin<JumpMotion>(target, PartOf<Transform>(target), seconds, to, height, jumps));
}

Tween Tween::Path(const TweenTarget& target, std::span<const Vec3> points, float seconds, PathKind kind)
{
    return Tween(Begin<PathMotion>(target, PartOf<Transform>(target), seconds, points, kind));
}

// Goes by quaternion and so takes the shorter way: from 0 to 350 degrees about one axis it turns
// 10 degrees backwards.
Tween Tween::Rotate(const TweenTarget& target, const Vec3& degrees, float seconds)
{
    return Tween(Begin(target, localRotation, Rotation::FromEuler(degrees), seconds));
}
// Goes by angles, so that full turns count: from 0 to 720 degrees it goes round twice.
Tween Tween::Spin(const TweenTarget& target, const Vec3& degrees, float seconds)
{
    return Tween(Begin(target, localAngles, degrees, seconds));
}

Tween Tween::Scale(const TweenTarget& target, const Vec3& to, float seconds)
{
    return Tween(Begin(target, localScale, to, seconds));
}
Tween Tween::Scale(const TweenTarget& target, float to, float seconds)
{
    return Scale(target, Vec3(to), seconds);
}
Tween Tween::Resize(const TweenTarget& target, const Vec2& size, float seconds)
{
    return Tween(Begin(target, sizeDelta, size, seconds));
}

Tween Tween::PunchPosition(
    const TweenTarget& target, const Vec3& way, float seconds, int32_t vibrato, float elasticity)
{
    return Tween(BeginPunch(target, localPosition, way, seconds, vibrato, elasticity));
}
Tween Tween::PunchRotation(
    const TweenTarget& target, const Vec3& degrees, float seconds, int32_t vibrato, float elasticity)
{
    return Tween(BeginPunch(target, localAngles, degrees, seconds, vibrato, elasticity));
}
// The growth is added, not multiplied: 0.2 on a scale of 2 swings toward 2.2 and comes back to 2.
Tween Tween::PunchScale(
    const TweenTarget& target, const Vec3& growth, float seconds, int32_t vibrato, float elasticity)
{
    return Tween(BeginPunch(target, localScale, growth, seconds, vibrato, elasticity));
}

// --- What else changes

Tween Tween::Fade(const TweenTarget& target, float alpha, float seconds)
{
    // A Graphic that is named itself fades alone, even with a CanvasGroup on its object. For any
    // other target the group goes first, then a Graphic, then a WorldText. If none is found, the
    // tween runs without changing anything.
    if (!dynamic_cast<Graphic*>(target.Get()) && PartOf<CanvasGroup>(target))
        return Tween(Begin(target, alphaOf<CanvasGroup>, alpha, seconds));
    if (PartOf<Graphic>(target))
        return Tween(Begin(target, alphaOf<Graphic>, alpha, seconds));
    return Tween(Begin(target, alphaOf<WorldText>, alpha, seconds));
}

Tween Tween::Tint(const TweenTarget& target, const Color& to, float seconds)
{
    if (PartOf<Graphic>(target))
        return Tween(Begin(target, colorOf<Graphic>, to, seconds));
    return Tween(Begin(target, colorOf<WorldText>, to, seconds));
}

Tween Tween::Fill(const Ref<Image>& target, float amount, float seconds)
{
    return Tween(Begin(target, fillAmount, amount, seconds));
}
Tween Tween::Slide(const Ref<Slider>& target, float value, float seconds)
{
    return Tween(Begin(target, sliderValue, value, seconds));
}
Tween Tween::Scroll(const Ref<ScrollView>& target, const Vec2& position, float seconds)
{
    return Tween(Begin(target, scrollPosition, position, seconds));
}

// type_identity_t keeps the functions out of the deduction, so that Value comes from the last
// value alone and lambdas can be passed.
template <class Value>
Tween Tween::Change(const TweenTarget& owner, std::type_identity_t<std::function<Value()>> get,
    std::type_identity_t<std::function<void(const Value&)>> set, Value to, float seconds)
{
    // The owner also stands as the target, though only the functions change anything: once it is
    // gone, they are no longer called.
    return Tween(
        Begin<FunctionMotion<Value>>(owner, owner.Get(), seconds, std::move(get), std::move(set), to));
}

template <class Value>
Tween Tween::Change(const TweenTarget& owner, Value from, Value to, float seconds,
    std::type_identity_t<std::function<void(const Value&)>> set)
{
    // The getter returns a constant, so the way begins at from, whatever the value is by then.
    return Change<Value>(owner, [from] { return from; }, std::move(set), to, seconds);
}

#define CHANGES(Value)                                                                                       \
    template Tween Tween::Change<Value>(                                                                     \
        const TweenTarget&, std::function<Value()>, std::function<void(const Value&)>, Value, float);        \
    template Tween Tween::Change<Value>(                                                                     \
        const TweenTarget&, Value, Value, float, std::function<void(const Value&)>);
// The template bodies stand in this source, so other sources can use just the types listed here. A
// new one needs its own line and must suit Between.
CHANGES(int32_t)
CHANGES(int64_t)
CHANGES(float)
CHANGES(Vec2)
CHANGES(Vec3)
CHANGES(Color)
#undef CHANGES

}
