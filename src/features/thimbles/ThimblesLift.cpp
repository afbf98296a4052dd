/*
 * Draws and moves the porter, the cups and the lift, without deciding what a play wins. The tasks
 * are pieces of a show that the caller strings together: the lift arrives and opens its doors,
 * shows and covers the prizes, whirls the cups, lifts the picked one and puts it back. A ride
 * belongs between closing and opening the doors. Tasks return when their main motion is over,
 * while gestures of the porter may still go on. The builders at the end give the parts the names
 * under which the views' slots find them.
 */
#include "features/thimbles/ThimblesLift.h"

#include "app/audio/IAudioManager.h"
#include "base/Format.h"
#include "base/LooksRandom.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "game/items/GameItemsManager.h"
#include "ui/core/Taps.h"

#include <numbers>

namespace Game {

using namespace Placement;

// The builder and the animations share these. Swap brings cups back to tableHeight, and doorWidth
// is both the width of a door and the way it slides, so a change here keeps them in step.
constexpr float cupDistance = 280, tableHeight = -290, doorWidth = 420;

// --- The porter

constexpr float restingAngle = 155; // of his arms

// The arms mirror each other: an angle of 28 turns the first to 28 and the second to -28. Nothing
// is awaited, so a caller goes on while the porter still moves.
void PorterView::Pose(float armAngle, float headAngle, float seconds)
{
    for (int32_t i = 0; i < arms.Count(); ++i)
        Tween::Rotate(arms[i], {0, 0, i == 0 ? armAngle : -armAngle}, seconds).With(Ease::OutBack);
    Tween::Rotate(head, {0, 0, headAngle}, seconds).With(Ease::OutBack);
}

// Only the second arm waves. It is raised first, and then head and arm sway with the same pace and
// count, so that waiting for the arm is enough before the porter rests.
Routine PorterView::Wave()
{
    Pose(restingAngle, 0, 0.3f);
    co_await Tween::Rotate(arms[1], {0, 0, -15}, 0.35f).With(Ease::OutBack);
    Tween::Rotate(head, {0, 0, 5}, 0.25f).With(Ease::InOutSine).BackAndForth(6);
    co_await Tween::Rotate(arms[1], {0, 0, -38}, 0.25f).With(Ease::InOutSine).BackAndForth(6);
    Rest();
}

void PorterView::Cheer()
{
    Pose(28, 0, 0.2f);
    Tween::MoveAnchored(body, Axis::Y, 60, 0.18f).With(Ease::OutQuad).BackAndForth(6);
}

void PorterView::Shrug()
{
    Pose(40, 12, 0.3f);
    Tween::PunchPosition(body, {0, 0.2f, 0}, 0.5f, 2);
}

void PorterView::Ask()
{
    Pose(140, -6, 0.4f);
}

void PorterView::Rest()
{
    Pose(restingAngle, 0, 0.3f);
}

// --- A cup

void CupItemView::SetPrize(int32_t count, const Rewards& items)
{
    // Points and items share one place under the cup. A count of zero hides the points, and an
    // empty list of items leaves the cells bare.
    SetActive(points, count > 0);
    amount->SetText(Format("+{0}", count));
    rewards->SetItems(items);
    for (const Ref<RewardCellView>& cell : rewards->Cells()) {
        cell->words->SetColor(Colors::white); // on green
        cell->words->SetShadow(4);
    }
}

void CupItemView::SetMultiplier(int32_t count)
{
    // A multiplier of 1 shows the star, and from 2 on the number takes its place, as in ×2.
    multiplier->SetText(Format("×{0}", count));
    SetActive(multiplier, count > 1);
    SetActive(star, count <= 1);
}

// Also sets the cup upright, which undoes the tilt that Lift gives to the picked one. The returned
// tween is the move, for callers that wait until the cup is up.
Tween CupItemView::Raise(bool isUp)
{
    Tween::Rotate(cup, {0, 0, 0}, 0.25f);
    return Tween::MoveAnchored(cup, Axis::Y, isUp ? 240 : 0, isUp ? 0.35f : 0.2f)
        .With(isUp ? Ease::OutBack : Ease::InQuad);
}

// --- The lift

constexpr const char *rideSound = "sfx_thimbles_elevator_move", *whirlSound = "sfx_thimbles_cups_shuffle",
                     *floorSound = "sfx_thimbles_elevator_floor_counter";

// For short sounds that end by themselves. Those that Hush must stop are played on the Effect
// channel instead, because Hush stops them there.
void ThimblesLiftView::Play(const char* sound) const
{
    _audio->Play(sound, AudioClipChannel::Sound);
}

void ThimblesLiftView::Hush()
{
    // OnDisable leads here too, and the audio manager may be missing then.
    if (!_audio)
        return;
    for (const char* sound : {rideSound, floorSound, whirlSound})
        _audio->Stop(sound, AudioClipChannel::Effect);
}

// The distance of each door from the middle: doorWidth opens them and 0 shuts them. Both take half
// a second, so waiting for the second covers the first.
Task<> ThimblesLiftView::SlideDoors(float x)
{
    Tween::MoveAnchored(doors[0], Axis::X, -x, 0.5f).With(Ease::InOutQuad);
    co_await Tween::MoveAnchored(doors[1], Axis::X, x, 0.5f).With(Ease::InOutQuad);
}

Task<> ThimblesLiftView::Arrive()
{
    // The doors are built open, so they are shut at once before anything is seen of the cabin.
    for (const Ref<LayoutRect>& door : doors)
        door->SetAnchoredPosition(Axis::X, 0);
    _audio->Play(rideSound, AudioClipChannel::Effect, 1, true);
    co_await Seconds(0.6); // until the clouds have gone
    Hush();
    co_await OpenDoors();
    Play("sfx_thimbles_start");
}

Task<> ThimblesLiftView::OpenDoors()
{
    Play("sfx_thimbles_elevator_door_open");
    // The wave runs beside the doors and is not awaited. It lasts longer than they take to open.
    porter->Start(porter->Wave());
    co_await SlideDoors(doorWidth);
}

Task<> ThimblesLiftView::CloseDoors()
{
    Play("sfx_thimbles_elevator_door_close");
    co_await SlideDoors(0);
}

// Counts the floors on the sign. From 2 to 4 it shows 2 at first, 3 after 0.8 seconds and 4 after
// 1.6, and hides the sign 0.4 seconds later. If both floors are the same, no floor is counted and
// only that last pause remains.
Task<> ThimblesLiftView::Ride(int32_t from, int32_t to)
{
    for (const char* sound : {rideSound, floorSound})
        _audio->Play(sound, AudioClipChannel::Effect, 1, true);
    floor->SetText(fmt::to_string(from));
    SetActive(sign, true);
    for (int32_t passed = from + 1; passed <= to; ++passed) {
        Tween::PunchPosition(cabin, {0, 0.05f, 0}, 0.8f, 12);
        co_await Seconds(0.8);
        floor->SetText(fmt::to_string(passed));
        Tween::PunchScale(floor, Vec3(0.4f), 0.3f, 3);
    }
    Hush();
    Play("sfx_thimbles_start");
    co_await Seconds(0.4);
    SetActive(sign, false);
}

Task<> ThimblesLiftView::ShowPrizes(std::vector<Profile::ThimbleReward> rewards)
{
    Play("sfx_thimbles_cups_up_all");
    // Ends up as the tween of the last cup. All cups take equally long, so waiting for this one is
    // waiting for all.
    Tween up;
    for (int32_t i = 0; i < cups.Count(); ++i) {
        // The caller must pass a reward for each cup. They go by the index of the cup, which after
        // a whirl no longer tells where it stands.
        const Profile::ThimbleReward& reward = rewards[size_t(i)];
        cups[i]->SetPrize(reward.Points, reward.Item ? _items->ToRewards({*reward.Item}) : Rewards());
        cups[i]->prize->SetAlpha(1);
        up = cups[i]->Raise(true);
    }
    co_await up; // whoever has tapped twice must see them, too
    co_await SecondsOrTap(1.3);
}

Task<> ThimblesLiftView::CoverPrizes()
{
    Play("sfx_thimbles_cups_down");
    for (const Ref<CupItemView>& cup : cups)
        cup->Raise(false);
    // A cup takes 0.2 seconds to come down. The prizes turn invisible only after that, or they
    // would vanish before the player's eyes.
    co_await Seconds(0.25);
    for (const Ref<CupItemView>& cup : cups)
        cup->prize->SetAlpha(0);
}

// Swaps the cups faster than an eye can follow.
Task<> ThimblesLiftView::Whirl()
{
    _audio->Play(whirlSound, AudioClipChannel::Effect, 1, true);
    // Each swap takes 9% less time than the one before. From 0.26 seconds down to the limit of
    // 0.06 that makes 16 swaps, the last of about 0.063 seconds, and some 2.25 seconds in all.
    for (float seconds = 0.26f; seconds > 0.06f; seconds *= 0.91f) {
        // The index of the cup that keeps its place in this round. The other two follow from it:
        // if cup 2 stays, cups 0 and 1 change places.
        int32_t still = LooksRandom::Range(0, 3);
        co_await Swap((still + 1) % 3, (still + 2) % 3, seconds);
    }
    Hush();
    porter->Ask();
    // The cups breathe while the player chooses. Lift stops this.
    for (const Ref<CupItemView>& cup : cups)
        Tween::Scale(cup->cup, 1.05f, 0.5f).With(Ease::InOutSine).BackAndForth();
}

// Lets two cups change places, one passing before the other.
Task<> ThimblesLiftView::Swap(int32_t a, int32_t b, float seconds)
{
    // The places are read from the cups as they stand now, so a swap has to be finished before the
    // next one begins. Only positions change: the cups keep their indexes, so the first may end up
    // on the right.
    Ref<LayoutRect> front = RectOf(*cups[a]), back = RectOf(*cups[b]);
    float left = front->AnchoredPosition().x, right = back->AnchoredPosition().x;
    // The height is 0 at both ends and 1 halfway. There the front cup is at -330 and a tenth
    // larger, and the back one at -240 and a tenth smaller, which looks like passing nearer and
    // farther. At the end both are back on the table in their normal size.
    auto move = [=](float part) {
        float height = std::sin(part * std::numbers::pi_v<float>);
        front->SetAnchoredPosition({Mix(left, right, part), tableHeight - 40 * height});
        back->SetAnchoredPosition({Mix(right, left, part), tableHeight + 50 * height});
        front->SetLocalScale(Vec3(1 + 0.1f * height));
        back->SetLocalScale(Vec3(1 - 0.1f * height));
    };
    co_await Tween::Change<float>(this, 0, 1, seconds, move).With(Ease::Linear);
}

// The porter cheers only at what is better than a basic prize.
Task<> ThimblesLiftView::Lift(CupItemView& picked, bool isEmpty, Profile::ThimbleEventRewardType prize)
{
    // Ends the breathing on all cups, not just the picked one. A killed tween leaves the scale
    // where it was, somewhere up to 1.05, so it is reset by hand.
    for (const Ref<CupItemView>& cup : cups) {
        Tween::KillAll(cup->cup);
        cup->cup->SetLocalScale(Vec3(1));
    }
    Play("sfx_thimbles_cup_select");
    co_await Tween::PunchRotation(picked.cup, {0, 0, 9}, 0.35f, 14);
    picked.prize->SetAlpha(1);
    Play("sfx_thimbles_cup_up_one");
    picked.Raise(true);
    // Comes after Raise, which turns the cup upright and would otherwise have the last word.
    Tween::Rotate(picked.cup, {0, 0, 14}, 0.3f);
    if (isEmpty || prize == Profile::ThimbleEventRewardType::Base) {
        Play(isEmpty ? "sfx_thimbles_empty_reward" : "sfx_thimbles_porter_low_reward");
        porter->Shrug();
    } else {
        Play("sfx_thimbles_porter_like");
        porter->Cheer();
    }
    if (!isEmpty) {
        // The cups have changed places, so the light takes its position from the picked cup and
        // not from an index. It stays off when there is nothing to light.
        light->GetTransform()->SetPosition(picked.rewards->GetTransform()->Position());
        Tween::Fade(light, 0.7f, 0.3f);
    }
    co_await Seconds(0.45);
}

// Starts everything and returns at once. All cups are lowered, so it does not need to know which
// one was picked.
void ThimblesLiftView::PutBack()
{
    Play("sfx_thimbles_cup_down_after_reward");
    porter->Rest();
    Tween::Fade(light, 0, 0.3f);
    for (const Ref<CupItemView>& cup : cups) {
        cup->Raise(false);
        Tween::Fade(cup->prize, 0, 0.15f);
    }
}

// --- How it looks

constexpr Color livery = Color::Hex(0xee6c5b), fur = Color::Hex(0x85594f);

static void BuildPorter(Build& b)
{
    b.Lie(Size(834, 900));
    b.Box("body", Size(834, 900), [&] {
        // The left arm is built first and becomes arms[0], the one that Pose turns by the positive
        // angle.
        for (float side : {-1.f, 1.f}) {
            Place shoulder = Centre(205 * side, 40);
            // The pivot is at the lower end, with the paw at the upper one. So the arm turns about
            // the shoulder, and an angle of 0 points upwards.
            shoulder.pivot = {0.5f, 0};
            b.Box("arms", shoulder.Sized(100, 320), [&] {
                b.Panel("sleeve", Bottom(-40).Sized(96, 290), {.color = livery * 0.9f, .corners = 40});
                b.Panel("paw", Top(-10).Sized(118, 118), {.color = fur, .corners = Theme::round});
                b.Panel("cuff", Top(90).Sized(130, 46), {.color = Theme::amber, .corners = 20});
            });
        }
        b.Panel("coat", Centre(0, -190).Sized(500, 620), {.color = livery, .corners = 230});
        Place neck = Centre(0, 30);
        // The head tilts about the neck in the same way, not about its middle.
        neck.pivot = {0.5f, 0};
        b.Box("head", neck.Sized(380, 420), [&] {
            b.Image("face", Bottom(0).Sized(376, 376), "thimbles_porter");
            b.Box("cap", Top(-90).Moved(14, 0).Sized(260, 190).Turned(-6), [&] {
                b.Panel("crown", Top(16).Sized(224, 140), {.color = livery, .corners = 34, .taper = 0.08f});
                b.Panel("knob", Top(-4).Sized(38, 38), {.color = Theme::amber, .corners = 19});
                b.Panel(
                    "brim", Bottom(14).Sized(256, 58), {.color = Theme::amber, .corners = 28, .edge = 16});
            });
        });
    });
}

static void BuildCup(Build& b)
{
    b.Lie(Size(280, 330));
    // The prize lies outside of the cup's box and stays in place when the cup is raised. It begins
    // invisible, until ShowPrizes or Lift reveals it.
    b.Group("prize", Bottom(0).Sized(270, 230), [&] {
         b.Box("points", Size(230, 230), [&] {
             b.Image("bell", Size(190, 190), "icon_exp_thimbles_01");
             b.Panel("pill", Bottom(0).Moved(70, 0).Sized(140, 76),
                 {.color = Theme::leaf, .corners = 38, .edge = 8, .shadow = 4},
                 [&] { b.Caption("amount", Fill(), 54); });
         });
         b.Use<BareRewardCellsView>("rewards", Size(230, 230));
     })->SetAlpha(0);
    b.Box("cup", Fill(), [&] {
        b.Panel("side", Top(0).Sized(244, 290), {.color = Theme::azure, .corners = 42, .taper = 0.24f}, [&] {
            b.Panel("shine", Left(46).Moved(0, 10).Sized(22, 150).Turned(-6), Theme::glass);
            b.Image("star", Centre(0, -10).Sized(108, 108), "icon_star");
            b.Caption("multiplier", Centre(0, -10).Sized(200, 110), 100).Hidden();
        });
        b.Panel("rim", Bottom(0).Sized(270, 62),
            {.color = Color::Hex(0xf3c45c), .corners = 31, .edge = 14, .shadow = 10});
    });
    // Clear, and apart from the cup's box, so the area to tap stays the same while the cup moves.
    b.Button("button", Fill(), Theme::clear, [] {});
}

static void BuildLift(Build& b)
{
    constexpr Color wood = Color::Hex(0xd9a441), wall = Color::Hex(0xfcebcb);
    b.Lie(Size(1008, 1150));
    b.Panel("frame", Fill(), {.color = Color::Hex(0xf2c15c), .corners = 36, .edge = 20, .shadow = 14});
    b.Panel("jamb", Stretch(30, 30, 30, 38), {.color = wood});
    b.Panel("cabin", Size(834, 1082), {.color = wall}, [&] {
         // Stripes of 51 at steps of 102 leave gaps of their own width: eight of them, from -357
         // to 357.
         for (float x = -357; x <= 357; x += 102)
             b.Panel("stripe", Centre(x, 0).Sized(51, 1082), {.color = Color::Hex(0xf7dfb2)});
         b.Rays("glow", Centre(0, 160).Sized(1600, 1600), Colors::white.WithAlpha(0.35f));
         b.Use<PorterView>("porter", Centre(0, -40));
         b.Panel("table", Bottom(0).Sized(834, 243), {.color = Theme::leaf},
             [&] { b.Panel("front", Bottom(0).Sized(834, 62), {.color = Theme::leaf * 0.84f}); });
         b.Rays("light", Centre(0, -390).Sized(700, 700), Colors::white)->SetAlpha(0);
         // Built from left to right, so before the first whirl the index of a cup tells its place.
         for (float x : {-cupDistance, 0.f, cupDistance})
             b.Use<CupItemView>("cups", Centre(x, tableHeight));
         // Each door hangs on a box without size, and that box is what slides. With the right box
         // at 0 the door covers 0 to 420, half of the cabin. At 420 it covers 420 to 840, beyond
         // the cabin's edge at 417, where the mask cuts it off.
         for (float side : {-1.f, 1.f}) {
             Place half = Centre(side * doorWidth / 2, 0);
             b.Box("doors", Centre(side * doorWidth, 0).Sized(0, 0), [&] {
                 b.Panel("door", half.Sized(doorWidth, 1082), {.color = wood}, [&] {
                     b.Panel(
                         "panel", Stretch(40, 50, 40, 50), {.color = Color::Hex(0xe6b755), .corners = 24});
                 });
             });
         }
         b.Panel("sign", Centre(0, 300).Sized(260, 180), {.color = Theme::navy, .corners = 36, .edge = 12},
              [&] { b.Caption("floor", Fill(), 130); })
             .Hidden();
     }).With<Mask>();
}

// The place must carry a size, because the table takes its width from it. The mask hides the part
// of the porter that is below the lower edge.
void BuildPorterStage(Build& b, const Place& place)
{
    b.Panel("stage", place, {.color = Color::Hex(0xfcebcb), .corners = 36}, [&] {
         b.Rays("glow", Centre(0, 60).Sized(1500, 1500), Theme::light.WithAlpha(0.35f));
         b.Use<PorterView>("porter", Bottom(-270).Sized(834, 900).Scaled(0.6f));
         b.Panel("table", Bottom(0).Sized(place.size.x, 120), {.color = Theme::leaf});
         for (float x : {-250.f, 0.f, 250.f})
             b.Use<CupItemView>("cups", Bottom(-40).Moved(x, 0).Sized(280, 330).Scaled(0.52f));
     }).With<Mask>();
}

// The lift and the popup stage use the porter and the cup by type, so these are registered as
// views of their own.
void AddThimblesLift(Views& views)
{
    views.Add<PorterView>(BuildPorter);
    views.Add<CupItemView>(BuildCup);
    views.Add<ThimblesLiftView>(BuildLift);
}

}
