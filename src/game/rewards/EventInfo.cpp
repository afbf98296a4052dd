#include "game/rewards/EventInfo.h"

#include "engine/assets/Build.h"

namespace Game {

using namespace Placement;

void BuildEventInfo(Build& b, std::string_view title, std::span<const EventInfoLine> lines)
{
    b.Popup([&] {
        b.Title(title, Theme::coral);
        b.CloseButton();
        b.Box("ribbon's room", Size(800, 20));
        for (const EventInfoLine& line : lines) {
            b.Panel("line", Size(800, 200), Theme::row, [&] {
                b.Image("picture", Left(36).Sized(140, 140), line.picture);
                b.Text("words", Left(210).Sized(550, 160), Theme::textSize, line.words);
            });
        }
    });
}

}
