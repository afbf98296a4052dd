#include "game/rewards/ChooseOneRewardPopup.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "base/Delay.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "engine/ui/SafeArea.h"
#include "framework/views/UILayers.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/Safe.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

struct ChoiceView : Component {
    SLOT(RewardCellsView, rewards);
    SLOT(Button, pick);
};

class ChooseOneRewardView : public Component {
public:
    SLOT(Row, choices);
    TEMPLATE(ChoiceView, choice);
    SLOT(Button, close);
};

class ChooseOneRewardMediator : public WindowMediator<ChooseOneRewardView, ChooseOneRewardPopupData> {
    bool CanCloseByEscape() const override { return _data->MayDecline; }

    void Bind() override
    {
        SetActive(_view->close, _data->MayDecline);
        _view->choices->GetTransform()->SetLocalScale(
            Vec3(std::min(1.f, 3.f / float(_data->Choices.size()))));
        for (size_t i = 0; i < _data->Choices.size(); ++i) {
            Ref<ChoiceView> choice = Clone(_view->choice, _view->choices->Object());
            choice->rewards->SetItems(_items->ToRewards(_data->Choices[i]));
            choice->pick->CLICKED.Add(this, [this, i, choice] { Choose(i, *choice); });
        }
    }

    void Choose(size_t index, const ChoiceView& choice)
    {
        if (_data->Chosen)
            return;
        _data->Chosen = index;
        AudioHelper::TriggerPlay(AudioTrigger::ChallengeTasksChooseReward);
        VibrationHelper::TriggerPlay(VibrationTrigger::ChallengeMainRewardSelected);
        if (_data->Target && !choice.rewards->Cells().empty())
            Fly(*choice.rewards->Cells()[0]);
        Delay(this, 0.4, [this] { Close(); });
    }

    // It outlives the window.
    void Fly(RewardCellView& prize)
    {
        Ref<SceneObject> flying =
            Clone(prize.Object(), _layers->GetLayer(UILayer::POPUP).GetCanvas()->Object());
        flying->GetTransform()->SetPosition(prize.GetTransform()->Position());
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

// --- A stage with a curtain

void BuildCurtain(Build& b)
{
    constexpr Color red = Color::Hex(0xc94a4c), shade = Color::Hex(0xaa3a40);
    for (float side : {-1.f, 1.f})
        b.Panel(
            "wing", Centre(side * 650, 200).Sized(400, 3300), {.color = red, .corners = 40, .shadow = 10});
    constexpr float width = 154;
    for (int32_t stripe = -3; stripe <= 3; ++stripe) {
        Place place = Top(-400).Moved(width * float(stripe), 0).Sized(width, 740);
        Color color = stripe % 2 ? shade : red;
        b.Panel("hem", place.Moved(0, -10),
            {.color = Theme::amber, .corners = width / 2, .roundAt = Edge::Bottom, .shadow = 10});
        b.Panel("stripe", place, {.color = color, .corners = width / 2, .roundAt = Edge::Bottom});
    }
}

void BuildChoice(Build& b)
{
    constexpr Color top = Mix(Theme::leaf, Colors::white, 0.32f);
    b.Button("pick", Bottom().Sized(320, 250),
        {.color = Theme::leaf, .corners = 60, .edge = 28, .shadow = 12}, [&] {
            b.Panel("top", On(Edge::Top).Sized(320, 320).Scaled(1, 0.28f),
                {.color = top, .corners = Theme::round});
            b.Caption("caption", Centre(0, -16).Sized(280, 100), 76, "PICK");
        });
    auto rewards = b.Use<BareRewardCellsView>("rewards", Bottom(228).Sized(320, 340));
    Top().Sized(250, 80).ApplyTo(*RectOf(*rewards->cell->words)); // the prizes stand
    Bottom(20).Sized(170, 170).Scaled(1.25f).ApplyTo(
        *RectOf(*rewards->cell->pictures[0]->Object()->Parent()));
}

void BuildChooseOneRewardPopup(Build& b)
{
    b.Panel("stage", Fill(), {.color = Color::Hex(0x4a3f92), .top = Color::Hex(0x2b2560)});
    b.Rays("light", Centre(0, 240).Sized(2800, 2800), Theme::grape.WithAlpha(0.3f));
    b.Panel("floor", Bottom(-510).Sized(1000, 1000).Scaled(2.6f, 1.56f),
        {.color = Color::Hex(0xae7648), .corners = Theme::round});
    b.Box("safe", Fill(), [&] {
         b.Box("room", Size(1080, 1920), [&] {
             BuildSafe(
                 b, Top(460).Sized(620, 520), [] {},
                 [&] {
                     BuildPorthole(b, Centre(0, 4).Sized(330, 330),
                         [&] { b.Caption("secret", Size(200, 220), 190)->SetText("?"); });
                 });
             BuildCurtain(b);
             b.Caption("title", Top(80).Sized(800, 140), 104, "CHALLENGE_TASKS_CHOOSE_ONE");
             b.Row("choices", Bottom(170).Sized(1040, 600), [&] {
                  b.Sleeping<ChoiceView>("choice", Size(320, 600), [&] { BuildChoice(b); });
              })->SetChildAlignment(Alignment::LowerCenter);
             b.Box("corner", Stretch(60, 80, 60, 0), [&] { b.CloseButton(); });
         });
     }).With<SafeArea>();
}

}

void AddChooseOneRewardPopup(ModuleManager& modules)
{
    modules.AddWindow<ChooseOneRewardMediator>(BuildChooseOneRewardPopup);
}

}
