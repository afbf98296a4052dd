/*
 * Shows a task of an offer chain with its goal, its progress and its prize, and claims the prize
 * once the task is done. The close button, escape and the price button all lead to Leave, which
 * does nothing for an unfinished task and otherwise queues a ClaimOfferTaskAction. That flow
 * claims the prize, shows it, and opens this popup again for the chain's next task. So the player
 * goes from task to task until none is left or a claim is refused.
 */
#include "game/shop/OfferTaskPopup.h"

#include "app/audio/AudioHelper.h"
#include "app/helpers/GameActionTypeHelper.h"
#include "base/Find.h"
#include "engine/assets/Build.h"
#include "framework/actions/ActionManager.h"
#include "game/OrEmpty.h"
#include "game/rewards/PictureFrame.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/GameOffers.h"
#include "game/shop/GoToGameActionTypeAction.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferPrizes.h"
#include "game/shop/PriceButton.h"
#include "ui/core/ToastManager.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/TimedMediator.h"

namespace Game {

using namespace Placement;

namespace {

// Hands over the prize of a task, and shows the next one. What the service refuses now can be claimed later.
class ClaimOfferTaskAction : public Flow {
public:
    // Takes a copy of the popup's data, since the flow goes on after the window has closed.
    explicit ClaimOfferTaskAction(const OfferTaskPopupData& popup) : _popup(popup) {}

private:
    Routine Run() override
    {
        _windows->Open(LoadingPopupData{.Animated = true}); // else the player is elsewhere when it comes
        std::optional<Rewards> prize = co_await _prizes->ClaimTask(_popup.Info, _popup.OpenId);
        // Closed before the result is looked at, so that it also goes away when the claim is
        // refused.
        _windows->Close(LoadingPopupData::Id());
        // No value means a refusal. An empty prize is a successful claim whose goods come later or
        // were handed over elsewhere, so the flow goes on without a reward window.
        if (!prize)
            co_return _toasts->Show("TRY_AGAIN_SOON");
        // Takes back the mark that Bind has set, but only after a successful claim: a refused task
        // stays seen.
        _families->SetTaskSeen(_popup.Info, false);
        if (!prize->empty())
            co_await _windows->ShowChain(RewardWindowData{.Items = *prize});
        // Asked again by the chain's key, because the copy in `_popup` still describes the task
        // that was just claimed.
        auto next = _families->GetTasks({}, _popup.Info.Key);
        if (!next.empty())
            co_await _windows->ShowChain(OfferTaskPopupData{.Info = next[0], .From = _popup.From});
    }

    OfferTaskPopupData _popup;

    Inject<OfferFamilies> _families{this};
    Inject<OfferPrizes> _prizes{this};
    Inject<ToastManager> _toasts{this};
    Inject<WindowsManager> _windows{this};
};

class OfferTaskPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Button, close);
    SLOT(Image, picture);
    SLOT(Text, timer);
    SLOT(Text, task);
    SLOT(ProgressBar, progress);
    SLOT(PaperRewardCellsView, rewards);
    SLOT(Button, go);
    SLOT(PriceButtonView, price);
};

class OfferTaskPopupMediator : public TimedMediator<OfferTaskPopupView, OfferTaskPopupData> {
    bool CanCloseByEscape() const override
    {
        // Escape acts as a press on the close button, and the false leaves the closing to that
        // press.
        _view->close->Click(); // which claims what is done
        return false;
    }

    void Bind() override
    {
        if (_families->GetTasks({}, _data->Info.Key).empty())
            return Close(); // the chain has ended while the window waited for its turn
        _view->close->CLICKED.Add(this, &OfferTaskPopupMediator::Leave);
        // This button never buys anything: it collects the prize of a finished task, and otherwise
        // only says that the task comes first.
        _view->price->button->CLICKED.Add(this, [this] {
            if (IsDone()) {
                AudioHelper::TriggerPlay(AudioTrigger::UiCommonButtonCollect);
                // Before Close, so that the claim has taken over whoever waits for this window by
                // the time it goes.
                Leave();
                return Close();
            }
            AudioHelper::TriggerPlay(AudioTrigger::BlockedItemOffer);
            _toasts->Show("TASK_AVAILABLE_AFTER_COMPL");
        });
        _view->go->CLICKED.Add(this, &OfferTaskPopupMediator::Go);
        Show();
        ShowTimeUntil(IsDone() ? std::nullopt : _data->Info.State->expire); // a prize waits
        _families->SetTaskSeen(_data->Info);
    }

    // Asks the service each time instead of judging by the progress copied into `_data`.
    bool IsDone() const { return _tasks->CanClaim(_data->Info.Key); }

    void Show()
    {
        const OfferTaskChainInfo& info = _data->Info;
        OfferLogicAdditionalData look = GetAdditionalData(info);
        _view->title->SetText(_texts->Get(look.Title));
        ShowLook(look, {.title = _view->title, .icon = _view->picture});
        FramePicture(_view->picture, look.BannerPrefab);
        // The same offer from which ClaimTask takes the expected prize, so the player sees here
        // what the claim is for.
        OfferItemInfo offer = *_gameOffers->GetInfo(info.GetOffer(0));
        _view->rewards->SetItems(offer.ToRewards());
        _view->price->Show(offer);
        if (IsDone()) {
            _view->price->button->SetCaption(_texts->Get("COLLECT"));
            // The click handler plays the collect sound itself, and the button's own would come on
            // top of it.
            _view->price->button->isSilent = true;
        } else {
            if (offer.Offer.IsFree())
                _view->price->button->SetCaption(_texts->Get("OFFER_TASK_FREE_WHEN_DONE"));
            _view->price->Lock();
        }
        SetActive(_view->go, !IsDone());
        // Without a goal the bar is empty and the task's text stays as it was built.
        if (info.State->progress.empty())
            return _view->progress->Show(0, 0);
        // Only the first goal is shown, and Go leads to the same one.
        const OfferTaskChainProgressState& goal = info.State->progress[0];
        auto type = GameActionType(goal.action);
        const auto& words = OrEmpty(FindBy(look.Goals, &OfferGoalAdditionalData::Type, type));
        // A goal of 1 takes the key with "_1", for the singular; a goal of 5 takes the plain key.
        std::string title = _texts->Get(words.Title + (goal.goal < 2 ? "_1" : ""));
        _view->task->SetText(GameActionTypeHelper::GetTitleText(title, type, goal.goal));
        _view->progress->Show(goal.progress, goal.goal);
    }

    void Leave()
    {
        if (!IsDone())
            return;
        // Shared, because the action queue keeps the claim after this mediator is gone.
        auto claim = std::make_shared<ClaimOfferTaskAction>(*_data);
        HandChainTo(*claim);
        _actions->AddAction(claim);
    }

    // Needs no claim, as Show hides this button once the task is done. Without a goal it only
    // closes the window.
    void Go()
    {
        const auto& goals = _data->Info.State->progress;
        if (!goals.empty())
            _actions->AddAction<GoToGameActionTypeAction>(GameActionType(goals[0].action));
        Close();
    }

    Inject<ActionManager> _actions{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<OfferFamilies> _families{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<ToastManager> _toasts{this};
};

void BuildOfferTaskPopup(Build& b)
{
    b.Popup([&] {
        b.Title({}, Theme::grape);
        b.CloseButton();
        BuildTimer(b, {}, Theme::well);
        b.Box("stage", Size(740, 330), [&] {
            b.Rays("rays", Size(620, 620), Theme::light.WithAlpha(0.4f));
            // The icon stays if the content doesn't know the picture that the designers named.
            b.Image("picture", Centre(0, 0).Sized(250, 250), "icon_task");
        });
        b.Text("task", {}, 56)->SetColor(Theme::ink);
        b.Progress("progress", Size(620, 60));
        b.Panel("panel", Size(740, 300), Theme::well,
            [&] { b.Use<PaperRewardCellsView>("rewards", Size(700, 280)); });
        b.Answers([&] {
            b.Button("go", {}, "OFFER_TASK_GO");
            auto price = b.Use<PriceButtonView>("price", Size(350, 132));
            price->button->Object()->FindBelow<Text>()->EditFormat().wraps =
                true; // it may say more than a price
        });
    });
}

}

void AddOfferTaskPopup(ModuleManager& modules)
{
    modules.AddWindow<OfferTaskPopupMediator>(BuildOfferTaskPopup);
}

}
