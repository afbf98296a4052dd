/*
 * Holds the popups about tokens: how the collection works, one token from near, a new one from its
 * box, and one still to be won. The last three share a stage that shows the figure and its name,
 * and each takes the index of the skin from its data. Where the player owns the token, the equip
 * button hands that index to GameSkinsManager and closes the popup.
 */
#include "game/profile/SkinPopups.h"

#include "app/audio/AudioHelper.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "game/profile/GameSkinsManager.h"
#include "game/rewards/Sparks.h"
#include "ui/popups/InfoPopup.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/TimedMediator.h"

namespace Game {

using namespace Placement;

namespace {

// A token on a stage, below its name.
class SkinStageView : public Component {
public:
    SLOT(Text, title);
    SLOT(Transform, figure);

    void Show(int32_t skin, const LocalizationManager& texts)
    {
        // The index isn't checked here, so whoever opens one of these popups must pass one that
        // lies within Skins().
        title->SetText(texts.Get(GameSkinsManager::Skins()[size_t(skin)].name));
        GameSkinsManager::Show(skin, figure);
    }
};

// Gives SkinStageView its figure. The title isn't part of it, as each popup builds that in its own
// style.
void BuildStage(Build& b)
{
    b.Box("stage", Size(740, 560), [&] {
        b.Rays("rays", Size(700, 700), Theme::light.WithAlpha(0.5f));
        b.Spot("figure", {0, -210, 0}, 0).With<Transform>([](Transform& figure) {
            figure.SetLocalEulerAngles({-18, 0, 0});
            figure.SetLocalScale(Vec3(720));
        });
    });
}

// Shows a token that the player has, and can put it on the board.
template <class TView, class TData> class OwnSkinMediator : public WindowMediator<TView, TData> {
protected:
    // The view must have an equip button and the data a Skin. The members of the base are reached
    // through "this" because the base depends on the template's parameters, and the compiler
    // wouldn't look there for a bare name.
    void Bind() override
    {
        this->_view->Show(this->_data->Skin, *_texts);
        this->_view->equip->CLICKED.Add(this, [this] {
            _skins->Choose(this->_data->Skin);
            this->Close();
        });
    }

    // Open to derived mediators, since SkinOpenPopupMediator also asks which token is chosen.
    Inject<GameSkinsManager> _skins{this};

private:
    Inject<LocalizationManager> _texts{this};
};

// --- One from near

class SkinOpenPopupView : public SkinStageView {
public:
    SLOT(Text, equipped);
    SLOT(Button, equip);
};

class SkinOpenPopupMediator : public OwnSkinMediator<SkinOpenPopupView, SkinOpenPopupData> {
    void Bind() override
    {
        // The base has to be called, as it fills the stage and connects the equip button.
        OwnSkinMediator::Bind();
        // Either the note or the button is shown. With token 1 chosen, the popup of token 1 has
        // the note and that of token 0 has the button.
        bool isOnBoard = _skins->Chosen() == _data->Skin;
        SetActive(_view->equipped, isOnBoard);
        SetActive(_view->equip, !isOnBoard);
    }
};

void BuildSkinOpenPopup(Build& b)
{
    b.Popup([&] {
        b.Title();
        b.CloseButton();
        BuildStage(b);
        b.Caption("equipped", Size(740, 120), Theme::buttonSize, "SKINS_ON_BOARD");
        b.Button("equip", Size(560, 150), "SKINS_PUT_ON_BOARD", Theme::yesButton);
    });
}

// --- A new one

class NewSkinOpenedPopupView : public SkinStageView {
public:
    SLOT(Image, box);
    SLOT(Button, skip);
    SLOT(Button, equip);
};

class NewSkinOpenedPopupMediator : public OwnSkinMediator<NewSkinOpenedPopupView, NewSkinOpenedPopupData> {
    void Bind() override
    {
        OwnSkinMediator::Bind();
        _view->skip->CLICKED.Add(this, &NewSkinOpenedPopupMediator::Close);
        // The opening runs on as a routine while Bind returns. Both buttons are connected by then,
        // so the player needn't wait for the animation.
        Start(Open());
    }

    Routine Open()
    {
        // The full size comes from BuildStage and must be read before the scale is cleared, or the
        // figure would have nothing to grow back to.
        Vec3 size = _view->figure->LocalScale();
        _view->figure->SetLocalScale({});
        // The box shakes for 0.8 seconds, and the figure stays invisible until that is over.
        co_await Tween::PunchRotation(_view->box, {0, 0, 12}, 0.8f, 6);
        AudioHelper::TriggerPlay(AudioTrigger::UIRewardScreen);
        // The sparks are given the box's parent instead of the box itself, so hiding the box in
        // the next step doesn't hide them too.
        ScatterSparks(_view->box->Object()->Parent(), _view->box->GetTransform()->Position(), 24, 4);
        SetActive(_view->box, false);
        // OutBack goes a little beyond the full size before it settles, which makes the figure pop
        // out.
        Tween::Scale(_view->figure, size, 0.5f).With(Ease::OutBack);
    }
};

void BuildNewSkinOpenedPopup(Build& b)
{
    b.Celebration([&] {
        b.Ribbon("title", Size(840, 150), {}, Theme::grape);
        // The stage and the box share this frame, so that the figure appears where the box has
        // been.
        b.Box("light", Size(740, 640), [&] {
            BuildStage(b);
            b.Image("box", Size(420, 420), "icon_reward_box_skin");
        });
        b.Text("description", {}, Theme::textSize, "SKINS_NEW");
        b.Answers([&] {
            b.Button("skip", {}, "SKINS_LATER");
            b.Button("equip", {}, "SKINS_PUT_ON_BOARD", Theme::yesButton);
        });
    });
}

// --- One to be won

class SkinRewardInfoPopupView : public SkinStageView {
public:
    SLOT(Text, timer);
    SLOT(Button, gotIt);
};

// This token isn't the player's yet, so the mediator doesn't build on OwnSkinMediator and the view
// has no equip button. It fills the stage itself.
class SkinRewardInfoPopupMediator : public TimedMediator<SkinRewardInfoPopupView, SkinRewardInfoPopupData> {
    void Bind() override
    {
        _view->Show(_data->Skin, *_texts);
        _view->gotIt->CLICKED.Add(this, &SkinRewardInfoPopupMediator::Close);
        // The end is optional and is passed on as it is, also when there is none.
        ShowTimeUntil(_data->EndsAt);
    }
};

void BuildSkinRewardInfoPopup(Build& b)
{
    b.Popup([&] {
        b.Title({}, Theme::grape);
        b.CloseButton();
        BuildStage(b);
        BuildTimer(b, {}, Theme::well);
        b.Text("description", {}, Theme::textSize, "SKINS_REWARD");
        b.Answers([&] { b.Button("gotIt", {}, "OK", Theme::yesButton); });
    });
}

}

void AddSkinPopups(ModuleManager& modules)
{
    // The explanation consists only of pairs of icon and text, so it needs no view or mediator
    // here.
    AddInfoPopup<SkinInfoPopupData>(modules, "SKINS_HOW_PLAY",
        {{"icon_skin", "SKINS_INFO_PICK"}, {"icon_dice", "SKINS_INFO_PLAY"},
            {"icon_check", "SKINS_INFO_CHANGE"}});
    modules.AddWindow<SkinOpenPopupMediator>(BuildSkinOpenPopup);
    modules.AddWindow<NewSkinOpenedPopupMediator>(BuildNewSkinOpenedPopup);
    modules.AddWindow<SkinRewardInfoPopupMediator>(BuildSkinRewardInfoPopup);
}

}
