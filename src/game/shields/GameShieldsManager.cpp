#include "game/shields/GameShieldsManager.h"

#include "app/kit/PushNotificationsManager.h"
#include "app/settings/LocalizationManager.h"
#include "framework/actions/ActionManager.h"
#include "game/board/BoardSources.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/SpawnObjectsAction.h"
#include "server/notify/GameNotifyManager.h"

namespace Game {

void GameShieldsManager::Initialize()
{
    Manager::Initialize();
    _board->BUILT.Add(this, [this] { ShowShields(_play->Game().GetLiveState().Shields->Cells); });
    _levels->RULES_CHANGED.Add(this, [this](Profile::ImprovementType type) {
        if (type == Profile::ImprovementType::Shields)
            UpdateShields();
    });
    _notify->Handle<Board::ShieldRemoveNotifyMessage>(
        this, [this](const auto&) { _play->WhenBegun([this] { UseShield(); }); });
    _push->READY_FOR_SCHEDULE_NOTIFICATIONS.Add(this, [this] {
        if (_play->IsReady() && ShieldsCount() == 0)
            _push->ScheduleLocalNotification(2, _texts->Get("TARVOGO"), _texts->Get("NOTIF_NO_SHIELD_DESC"));
    });
}

int32_t GameShieldsManager::ShieldsCount() const
{
    return _play->Game().GetLiveState().Shields->Current;
}

int32_t GameShieldsManager::ShieldsLimit() const
{
    return _play->Game().GetLiveState().Shields->Limit;
}

void GameShieldsManager::UseShield()
{
    if (_play->UseShield())
        CHANGED.Invoke();
}

void GameShieldsManager::ShowShields(List<int32_t> cells)
{
    if (!HasLearned(_tutorials.Get(), TutorialType::Attack))
        return;
    cells.RemoveWhere([this](int32_t id) {
        Ref<BaseCellView> cell = _board->GetCellView(id);
        return cell && !cell->CanAddAdditionalView();
    });
    _actions->AddAction<SpawnObjectsAction>(cells, "BoardShield_00");
}

}
