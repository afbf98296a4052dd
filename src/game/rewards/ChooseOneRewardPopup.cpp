/*
 * Asks the player to pick one of several prizes and writes the index of the pick into the window's
 * data, where the asker reads it. Bind turns the choices into rewards, lets the stage show them
 * and connects each button to Choose, which stores the answer, sends a copy of the prize flying
 * and closes the window. Nothing is paid here: handing over the prize is up to the asker.
 */
#include "game/rewards/ChooseOneRewardPopup.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "base/Delay.h"
#include "engine/motion/Tween.h"
#include "framework/views/UILayers.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/ChoiceStage.h"
#include "game/rewards/Safe.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class ChooseOneRewardView : public ChoiceStageView {
public:
    SLOT(SceneObject, safe);
    SLOT(Image, picture);
};

class ChooseOneRewardMediator : public WindowMediator<ChooseOneRewardView, ChooseOneRewardPopupData> {
    bool CanCloseByEscape() const override { return _data->MayDecline; }

    void Bind() override
    {
        SetActive(_view->close, _data->MayDecline);
        // Either the picture or the safe is shown, never both, because they stand in the same
        // place.
        SetActive(_view->picture, !_data->Picture.empty());
        _view->safe->SetActive(_data->Picture.empty());
        if (!_data->Picture.empty())
            _view->picture->SetSprite(Assets::Load<Sprite>(_data->Picture));
        std::vector<Rewards> prizes;
        for (const ItemDefinitionList& choice : _data->Choices)
            prizes.push_back(_items->ToRewards(choice));
        auto choices = _view->Show(prizes);
        // The index is that of the entry in Choices, since each entry gives one prize and one view
        // in the same order.
        for (size_t i = 0; i < choices.size(); ++i)
            choices[i]->pick->CLICKED.Add(this, [this, i, choice = choices[i]] { Choose(i, *choice); });
    }

    void Choose(size_t index, const ChoiceView& choice)
    {
        // The window stays open for a moment after the pick. Without this check a second tap in
        // that time would change the answer and start another flight.
        if (_data->Chosen)
            return;
        _data->Chosen = index;
        AudioHelper::TriggerPlay(AudioTrigger::ChallengeTasksChooseReward);
        VibrationHelper::TriggerPlay(VibrationTrigger::ChallengeMainRewardSelected);
        // Only the first cell flies, even if the choice holds several rewards.
        if (_data->Target && !choice.rewards->Cells().empty())
            Fly(*choice.rewards->Cells()[0]);
        // The flight takes 0.3 + 0.15 + 0.1 = 0.55 s, so the window begins to close before it
        // ends.
        Delay(this, 0.4, [this] { Close(); });
    }

    // The flying prize lies above the window, because it outlives it.
    void Fly(RewardCellView& prize)
    {
        Ref<SceneObject> flying =
            Clone(prize.Object(), _layers->GetLayer(UILayer::POPUP).GetCanvas()->Object());
        flying->GetTransform()->SetPosition(prize.GetTransform()->Position());
        // Hides the original so that the prize seems to leave its place. This has to come after
        // the cloning, or the copy would start at zero size too.
        prize.GetTransform()->SetLocalScale({});
        Vec3 target = _data->Target->Position();
        Sequence()
            .Append(Tween::Scale(flying, 1.3f, 0.3f).With(Ease::OutQuad))
            .Join(Tween::Move(flying, target, 0.3f).With(Ease::OutQuad))
            .Append(Tween::Scale(flying, 0.5f, 0.15f).With(Ease::OutQuad))
            .Append(Tween::Scale(flying, 0, 0.1f))
            .Then(flying.Get(), [flying] { Destroy(flying); });
    }

    Inject<GameItemsManager> _items{this};
    Inject<UILayers> _layers{this};
};

void BuildChooseOneRewardPopup(Build& b)
{
    ChoiceStageView::Build(b, "CHALLENGE_TASKS_CHOOSE_ONE", [&] {
        b.Image("picture", Top(460).Sized(520, 520)).Hidden();
        b.Box("safe", Fill(), [&] {
            BuildSafe(
                b, Top(460).Sized(620, 520), [] {},
                [&] {
                    BuildPorthole(b, Centre(0, 4).Sized(330, 330),
                        [&] { b.Caption("secret", Size(200, 220), 190)->SetText("?"); });
                });
        });
    });
}

}

void AddChooseOneRewardPopup(ModuleManager& modules)
{
    modules.AddWindow<ChooseOneRewardMediator>(BuildChooseOneRewardPopup);
}

}
