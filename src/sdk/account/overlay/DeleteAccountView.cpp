/*
 * Switches between a button that starts a deletion and a panel with the day of a pending one, of
 * which Show leaves just one visible.
 */
#include "sdk/account/overlay/DeleteAccountView.h"

#include "base/Format.h"
#include "sdk/overlay/Pages.h"

namespace ZandorraSDK {

using namespace Placement;

void DeleteAccountView::Show(std::optional<DateTime> day)
{
    SetActive(deleteAccount, !day);
    SetActive(pending, day.has_value());
    if (day)
        date->SetText(Format("{0:yyyy-MM-dd}", *day));
}

void BuildDeleteAccountView(Build& b)
{
    TextButton(b, "deleteAccount", "#DeleteAccount.Button", Theme::coral);
    b.Panel("pending", Fill(), Theme::row, [&] {
         // The centres of the two captions lie 56 apart and their half heights add up to 53, so
         // they don't overlap.
         b.Caption("label", Left(40).Moved(0, 26).Sized(460, 50), Theme::textSize, "#DeleteAccount.Label");
         b.Caption("date", Left(40).Moved(0, -30).Sized(460, 56), Theme::counterSize)->SetColor(Theme::coral);
         b.Button("cancelDeletion", Right(30).Sized(260, 120), "#DeleteAccount.Cancel", Theme::yesButton);
     }).Hidden();
}

}
