#pragma once

#include "base/Task.h"
#include "framework/Manager.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class IAudioManager;
class TransitionView;

// Clouds that cover the screen while an event's window comes or goes:
//
//     co_await _clouds->Show();
//     _windows->Open(EventThimblesWindowData{.EventKey = key});
//     co_await _clouds->Hide();
class EventTransitionManager : public Manager {
public:
    Task<> Show(); // until nothing can be seen behind them
    Task<> Hide();
    bool IsVisible() const;

private:
    Ref<TransitionView> _view; // none before the first time

    Inject<IAudioManager> _audio{this};
    Inject<UILayers> _layers{this};
};

void AddEventTransition(Views& views);

}
