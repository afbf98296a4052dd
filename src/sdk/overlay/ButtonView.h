#pragma once

#include "base/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "sdk/overlay/LoadingWindow.h"

namespace ZandorraSDK {

// A button that shows in place of its caption that something is under way. Locking it is left to the window.
class ButtonView : public Button {
public:
    SLOT(Text, caption);
    SLOT(LoaderView, loader);

    void StartLoading() { ShowLoader(true); }
    void FinishLoading() { ShowLoader(false); }

private:
    void ShowLoader(bool isLoading);
};

// Locked until a time has passed, which it counts down.
class ButtonWithCooldown : public ButtonView {
public:
    SLOT(Text, time);

    void OnCreate() override { SetInteractable(false); }
    void SetCooldown(uint32_t seconds);

private:
    Routine CountDown(uint32_t seconds);

    RoutineHandle _countDown;
};

// Builds the caption that such buttons carry.
void BuildLoadingCaption(Build& b, std::string_view caption);
void BuildCooldownCaption(Build& b, std::string_view caption);

}
