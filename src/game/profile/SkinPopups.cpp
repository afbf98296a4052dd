#include "game/profile/SkinPopups.h"

#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "game/profile/GameSkinsManager.h"
#include "game/rewards/RewardCells.h"
#include "ui/popups/InfoPopup.h"

namespace Game {

using namespace Placement;

namespace {

// --- One from near

class SkinOpenPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Transform, figure);
    SLOT(Text, equipped);
    SLOT(Button, equip);
};

class SkinOpenPopupMediator : public WindowMediator<SkinOpenPopupView, SkinOpenPopupData> {
    void Bind() override
    {
        _view->title->SetText(_texts->Get(GameSkinsManager::Skins()[size_t(_data->Skin)].name));
        GameSkinsManager::Show(_data->Skin, _view->figure);
        bool isOnBoard = _skins->Chosen() == _data->Skin;
        SetActive(_view->equipped, isOnBoard);
        SetActive(_view->equip, !isOnBoard);
        _view->equip->CLICKED.Add(this, [this] {
            _skins->Choose(_data->Skin);
            Close();
        });
    }

    Inject<GameSkinsManager> _skins{this};
    Inject<LocalizationManager> _texts{this};
};

void BuildSkinOpenPopup(Build& b)
{
    b.Popup([&] {
        b.Title();
        b.CloseButton();
        b.Box("stage", Size(740, 560), [&] {
            b.Rays("rays", Size(700, 700), Theme::light.WithAlpha(0.5f));
            b.Spot("figure", {0, -210, 0}, 0).With<Transform>([](Transform& figure) {
                figure.SetLocalEulerAngles({-18, 0, 0});
                figure.SetLocalScale(Vec3(720));
            });
        });
        b.Caption("equipped", Size(740, 120), Theme::buttonSize, "SKINS_ON_BOARD");
        b.Button("equip", Size(560, 150), "SKINS_PUT_ON_BOARD", Theme::yesButton);
    });
}

// --- For skins that are won. Nobody opens these, since no reward brings one

class SkinRewardInfoPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, timer);
    SLOT(RewardCellsView, reward);
    SLOT(Button, gotIt);
};
class SkinRewardInfoPopupMediator : public WindowMediator<SkinRewardInfoPopupView, SkinRewardInfoPopupData> {
    void Bind() override { _view->gotIt->CLICKED.Add(this, &SkinRewardInfoPopupMediator::Close); }
};

void BuildSkinRewardInfoPopup(Build& b)
{
    b.Popup([&] {
        b.Title();
        b.Box("room", Size(1, 20)); // for the title
        b.Use<PaperRewardCellsView>("reward", Size(740, 320));
        b.Text("timer", {});
        b.Answers([&] { b.Button("gotIt", {}, "OK", Theme::yesButton); });
    });
}

class NewSkinOpenedPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(Button, skip);
    SLOT(Button, equip);
};
class NewSkinOpenedPopupMediator : public WindowMediator<NewSkinOpenedPopupView, NewSkinOpenedPopupData> {
    void Bind() override { _view->skip->CLICKED.Add(this, &NewSkinOpenedPopupMediator::Close); }
};

void BuildNewSkinOpenedPopup(Build& b)
{
    b.Popup([&] {
        b.Title("CARD_NEW");
        b.Box("room", Size(1, 20)); // for the title
        b.Image("box", Size(320, 320), "icon_gift");
        b.Text("description", {});
        b.Answers([&] {
            b.Button("skip", {}, "CONTINUE");
            b.Button("equip", {}, "SKINS_PUT_ON_BOARD", Theme::yesButton);
        });
    });
}

}

void AddSkinPopups(ModuleManager& modules)
{
    AddInfoPopup<SkinInfoPopupData>(modules, "SKINS_HOW_PLAY",
        {{"icon_skin", "SKINS_INFO_PICK"}, {"icon_dice", "SKINS_INFO_PLAY"},
            {"icon_check", "SKINS_INFO_CHANGE"}});
    modules.AddWindow<SkinOpenPopupMediator>(BuildSkinOpenPopup);
    modules.AddWindow<SkinRewardInfoPopupMediator>(BuildSkinRewardInfoPopup);
    modules.AddWindow<NewSkinOpenedPopupMediator>(BuildNewSkinOpenedPopup);
}

}
