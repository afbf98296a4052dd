/*
 * Builds a popup from a title and a list of rows, each a panel with a picture and its words.
 */
#include "ui/popups/InfoPopup.h"

namespace Game {

using namespace Placement;

void BuildInfoPopup(Build& b, std::string_view title, const std::vector<InfoRow>& rows, const Color& color)
{
    b.Popup([&] {
        b.Title(title, color);
        b.CloseButton();
        for (const InfoRow& row : rows) {
            b.Panel("row", Size(740, 190), Theme::row, [&] {
                b.Image("picture", Left(30).Sized(130, 130), row.picture);
                // The picture ends at 30 + 130 = 160, which leaves a gap of 30; 190 + 520 = 710
                // leaves 30 of the panel at the right.
                b.Text("words", Left(190).Sized(520, 150), Theme::textSize, row.words);
            });
        }
    });
}

}
