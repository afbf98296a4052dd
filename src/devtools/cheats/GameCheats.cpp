#include "devtools/cheats/GameCheats.h"

#include "app/states/AppStateManager.h"
#include "base/Time.h"
#include "game/items/ItemCredits.h"
#include "sdk/shop/IapService.h"
#include "server/states/GameStorageManager.h"
#include "start/ConnectionErrorGameManager.h"

namespace Game {

std::vector<Cheat> GameCheats::GetCheats()
{
    using enum CheatCategory;
    using enum CheatPlace;
    return {
        {Common, Everywhere, "Connection error",
            CheatButton{[this] { _errors->ShowError(RpcNetworkState::ServerNotReachable); }}},
        {Common, Offline, "Reset state & reload game", CheatButton{[this] { BeginAnew(); }}},
        {Common, Online, "Reload game", CheatButton{[this] { Restart(); }}},
        {Common, Offline, "TimeScale", CheatSlider{0.1f, 1, Time::Scale, Time::SetScale}},
    };
}

void GameCheats::Restart()
{
    _appStates->SwitchToState(AppState::Restart);
}

void GameCheats::BeginAnew()
{
    _credits->PayAll(); // or it would be paid into the new state
    _storage->DeleteAllStates();
    _shop->ForgetSampleShop();
    Restart();
}

}
