#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "server/IFeatures.h"
#include "ui/windows/WindowData.h"

namespace Game {

class BoardView;
class FeatureManager;
class GamePlayButtonManager;
class GameStateManager;
class LobbyView;
class LocalizationManager;
class TransitionManager;
class UILinkStorageManager;
class ToastManager;
class WindowsManager;
class WindowsQueueManager;

// What the buttons around the board may do, and where they lead.
class GameUIManager : public Manager {
public:
    Event<> ON_INIT;
    Event<const char*> CLICKED; // one of the lobby's main buttons, by its name in analytics
    void TellClick(const char* button) { CLICKED.Invoke(button); }

    // Binds the lobby to the managers. Call it when they have their states.
    void InitGameUI();
    bool IsInitialized() const { return _isInitialized; }

    // Returns whether a tap on a button counts: only with one finger, and while nothing else is going on. A
    // tap during a throw ends the automatic throws.
    bool TakeTap();

    // Returns whether the player can't use the feature yet. If so, a toast says why.
    bool ExplainIfClosed(FeatureType feature);

    // Returns false if there is no such window, and tells the player that it is still to come.
    bool Open(WindowId window, AnyWindowData data = {});
    void OpenCity();

    void Dispose() override;

private:
    void LinkParts();

    bool _isInitialized = false;

    Inject<LobbyView> _lobby{this};
    Inject<BoardView> _boardView{this};
    Inject<ModuleManager> _modules{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
    Inject<ToastManager> _toasts{this};
    Inject<LocalizationManager> _texts{this};
    Inject<FeatureManager> _features{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<GameStateManager> _states{this};
    Inject<TransitionManager> _transition{this};
    Inject<UILinkStorageManager> _links{this};
};

}
