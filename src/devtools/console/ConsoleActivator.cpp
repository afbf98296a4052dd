#include "devtools/console/ConsoleActivator.h"

#include "devtools/console/ConsoleWindow.h"
#include "engine/platform/Input.h"
#include "framework/application/TimerManager.h"

namespace Game {

void ConsoleActivator::Initialize()
{
    Manager::Initialize();
    _console = Views::Make<ConsoleWindow>();
    _timer->TICK.Add(this, &ConsoleActivator::OnTick);
}

void ConsoleActivator::OnTick()
{
    constexpr Vec2 reach(150);
    const std::vector<Touch>& touches = Input::Touches();
    if (!_console->IsOpen() && !touches.empty() && touches[0].IsOver() &&
        _code.Hear(touches[0].position, reach))
        _console->Open();
}

}
