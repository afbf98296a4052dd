/*
 * Shows one login service as a row, either linked with its user's name or open for linking.
 * Unlinking takes two touches: "part" gives way to "unlink" and "keep", and "keep" swaps them
 * back. The row handles only this swap; the settings state adds the handlers that link and unlink.
 */
#include "sdk/account/overlay/ServiceButtonView.h"

#include "engine/assets/Build.h"
#include "sdk/account/overlay/LoginOptions.h"

namespace ZandorraSDK {

using namespace Placement;

void ServiceButtonView::OnCreate()
{
    part->CLICKED.Add(this, [this] { AskToUnlink(true); });
    keep->CLICKED.Add(this, [this] { AskToUnlink(false); });
}

void ServiceButtonView::Show(std::string_view serviceType, const std::optional<std::string>& user)
{
    auto known = std::ranges::find(loginOptions, serviceType, &LoginOption::type);
    // A type that is not among the login options is shown by its raw name.
    service->SetText(known == std::end(loginOptions) ? serviceType : known->name);
    userName->SetText(user.value_or(""));
    // A linked row lifts the service name by 26 to make room for the user name below it; without a
    // user the name sits at 0.
    RectOf(*service)->SetAnchoredPosition(Axis::Y, user ? 26 : 0);
    // Has to come before the lines below: it makes "part" active, which is then hidden again for a
    // service without a user.
    AskToUnlink(false);
    SetActive(link, !user);
    SetActive(part, user.has_value());
}

void ServiceButtonView::AskToUnlink(bool isAsking)
{
    SetActive(part, !isAsking);
    SetActive(unlink, isAsking);
    SetActive(keep, isAsking);
}

void BuildServiceButtonView(Build& b)
{
    b.Caption("service", Left(40).Moved(0, 26).Sized(380, 60), Theme::counterSize);
    b.Caption("userName", Left(40).Moved(0, -32).Sized(380, 46), 36)->SetColor(Theme::softInk);
    b.Button("link", Right(30).Sized(260, 120), Theme::goButton,
        [&] { BuildLoadingCaption(b, "#ServiceButtonView.Link"); });
    b.Button("part", Right(30).Sized(260, 120), "#ServiceButtonView.Unlink", Theme::pictureButton).Hidden();
    auto unlink = b.Button("unlink", Right(260).Sized(210, 120), Theme::ButtonOf(Theme::coral),
        [&] { BuildLoadingCaption(b, "#ServiceButtonView.Unlink"); });
    unlink.Hidden();
    b.Button("keep", Right(30).Sized(210, 120), "#ServiceButtonView.Keep", Theme::pictureButton).Hidden();
}

}
