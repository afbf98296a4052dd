/*
 * Lays out the frame shared by event pages: a coloured panel that fills its parent, and inside the
 * safe area a 1080 wide box. What the caller's `children` build goes in there first, before the
 * title ribbon, picture, counters and buttons.
 */
#include "game/shop/EventPage.h"

#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "game/shop/OfferLook.h"
#include "game/shop/ShopCounters.h"

namespace Game {

using namespace Placement;

void BuildEventPage(Build& b, const Color& color, const Color& top, const Build::Children& children)
{
    b.Panel("page", Fill(), {.color = color, .top = top});
    b.Box("safe", Fill(), [&] {
         b.Box("room", Upright(1080), [&] {
             children();
             b.Panel("ribbon", Top(140).Sized(660, 118),
                 {.color = Theme::coral, .corners = 30, .edge = 16, .shadow = 8},
                 [&] { b.Caption("title", Stretch(30, 6, 30, 18), Theme::titleSize); });
             // 330 is half of the ribbon's width of 660, which moves the picture from the middle
             // to the ribbon's end.
             b.Box("picture", Top(126).Moved(330, 0).Sized(140, 140), [&] { OfferPictureView::Build(b); });
             b.Use<ShopCountersView>("counters");
             b.Box("corner", Stretch(56, 84, 56, 0), [&] { b.CloseButton(); });
             b.Box("corner", Stretch(56, 184, 56, 0), [&] { b.InfoButton(); });
         });
     }).With<SafeArea>();
}

}
