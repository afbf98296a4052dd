#pragma once

#include "base/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Engine {
class Build;
}

namespace ZandorraSDK {

// Dots that come and go while something is under way.
class LoaderView : public Component {
public:
    SLOTS(Graphic, dots, 3);

    void OnEnable() override;
    void OnDisable() override;
};

// A button that shows them in place of its caption. Locking it is left to the window.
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

// What lies on such buttons.
void BuildLoadingCaption(Build& b, std::string_view caption);
void BuildCooldownCaption(Build& b, std::string_view caption);

}
