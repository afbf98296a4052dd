/*
 * Connects the lobby and the board to their managers and decides what a tap on a lobby button may
 * do. `InitGameUI` binds both views, links their parts under keys and only then fires `ON_INIT`;
 * `Dispose` releases them again. A button first asks `TakeTap`, then `ExplainIfClosed`, and goes
 * on to `Open` or `OpenCity`, which show a toast where the way is closed.
 */
#include "game/lobby/GameUIManager.h"

#include "app/kit/FeatureManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/platform/Input.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "game/lobby/LobbyView.h"
#include "game/queue/WindowsQueueManager.h"
#include "ui/core/ToastManager.h"
#include "ui/core/TransitionManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

static constexpr const char* closed = "WINDOW_TULTIP_SOON";

void GameUIManager::InitGameUI()
{
    // A second call does nothing until `Dispose` has reset the flag.
    if (std::exchange(_isInitialized, true))
        return;
    _lobby->Bind(*_modules);
    _boardView->Bind(*_modules);
    LinkParts();
    _transition->COVERED.Add(&*_lobby, [this](bool isCovered) { _lobby->ShowAll(!isCovered); });
    // Comes last, so that listeners find the views bound and the parts linked.
    ON_INIT.Invoke();
}

void GameUIManager::LinkParts()
{
    const GameHudView& hud = *_lobby->gameHud;
    const std::pair<UILinkKey, Ref<Component>> parts[] = {
        {UILinkKey::GameHud_ExperiencePanel, hud.experience},
        {UILinkKey::GameHud_MoneyPanel, hud.money},
        {UILinkKey::GameHud_ShieldsPanel, hud.shields},
        {UILinkKey::GameHud_StarsPanel, hud.stars},
        {UILinkKey::GameHud_SettingsButton, hud.menu},
        {UILinkKey::GameHud_MoneyAddButton, hud.addMoney},
        {UILinkKey::Board_Player, _boardView->token},
        {UILinkKey::Board_PlayButton, _lobby->playButton->button},
        {UILinkKey::Board_MultiplierButton, _lobby->multiplier->button},
        {UILinkKey::Board_MultiplierButtonView, _lobby->multiplier},
    };
    for (const auto& [key, part] : parts)
        _links->Link(key, part);
}

void GameUIManager::Dispose()
{
    if (!std::exchange(_isInitialized, false))
        return;
    // Either view may be gone by now, so each is checked by itself.
    if (_lobby)
        _lobby->Release();
    if (_boardView)
        _boardView->Release();
}

bool GameUIManager::TakeTap()
{
    bool isInCity = _windows->IsOpened(WindowId::CityWindow); // not on the way there or back
    // The city is itself an open window, so the count of open windows matters only outside it.
    if (_queue->HaveActiveShowingQueue() || (!isInCity && _windows->TotalOpened() > 0))
        return false;
    // Outside the city such a tap still returns false below: it ends the automatic throws and does
    // nothing else. While the queue shows something, it doesn't even get here.
    if (_states->Current() == GameState::Turn)
        _playButton->ResetAutoPlayMode();
    return (isInCity || _states->Current() == GameState::Idle) && Input::Touches().size() == 1;
}

bool GameUIManager::ExplainIfClosed(FeatureType feature)
{
    FeatureStatus status = _features->IsFeatureAvailable(feature);
    if (status == FeatureStatus::Disabled)
        _toasts->Show(closed);
    if (status == FeatureStatus::NotEnoughExperience) {
        // The no-break space keeps number and crown on one line: for 20 points the text ends in
        // "20 👑".
        std::string_view pattern = "{0} {1}\u00a0👑";
        _toasts->ShowText(
            Format(pattern, _texts->Get("WINDOW_TULTIP_UNLOCK_AT"), _features->GetUnlockExperience(feature)));
    }
    // Any status but `Available` closes the feature, also one that has no toast above.
    return status != FeatureStatus::Available;
}

bool GameUIManager::Open(WindowId window, AnyWindowData data)
{
    bool isThere = _modules->HasWindow(window);
    if (isThere)
        _windows->Open(window, std::move(data));
    else
        _toasts->Show(closed);
    return isThere;
}

void GameUIManager::OpenCity()
{
    _states->SwitchToState(GameState::City);
    // The switch can be refused, so the state is read back instead of taken for granted.
    if (_states->Current() != GameState::City)
        _toasts->Show(closed);
}

}
