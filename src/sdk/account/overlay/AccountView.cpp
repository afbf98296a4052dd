/*
 * Lays out one row of the account list, with the address on the left and the buttons to enter and
 * to remove the account on the right.
 */
#include "sdk/account/overlay/AccountView.h"

#include "engine/assets/Build.h"

namespace ZandorraSDK {

using namespace Placement;

void BuildAccountView(Build& b)
{
    b.Caption("email", Left(40).Sized(450, 60), Theme::textSize);
    // The remove button covers 20 to 130 from the right edge, so starting at 150 leaves a gap of
    // 20.
    b.Button("select", Right(150).Sized(260, 110), Theme::goButton,
        [&] { BuildLoadingCaption(b, "#AccountView.Select"); });
    b.Button("remove", Right(20).Sized(110, 110), {.color = Colors::white},
        [&] { b.Caption("sign", Centre(0, 10).Sized(110, 150), 100, "×")->SetColor(Theme::coral); });
}

}
