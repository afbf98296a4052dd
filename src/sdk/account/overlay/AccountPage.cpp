/*
 * Builds the frames that account pages share: a column under a picture and a title, a scrolling
 * list under a title, and two kinds of wide button. The caller's function runs while the column or
 * the scroll is being built, after the title, so what it adds comes below the title.
 */
#include "sdk/account/overlay/AccountPage.h"

#include "sdk/account/overlay/ButtonView.h"

namespace ZandorraSDK {

using namespace Placement;

void AccountPage(
    Build& b, const std::string& picture, std::string_view title, const Build::Children& children)
{
    auto column = b.Column("page", Top(90), [&] {
        b.Image("picture", Size(190, 190), picture);
        b.Caption("title", Size(940, 80), Theme::buttonSize, title);
        children();
    });
    // Spacing and alignment belong to the column, so the caller's parts need no places of their
    // own.
    column->SetSpacing(44);
    column->SetChildAlignment(Alignment::UpperCenter);
}

void ListPage(Build& b, std::string_view title, const Build::Children& children)
{
    b.Scroll("page", Fill(), [&] {
         b.Caption("title", Size(940, 120), Theme::buttonSize, title);
         children();
     })->content->Object()->Get<Column>()->SetPadding({.top = 40, .bottom = 60});
}

Part<Button> MainButton(Build& b, std::string name, std::string_view caption)
{
    // The caption is built together with its hidden dots, so a window can hold this button as a
    // ButtonView and show that it is loading.
    return b.Button(
        std::move(name), Size(700, 140), Theme::yesButton, [&] { BuildLoadingCaption(b, caption); });
}

Part<Button> TextButton(Build& b, std::string name, std::string_view caption, const Color& color)
{
    // The plate has an alpha of 0, which leaves just the coloured words to be seen.
    return b.Button(std::move(name), Size(700, 110), Plate{.color = Colors::white.WithAlpha(0)},
        [&] { b.Caption("caption", Fill(), Theme::textSize, caption)->SetColor(color); });
}

}
