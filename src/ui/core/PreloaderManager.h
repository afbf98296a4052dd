#pragma once

#include "base/Event.h"
#include "framework/Manager.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class PreloaderView;

// The loading screen. It covers the board and the HUD, while windows open above it.
class PreloaderManager : public Manager {
public:
    Event<bool> STATE_CHANGED; // whether it is visible now

    void Show() { SetVisible(true); }
    void Hide() { SetVisible(false); }
    bool IsVisible() const;

    // Moves the bar evenly from where it is. All of it is 1.
    void SetProgress(float progress, float seconds);

protected:
    void Initialize() override;

private:
    void SetVisible(bool isVisible);

    Ref<PreloaderView> _view;

    Inject<UILayers> _layers{this};
};

void AddLoadingScreen(Views& views);

}
