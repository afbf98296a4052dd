#pragma once

#include "framework/actions/ActionBase.h"
#include "ui/windows/WindowId.h"

namespace ZandorraSDK {
class ITimer;
}

namespace Game {

class BoardView;
class GameCommunityChestManager;
class GameItemsManager;
class GameStateManager;
class ItemCredits;
class UILinkStorageManager;
class UINotificationManager;
class WindowsManager;

// Serves the chest on the board for as long as the lobby is there: it shows how much is in it, and opens with
// a tap.
class CommunityChestMediator : public ActionBase {
    bool Do() override;

    void ShowContent(bool isAnimated);
    Routine HideContentSoon();
    void OnSecond();
    void OnClick();
    void Open();

    bool _isAvailable = false;
    bool _isForbidden = false; // the police are there
    RoutineHandle _hiding;

    Inject<BoardView> _board{this};
    Inject<GameCommunityChestManager> _chest{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameStateManager> _states{this};
    Inject<ITimer> _timer{this};
    Inject<ItemCredits> _credits{this};
    Inject<UILinkStorageManager> _links{this};
    Inject<UINotificationManager> _toasts{this};
    Inject<WindowsManager> _windows{this};
};

}
