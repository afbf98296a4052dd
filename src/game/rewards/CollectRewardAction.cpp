#include "game/rewards/CollectRewardAction.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/states/AppStateManager.h"
#include "base/Waits.h"
#include "engine/motion/Tween.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/rewards/OpenChestRewardWindow.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardKind.h"
#include "game/rewards/RewardWindow.h"
#include "game/rewards/Sparks.h"
#include "ui/core/InputManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

Routine CollectRewardAction::Run()
{
    AudioHelper::TriggerPlay(AudioTrigger::UiCommonButtonCollect);
    VibrationHelper::TriggerPlay(VibrationTrigger::RewardWindowCollect);
    bool hasPresents = false;
    for (const Reward& reward : _cells->Items()) {
        const RewardKind* kind = RewardKind::Of(reward.Item.Template);
        if (!kind) // there is no cell for it
            _owed->Pay(reward.Owed);
        hasPresents |= kind && kind->Window;
    }
    if (hasPresents) // else a feature would celebrate over the window that is about to close
        AddAction<OpenAdditionalRewardsAction>(_cells->Items());

    co_await NextFrame(); // in the first frame the touch that has begun this would hurry it
    _input->ON_INPUT_TOUCH_BY_VIEW.Add(this, [this] { _isHurried = true; });
    auto cells = _cells->Cells();
    double pause = std::min(0.3, 1.2 / double(cells.size()));
    for (const Ref<RewardCellView>& cell : cells) {
        if (!cell)
            co_return; // an error has closed the window; the next start pays
        Take(*cell);
        co_await UntilOrLate([this] { return _isHurried; }, pause);
    }
    LEFT.Invoke();
}

void CollectRewardAction::Take(RewardCellView& cell)
{
    const auto& [item, maxAmount, credit] = cell.Content();
    const RewardKind& kind = *RewardKind::Of(item.Template);
    if (kind.Counter) {
        if (kind.Type == ItemType::Booster)
            _owed->Pay(credit); // it counts for packs that open while it flies
        _actionManager->AddAction<FlyRewardsAction>(RewardFlight{.Amount = item.Amount,
            .Type = kind.Type,
            .Picture = kind.GetPicture(*_context, item.Template),
            .Start = cell.GetTransform(),
            .End = kind.Counter(*_context, item.Template),
            .Scale = kind.Income ? 1.f : 2.f, // a single thing is larger than one of a heap
            .Owed = credit});
    } else {
        ScatterSparks(cell.Object()->Parent(), cell.GetTransform()->Position(), 8, 1);
        _owed->Pay(credit);
    }
    Tween::Scale(&cell, 0, 0.2f).With(Ease::InBack);
}

Routine ShowRewardsAction::Run()
{
    for (Rewards& items : _rewards)
        co_await _windows->ShowChain(RewardWindowData{.Items = std::move(items)});
}

Routine OpenAdditionalRewardsAction::Run()
{
    std::deque<AnyWindowData> windows;
    for (const Reward& reward : _rewards) {
        const RewardKind* kind = RewardKind::Of(reward.Item.Template);
        for (int64_t i = 0; kind && kind->Window && i < reward.Item.Amount; ++i)
            windows.push_back(kind->Window(reward.Item.Template));
    }
    // Packs come before chests, in whatever order their cells lie.
    std::ranges::stable_partition(
        windows, [](const AnyWindowData& window) { return window.Id() != OpenChestRewardWindowData::Id(); });
    while (_appStates->Current().Any(AppState::Lobby, AppState::OfflineGame)) {
        std::vector<AnyWindowData> more;
        WINDOW_FINISHED.Invoke(more);
        windows.insert(windows.begin(), more.begin(), more.end());
        if (windows.empty())
            co_return;
        AnyWindowData next = windows.front();
        windows.pop_front();
        co_await _windows->ShowChain(next);
    }
}

}
