#include "game/profile/SkinPopups.h"

#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "game/profile/GameSkinsManager.h"
#include "ui/popups/InfoPopup.h"

namespace Game {

using namespace Placement;

namespace {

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

}

void AddSkinPopups(ModuleManager& modules)
{
    AddInfoPopup<SkinInfoPopupData>(modules, "SKINS_HOW_PLAY",
        {{"icon_skin", "SKINS_INFO_PICK"}, {"icon_dice", "SKINS_INFO_PLAY"},
            {"icon_check", "SKINS_INFO_CHANGE"}});
    modules.AddWindow<SkinOpenPopupMediator>(BuildSkinOpenPopup);
}

}
