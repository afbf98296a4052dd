#pragma once

#include "framework/Manager.h"

#include <deque>

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class LocalizationManager;

// Short texts over everything, one after the other. What is shown or waits already isn't said twice.
class ToastManager : public Manager {
public:
    void Show(std::string_view textKey, float showDuration = 1);
    void ShowText(std::string text, float showDuration = 1);
    // Says what is wrong with something that the player does in this place. The words drift up from there;
    // there are three at most.
    void ShowError(std::string_view textKey, const Component& place, float showDuration = 1);

private:
    struct Toast {
        std::string text;
        float seconds;

        bool operator==(const Toast& other) const
        {
            return text == other.text && int32_t(seconds) == int32_t(other.seconds);
        }
    };

    Routine ShowAll();

    std::deque<Toast> _toasts; // the first one is on the screen
    int32_t _errors = 0;       // that are there now

    Inject<UILayers> _layers{this};
    Inject<LocalizationManager> _texts{this};
};

void AddToast(Views& views);

}
