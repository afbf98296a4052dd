#include "sdk/account/overlay/ApplicationView.h"

#include "engine/assets/Build.h"

namespace ZandorraSDK {

using namespace Placement;

void ApplicationView::Show(
    ApplicationType type, std::string_view name, std::string iconUrl, bool isRegistered)
{
    title->SetText(name);
    icon->SetIconUrl(std::move(iconUrl));
    SetActive(registered, isRegistered);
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
    b.Image("icon", Left(30).Sized(120, 120));
    b.Image("registered", Left(110).Moved(0, -45).Sized(50, 50), "account_registered");
    b.Caption("title", Left(180).Sized(370, 60), Theme::counterSize);
    b.Button("settings", Right(250).Sized(120, 120), "⚙", Theme::goButton);
    b.Button("signOut", Right(30).Sized(200, 120), "#ApplicationView.SignOut", Theme::pictureButton);
    b.Button("open", Right(30).Sized(260, 120), "#ApplicationView.Open", Theme::yesButton).Hidden();
    b.Button("install", Right(30).Sized(260, 120), "#ApplicationView.Install", Theme::goButton).Hidden();
}

void BuildConnectedAccountView(Build& b)
{
    b.Image("icon", Top().Sized(120, 120));
    b.Caption("title", Bottom().Sized(180, 40), Theme::smallSize);
}

}
