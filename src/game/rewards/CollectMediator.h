#pragma once

#include "app/PlayerModel.h"
#include "base/Delay.h"
#include "engine/assets/Build.h"
#include "framework/actions/ActionManager.h"
#include "game/rewards/CollectRewardAction.h"
#include "game/rewards/RewardCells.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

// Under the thumb. It comes when there is something to collect.
inline void BuildCollectButton(Build& b)
{
    auto collect = b.Button("collect", Placement::Bottom(110).Sized(680, 198), Theme::yesButton,
        [&] { b.Caption("caption", Placement::Fill(), 96, "COLLECT"); });
    collect->isSilent = true;
    collect.Hidden();
}

// Serves a window that hands over rewards. Its view has the cells, `rewards`, and the button `collect`, which
// gives them to the player and closes it.
template <class TView, class TData> class CollectMediator : public WindowMediator<TView, TData> {
protected:
    bool CanCloseByEscape() const override { return false; }

    // Once all can be seen. While the dice throw themselves, the button presses itself, too.
    void OfferToCollect()
    {
        Ref<Button> collect = this->_view->collect;
        collect->Object()->SetActive(true);
        collect->GetTransform()->SetLocalScale({});
        Tween::Scale(collect, 1, 0.3f).With(Ease::OutBack);
        collect->CLICKED.Add(this, &CollectMediator::Collect);
        if (_player->IsAuto())
            Delay(this, 3, [this] { Collect(); });
    }

private:
    void Collect()
    {
        if (std::exchange(_isCollected, true))
            return;
        Tween::Scale(this->_view->collect, 0, 0.15f);
        auto collecting = std::make_shared<CollectRewardAction>(this->_view->rewards);
        collecting->LEFT.Add(this, &CollectMediator::Close);
        if (auto finish = std::exchange(this->_data->OnChainFinished, nullptr))
            collecting->COMPLETE.Add(this->_windows.Get(), [finish](bool) { finish(); });
        _actions->AddAction(collecting);
    }

    bool _isCollected = false;

    Inject<ActionManager> _actions{this};
    Inject<PlayerModel> _player{this};
};

}
