/*
 * Keeps the number of shields right although news of an attack may come late. The numbers live in
 * the game's state. What is kept here is `_replaced`, which `OnAnswered` raises when an answer
 * shows that a shield was lost and refilled, and which `LoseShield` lowers when the news of that
 * loss arrives. If nothing was replaced, the news takes a shield through `UseShield`, which raises
 * `CHANGED` on success.
 */
#include "game/shields/GameShieldsManager.h"

#include "app/kit/PushNotificationsManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "framework/actions/ActionManager.h"
#include "game/board/BoardSources.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/SpawnObjectsAction.h"
#include "game/items/GameItemsManager.h"
#include "server/RpcManager.h"
#include "server/notify/GameNotifyManager.h"
#include "shared/board/Shields.h"

namespace Game {

void GameShieldsManager::Initialize()
{
    Manager::Initialize();
    _board->BUILT.Add(this, [this] { ShowShields(_play->Game().GetLiveState().Shields->Cells); });
    _levels->RULES_CHANGED.Add(this, [this](Profile::ImprovementType type) {
        if (type == Profile::ImprovementType::Shields)
            UpdateShields();
    });
    _rpc->ANSWERED.Add(this, &GameShieldsManager::OnAnswered);
    _notify->Handle<Board::ShieldRemoveNotifyMessage>(this, [this](const auto&) { Start(LoseShield()); });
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

// The answer to a throw tells whether an attack came before it, of which the game hears only later. Then the
// throw has brought another shield in place of the lost one, and nothing for one that had no room.
void GameShieldsManager::OnAnswered(const RpcMove& move)
{
    // Other calls are answered through the same event and are left alone.
    const auto* answer = move.Answer.As<Board::RollDiceResponse>();
    const auto* payload = move.Payload.As<BoardPlayPayload>();
    if (!answer || !payload)
        return;
    int32_t room = ShieldsLimit() - payload->Shields;
    for (const String& line : answer->Outputs) {
        auto added = Board::ShieldCollectOutput::ReadShieldsAdded(line);
        if (!added)
            continue;
        // With a limit of 3, 3 shields at the throw and a multiplier of 1, `room` is 0 and nothing
        // is expected. If the line adds 1 all the same, that one replaced a lost shield, and the
        // negative factor takes its overflow reward back.
        int32_t expected = std::clamp(room, 0, payload->Multiplier);
        room -= expected;
        int32_t replaced = *added - expected;
        if (replaced <= 0)
            continue;
        _replaced += replaced;
        _items->AddItems(
            ItemsHelper::MultiplyItems(_play->Game().GetConfig().Shields->OverflowRewards, -replaced));
    }
}

Routine GameShieldsManager::LoseShield()
{
    // Waits until the calls are no longer ahead, so that `OnAnswered` can count a replaced shield
    // before this decides.
    co_await Until([this] { return _play->HasBegun() && !_rpc->IsAhead(); });
    if (_replaced > 0)
        --_replaced;
    else
        UseShield();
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
    // The list is a copy, so it may be thinned here. Cells without a view stay in it.
    cells.RemoveWhere([this](int32_t id) {
        Ref<BaseCellView> cell = _board->GetCellView(id);
        return cell && !cell->CanAddAdditionalView();
    });
    _actions->AddAction<SpawnObjectsAction>(cells, "BoardShield_00");
}

}
