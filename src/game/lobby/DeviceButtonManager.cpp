/*
 * Watches for the back key at every tick and decides who gets it. Open pages of the kit, a running
 * tutorial and a question of the device come first, and then this manager does nothing. If the
 * player is free, the key asks whether to quit; otherwise it goes to the windows as an escape
 * click, unless the lobby is sliding.
 */
#include "game/lobby/DeviceButtonManager.h"

#include "app/kit/ZandorraManager.h"
#include "app/settings/LocalizationManager.h"
#include "engine/platform/App.h"
#include "engine/platform/Input.h"
#include "engine/services/DeviceCard.h"
#include "framework/application/TimerManager.h"
#include "game/ITutorials.h"
#include "game/lobby/LobbyView.h"
#include "game/queue/WindowsQueueManager.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void DeviceButtonManager::Initialize()
{
    Manager::Initialize();
    _timer->TICK.Add(this, [this] {
        if (Input::WentDown(Key::Escape))
            OnBackClick();
    });
}

void DeviceButtonManager::OnBackClick()
{
    // The tutorials can be absent, so they are checked before they are asked.
    bool isTutorial = _tutorials && _tutorials->IsActive();
    if (_zandorra->HasOpenPages() || isTutorial || IsDeviceAsking())
        return; // these take the key themselves
    // On the way to the city nobody can leave the game.
    if (_queue->IsPlayerFree())
        Start(AskWhetherToLeave());
    else if (!_lobby->IsSliding())
        _windows->SendEscapeClick();
}

Routine DeviceButtonManager::AskWhetherToLeave()
{
    // The routine is suspended until the player answers, and any answer but a confirmation leaves
    // the game running.
    auto answer =
        co_await _windows->Ask(ConfirmationPopupData{.TitleText = _texts->Get("WINDOW_BACK_UR_SURE"),
            .DescriptionText = _texts->Get("WINDOW_BACK_EXIT"),
            .ConfirmText = _texts->Get("EXIT"),
            .CancelText = _texts->Get("CANCEL")});
    if (answer.IsConfirmed)
        App::Quit();
}

}
