/*
 * Puts together ready-made pictures for an interface, such as rings, pins, medals and ribbons.
 * Each function places its part under the caller's name and returns it, so that the caller can go
 * on changing it. Composite ones add their inner parts in a callback, where the order counts: what
 * comes later lies over what came before. If the named part is made inside such a callback, an
 * optional carries it out.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"

namespace Engine {

// Parts that a word puts together itself have names that no field can have.

Part<Image> Build::Image(std::string name, const Place& place, const std::string& sprite)
{
    auto image = PutImage(name, place);
    // The name isn't moved into PutImage, because it is needed again here: without a sprite it
    // also says which one to load.
    image->SetSprite(Assets::Load<Sprite>(sprite.empty() ? name : sprite));
    return image;
}

Part<RawImage> Build::Raw(std::string name, const Place& place)
{
    return Put<RawImage>(std::move(name), place);
}

Part<Image> Build::Ring(std::string name, const Place& place, float width, const Color& color)
{
    auto ring = Panel(std::move(name), place, {.color = color, .corners = Theme::round, .rim = width});
    ring->receivesTouches = false; // they go through its middle
    return ring;
}

Part<Image> Build::Triangle(std::string name, const Place& place, const Color& color)
{
    return Panel(std::move(name), place, {.color = color, .corners = 12, .taper = 1});
}

Part<Image> Build::Pin(std::string name, const Place& place, const Children& children)
{
    constexpr float tip = 0.3f; // of its height
    auto pin = Panel(std::move(name), place, Theme::disc, [&] {
        // Spans the middle 40% of the width, from 0.3 of the height below the disc to 0.1 inside
        // it. At a height of 100 that is from -30 to 10, and the overlap of 10 leaves no gap.
        Place below{.anchorMin = {0.3f, -tip}, .anchorMax = {0.7f, 0.1f}};
        Panel(
            "its tip", below.Sized(0, 0).Turned(180), {.color = Theme::disc.color, .corners = 6, .taper = 1});
        if (children)
            children();
    });
    // The pivot is the end of the tip, so that the pin turns and grows around the point it marks.
    RectOf(*pin)->SetPivot({0.5f, -tip});
    return pin;
}

Part<Image> Build::Medal(std::string name, const Place& place, const Children& children)
{
    return Panel(std::move(name), place, Theme::medal, [&] {
        Place face = Place{.anchorMin = {0.09f, 0.1f}, .anchorMax = {0.91f, 0.9f}}.Sized(0, 0);
        // As large as the face but 8 units off, and put before it, so that only a narrow edge
        // shows.
        Panel("its rim", face.Moved(0, 8), {.color = Theme::amber * 0.87f, .corners = Theme::round});
        Panel("its face", face, {.color = Mix(Theme::light, Colors::white, 0.5f), .corners = Theme::round},
            children);
    });
}

Part<Text> Build::Ribbon(std::string name, const Place& place, std::string_view words, const Color& color)
{
    // The caption gets the caller's name, not the box around it. It is set two callbacks deep, and
    // the return relies on both having run when Box comes back.
    std::optional<Part<Engine::Text>> text;
    Box("its ribbon", place, [&] {
        Plate end{.color = color * 0.75f, .corners = 16, .edge = 12};
        // One end at the left edge (0) and one at the right (1). They come before the band, which
        // covers their inner parts.
        for (float side : {0.f, 1.f}) {
            Place beside{.anchorMin = {side, 0}, .anchorMax = {side, 1}, .position = {0, -40}};
            Panel("its end", beside.Sized(160, -20), end);
        }
        Panel("its band", Placement::Fill(), {.color = color, .corners = 30, .edge = 14, .shadow = 8},
            [&] { text = Caption(std::move(name), Placement::Stretch(40, 10, 40, 24), 100, words); });
    });
    return *text;
}

Part<Glow> Build::Glow(std::string name, const Place& place, const Color& color)
{
    // Within Build the plain name means this function, so the type needs its namespace.
    auto glow = Put<Engine::Glow>(std::move(name), place);
    glow->SetColor(color);
    return glow;
}

Part<Rays> Build::Rays(std::string name, const Place& place, const Color& color)
{
    auto rays = Put<Engine::Rays>(std::move(name), place);
    rays->SetColor(color);
    return rays;
}

Part<Confetti> Build::Confetti(std::string name, const Place& place)
{
    return Put<Engine::Confetti>(std::move(name), place);
}

Part<Image> Build::Hero(std::string name, const Place& place, const std::string& sprite)
{
    std::optional<Part<Engine::Image>> hero;
    Box("light", place, [&] {
        // The rays keep their 900 by 900 whatever the size of the box, while the picture fills it.
        Rays("rays", Placement::Size(900, 900), Colors::white.WithAlpha(0.2f));
        hero = Image(std::move(name), Placement::Fill(), sprite);
    });
    return *hero;
}

}
