/*
 * Builds the scenery of a market stall and lets the caller fill two of its layers. `BuildStall`
 * works from back to front: rear wall, `inside`, posts and counter, `before`, then awning, sign,
 * timer and close button. This order is what puts the caller's things behind the counter or on it,
 * so a step can't move without changing what covers what. Wall, posts and counter all take their
 * place from `CounterOfStall` and so shift together.
 */
#include "game/shop/MarketStall.h"

#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "game/shop/ShopWares.h"
#include "ui/widgets/TimerPill.h"

namespace Game {

using namespace Placement;

float CounterOfStall()
{
    return Tall(1288, 1720);
}

static void BuildBack(Build& b, float height)
{
    b.Panel("back", Top(300).Sized(980, height), {.color = Color::Hex(0xffd07a), .top = Theme::orange}, [&] {
         b.Image("ground", Fill()).Hidden();
         b.Rays("rays", Centre(0, 60).Sized(1800, 1800), Colors::white.WithAlpha(0.2f));
     }).With<Mask>();
}

static void BuildFront(Build& b, float counter)
{
    constexpr float below = 1100; // further than any screen
    for (float side : {-1.f, 1.f})
        b.Panel(
            "post", Top(300).Moved(side * 460, 0).Sized(60, counter - 328), {.color = Theme::wood * 0.86f});
    b.Panel("front", Top(counter).Sized(980, below), {.color = Theme::wood}, [&] {
        for (float side : {-1.f, 1.f})
            b.Panel("gap", Centre(side * 163, 0).Sized(6, below), {.color = Theme::wood * 0.9f});
    });
    // The board is 84 high and begins 42 above `counter`, so its middle lies at that height. It
    // hides the lower ends of the wall and the posts, which stop at 300 + counter - 328, that is
    // 28 above `counter`.
    b.Panel("counter", Top(counter - 42).Sized(1050, 84),
        {.color = Color::Hex(0xdfa56b), .corners = 30, .edge = 18, .shadow = 14});
}

void BuildStall(Build& b, const Color& cloth, const Build::Children& inside, const Build::Children& before)
{
    const float counter = CounterOfStall();
    b.Panel("veil", Fill(), Theme::veil);
    b.Box("safe", Fill(), [&] {
         b.Box("card", Upright(1080), [&] {
             BuildBack(b, counter - 328);
             inside();
             BuildFront(b, counter);
             before();
             BuildAwning(b, 150, 7, {150, 380}, cloth);
             b.Panel("sign", Top(160).Sized(800, 176),
                 {.color = Theme::wood, .corners = 40, .edge = 18, .shadow = 10},
                 [&] { b.Caption("title", Centre(0, 8).Sized(740, 130), 104); });
             BuildTimer(b, Top(334));
             b.Box("corner", Stretch(56, 96, 56, 0), [&] { b.CloseButton(); });
         });
     }).With<SafeArea>();
}

}
