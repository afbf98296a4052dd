/*
 * Shows up to three tasks of watching advertisements, with their progress and rewards, and lets
 * the player watch or collect. The mediator copies each task from the popup's data into a row, and
 * the view of the row turns the task's state into its looks. The popup does neither action itself:
 * a tap sets a flag in the data and closes it, so whoever opened it can read the answer there.
 */
#include "game/ads/AdsTaskPopup.h"

#include "base/Find.h"
#include "engine/assets/Build.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardCells.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/TimedMediator.h"

namespace Game {

using namespace Placement;

namespace {

class AdsTaskItemView : public Component {
public:
    SLOT(Image, plate);
    SLOT(Image, banner);
    SLOT(Text, description);
    SLOT(ProgressBar, progress);
    SLOT(RewardLineView, rewards);
    SLOT(CanvasGroup, content);
    SLOT(Image, tick);

    void Show(const AdsTaskItemInfo& task);
};

void AdsTaskItemView::Show(const AdsTaskItemInfo& task)
{
    // Index 1 gives banner 02, index 2 gives 03, and any other index, such as 0 or 3, gives 01.
    int32_t picture = task.Index == 1 || task.Index == 2 ? task.Index + 1 : 1;
    banner->SetSprite(Assets::Load<Sprite>(fmt::format("banner_ads_task_{:02}", picture)));
    description->SetText(task.TaskDescription);
    progress->Show(task.CurrentTask, task.MaxTask);
    bool isComplete = task.State == AdsTaskItemState::Complete;
    bool isClaimed = task.State == AdsTaskItemState::ClaimedRewards;
    // A border marks a task whose rewards wait to be collected; once they are claimed, the row
    // fades and gets a tick instead.
    plate->SetBorder(isComplete ? 8 : 0, Theme::leaf);
    content->SetAlpha(isClaimed ? 0.4f : 1);
    SetActive(tick, isClaimed);
}

class AdsTaskPopupView : public Component {
public:
    SLOTS(AdsTaskItemView, tasks, 3);
    SLOT(Text, timer);
    SLOT(Button, watch);
    SLOT(Button, collect);
};

class AdsTaskPopupMediator : public TimedMediator<AdsTaskPopupView, AdsTaskPopupData> {
    void Bind() override
    {
        // Goes by the rows, not by the tasks: with two tasks the third row is hidden, and a fourth
        // task would have no row.
        for (int32_t i = 0; i < _view->tasks.Count(); ++i) {
            bool isThere = size_t(i) < _data->Tasks.size();
            SetActive(_view->tasks[i], isThere);
            if (!isThere)
                continue;
            const AdsTaskItemInfo& task = _data->Tasks[size_t(i)];
            _view->tasks[i]->Show(task);
            _view->tasks[i]->rewards->SetItems(_items->ToRewards(task.Rewards));
        }
        _view->watch->SetCaption("📺 " + _texts->Get("WATCH"));
        // Both buttons are set up in any case; a button without a fitting task just can't be
        // tapped.
        Offer(_view->watch, AdsTaskItemState::InProgress, _data->IsWatching);
        Offer(_view->collect, AdsTaskItemState::Complete, _data->IsCollecting);
        ShowTimeUntil(_data->EndsAt);
    }

    // Shows the button as long as there is a task for it. A tap sets the answer and closes the popup.
    void Offer(const Ref<Button>& button, AdsTaskItemState state, bool& answer)
    {
        button->SetInteractable(std::ranges::count(_data->Tasks, state, &AdsTaskItemInfo::State) > 0);
        // The answer is a reference into the popup's data, not a copy, so that data must live as
        // long as the button can be tapped. It is set before Close, so it is there when the popup
        // goes.
        button->CLICKED.Add(this, [this, &answer] {
            answer = true;
            Close();
        });
    }

    Inject<GameItemsManager> _items{this};
};

void BuildAdsTaskPopup(Build& b)
{
    b.Popup([&] {
        b.Title("ADS_TASKS", Theme::grape);
        b.CloseButton();
        BuildTimer(b, {}, Theme::well);
        // Must be the same number as in the view's SLOTS of tasks.
        b.Repeat(3, [&] {
            b.Box("tasks", Size(780, 270), [&] {
                b.Panel("plate", Fill(), Theme::row);
                b.Group("content", Fill(), [&] {
                    b.Image("banner", Left(30).Sized(150, 150));
                    // The banner takes 30 to 180 from the left. The texts begin at 210 and are 540
                    // wide, so they end at 750 of 780, with 30 free on either side.
                    b.Caption("description", Corner(Edge::Left, Edge::Top, 210, 24).Sized(540, 60));
                    b.Progress("progress", Left(210).Sized(540, 44));
                    b.Use<RewardLineView>(
                        "rewards", Corner(Edge::Left, Edge::Bottom, 210, 20).Sized(540, 84));
                });
                // Stands outside the content group, so it stays bright when a claimed task fades
                // to 0.4.
                b.Image("tick", Left(110).Moved(0, -50).Sized(90, 90), "icon_check");
            });
        });
        b.Answers([&] {
            // Has no caption here because Bind puts one together from the translated text.
            b.Button("watch", {});
            b.Button("collect", {}, "COLLECT", Theme::yesButton);
        });
    });
}

}

void AddAdsTaskPopup(ModuleManager& modules)
{
    modules.AddWindow<AdsTaskPopupMediator>(BuildAdsTaskPopup);
}

}
