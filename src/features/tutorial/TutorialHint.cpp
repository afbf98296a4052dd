/*
 * Watches on each timer tick for a new player who doesn't go on, and shows a guide with a hand and
 * no words. FindTarget picks the button that would help, OnTick measures how long the target and
 * the experience have stayed the same, and Point shows the guide after the configured delay. Any
 * change of either sends the guide away and starts the wait again.
 */
#include "features/tutorial/TutorialHint.h"

#include "base/Time.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/TutorialManager.h"
#include "framework/application/TimerManager.h"
#include "framework/context/IContext.h"
#include "framework/views/UILayers.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/city/CityWindow.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/LobbyView.h"
#include "game/queue/WindowsQueueManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void TutorialHint::Initialize()
{
    Manager::Initialize();
    _timer->TICK.Add(this, &TutorialHint::OnTick);
}

void TutorialHint::OnTick()
{
    UILinkKey target = FindTarget();
    if (target != _target || _player->GetExperience() != _experience) {
        _target = target;
        _experience = _player->GetExperience();
        _since = Time::Now();
        if (_guide)
            std::exchange(_guide, nullptr)->Leave();
    }
    bool isBoard = target == UILinkKey::Board_PlayButton;
    const TutorialConfig& config = _tutorials->Config();
    float delay = isBoard ? config.HelperBoardDelay : config.HelperMetaDelay;
    // A guide that is already there keeps Point from reporting and showing another on the next
    // tick.
    if (target != UILinkKey::None && !_guide && Time::Now() >= _since + delay)
        Point();
}

UILinkKey TutorialHint::FindTarget() const
{
    constexpr int32_t enough = 7; // by then the player knows the way
    if (!_player->HasBegun() || _player->GetExperience() >= enough || !_queue->MayDisturb(Peace::Pause))
        return UILinkKey::None;
    // Another window on top of the city makes this false, and the rules for the board apply.
    bool isInCity = _windows->IsOpened(CityWindowData::Id()) && _windows->TotalOpened() == 1;
    if (!isInCity) {
        auto city = _links->GetComponent<MenuButtonView>(UILinkKey::GameMenu_CityButton);
        bool isToThrow = _queue->IsPlayerFree() && _dices->Amount() > 0 &&
                         !(city && city->IsGolden()); // then its button points at itself
        return isToThrow ? UILinkKey::Board_PlayButton : UILinkKey::None;
    }
    // Takes the first unfinished item that the player can pay for, not the cheapest. Index 2 gives
    // the key two after CityWindow_Slot_1, and the limit keeps the key within the first five
    // slots.
    for (const CityItemInfo& item : _city->GetCityItemsInfoList()) {
        if (!item.IsFinished() && item.UpgradeCost <= _inventory->GetItemAmount(MoneyItem()) &&
            item.Index < 5)
            return UILinkKey(int32_t(UILinkKey::CityWindow_Slot_1) + item.Index);
    }
    return UILinkKey::None;
}

void TutorialHint::Point()
{
    bool isBoard = _target == UILinkKey::Board_PlayButton;
    _tutorials->Report(
        TutorialType::GoMeta, isBoard ? 20 : 30, isBoard ? "GoRollDice_started" : "GoUpgrade_started");
    _guide = _layers->Show<GuideView>(UILayer::NOTIFICATION);
    _context->GetInjector().Inject(*_guide);
    _guide->Show(_links->GetComponent(_target), GuideManner::Hint, {});
}

}
