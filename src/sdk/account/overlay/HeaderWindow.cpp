/*
 * Fills the header with the title, the address and the account's number, which takes turns with
 * the title when the player touches them. ShowUid only stores the number; ToggleUid makes it
 * visible.
 */
#include "sdk/account/overlay/HeaderWindow.h"

#include "base/Format.h"

namespace ZandorraSDK {

using namespace Placement;

void HeaderWindow::ShowEmail(std::string_view address)
{
    email->SetText(address);
    SetActive(email, !address.empty());
}

void HeaderWindow::ShowUid(int64_t number)
{
    uid->SetText(Format("UID {0}", number));
}

void HeaderWindow::HideUid()
{
    // The empty text is also the sign for ToggleUid that there is no number to show.
    uid->SetText("");
    SetActive(uid, false);
    SetActive(title, true);
}

void HeaderWindow::ToggleUid()
{
    if (uid->GetText().empty())
        return;
    bool wasShown = uid->Object()->IsActive();
    SetActive(uid, !wasShown);
    SetActive(title, wasShown);
}

void BuildHeader(Build& b, HeaderWindow& view)
{
    BuildHeaderBar(b, [&] {
        auto logo = b.Column("logo", Stretch(170, 0, 170, 0), [&] {
            b.Caption("title", Size(700, 70), Theme::buttonSize, "#Header.Title");
            b.Caption("uid", Size(700, 70), Theme::buttonSize).Hidden();
            b.Caption("email", Size(700, 50), 38);
        });
        logo->SetSpacing(0);
        logo->SetChildAlignment(Alignment::MiddleCenter);
        // The whole column takes the touch, so it works whichever of the two is visible.
        logo.Click(view, &HeaderWindow::ToggleUid);
    });
}

}
