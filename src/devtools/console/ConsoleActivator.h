#pragma once

#include "devtools/TapCode.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class ITimer;
}

namespace Game {

class ConsoleWindow;

// Opens the log when the corners of the screen are tapped counter-clockwise from the upper left one.
class ConsoleActivator final : public Manager {
protected:
    void Initialize() override;

private:
    void OnTick();

    TapCode _code{{{0, 1}, {0, 0}, {1, 0}, {1, 1}}};
    Ref<ConsoleWindow> _console;

    Inject<ITimer> _timer{this};
};

}
