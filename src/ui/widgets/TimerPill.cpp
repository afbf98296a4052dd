/*
 * Adds a 420 by 72 panel with a text that fills it.
 */
#include "ui/widgets/TimerPill.h"

namespace Game {

void BuildTimer(Build& b, const Place& place, const Plate& plate)
{
    b.Panel(
        "time", place.Sized(420, 72), plate, [&] { b.Caption("timer", Placement::Fill(), Theme::textSize); });
}

}
