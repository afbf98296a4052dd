#pragma once

#include "app/audio/AudioHelper.h"
#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "framework/actions/ActionManager.h"
#include "framework/log/Log.h"
#include "game/items/OwedItems.h"
#include "game/rewards/CollectRewardAction.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardKind.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

// Builds a dark ground, which hides what is behind it so that everything on it can be read.
void BuildNight(Build& b);

// Builds the button where the thumb reaches it. It appears when there is something to collect.
void BuildCollectButton(Build& b);
void ShowCollectButton(const Ref<Button>& collect);

// The stage of a window that celebrates what it hands over. On it stand the hero, which the children make 420
// wide and high, and below it the parts that `CollectMediator::Celebrate` fills.
void BuildRewardStage(Build& b, const Build::Children& hero);

// Serves a window that hands over rewards. Its view has the cells, `rewards`, and the button `collect`, which
// gives them to the player and closes it.
template <class TView, class TData> class CollectMediator : public WindowMediator<TView, TData> {
protected:
    bool CanCloseByEscape() const override { return false; }

    // If no cell can show any of the rewards, this pays them, closes the window and returns false.
    bool HasToShow(const Rewards& items)
    {
        if (items.empty() || RewardKind::CanShow(items))
            return true;
        Log::Warning(LogChannel::Game, "{} is left out, because no cell can show its prize", TData::Template);
        _owed->Pay(items);
        this->Close();
        return false;
    }

    // Title and description are keys.
    void Celebrate(std::string_view title, std::string_view description, const Rewards& items)
    {
        AudioHelper::TriggerPlay(AudioTrigger::UIRewardScreen);
        this->_view->title->SetText(_texts->Get(title));
        this->_view->description->SetText(_texts->Get(description));
        this->_view->rewards->SetItems(items);
        this->Start(ShowRewards());
    }

    // To be called when all rewards can be seen.
    void OfferToCollect()
    {
        ShowCollectButton(this->_view->collect);
        this->_view->collect->CLICKED.Add(this, &CollectMediator::Collect);
        this->_windows->PressInAutoPlay(this->_view->collect);
    }

    Inject<LocalizationManager> _texts{this};

private:
    Routine ShowRewards()
    {
        co_await this->_view->rewards->PopUp();
        OfferToCollect();
    }

    void Collect()
    {
        if (std::exchange(_isCollected, true))
            return;
        Tween::Scale(this->_view->collect, 0, 0.15f);
        auto collecting = std::make_shared<CollectRewardAction>(this->_view->rewards);
        collecting->LEFT.Add(this, &CollectMediator::Close);
        this->HandChainTo(*collecting);
        _actions->AddAction(collecting);
    }

    bool _isCollected = false;

    Inject<ActionManager> _actions{this};
    Inject<OwedItems> _owed{this};
};

}
