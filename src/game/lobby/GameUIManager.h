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
    Event<const char*> CLICKED; // one of the lobby's main buttons, as analytics call it

    // Brings the lobby to life, once the managers have their states.
    void InitGameUI();
    bool IsInitialized() const { return _isInitialized; }

    // Whether a tap counts: only with one finger, and while nothing else is going on. During a throw it ends
    // the automatic ones.
    bool AcceptsTap();

    // Whether the player may use the feature. If not, he is told why.
    bool CanUse(FeatureType feature);

    // False if there is no such window yet. The player is told that it is still to come.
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
