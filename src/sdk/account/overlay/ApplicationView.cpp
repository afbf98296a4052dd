/*
 * Fills and lays out the views of single games: a wide row with the actions that suit the game,
 * and a small tile with just an icon and a title. The builders create every part once, and Show
 * then switches parts on or off, so a view can be shown again with other data.
 */
#include "sdk/account/overlay/ApplicationView.h"

#include "engine/assets/Build.h"

namespace ZandorraSDK {

using namespace Placement;

void ApplicationView::Show(
    ApplicationType type, std::string_view name, std::string iconUrl, bool isRegistered)
{
    title->SetText(name);
    // With an empty address nothing is loaded, and the placeholder tile under the icon stays in
    // sight.
    icon->SetIconUrl(std::move(iconUrl));
    SetActive(registered, isRegistered);
    // Each type switches on its own buttons and the others off: settings and signOut for the
    // current game, open or install for the rest. They share the right end of the row, so two
    // types' buttons must not show together.
    SetActive(settings, type == ApplicationType::Current);
    SetActive(signOut, type == ApplicationType::Current);
    SetActive(open, type == ApplicationType::Installed);
    SetActive(install, type == ApplicationType::NotInstalled);
}

void ConnectedAccountView::Show(std::string_view name, std::string iconUrl)
{
    title->SetText(name);
    icon->SetIconUrl(std::move(iconUrl));
}

void BuildApplicationView(Build& b)
{
    BuildIcon(b, Left(30));
    // The icon covers 30 to 150 from the left, so the mark at 114 to 164 lies over its edge, and
    // the title at 186 stays clear of both.
    b.Image("registered", Left(114).Moved(0, -44).Sized(50, 50), "account_registered");
    b.Caption("title", Left(186).Sized(330, 60), Theme::counterSize);
    b.Button("settings", Right(284).Sized(120, 120), "⚙", Theme::goButton);
    b.Button("signOut", Right(30).Sized(230, 120), "#ApplicationView.SignOut", Theme::pictureButton);
    b.Button("open", Right(30).Sized(260, 120), "#ApplicationView.Open", Theme::yesButton).Hidden();
    b.Button("install", Right(30).Sized(260, 120), "#ApplicationView.Install", Theme::goButton).Hidden();
}

void BuildConnectedAccountView(Build& b)
{
    BuildIcon(b, Top());
    b.Caption("title", Bottom().Sized(168, 40), Theme::smallSize);
}

}
