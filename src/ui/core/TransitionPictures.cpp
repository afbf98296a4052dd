/*
 * Builds and animates the pictures that TransitionManager shows, and the faces in them. On the way
 * out two slanted halves meet in VersusView, and Clash then brings up the star and the words;
 * ShowOpponent replaces the unknown face, and Hide clears the middle before the halves leave. On
 * the way back HomePictureView lets the player's face hop along stones to a house. HomeView holds
 * that picture twice, each behind a mask for one half, so that it can part in the middle.
 */
#include "ui/core/TransitionPictures.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/PrefabPathProviderConfiguration.h"
#include "engine/assets/Views.h"
#include "ui/core/Harmless.h"
#include "ui/widgets/Effects.h"
#include "ui/widgets/SpriteManager.h"

#include <glm/common.hpp>

#include <ranges>

namespace Game {

using namespace Placement;

// --- A face

static bool HasPhoto(const PlayerInfo& player)
{
    // The prefix of the avatar's path tells a photo from a drawn animal, and the two are framed
    // differently.
    return player.Avatar.starts_with(PrefabPathProviderConfiguration::avatarPrefix);
}

void FaceView::Show(const PlayerInfo& player, SpriteManager& sprites)
{
    bool isPhoto = HasPhoto(player);
    // The disc's mask cuts a photo to a circle. It is off for an animal, which may stick out over
    // the rim.
    disc->SetEnabled(isPhoto);
    if (isPhoto)
        Fill().ApplyTo(*RectOf(*avatar));
    sprites.Show(avatar, player.Avatar, PlayerInfoHelper::GetPlayerAvatar(player.UserId));
}

static void PutFace(Build& b, const char* name, const Place& place, float size, const Color& color)
{
    constexpr float edge = 18;
    // The rim grows with the face up to 74 in all. A size of 350 leaves 276.5 inside, and one of
    // 544 leaves 470.
    const float inner = size - std::min(74.f, 0.21f * size);
    b.Panel(name, place.Sized(size, size + edge),
        {.color = Colors::white, .corners = Theme::round, .edge = edge, .shadow = 24}, [&] {
            Plate inside{
                .color = color * 0.85f, .top = Mix(color, Colors::white, 0.5f), .corners = Theme::round};
            b.Panel("disc", Centre(0, edge / 2).Sized(inner, inner), inside, [&] {
                Place face = Centre(0, size * 0.05f - edge / 2).Sized(size * 0.86f, size * 0.86f);
                // This picture stands for the opponent until ShowOpponent puts in the real one.
                b.Image("avatar", face, "attack_random_player");
            }).With<Mask>([](Mask& mask) { mask.SetEnabled(false); });
        });
}

void HeadView::Show(const PlayerInfo& player, SpriteManager& sprites)
{
    bool isPhoto = HasPhoto(player);
    // Just one of the two is seen: a photo in its round medal, or the animal without a frame.
    SetActive(medal, isPhoto);
    SetActive(animal, !isPhoto);
    if (isPhoto)
        medal->Show(player, sprites);
    else
        sprites.Show(animal, player.Avatar, PlayerInfoHelper::GetPlayerAvatar(player.UserId));
}

void PutHead(Build& b, const char* name, const Place& place, float size)
{
    b.Box(name, place.Sized(size, size), [&] {
        b.Image("animal", Fill(), "avatar_001");
        PutFace(b, "medal", Centre(), size * 0.94f, Theme::azure);
    });
}

// --- The way to another player

Tween VersusView::Show()
{
    // Clash has to wait for the halves to meet, as the star lies on the seam between them.
    return TransitionView::Show().With(Ease::InCubic).Then(this, &VersusView::Clash);
}

void VersusView::Clash()
{
    // These groups are built hidden and at a scale of 0.2, so they spring up from there to their
    // full size.
    for (const Ref<CanvasGroup>& part : clash) {
        SetActive(part, true);
        Tween::Scale(part, 1, 0.25f).With(Ease::OutBack);
    }
    for (const Ref<FaceView>& face : {player, opponent})
        Tween::PunchScale(face, Vec3(0.2f), 0.4f, 5);
    // Nobody knows yet who it is.
    Tween::Rotate(opponent->avatar, {0, 0, 4}, 0.06f).With(Ease::InOutSine).BackAndForth();
}

void VersusView::ShowOpponent(const PlayerInfo& info, SpriteManager& sprites)
{
    const Slot<Image>& avatar = opponent->avatar;
    // The swaying begun in Clash has no end of its own and would go on turning the real face. It
    // may stop at a slant, so the angle is set back as well.
    Tween::KillAll(avatar);
    avatar->GetTransform()->SetLocalEulerAngles({});
    avatar->GetTransform()->SetLocalScale(Vec3(0.5f));
    Tween::Scale(avatar, 1, 0.25f).With(Ease::OutBack);
    opponent->Show(info, sprites);
    name->SetText(Harmless(info.Name));
}

Tween VersusView::Hide()
{
    constexpr float seconds = 0.15f;
    // The halves wait for as long as this fade takes, so the star is gone before the seam opens.
    for (const Ref<CanvasGroup>& part : clash)
        Tween::Fade(part, 0, seconds);
    return TransitionView::Hide().After(seconds);
}

// A comic star, every second point of which is shorter.
static void PutStar(Build& b, float size, const Color& color)
{
    // Twelve rays at steps of 30 degrees close the circle. At a size of 500 they are 250 and 200
    // long by turns.
    for (int32_t i = 0; i < 12; ++i) {
        float reach = size / 2 * (i % 2 ? 0.8f : 1);
        b.Box("point", Size(2, 2).Turned(30 * float(i) + 9), [&] {
            // The ray's centre lies half its length out from the turned box, so each ray begins in
            // the middle of the star.
            b.Panel("ray", Centre(0, reach / 2).Sized(size * 0.3f, reach),
                {.color = color, .corners = 6, .taper = 1});
        });
    }
    b.Panel("middle", Size(size * 0.56f, size * 0.56f), {.color = color, .corners = Theme::round});
}

static void PutSparks(Build& b)
{
    // Two fans of three lines face each other, 180 degrees apart, with the longest in the middle
    // of each.
    for (float turn : {10, 29, 48, 190, 209, 228}) {
        float length = turn == 29 || turn == 209 ? 130 : 84;
        b.Box("spark", Size(2, 2).Turned(turn), [&] {
            // The lines begin 290 from the middle, just outside the star's reach of 250.
            b.Panel("line", Centre(290 + length / 2, 0).Sized(length, 22),
                {.color = Colors::white, .corners = 11});
        });
    }
}

static void BuildVersus(Build& b)
{
    const Place screen = Size(1080, 1920);
    // The side is -1 or 1 and mirrors everything through the middle of the screen.
    auto addHalf = [&](const char* name, float side, const Color& color, const Color& top) {
        constexpr float lean = 20;
        b.Box(name, screen, [&] {
            const Plate plate{.color = color, .top = top};
            // These numbers bring the inner edge of the turned plate through the middle: 1128 *
            // cos 20 + 410 * sin 20 is about 1200, half of its width. Change the lean and the
            // place together, or the halves no longer meet under the seam.
            b.Panel("plate", Centre(side * 1128, side * -410).Sized(2400, 4000).Turned(-lean), plate, [&] {
                b.Panel("rest", Centre(side * 1680).Sized(1000, 4000), plate); // of the widest screens
            });
            b.Panel("seam", Size(34, 4000).Turned(-lean), {.color = Colors::white});
        });
    };
    auto addClash = [&](const Build::Children& children) {
        b.Group("clash", Size(10, 10).Scaled(0.2f), children).Hidden();
    };
    const Color left = Theme::azure, right = Theme::coral;

    b.Panel("gap", Fill(), Theme::clear);
    addHalf("leftSide", -1, left * 0.85f, Mix(left, Colors::white, 0.12f));
    addHalf("rightSide", 1, right * 0.9f, Mix(right, Colors::white, 0.08f));
    addClash([&] {
        b.Rays("rays", Size(3000, 3000), Colors::white.WithAlpha(0.3f));
        b.Glow("flash", Size(1300, 1300), Colors::white.WithAlpha(0.6f));
    });
    // The sides come a second time, with the same names, so that the rays and the flash lie over
    // the coloured plates but behind the faces.
    b.Box("leftSide", screen, [&] { PutFace(b, "player", Centre(-232, 322).Turned(7), 544, left); });
    b.Box("rightSide", screen, [&] {
        PutFace(b, "opponent", Centre(232, -322).Turned(7), 544, right);
        b.Caption("name", Centre(232, -665).Sized(560, 120), 104);
    });
    addClash([&] {
        PutSparks(b);
        PutStar(b, 500, Theme::orange);
        // The smaller star on top leaves an orange rim of 44 at the long points.
        PutStar(b, 412, Theme::cream);
        b.Image("weapon", Centre(8, 4).Sized(290, 290), "icon_attack").With<UIShaker>([](UIShaker& shaker) {
            shaker.angle = 6;
            shaker.duration = 0.06f;
        });
        b.Ribbon("words", Centre(0, 775).Sized(880, 164), {}, Theme::grape);
    });
}

// --- The way back

// The stones from the nearest one to the door. The size is their width.
static constexpr struct {
    Vec2 place;
    float size;
} stones[] = {{{-275, -765}, 350}, {{-30, -606}, 290}, {{120, -470}, 240}, {{205, -345}, 190},
    {{130, -245}, 140}, {{20, -180}, 100}};

void HomePictureView::Begin(const PlayerInfo& info, SpriteManager& sprites)
{
    player->Show(info, sprites);
    // The value counts hops: from 0 to 1 the face goes to the second stone, from 1 to 2 to the
    // third.
    Tween::Change<float>(this, 0, 2, 0.9f, [this](float hops) {
        PlaceFace(hops);
    }).With(Ease::Linear).After(0.1f);
    Tween::MoveAnchored(clouds, Axis::X, 70, 1.6f).With(Ease::Linear);
}

void HomePictureView::PlaceFace(float hops)
{
    // At 2 this stays 1 and the part becomes 1, so the last hop ends on the third stone.
    auto from = std::min(size_t(hops), size_t(1));
    float part = hops - float(from), scale = 1 - 0.1f * hops;
    Vec2 foot = glm::mix(stones[from].place, stones[from + 1].place, part);
    // The first term keeps the shrinking face standing on its stone, and the second is an arc of
    // 130 at its highest. At 0.5 hops the scale is 0.95 and the lift about 164 + 130 = 294.
    RectOf(*player)->SetAnchoredPosition(foot + Vec2(0, 173 * scale + 4 * 130 * part * (1 - part)));
    player->GetTransform()->SetLocalScale(Vec3(scale));
}

static void BuildHomePicture(Build& b)
{
    auto addHill = [&](float x, float top, Vec2 scale, const Color& color) {
        // The top is given and the centre worked out from it: a top of 60 at a scale of 1.2 puts
        // the centre at -480.
        b.Panel("hill", Centre(x, top - 450 * scale.y).Sized(900, 900).Scaled(scale.x, scale.y),
            {.color = color, .top = Mix(color, Colors::white, 0.25f), .corners = Theme::round});
    };
    b.Panel("sky", Fill(), {.color = Color::Hex(0xa9d8f0), .top = Theme::azure});
    b.Rays("rays", Centre(0, 120).Sized(2800, 2800), Colors::white.WithAlpha(0.4f));
    b.Box("clouds", Size(10, 10), [&] {
        b.Image("cloud", Centre(-370, 420).Sized(260, 260), "transition_cloud");
        b.Image("cloud", Centre(400, 300).Sized(200, 200), "transition_cloud");
    });
    for (float side : {-1.f, 1.f}) // which only wide windows show
        addHill(side * 1750, -130, {3, 3}, Color::Hex(0x5aa97c));
    addHill(-520, 60, {1.5f, 1.2f}, Color::Hex(0x6dbb8a));
    addHill(560, 30, {1.6f, 1.2f}, Color::Hex(0x62b480));
    b.Image("tree", Centre(-395, 120).Sized(230, 230), "piggy_path_tree");
    b.Image("tree", Centre(420, 90).Sized(200, 200), "piggy_path_tree");
    addHill(0, -60, {2.1f, 2.2f}, Color::Hex(0x7fcb78));
    // The farthest stone is built first, so that nearer ones cover it where they overlap.
    for (const auto& [place, size] : stones | std::views::reverse) {
        Place flat = Centre(place.x, place.y).Sized(size, size).Scaled(1, 0.46f);
        // A darker disc a little lower makes the stone look thick.
        b.Panel("side", flat.Moved(0, size * -0.09f),
            {.color = Color::Hex(0xc9b88f), .corners = Theme::round});
        b.Panel("stone", flat, {.color = Theme::cream, .corners = Theme::round});
    }
    b.Image("house", Centre(0, 70).Sized(480, 480), "police_race_house_6");
    // This is where PlaceFace puts the face at 0 hops: -765 + 173 = -592. Move it along with the
    // first stone.
    PutFace(b, "player", Centre(-275, -592).Turned(-8), 350, Theme::azure);
    b.Ribbon("words", Centre(0, 775).Sized(840, 164), "WINDOW_MINI_GAME_TEXT_BACK", Theme::coral);
}

static void BuildHome(Build& b)
{
    auto addSide = [&](const char* name, float from) {
        Place half{.anchorMin = {from, 0}, .anchorMax = {from + 0.5f, 1}, .hasSize = true};
        // The anchors are relative to the half, so the picture is two halves wide. The left one
        // spans 0 to 2 and the right one -1 to 1, which puts both over the whole screen.
        Place whole{.anchorMin = {-2 * from, 0}, .anchorMax = {2 - 2 * from, 1}, .hasSize = true};
        b.Mask(name, half, [&] { b.Use<HomePictureView>("pictures", whole); });
    };
    b.Panel("gap", Fill(), Theme::clear);
    addSide("leftSide", 0);
    addSide("rightSide", 0.5f);
}

void AddTransitionPictures(Views& views)
{
    views.Add<VersusView>(BuildVersus);
    views.Add<HomePictureView>(BuildHomePicture);
    views.Add<HomeView>(BuildHome);
}

}
