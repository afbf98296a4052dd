#include "engine/assets/Views.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountPage.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/PageState.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class MainView : public Window {
public:
    SLOT(Text, email);
};

class MainWindowState : public PageState {
    void OnEnterState() override
    {
        auto window = OpenPage<MainView>("MainWindow", AnalyticsWindowType::ProfileWindow);
        window->email->SetText(_account->GetAccount()->email);
    }
};

void BuildMainWindow(Build& b)
{
    AccountPage(b, "account_registered", "#MainWindow.Title", [&] { b.Text("email", Size(900, 60)); });
}

}

Overlay::Way MainWindow()
{
    return Overlay::To<MainWindowState>();
}

void AddMainWindow(Views& views)
{
    views.Add<MainView>("AccountMainWindow", BuildMainWindow);
}

}
