/*
 * Lays a winding road of stones on a scrolling meadow and moves a pig along it. The first Show
 * with steps builds stones and road through Lay, and later ones only refresh what the stones show.
 * MoveTo and WalkTo use the corners that Lay leaves behind, so Show has to come first. Both work
 * on _place, counted in steps, where -1 is the entrance and 0 the first stone.
 */
#include "features/piggypath/PiggyPathView.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/IAudioManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "game/rewards/Sparks.h"

namespace Game {

using namespace Placement;

constexpr Vec2 entrance{-540, 150}; // of the road, from the middle of the lower edge

void PiggyPathView::Show(std::vector<PiggyPathStone> steps, bool isLocked)
{
    // The stones are laid once. Later calls must bring at least as many steps, since the loop
    // below reads _content for each laid stone.
    if (_steps.empty())
        Lay(steps.size());
    _content = std::move(steps);
    SetActive(lock, isLocked);
    for (size_t i = 0; i < _steps.size(); ++i)
        ShowStep(i);
}

void PiggyPathView::Lay(size_t count)
{
    constexpr int32_t columns = 3;
    constexpr float lowest = 250, highest = 380; // from row to row
    constexpr float around = 280;                // what the first and the last row need
    // The last step is the main prize, which gets no stone. Eight steps make 7 stones in 3 rows.
    auto stones = int32_t(count) - 1, rows = (std::max(stones, 1) + columns - 1) / columns;
    float room = RectOf(*meadow)->Height() - around;
    // A meadow 1080 high leaves 800, which holds 3 distances of at least 250. With six rows they
    // become 266.7 each, and the ground grows to about 1613 and scrolls.
    float steps = std::clamp(std::floor(room / lowest), 1.f, std::max(float(rows - 1), 1.f)); // in sight
    const Vec2 distance{320, std::min(room / steps, highest)};                                // no row is cut
    float height = std::max(RectOf(*meadow)->Height(), float(rows - 1) * distance.y + around);
    ground->SetSize({RectOf(*meadow)->Width(), height});
    RebuildNow(meadow->content); // scrolling needs the new size at once
    _corners = {entrance};
    for (int32_t i = 0; i < stones; ++i) {
        // Odd rows run backwards: stones 0, 1, 2 go left to right, and 3 lies right above 2. So
        // the road never crosses the meadow between rows.
        int32_t row = i / columns, column = row % 2 ? columns - 1 - i % columns : i % columns;
        _corners.push_back(Vec2(column - 1, row) * distance + Vec2(0, entrance.y));
        _steps.push_back(Clone(step, this->stones->Object()));
        RectOf(*_steps.back())->SetAnchoredPosition(_corners.back());
    }
    // The road leaves straight up from the last stone, past the upper edge. Without stones it
    // would start at the entrance, so x is held at -320 or more.
    _corners.emplace_back(std::max(_corners.back().x, -distance.x), height + 100);
    SetActive(main, count > 0);
    if (count > 0)
        _steps.push_back(main);

    // This stretch is walked from the start and stays out of _road, so MoveTo never changes it.
    Ref<PiggyPathStretchView> wayHere = LayRoad(entrance - Vec2(2500, 0), entrance); // beyond the screen
    wayHere->walked->SetSizeDelta(Axis::X, RectOf(*wayHere)->Width());
    // Stretch i ends at step i. That works because _corners has one entry more than there are
    // steps.
    for (size_t i = 0; i < count; ++i)
        _road.push_back(LayRoad(_corners[i], _corners[i + 1]));
    for (size_t i = 0; i < _steps.size(); ++i)
        _steps[i]->button->CLICKED.Add(this, [this, i] { STEP_CLICKED.Invoke(i); });
}

// Turns a flat strip around its left end. From (320, 150) to (320, 530) it becomes 380 long and is
// turned by 90 degrees.
Ref<PiggyPathStretchView> PiggyPathView::LayRoad(Vec2 from, Vec2 to)
{
    Ref<PiggyPathStretchView> laid = Clone(stretch, road->Object());
    Vec2 way = to - from;
    RectOf(*laid)->SetAnchoredPosition(from);
    RectOf(*laid)->SetSizeDelta(Axis::X, glm::length(way));
    RectOf(*laid)->SetLocalEulerAngles(Axis::Z, glm::degrees(std::atan2(way.y, way.x)));
    return laid;
}

// Where the pig stands. Where the road climbs, it walks on the grass beside it, so that the stones can be
// seen.
Vec2 PiggyPathView::PointAt(float place) const
{
    constexpr float aside = 140;
    // Corner 0 is the entrance, hence the 1. The limit stays just below the last corner, so that
    // corner + 1 is still in the list.
    float way = std::clamp(place + 1, 0.f, float(_corners.size()) - 1.001f);
    auto corner = size_t(way);
    Vec2 from = _corners[corner], to = _corners[corner + 1];
    // The sine is 0 at both corners and 1 halfway, so the pig swings out by up to 140 and is back
    // on the line at the next corner.
    float part = way - float(corner), turn = std::sin(part * std::numbers::pi_v<float>);
    return Lerp(from, to, part) + Vec2(from.x == to.x ? std::copysign(aside * turn, from.x) : 0, 0);
}

// Sets the place at once, without redrawing the stones: their states change in Show or Reach.
void PiggyPathView::MoveTo(float place)
{
    _place = place;
    for (size_t i = 0; i < _road.size(); ++i) {
        // At place 1.5 stretches 0 and 1 are full, stretch 2 is half walked and the rest is empty.
        float part = std::clamp(place + 1 - float(i), 0.f, 1.f);
        _road[i]->walked->SetSizeDelta(Axis::X, part * RectOf(*_road[i])->Width());
    }
    Vec2 point = PointAt(place);
    point.y = std::min(point.y, ground->Height() - RectOf(*pig)->Height() / 2); // it stops below the main prize
    RectOf(*pig)->SetAnchoredPosition(point);
    // Keeps the pig in the middle of the view where the ground allows it. If nothing is hidden
    // there is nothing to scroll, and the division is avoided.
    float room = RectOf(*meadow)->Height(), hidden = ground->Height() - room;
    if (hidden > 0)
        meadow->SetPosition(Axis::Y, std::clamp((point.y - room / 2) / hidden, 0.f, 1.f));
}

void PiggyPathView::ShowStep(size_t step)
{
    const PiggyPathStone& stone = _content[step];
    // A taken prize wins over the place of the pig.
    PathStepState state = stone.IsTaken           ? PathStepState::Passed
                          : float(step) <= _place ? PathStepState::Reached
                                                  : PathStepState::Ahead;
    _steps[step]->stone->Show(state, stone.Prize, stone.Words);
}

Tween PiggyPathView::WalkTo(float place)
{
    _walk.Kill();
    _rung = 0;
    // Three steps take 1.4 seconds, and from about seven on the walk stays at 2.5.
    float seconds = std::min(0.5f + 0.3f * (place - _place), 2.5f);
    return _walk = Tween::Change<float>(this, _place, place, seconds, [this](float place) {
        // Must be read before MoveTo overwrites _place. If one frame goes from 0.4 to 2.3, stones
        // 1 and 2 are both reached, so a slow frame skips none.
        auto first = size_t(std::floor(_place + 1)), last = size_t(std::floor(place + 1));
        MoveTo(place);
        for (size_t step = first; step < last; ++step)
            Reach(step);
    }).With(Ease::InOutQuad);
}

void PiggyPathView::Reach(size_t step)
{
    constexpr int32_t notes = 8;
    // From the eighth stone on the highest note repeats.
    _rung = std::min(_rung + 1, notes);
    _audio->Play(fmt::format("sfx_piggy_path_point_{}", _rung), AudioClipChannel::Sound);
    // MoveTo has already moved _place past this stone, so it now shows as reached.
    ShowStep(step);
    Tween::PunchScale(_steps[step]->stone, Vec3(0.15f), 0.35f, 4);
    Tween::PunchScale(pig, Vec3(0.2f), 0.3f, 4);
    ScatterSparks(Object(), _steps[step]->GetTransform()->Position(), 8, 1.5f);
}

void PiggyPathView::Refuse()
{
    Tween::PunchRotation(lock, {0, 0, 24}, 0.5f);
    AudioHelper::TriggerPlay(AudioTrigger::BlockedItemOffer, 0.1);
}

// Takes half a second in all, which the window waits for. The lock ends at scale 0 and is switched
// off by the next Show.
void PiggyPathView::Unlock()
{
    AudioHelper::TriggerPlay(AudioTrigger::UnlockOfferItem);
    lock->SetSprite(Assets::Load<Sprite>("icon_lock_open"));
    Sequence()
        .Append(Tween::Scale(lock, 1.5f, 0.25f).With(Ease::OutBack))
        .Append(Tween::Scale(lock, 0, 0.25f).With(Ease::InBack));
}

// --- How it looks

static void BuildStep(Build& b, const Build::Children& stone)
{
    b.Button("button", Fill(), Theme::clear, [&] { b.Box("stone", Fill(), stone); });
}

static void BuildMainStone(Build& b)
{
    Plate banner{.color = Theme::grape, .corners = 60, .edge = 18, .shadow = 8};
    b.Rays("rays", Size(1100, 1100), Theme::light);
    b.Panel("tile", Fill(), banner, [&] {
        b.Image("gift", Left(32).Moved(0, 44).Sized(220, 220), "icon_reward");
        b.Group("content", Right(40).Moved(0, 10).Sized(550, 140),
            [&] { b.Use<RewardLineView>("rewards", Size(420, 100).Scaled(1.3f)); });
        b.Image("tick", Corner(Edge::Right, Edge::Bottom, 20, 20).Sized(96, 96), "icon_check");
    });
    b.Panel("sign", Bottom(-26).Sized(210, 60), {.color = Theme::azure, .corners = 30},
        [&] { b.Caption("label", Stretch(12, 4, 12, 4), 44); });
}

static void BuildRoad(Build& b)
{
    Place start = On(Edge::Bottom).Sized(320, 90);
    // The pivot is the middle of the left end, so LayRoad can place a stretch by its start and
    // turn it there.
    start.pivot = {0, 0.5f};
    b.Sleeping<PiggyPathStretchView>("stretch", start, {.color = Color::Hex(0xf2e2c0)},
        [&] { b.Panel("walked", Left().Sized(0, 48), {.color = Theme::amber}); });
}

void PiggyPathView::Build(Engine::Build& b)
{
    constexpr float margin = 2000; // the road comes from the edge of the widest screen
    // The meadow starts 270 below the top to leave room for the main prize, which is 236 high. Lay
    // replaces the size of the ground.
    constexpr Vec2 stone = PathStepView::size;
    b.Scroll("meadow", Stretch(-margin, 270, -margin, 0), [&] {
        b.Box("ground", Size(1080, 1000), [&] {
            b.Box("road", Fill(), [&] { BuildRoad(b); });
            b.Box("stones", Fill(), [&] {
                b.Sleeping<PiggyPathStepView>("step", On(Edge::Bottom).Sized(stone.x, stone.y),
                    [&] { BuildStep(b, [&] { PathStepView::Build(b); }); });
            });
            b.Image("pig", On(Edge::Bottom).Sized(160, 160), "piggy_path_pig");
        });
    });
    // Lies outside the meadow, so it doesn't scroll away.
    b.Box("main", Top(0).Sized(860, 236), [&] { BuildStep(b, [&] { BuildMainStone(b); }); });
    b.Image("lock", Top(-30).Moved(400, 0).Sized(120, 120), "icon_lock");
}

}
