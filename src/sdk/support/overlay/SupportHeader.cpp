/*
 * Fills the bar at the top of the support pages with a title, a smaller line that is hidden when
 * empty, and a button to the tickets with a badge for unread messages.
 */
#include "sdk/support/overlay/SupportHeader.h"

namespace ZandorraSDK {

using namespace Placement;

void SupportHeader::Show(std::string_view words, std::string_view smallWords)
{
    title->SetText(words);
    subtitle->SetText(smallWords);
    SetActive(subtitle, !smallWords.empty());
}

void SupportHeader::OfferTickets(int32_t unreadMessages)
{
    SetActive(tickets, true);
    // The title makes room for the button. HideTickets gives it 740 again, so whoever changes one
    // width should look at the other.
    RectOf(*title)->SetSize(Axis::X, 560);
    // The badge is seen only from 1 on.
    SetActive(unread, unreadMessages > 0);
    unread->Show(unreadMessages);
}

void SupportHeader::HideTickets()
{
    SetActive(tickets, false);
    RectOf(*title)->SetSize(Axis::X, 740);
}

void BuildSupportHeader(Build& b)
{
    BuildHeaderBar(b, [&] {
        auto words = b.Column("words", Stretch(200, 0, 300, 0), [&] {
            b.Caption("title", Size(560, 64));
            b.Caption("subtitle", Size(560, 50), 38);
        });
        words->SetSpacing(0);
        words->SetChildAlignment(Alignment::MiddleCenter);
        b.Button(
            "tickets", Right(Theme::margin + 110 + Theme::gap).Sized(110, 110), Theme::pictureButton, [&] {
                b.Image("picture", Size(70, 70), "support_tickets");
                b.Badge("unread");
            });
    });
}

}
