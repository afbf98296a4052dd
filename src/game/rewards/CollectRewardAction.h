#pragma once

#include "base/Event.h"
#include "framework/actions/Flow.h"
#include "game/items/Reward.h"

namespace Game {

class AnyWindowData;
class AppStateManager;
class InputManager;
class OwedItems;
class RewardCellView;
class RewardCellsView;
class WindowsManager;

// Gives the player what lies in the cells, wherever they are: one after another flies to its counter, where
// it is counted, or vanishes. A touch hurries them. Then packs and chests open.
//
//     _view->rewards->SetItems(_items->Owe(task.Rewards));
//     co_await _actions->AddAction<CollectRewardAction>(_view->rewards)->WaitForCompletion();
class CollectRewardAction : public Flow {
public:
    explicit CollectRewardAction(Ref<RewardCellsView> cells) : _cells(cells) {}

    Event<> LEFT; // the cells are empty, though things may still be flying

private:
    Routine Run() override;
    void Take(RewardCellView& cell);

    Ref<RewardCellsView> _cells;
    bool _isHurried = false;

    Inject<InputManager> _input{this};
    Inject<OwedItems> _owed{this};
};

// Hands over several rewards, each in a window of its own. It opens when the one before has closed, and so
// have the windows that it led to.
class ShowRewardsAction : public Flow {
public:
    explicit ShowRewardsAction(std::vector<Rewards> rewards) : _rewards(std::move(rewards)) {}

private:
    Routine Run() override;

    std::vector<Rewards> _rewards;

    Inject<WindowsManager> _windows{this};
};

// Opens the windows that rewards bring along, such as that of a card pack, in the same way one after another.
class OpenAdditionalRewardsAction : public Flow {
public:
    explicit OpenAdditionalRewardsAction(Rewards rewards = {}) : _rewards(std::move(rewards)) {}

    // Raised after each window, also after the one that has brought the rewards. A feature that has something
    // to celebrate adds its own windows, which open next.
    static inline Event<std::vector<AnyWindowData>&> WINDOW_FINISHED;

private:
    Routine Run() override;

    Rewards _rewards;

    Inject<AppStateManager> _appStates{this};
    Inject<WindowsManager> _windows{this};
};

}
