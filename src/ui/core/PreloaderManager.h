#pragma once

#include "base/Event.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class LocalizationManager;
class PreloaderView;

// The loading screen. It covers the board and the HUD, while windows open above it.
class PreloaderManager : public Manager {
public:
    Event<bool> STATE_CHANGED; // whether it is visible now

    void Show();
    void Hide();
    bool IsVisible() const;

    // Moves the bar evenly from where it is. All of it is 1.
    void SetProgress(float progress, float seconds);

protected:
    void Initialize() override;

private:
    void ShowWords();

    Ref<PreloaderView> _view;
    int32_t _tip = 0; // another one at each start

    Inject<LocalizationManager> _texts{this};
    Inject<UILayers> _layers{this};
};

}
