#include "devtools/console/ConsoleActivator.h"

#include "base/Text.h"
#include "base/Time.h"
#include "devtools/cheats/CheatManager.h"
#include "devtools/console/ConsoleWindow.h"
#include "engine/platform/Input.h"
#include "framework/application/TimerManager.h"
#include "framework/views/UILayers.h"

namespace Game {

void ConsoleActivator::Initialize()
{
    Manager::Initialize();
    _timer->TICK.Add(this, &ConsoleActivator::OnTick);
}

void ConsoleActivator::OnTick()
{
    constexpr Vec2 reach(150);
    constexpr double secondsAfterKey = 0.2;
    const std::vector<Touch>& touches = Input::Touches();
    bool isOpen = _console && _console->IsOpen();
    if (Input::IsHeld(Key::Escape))
        _lastBackKey = Time::Now();
    if (isOpen || touches.empty())
        return;
    if (Time::Now() - _lastBackKey < secondsAfterKey)
        return Open();
    if (!touches[0].IsOver())
        return;
    bool isCode = _code.Hear(touches[0].position, reach);
    bool isOtherCode = _otherCode.Hear(touches[0].position, reach);
    if (isCode || isOtherCode)
        Open();
}

void ConsoleActivator::Open()
{
    if (!_console) {
        _console = Views::Make<ConsoleWindow>();
        _console->menus->CLICKED.Add(this, &ConsoleActivator::SwitchMenus);
        _console->COMMAND.Add(this, [this](const std::string& command) {
            if (EqualsIgnoringCase(command, "help"))
                _console->AddCommands(_cheats->GetCommands());
            else
                _cheats->Run(command);
        });
    }
    _console->Open();
}

void ConsoleActivator::SwitchMenus()
{
    _hasMenus = !_hasMenus;
    for (UILayer layer : EnumValues<UILayer>())
        _layers->GetLayer(layer).SetEnabled(_hasMenus);
}

}
