/*
 * Asks for a second spin and leaves the answer in the window's data. The builder lays out the two
 * buttons, the mediator binds them, and both ways out go through Close. Whoever asked reads
 * IsWatching afterwards; it stays false unless the watch button was clicked.
 */
#include "game/wheel/AdsWheelOfFortunePopup.h"

#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class AdsWheelOfFortunePopupView : public Component {
public:
    SLOT(Button, decline);
    SLOT(Button, watch);
};

class AdsWheelOfFortunePopupMediator
    : public WindowMediator<AdsWheelOfFortunePopupView, AdsWheelOfFortunePopupData> {
    void Bind() override
    {
        _view->decline->CLICKED.Add(this, &AdsWheelOfFortunePopupMediator::Close);
        _view->watch->SetCaption("📺 " + _texts->Get("WATCH"));
        _view->watch->CLICKED.Add(this, [this] {
            // Set before Close, since the answer is read once the window has gone.
            _data->IsWatching = true;
            Close();
        });
    }

    Inject<LocalizationManager> _texts{this};
};

void BuildAdsWheelOfFortunePopup(Build& b)
{
    b.Popup([&] {
        b.Title("SPIN_AGAIN", Theme::grape);
        b.Hero("wheel", Size(300, 300), "icon_wheel");
        b.Text("description", {}, Theme::textSize, "SPIN_AGAIN_FOR_AD");
        b.Answers([&] {
            b.Button("decline", {}, "NO_THANKS");
            // Has no caption key, because Bind composes the caption with its picture sign.
            b.Button("watch", {}, {}, Theme::yesButton);
        });
    });
}

}

void AddAdsWheelOfFortunePopup(ModuleManager& modules)
{
    modules.AddWindow<AdsWheelOfFortunePopupMediator>(BuildAdsWheelOfFortunePopup);
}

}
