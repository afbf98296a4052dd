#include "devtools/cheats/CheatManager.h"

#include "devtools/cheats/GameCheats.h"
#include "devtools/cheats/PlayerCheats.h"
#include "devtools/cheats/TourneyCheats.h"
#include "devtools/cheats/WindowCheats.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "framework/application/TimerManager.h"
#include "server/RpcManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void CheatManager::Initialize()
{
    Manager::Initialize();
    _timer->TICK.Add(this, &CheatManager::OnTick);
}

void CheatManager::OnTick()
{
    const std::vector<Touch>& touches = Input::Touches();
    bool isTap = touches.size() == 1 && touches[0].phase == TouchPhase::Began;
    if (isTap && _code.Hear(touches[0].position, Screen::Area().Size() / 2.f) &&
        !_windows->IsOpened(WindowId::CheatPanel))
        _windows->Open(WindowId::CheatPanel);
}

std::vector<Cheat> CheatManager::GetCheats() const
{
    std::vector<Cheat> cheats = _player->GetCheats();
    std::ranges::move(_game->GetCheats(), std::back_inserter(cheats));
    std::ranges::move(_tourneys->GetCheats(), std::back_inserter(cheats));
    std::ranges::move(_windowCheats->GetCheats(), std::back_inserter(cheats));
    CheatPlace elsewhere = _rpc->Settings.Online ? CheatPlace::Offline : CheatPlace::Online;
    std::erase_if(cheats, [=](const Cheat& cheat) { return cheat.Place == elsewhere; });
    return cheats;
}

}
