/*
 * Decides when the console comes up: each tick reads the touches and the back key, and the log's
 * first exception is carried from the thread that wrote it to OnException. Both ways lead through
 * Console(), which makes the window once and connects its buttons and typed commands to the cheats
 * and the game's layers. IsOpen and Close leave a window that was not made yet unmade.
 */
#include "devtools/console/ConsoleActivator.h"

#include "base/Post.h"
#include "base/SharedEvent.h"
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
    // This is called on whatever thread has written the line.
    auto show = Guard(this, [this] { OnException(); });
    _exceptions = Log::LOGGED().Add(this, [show](LineKind kind) {
        if (kind == LineKind::Exception)
            Post(show);
    });
}

void ConsoleActivator::OnTick()
{
    constexpr Vec2 reach(150);
    constexpr double secondsAfterKey = 0.2;
    const std::vector<Touch>& touches = Input::Touches();
    // Noted even while the console is open or nothing is touched, hence before the early return.
    // It starts at -1, so a touch at time 0 is a full second away from it and doesn't open the
    // console.
    if (Input::IsHeld(Key::Escape))
        _lastBackKey = Time::Now();
    if (IsOpen() || touches.empty())
        return;
    if (Time::Now() - _lastBackKey < secondsAfterKey)
        return Open();
    if (!touches[0].IsOver())
        return;
    // Both codes hear the tap before either answer is used. Joined directly by ||, the second
    // would miss a tap that completes the first.
    bool isCode = _code.Hear(touches[0].position, reach);
    bool isOtherCode = _otherCode.Hear(touches[0].position, reach);
    if (isCode || isOtherCode)
        Open();
}

ConsoleWindow& ConsoleActivator::Console()
{
    if (_console)
        return *_console;
    _console = Views::Make<ConsoleWindow>();
    _console->forms->CLICKED.Add(this, [this] { _console->commands->Show(_cheats->GetCommands()); });
    _console->menus->CLICKED.Add(this, &ConsoleActivator::SwitchMenus);
    _console->COMMAND.Add(this, [this](const std::string& command) {
        if (!EqualsIgnoringCase(command, "help"))
            return _cheats->Run(command);
        std::vector<std::string> lines;
        for (const CommandSummary& summary : _cheats->GetCommands())
            lines.push_back(summary.Command());
        _console->AddCommands(lines);
    });
    return *_console;
}

bool ConsoleActivator::IsOpen() const
{
    return _console && _console->IsOpen();
}

void ConsoleActivator::Open()
{
    Console().Open();
}

void ConsoleActivator::Close()
{
    if (_console)
        _console->Close();
}

void ConsoleActivator::SendLogToService()
{
    Console().SendLogToService();
}

// Shows the first exception at once. Later ones often follow from it, and would only be in the way.
void ConsoleActivator::OnException()
{
    Log::LOGGED().Remove(_exceptions);
    if (IsOpen())
        return;
    Console().ShowExceptions();
    Open();
}

void ConsoleActivator::SwitchMenus()
{
    _hasMenus = !_hasMenus;
    for (UILayer layer : EnumValues<UILayer>())
        _layers->GetLayer(layer).SetEnabled(_hasMenus);
}

}
