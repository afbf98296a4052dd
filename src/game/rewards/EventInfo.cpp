/*
 * Lays out an event's full page and the popup that explains it. The middle of the page comes from
 * the caller through a callback; the popup gets one line of picture and words for each row it is
 * given.
 */
#include "game/rewards/EventInfo.h"

#include "engine/ui/SafeArea.h"
#include "game/shop/ShopCounters.h"

namespace Game {

using namespace Placement;

void BuildEventPage(Build& b, const Color& color, const Color& top, const Build::Children& children)
{
    b.Panel("page", Fill(), {.color = color, .top = top});
    b.Box("safe", Fill(), [&] {
         b.Box("room", Size(1080, 1920), [&] {
             // The caller's parts are built first, so the ribbon, counters and buttons that follow
             // lie on top of them.
             children();
             b.Panel("ribbon", Top(140).Sized(660, 118),
                 {.color = Theme::coral, .corners = 30, .edge = 16, .shadow = 8},
                 [&] { b.Caption("title", Stretch(30, 6, 30, 18), Theme::titleSize); });
             b.Use<ShopCountersView>("counters");
             b.Box("corner", Stretch(56, 84, 56, 0), [&] { b.CloseButton(); });
             // Sits 100 units lower than the close button, with the same margins at the sides.
             b.Box("corner", Stretch(56, 184, 56, 0), [&] { b.InfoButton(); });
         });
     }).With<SafeArea>();
}

void BuildEventInfo(Build& b, std::string_view title, std::span<const InfoRow> rows)
{
    b.Popup([&] {
        b.Title(title, Theme::coral);
        b.CloseButton();
        b.Box("ribbon's room", Size(800, 20));
        for (const InfoRow& row : rows) {
            b.Panel("line", Size(800, 200), Theme::row, [&] {
                b.Image("picture", Left(36).Sized(140, 140), row.picture);
                b.Text("words", Left(210).Sized(550, 160), Theme::textSize, row.words);
            });
        }
    });
}

}
