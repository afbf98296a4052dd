/*
 * Offers a Facebook login to players who aren't logged in. Bind sets the look once, from the login
 * and connection at that time; after that only a successful login changes it, by hiding the
 * button.
 */
#include "features/friends/ConnectButton.h"

#include "engine/assets/Build.h"
#include "features/friends/GameFriendsManager.h"
#include "ui/core/ToastManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

using namespace Placement;

namespace {

class ConnectButtonMediator : public Mediator<ConnectButton> {
    void Bind() override
    {
        SetActive(_view, !_facebook->IsLoggedIn());
        // Offline the button is only greyed and still takes clicks, so that a click can explain
        // itself with a toast. The handler asks IsOnline again, as the connection may have changed
        // since.
        if (!_friends->IsOnline())
            _view->button->targetGraphic->SetColor(Theme::grey);
        _view->button->CLICKED.Add(this, [this] {
            if (_friends->IsOnline())
                _facebook->TryLogin(FriendOperationType::TryConnectFbFromFriends);
            else
                _toasts->Show("WINDOW_FRIENDS_OFFLINE");
        });
        _facebook->FB_LOGIN_SUCCESS.Add(this, [this](const std::string&) {
            SetActive(_view, false);
            _toasts->Show("FACEBOOK_CONNECTED_SUCCESS");
        });
    }

    Inject<FacebookManager> _facebook{this};
    Inject<GameFriendsManager> _friends{this};
    Inject<ToastManager> _toasts{this};
};

}

void AddConnectButton(ModuleManager& modules)
{
    modules.Add<ConnectButtonMediator>();
    Views::Get().Add<ConnectButton>([](Build& b) { b.Button("button", Fill(), "FRIENDS_CONNECT"); });
}

}
