/*
 * Draws a prize wheel, spins it to a given sector and lights the prize up. SetSectors comes first,
 * since the spinning and lighting work on the sectors that it clones and colours; AddPrizes then
 * fills a sector. All motion goes through _angle: Turn writes it while the tween of SpinTo runs,
 * and OnUpdate derives the pointer's swing and the clicks from it, frame by frame.
 */
#include "game/wheel/WheelView.h"

#include "base/LooksRandom.h"
#include "base/Time.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "game/rewards/Sparks.h"
#include "ui/widgets/FittedGrid.h"

namespace Game {

using namespace Placement;

// The building and placing of the pins, the resting points of SpinTo and the count in OnUpdate all
// rely on this number.
constexpr int32_t pinsPerSector = 3;
constexpr Color lit = Color::Hex(0xffdc7e);

// Puts a prize above or below another one, with its amount on the right.
static void LieDown(const WheelPrizeView& prize, float y)
{
    // Two rows of 84, centred at 42 and -42, touch without overlapping. Inside, 80 for the picture
    // and 104 for the amount leave 6 of the 190.
    Centre(0, y).Sized(190, 84).ApplyTo(*RectOf(prize));
    Left().Sized(80, 80).ApplyTo(*RectOf(*prize.picture));
    Right().Sized(104, 76).ApplyTo(*RectOf(*prize.amount));
}

std::vector<Ref<WheelPrizeView>> WheelSectorView::AddPrizes(size_t count)
{
    Vec2 size = RectOf(*prize)->Size();
    FittedGrid grid(count, size, size, 1);
    std::vector<Ref<WheelPrizeView>> added;
    for (size_t i = 0; i < count; ++i) {
        added.push_back(Clone(prize, prizes->Object()));
        RectOf(*added[i])->SetAnchoredPosition(grid.PlaceOf(i));
        RectOf(*added[i])->SetLocalScale(Vec3(grid.Scale()));
    }
    if (count == 2) {
        LieDown(*added[0], 42);
        LieDown(*added[1], -42);
    }
    return added;
}

void WheelSectorView::Paint(const Color& color) const
{
    // Bright slices get dark text without a shadow, the others white text with one. The colours
    // must match exactly, so a mixed shade counts as dark.
    bool isPaper = color == Theme::cream || color == Theme::amber || color == lit;
    slice->SetColor(color);
    for (const Ref<Text>& amount : prizes->Object()->FindAllBelow<Text>()) {
        amount->SetColor(isPaper ? Theme::ink : Colors::white);
        amount->SetShadow(isPaper ? 0 : 4);
    }
}

// Can be called again, as the old sectors and colours go first. A golden index out of range, such
// as -1, leaves the wheel without a golden sector.
void WheelView::SetSectors(int32_t count, int32_t golden)
{
    for (const Ref<WheelSectorView>& old : std::exchange(_sectors, {}))
        Destroy(old->Object());
    _colors.clear();
    for (int32_t i = 0; i < count; ++i)
        _sectors.push_back(Clone(sector, sector->Object()->Parent()));
    // This needs a loop of its own: SectorAngle() divides by the number of sectors, so all of them
    // must have been cloned before.
    for (int32_t i = 0; i < count; ++i) {
        WheelSectorView& view = *_sectors[size_t(i)];
        bool isPaper = i % 2 == 0 && i + 1 < count; // the last one lies beside the first
        // Seven sectors without a golden one become cream, azure, cream, coral, cream, azure,
        // coral, so that no neighbours match, not even the last and the first.
        _colors.push_back(i == golden ? Theme::amber
                          : isPaper   ? Theme::cream
                          : i % 4 < 2 ? Theme::azure
                                      : Theme::coral);
        view.GetTransform()->SetLocalEulerAngles(Axis::Z, -SectorAngle() * float(i));
        view.slice->SetFillAmount(1 / float(count));
        view.slice->GetTransform()->SetLocalEulerAngles(Axis::Z, SectorAngle() / 2);
        // With 8 sectors of 45 degrees the pins stand at 22.5, 7.5 and -7.5. The next sector
        // begins at -22.5, which keeps the gaps at 15 all round.
        for (int32_t pin = 0; pin < view.pins.Count(); ++pin)
            view.pins[pin]->SetLocalEulerAngles(Axis::Z, SectorAngle() * (0.5f - float(pin) / pinsPerSector));
    }
    LightAll();
    Turn(0);
}

// Turns the wheel until it rests between two pins, well inside of the sector.
Task<> WheelView::SpinTo(int32_t sector)
{
    constexpr float rounds = 5, seconds = 5.5f;
    // Picks one of the three gaps between the sector's pins, then a spot up to 0.2 of a gap from
    // its middle. The pointer so rests 0.3 to 0.7 of the way to the next pin, short of the 0.75
    // where MovePointer starts to push it.
    float pins = float(LooksRandom::Range(-1, 2)) + LooksRandom::Range(-0.2f, 0.2f);
    // Sector n lies n sectors clockwise of the start, so the wheel must stop that much short of a
    // full turn. With 8 sectors, from angle 0 to the middle of sector 2, this gives 1800 - 90 =
    // 1710. Counting from the whole turns made so far keeps later spins going forward.
    float end =
        360 * (std::floor(_angle / 360) + rounds) - SectorAngle() * (float(sector) - pins / pinsPerSector);
    _lampsPerSecond = 12;
    co_await Tween::Change<float>(this, _angle, end, seconds, [this](float angle) {
        Turn(angle);
    }).With(Ease::OutCubic);
    _lampsPerSecond = 2;
}

void WheelView::Turn(float angle)
{
    _angle = angle;
    disc->SetLocalEulerAngles(Axis::Z, -angle);
    // This sets the world rotation, which cancels the turns of both the disc and the sector.
    for (const Ref<WheelSectorView>& view : _sectors)
        view->prizes->GetTransform()->SetEulerAngles({});
}

void WheelView::LightUp(int32_t sector)
{
    constexpr float seconds = 0.25f;
    for (size_t i = 0; i < _sectors.size(); ++i) {
        if (int32_t(i) == sector)
            continue;
        Tween::Tint(_sectors[i]->slice, Mix(_colors[i], Theme::navy, 0.7f), seconds);
        Tween::Fade(_sectors[i]->prizes, 0.3f, seconds);
    }
    const WheelSectorView& won = *_sectors[size_t(sector)];
    won.Paint(lit);
    Tween::Scale(won.prizes, 1.2f, seconds).With(Ease::OutBack);
    ScatterSparks(Object(), won.prizes->GetTransform()->Position(), 24, 3.5f);
    _lampsPerSecond = 8;
}

void WheelView::LightAll()
{
    for (size_t i = 0; i < _sectors.size(); ++i) {
        _sectors[i]->Paint(_colors[i]);
        _sectors[i]->prizes->SetAlpha(1);
        _sectors[i]->prizes->GetTransform()->SetLocalScale(Vec3(1));
    }
    _lampsPerSecond = 2;
}

void WheelView::OnUpdate()
{
    auto beat = int32_t(Time::Now() * _lampsPerSecond);
    for (int32_t i = 0; i < lamps.Count(); ++i)
        lamps[i]->SetColor((i + beat) % 2 ? Theme::cream : Theme::amber);
    // Without sectors SectorAngle() would divide by zero. The 0.5 is there because the wheel
    // starts midway between two pins; with it the count becomes whole just as a pin reaches the
    // pointer.
    if (!_sectors.empty())
        MovePointer(_angle / SectorAngle() * pinsPerSector + 0.5f);
}

// Moves the pointer: a pin pushes it aside on the last quarter of its way there, and lets it spring back.
void WheelView::MovePointer(float pinsPassed)
{
    auto passed = int32_t(std::floor(pinsPassed));
    // Takes the larger of the spring back, which needs a seventh of a second from 1 to 0, and the
    // pressure of the next pin: 0 at 0.75 of its way, 0.6 at 0.9.
    _push = std::max({0.f, _push - 7 * Time::Delta(), (pinsPassed - float(passed)) * 4 - 3});
    // The new count is stored even when it is lower, so putting the wheel back to 0 makes no
    // click. Several pins within one frame make a single click.
    if (passed > std::exchange(_pinsPassed, passed)) {
        _push = 1;
        CLICKED.Invoke();
    }
    pointer->SetLocalEulerAngles(Axis::Z, 32 * _push);
}

// --- How it looks

static void BuildSector(Build& b)
{
    // Equals the size of the disc in BuildWheel. A pin sits at the top of a box this large, so
    // turning the box carries the pin along the rim.
    constexpr float size = 894;
    auto slice = b.Panel("slice", Fill(), {.color = Theme::cream, .corners = Theme::round});
    slice->SetType(ImageType::Filled);
    slice->receivesTouches = false; // it would take those of the other sectors, too
    b.Repeat(pinsPerSector, [&] {
        b.Box("pins", Size(size, size), [&] {
            b.Panel("pin", Top(-16).Sized(16, 16), {.color = Theme::cream, .corners = 8, .shadow = 3});
        });
    });
    b.Group("prizes", Centre(0, 290).Sized(200, 240), [&] {
        b.Sleeping<WheelPrizeView>("prize", Size(200, 240), [&] {
            b.Image("picture", Top(10).Sized(124, 124));
            b.Caption("amount", Bottom(4).Sized(156, 100), 64)->EditFormat().wraps = true;
        });
    });
}

static void BuildLamps(Build& b)
{
    // An even number lets the two colours alternate all the way round, and the half step below
    // puts the pointer between two lamps.
    constexpr int32_t count = 26;
    for (int32_t i = 0; i < count; ++i) {
        b.Box("lamp", Fill().Turned(360 / float(count) * (float(i) + 0.5f)), [&] {
            b.Panel("lamps", Top(13).Sized(32, 32), {.color = Theme::cream, .corners = 16, .shadow = 4});
        });
    }
}

static void BuildWheel(Build& b)
{
    b.Lie(Size(1008, 1008));
    b.Panel("rim", Fill(), {.color = Theme::amber, .corners = Theme::round, .edge = 18, .shadow = 24}, [&] {
        b.Panel("track", Stretch(14, 14, 14, 32), {.color = Color::Hex(0xdd942e), .corners = Theme::round});
    });
    BuildLamps(b);
    // Turn rotates this box alone, so the rim, lamps, hub and pointer stay still. The clones of
    // the sleeping sector land in here, too.
    b.Box("disc", Size(894, 894), [&] {
        b.Panel("edge", Stretch(-8, -8, -8, -8), {.color = Theme::cream, .corners = Theme::round});
        b.Sleeping<WheelSectorView>("sector", Fill(), [&] { BuildSector(b); });
    });
    b.Panel("hub", Size(214, 214), Theme::medal, [&] {
        b.Panel("paper", Stretch(26, 20, 26, 32), {.color = Theme::cream, .corners = Theme::round},
            [&] { b.Image("star", Size(124, 124), "icon_star"); });
    });
    Place above = Top(-48);
    // The pointer swings about a point 0.85 * 130 = 110.5 above its lower edge, near the round
    // pivot, so it is mostly the tip that moves.
    above.pivot = {0.5f, 0.85f};
    b.Box("pointer", above.Sized(120, 130), [&] {
        b.Triangle("tip", Fill().Scaled(1, -1), Theme::coral);
        b.Panel("pivot", Top(0).Sized(54, 54), {.color = Theme::amber, .corners = Theme::round, .shadow = 4});
    });
}

void AddWheelView(Views& views)
{
    views.Add<WheelView>(BuildWheel);
}

}
