/*
 * Shows the settings page: the present game, the login services with their linked users, and the
 * deletion of the account. ShowServices builds the rows from the account's links, and their
 * buttons start Link or Unlink. Both routines hold a Busy while they wait for the server and build
 * the rows anew once it has agreed, so the page follows the account's data and not the touch
 * itself.
 */
#include "engine/assets/Views.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/SocialLogins.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/AccountWays.h"
#include "sdk/account/overlay/ApplicationView.h"
#include "sdk/account/overlay/DeleteAccountView.h"
#include "sdk/account/overlay/PageState.h"
#include "sdk/account/overlay/ServiceButtonView.h"
#include "sdk/overlay/Pages.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class SettingsWindow : public Window {
public:
    SLOT(ConnectedAccountView, game);
    SLOT(Column, services);
    SLOT(DeleteAccountView, deletion);
    TEMPLATE(ServiceButtonView, service);
};

class SettingsWindowState : public PageState {
    void OnEnterState() override
    {
        _window = OpenPage<SettingsWindow>("Settings", AnalyticsWindowType::SettingsWindow);
        SetWayBack([this] { _overlay->Transition(MainWindow()); });
        OfferDeletion(_window->deletion);

        // Stays null when the account doesn't list this game, and then the game's box is hidden.
        const UserApplicationData* present = PresentGame();
        SetActive(_window->game, present);
        if (present)
            _window->game->Show(present->title, present->iconUrl);
        ShowServices();
    }

    // Shows a row for every linked user of each service, or else one for linking.
    void ShowServices()
    {
        // Old rows go first, as this runs again after each successful change. The row whose button
        // started the routine is destroyed too, so that button must not be relied on afterwards.
        DestroyChildren(_window->services->Object());
        for (const std::string& type : _logins->GetSupportedLoginServices()) {
            bool isLinked = false;
            // Two linked users of one service give two rows to unlink, and a service with no users
            // gives one row to link.
            for (const UserServiceData& link : _account->GetAccount()->links) {
                if (link.type != type)
                    continue;
                isLinked = true;
                auto row = AddRow(type, link.userName);
                // The [=] capture copies the link itself, though the loop variable is a reference,
                // so the handler doesn't depend on the account's list staying as it is.
                row->unlink->CLICKED.Add(this, [=, this] { Start(Unlink(link, row->unlink)); });
            }
            if (!isLinked) {
                auto row = AddRow(type, {});
                row->link->CLICKED.Add(this, [=, this] { Start(Link(type, row->link)); });
            }
        }
    }
    Ref<ServiceButtonView> AddRow(const std::string& type, const std::optional<std::string>& user)
    {
        Ref<ServiceButtonView> row = Clone(_window->service, _window->services->Object());
        row->Show(type, user);
        return row;
    }

    // Both parameters are taken by value because the coroutine uses them after its waits, when the
    // caller's variables may be gone.
    Routine Link(std::string type, Ref<ButtonView> button)
    {
        // Lives until the routine ends, so the early co_return below unlocks the page as well.
        Busy busy(*this, button);
        _analytics->OnLinkClickAction(type);
        SocialTokenResponse login = co_await _logins->GetLinkToken(type);
        _analytics->Track(login, "link", type);
        // Without a token the server isn't asked, and the attempt is reported as not completed.
        if (!login.IsSuccess())
            co_return _analytics->OnLinkCompleted(type, false);
        ServerResult answer =
            co_await Send([&] { return _requests->LinkService(type, login.token); }, Track("link", type));
        _analytics->OnLinkCompleted(type, !answer.IsError());
        // A refusal by the server leaves the rows untouched, since nothing was linked.
        if (answer.IsError())
            _requests->GiveUpLogin();
        else
            ShowServices();
    }

    // After an error the row is not rebuilt and still asks, so the player can touch "unlink" again
    // or choose "keep".
    Routine Unlink(UserServiceData service, Ref<ButtonView> button)
    {
        Busy busy(*this, button);
        _analytics->OnUnlinkClickAction(service.type);
        ServerResult answer =
            co_await Send([&] { return _requests->UnlinkService(service); }, Track("unlink", service.type));
        _analytics->OnUnlinkCompleted(service.type, !answer.IsError());
        if (!answer.IsError())
            ShowServices();
    }

    Ref<SettingsWindow> _window;

    Inject<SocialLogins> _logins{this};
    Inject<AccountRequests> _requests{this};
};

void BuildSettings(Build& b)
{
    ListPage(b, "#SettingsWindow.Title", [&] {
        b.Box("game", Size(400, 170), [&] { BuildConnectedAccountView(b); });
        b.Column("services", {});
        b.Box("deletion", Size(940, 160), [&] { BuildDeleteAccountView(b); });
    });
    // The template that AddRow clones. It is built outside the "services" column, so clearing the
    // rows doesn't destroy it.
    b.Sleeping<ServiceButtonView>("service", Size(940, 160), Theme::row, [&] { BuildServiceButtonView(b); });
}

}

Overlay::Way Settings()
{
    return Overlay::To<SettingsWindowState>();
}

void AddSettings(Views& views)
{
    // OpenPage asks for "Settings" in an overlay constructed with "Account"; the view's name here
    // joins the two.
    views.Add<SettingsWindow>("AccountSettings", BuildSettings);
}

}
