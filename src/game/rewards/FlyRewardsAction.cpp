#include "game/rewards/FlyRewardsAction.h"

#include "app/helpers/ItemsHelper.h"
#include "base/LooksRandom.h"
#include "base/Numbers.h"
#include "base/Waits.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "game/rewards/RewardKind.h"
#include "game/rewards/Sparks.h"

#include <numbers>

namespace Game {

namespace {

constexpr int64_t maxPieces = 55;
constexpr float spread = 0.3f; // seconds between the first piece and the last

// The way of one piece: it scatters while it begins to fly, and goes there in an arc.
struct Course {
    Vec3 start, heap, end;
    float delay, seconds;

    float Length() const { return delay + seconds; }

    Vec3 PlaceAt(float time) const
    {
        Vec3 scattered = Mix(start, heap, Apply(Ease::OutCubic, Clamp01(time / spread)));
        float flown = Apply(Ease::InQuart, Flown(time));
        Vec3 way = end - start, side(-way.y, way.x, 0);
        return Mix(scattered, end, flown) + side * (0.15f * std::sin(flown * std::numbers::pi_v<float>));
    }
    float ScaleAt(float time) const
    {
        return std::min(0.1f + time / 0.15f, 0.9f) - 0.3f * Apply(Ease::OutQuad, Flown(time));
    }

private:
    float Flown(float time) const { return seconds > 0 ? Clamp01((time - delay) / seconds) : 1; }
};

Vec3 OnCircle(float radius)
{
    float angle = LooksRandom::Range(0.f, 2 * std::numbers::pi_v<float>);
    return {radius * std::cos(angle), radius * std::sin(angle), 0};
}

// Draws the way of a piece. A few in every heap fly out further and leave later.
Course CourseOf(const Vec3& start, const Vec3& end, const RewardFlight& flight, float delay)
{
    bool isStray = LooksRandom::Range(0.f, 1.f) < 0.4f;
    float radius = LooksRandom::Range(0.4f, isStray ? 1.8f : 1.f) * flight.Radius;
    return {.start = start,
        .heap = start + OnCircle(radius),
        .end = end,
        .delay = delay + (isStray ? 0.2f : 0),
        .seconds = distance(start, end) / flight.Speed};
}

void Launch(const Ref<SceneObject>& layer, int32_t place, const RewardFlight& flight, const Course& course)
{
    Ref<Image> piece = MakeFlyingPicture(layer, flight.Picture, 100);
    piece->Object()->SetSiblingIndex(place);
    piece->GetTransform()->SetLocalEulerAngles(Axis::Z, LooksRandom::Range(0.f, 360.f));
    auto show = [=, scale = flight.Scale](float time) {
        piece->GetTransform()->SetPosition(course.PlaceAt(time));
        piece->GetTransform()->SetLocalScale(Vec3(course.ScaleAt(time) * scale));
    };
    auto land = [=, end = flight.End] {
        ScatterSparks(layer, course.end, 1, 0.3f, piece->Object()->SiblingIndex());
        if (end)
            Tween::PunchScale(end, Vec3(0.1f), 0.2f);
        Destroy(piece->Object());
    };
    show(0);
    Tween::Change<float>(piece, 0, course.Length(), course.Length(), show)
        .With(Ease::Linear)
        .Then(piece.Get(), land);
}

// Returns the place in the layer right above the thing's window, or above all for a thing on the board.
int32_t PlaceAbove(const Ref<SceneObject>& thing, const Ref<SceneObject>& layer)
{
    Ref<SceneObject> window = thing;
    while (window && window->Parent() != layer)
        window = window->Parent();
    return window ? window->SiblingIndex() + 1 : layer->ChildCount();
}

}

static Ref<Canvas> CanvasOf(const Transform& thing)
{
    Ref<LayoutRect> rect = RectOf(thing);
    return rect ? rect->RootCanvas() : nullptr;
}

Vec3 PlaceOnCanvas(const Transform& thing)
{
    if (CanvasOf(thing))
        return thing.Position();
    Ref<Camera> flat = UiCamera();
    Ref<Camera> eye; // one that draws a window's picture counts only where no other draws the scene
    for (const Ref<Camera>& camera : Camera::All()) {
        if (camera != flat && (!eye || (eye->target && !camera->target)))
            eye = camera;
    }
    return eye ? ToUi(*eye, thing.Position()) : thing.Position();
}

Routine FlyRewardsAction::Run()
{
    const RewardKind* kind = RewardKind::Of(_flight.Type);
    if (kind && kind->Counter) {
        AudioHelper::TriggerPlay(kind->Flight);
        if (_flight.Picture.empty())
            _flight.Picture = ItemsHelper::PictureOf(_flight.Type);
        if (!_flight.End)
            _flight.End = kind->Counter(*_context, {});
    }
    std::vector<float> landings;
    if (!_flight.Picture.empty() && _flight.Start && _flight.End) {
        Ref<Button> button = _flight.End->Object()->FindAbove<Button>();
        if (auto list = button ? button->Object()->FindAbove<ScrollView>() : nullptr) // on another page?
            list->BringIntoView(RectOf(*button));
        Vec3 start = PlaceOnCanvas(*_flight.Start), end = PlaceOnCanvas(*_flight.End);
        // Right above the window where it begins, so that one that opens now or meanwhile covers it.
        Ref<Canvas> canvas = CanvasOf(*_flight.Start);
        Ref<SceneObject> layer = (canvas ? canvas : _layers->GetLayer(UILayer::HUD).GetCanvas())->Object();
        int32_t place = PlaceAbove(_flight.Start->Object(), layer);
        int64_t count = std::min(_flight.Amount, maxPieces);
        for (int64_t i = 0; i < count; ++i) {
            Course course = CourseOf(start, end, _flight, spread * i / count);
            Launch(layer, place, _flight, course);
            landings.push_back(course.Length());
        }
    }
    std::ranges::sort(landings);
    if (!landings.empty())
        co_await Seconds(landings.front());
    _owed->Pay(_flight.Owed); // the counter runs up while the other pieces come in
    if (_flight.OnFinish)
        _flight.OnFinish();
    if (!landings.empty())
        co_await Seconds(landings.back() - landings.front());
}

}
