/*
 * Draws the loading screen, moves its bar and ends it with a thrown die. BuildLoadingScreen lays
 * the scene from back to front, as later children cover earlier ones, and gives parts the names of
 * the view's slots. MoveTo animates _part through PlaceEnd, which keeps the bar and the rolling
 * die together. Show and Leave are opposites: one puts the view below its siblings with the
 * picture on, the other lifts it to the top and switches the picture off behind the die.
 */
#include "ui/core/PreloaderView.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/ui/SafeArea.h"

#include <glm/trigonometric.hpp>

namespace Game {

using namespace Placement;

// --- What it does

static constexpr float barWidth = 860, rollWidth = barWidth - 84;

void PreloaderView::ShowName(std::string_view name)
{
    // Without a line break find gives npos, which min turns into the length, so the whole name
    // goes on the first board.
    size_t end = std::min(name.find('\n'), name.size());
    words[0]->SetText(name.substr(0, end));
    // For "AB\nCD" end is 2 and the second board gets "CD". Without a break end + 1 would lie past
    // the name, where substr throws; min makes it an empty text.
    words[1]->SetText(name.substr(std::min(end + 1, name.size())));
}

void PreloaderView::MoveTo(float part, float seconds)
{
    // An earlier move would go on writing _part against the new one. The new one starts from
    // wherever the bar has got to.
    Tween::KillAll(this);
    Tween::Change<float>(this, _part, part, seconds, [this](float now) { PlaceEnd(now); }).With(Ease::Linear);
}

void PreloaderView::PlaceEnd(float part)
{
    _part = part;
    progress->ShowPart(part, {}); // the die tells how far it is
    // The die runs from -388 at 0 to 388 at 1, since rollWidth is 776, and makes a little over
    // four turns on the way.
    RectOf(*roller)->SetAnchoredPosition(Axis::X, rollWidth * (part - 0.5f));
    roller->GetTransform()->SetLocalEulerAngles({0, 0, -1500 * part});
}

void PreloaderView::Show()
{
    // A departure still running would switch the object off at its end, though it has just been
    // shown again.
    _leaving.Kill();
    _isLeaving = false;
    SetActive(picture, true);
    SetActive(thrown, false);
    Object()->SetSiblingIndex(0); // below the windows, which may say what is wrong
    Object()->SetActive(true);
}

void PreloaderView::Leave()
{
    // A second call during the throw, or one while nothing is shown, must not start the throw
    // anew.
    if (!CoversGame())
        return;
    _isLeaving = true; // it catches the touches until it is gone
    Object()->SetSiblingIndex(Object()->Parent()->ChildCount() - 1);
    SetActive(thrown, true);
    thrown->GetTransform()->SetLocalScale(Vec3(1));
    thrown->SetColor(Colors::white);
    // The die is 350 wide, so 12 times that makes 4200. From a width of 3240 on the other term
    // takes over and keeps the die about 1.3 times as wide as the view.
    const float covering = std::max(12.f, RectOf(*this)->Width() / 270);
    _leaving = Sequence()
                   .Append(Tween::Scale(thrown, covering, 0.3f).With(Ease::InCubic))
                   .Call(this, [this] { SetActive(picture, false); }) // which it hides
                   .Append(Tween::Fade(thrown, 0, 0.2f))
                   .Then(this, [this] { Object()->SetActive(false); });
}

bool PreloaderView::CoversGame() const
{
    return Object()->IsActive() && !_isLeaving;
}

void PreloaderView::OnSizeChanged()
{
    // The ends' centres lie about 796 from the middle, so a narrower view would show a corner of
    // them at most.
    for (const Ref<Image>& end : ends)
        SetActive(end, RectOf(*this)->Width() > 1400);
}

// --- What it shows: a town, its heroes and the board, all of plates and emoji

namespace {

constexpr Color meadow = Color::Hex(0x9bd983), bush = Color::Hex(0x5cb874), peach = Color::Hex(0xfadcc4);

void PutCloud(Build& b, Vec2 place, float size)
{
    constexpr Plate white{.color = Colors::white, .corners = Theme::round};
    Place middle = Centre(place.x, place.y);
    b.Panel("cloud", middle.Sized(size, 0.32f * size), white);
    b.Panel("cloud", middle.Moved(-0.16f * size, 0.12f * size).Sized(0.4f * size, 0.4f * size), white);
    b.Panel("cloud", middle.Moved(0.14f * size, 0.17f * size).Sized(0.5f * size, 0.5f * size), white);
}

void PutHouse(Build& b, Vec2 foot, Vec2 size, const Color& wall, const Color& roof)
{
    float width = size.x;
    // The foot is the middle of the lower edge, hence the half height added to reach the centre.
    b.Panel("house", Centre(foot.x, foot.y + size.y / 2).Sized(width, size.y), {.color = wall}, [&] {
        // The roof starts 0.62 widths above the wall and is 0.64 high, so it overlaps the wall a
        // little and leaves no gap.
        b.Triangle("roof", Top(-0.62f * width).Sized(1.3f * width, 0.64f * width), roof);
        Place shade{.anchorMin = {0.72f, 0}, .anchorMax = {1, 1}, .hasSize = true};
        b.Panel("shade", shade, {.color = wall * 0.9f});
        for (float side : {-0.22f, 0.22f}) {
            b.Panel("window",
                Top(0.16f * width).Moved(side * width, 0).Sized(0.22f * width, 0.27f * width),
                {.color = Color::Hex(0x8fd0ee), .corners = 6});
        }
    });
}

void PutTree(Build& b, Vec2 foot)
{
    constexpr float size = 104;
    b.Panel("trunk", Centre(foot.x, foot.y + 0.2f * size).Sized(0.16f * size, 0.5f * size),
        {.color = Color::Hex(0xa9784c)});
    b.Panel("crown", Centre(foot.x, foot.y + 0.85f * size).Sized(size, size),
        {.color = bush * 0.88f, .top = bush, .corners = Theme::round});
}

void PutFriend(Build& b, Vec2 face, float size, const char* sprite, const Color& coat, float turn)
{
    b.Box("friend", Centre(face.x, face.y).Sized(size, size).Turned(turn), [&] {
        // The body comes before the face and reaches up behind it, so no neck is needed. Both lean
        // with the box.
        b.Panel("body", Centre(0, -0.85f * size).Sized(0.86f * size, 1.3f * size),
            {.color = coat, .corners = 0.4f * size});
        b.Image("face", Fill(), sprite);
    });
}

void PutFox(Build& b)
{
    const Color fur = Color::Hex(0xff6b1a), coat = Theme::azure;
    b.Panel("body", Centre(0, -570).Sized(430, 520), {.color = coat, .corners = 200});
    for (float side : {-1.f, 1.f}) {
        b.Panel("arm", Centre(side * 158, -100).Sized(92, 420).Turned(side * -9),
            {.color = coat * 0.9f, .top = coat, .corners = 46});
    }
    // The thrown die of BuildLoadingScreen has this same place and size, so it seems to leave the
    // fox's paws. Change both together.
    b.Image("die", Centre(0, 150).Sized(350, 350), "icon_dice");
    b.Image("fox", Centre(0, -230).Sized(460, 460), "cover_fox");
    // The paws come last so that they lie over the die and seem to hold it.
    for (float side : {-1.f, 1.f}) {
        Place paw = Centre(side * 182, 70).Sized(112, 128).Turned(side * 12);
        b.Panel("paw", paw, {.color = fur, .corners = 50, .edge = 10}, [&] {
            for (float y : {-12.f, 24.f})
                b.Panel("toe", Centre(side * -34, y).Sized(36, 8), {.color = fur * 0.78f, .corners = 4});
        });
    }
}

// The board runs over the hill before them.
void PutBoard(Build& b)
{
    constexpr float radius = 2200, top = -588, step = 5.3f;
    constexpr const char* signs[] = {
        "icon_gift", "icon_shield", "icon_money", "icon_star", "icon_dynamit", "icon_casino", "icon_gift"};
    const Color colors[] = {Theme::orange, Theme::leaf, Theme::azure, Theme::grape};
    auto addCell = [&](const char* name, int32_t index, const Build::Children& children) {
        // The cells lie on a circle with index 3 at its highest point. Index 4 is turned by 5.3
        // degrees, which puts it about 203 to the right and 9 lower; at a width of 192 a narrow
        // gap remains.
        float turn = step * float(index - 3), angle = glm::radians(turn);
        Place cell = Centre(radius * std::sin(angle), top + radius * (std::cos(angle) - 1)).Turned(-turn);
        // Adding 4 keeps the remainder from being negative for the end at index -1, which takes
        // colour 3.
        b.Panel(name, cell.Sized(192, 196),
            {.color = colors[(index + 4) % 4], .corners = 30, .edge = 16, .shadow = 8}, children);
    };
    for (int32_t end : {-1, 7})
        addCell("ends", end, {});
    for (int32_t i = 0; i < 7; ++i) {
        addCell("cell", i, [&] {
            b.Panel("paper", Stretch(14, 14, 14, 30), {.color = Theme::cream, .corners = 20});
            b.Image("sign", Centre(0, 8).Sized(112, 112), signs[i]);
        });
    }
}

void PutWord(Build& b, const Place& place, const Color& color)
{
    b.Panel("board", place, {.color = color, .corners = 56, .edge = 22, .shadow = 16},
        [&] { b.Caption("words", Stretch(20, 0, 20, 26), 210)->SetShadow(10); });
}

void PutTown(Build& b)
{
    b.Rays("rays", Centre(0, 140).Sized(3600, 3600), Colors::white.WithAlpha(0.4f));
    b.Glow("glow", Centre(0, 140).Sized(1100, 1100), Theme::light.WithAlpha(0.75f));
    PutCloud(b, {-455, 245}, 300);
    PutCloud(b, {475, 285}, 230);
    // The hills are big discs of which just the tops show: the one at -900 reaches up to -900 +
    // 750 = -150.
    for (Vec2 hill : {Vec2(-1560, -1120), {1650, -1160}, {-380, -900}, {520, -960}})
        b.Panel("hill", Centre(hill.x, hill.y).Sized(1500, 1500), {.color = meadow, .corners = Theme::round});
    PutHouse(b, {-455, -170}, {170, 230}, Theme::cream, Theme::coral);
    PutHouse(b, {-275, -165}, {130, 330}, peach, Theme::azure);
    PutHouse(b, {285, -210}, {140, 360}, Theme::cream, Theme::grape);
    PutHouse(b, {455, -220}, {180, 230}, peach, Theme::amber);
    PutTree(b, {-360, -80});
    PutTree(b, {366, -90});

    PutFriend(b, {-350, -205}, 320, "cover_panda", Theme::coral, 7);
    PutFriend(b, {350, -195}, 330, "cover_rabbit", Theme::grape, -7);
    PutFriend(b, {-412, -432}, 260, "cover_tiger", Theme::leaf, 10);
    PutFriend(b, {412, -432}, 260, "cover_dog", Theme::amber, -10);
    PutFox(b);
    // Its upper edge lies at -2420 + 1800 = -620, which hides where the bodies stop. The fox's
    // goes down to -830.
    b.Panel("foreground", Centre(0, -2420).Sized(5000, 3600), {.color = bush, .corners = Theme::round});
}

void BuildLoadingScreen(Build& b)
{
    // Lower on long phones, where there is room below.
    const Place middle = Place{.anchorMin = {0.5f, 0.25f}, .anchorMax = {0.5f, 0.25f}}.Moved(0, 480);
    constexpr Color shade = Color::Hex(0x237a58);
    b.Box("picture", Fill(), [&] {
        b.Panel("sky", Fill(), {.color = Color::Hex(0xd9f4ee), .top = Color::Hex(0x45a5dc)});
        b.Box("town", middle.Sized(10, 10), [&] { PutTown(b); });
        // The shade is solid at the lower edge and fades out at 19% of the height. It stands
        // between the town and the path, so it darkens the one and leaves the other bright.
        Place lower{.anchorMin = {0, 0}, .anchorMax = {1, 0.19f}, .hasSize = true};
        b.Panel("shade", lower, {.color = shade, .top = shade.WithAlpha(0)});
        b.Box("path", middle.Sized(10, 10), [&] { PutBoard(b); });
        PutWord(b, Centre(-70, 740).Sized(800, 256).Turned(4), Theme::coral);
        PutWord(b, Centre(90, 492).Sized(680, 256).Turned(-3), Theme::azure);
        // The picture fills the whole screen, while the bar and the tip keep clear of notches and
        // rounded corners.
        b.Box("safe", Fill(), [&] {
             b.Panel("track", Bottom(118).Sized(barWidth + 24, 92), Theme::pill, [&] {
                 b.Progress("progress", Size(barWidth, 68));
                 // This is where PlaceEnd puts the die for a part of 0, so it doesn't jump at the
                 // first move.
                 b.Image("roller", Centre(-rollWidth / 2).Sized(132, 132), "icon_dice");
             });
             b.Text("tip", Bottom(26).Sized(960, 60));
         }).With<SafeArea>();
    });
    // It lies outside the picture because Leave switches the picture off while this die still
    // covers the screen.
    b.Image("thrown", middle.Moved(0, 150).Sized(350, 350), "icon_dice").Hidden();
}

}

void AddLoadingScreen(Views& views)
{
    views.Add<PreloaderView>(BuildLoadingScreen);
}

}
