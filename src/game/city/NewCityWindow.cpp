#include "game/city/NewCityWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "engine/ui/SafeArea.h"
#include "game/city/GameCityVisualManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class NewCityView : public Component {
public:
    SLOT(Image, logo);
    SLOT(Text, cityName);
    SLOT(Button, go);
};

class NewCityMediator : public WindowMediator<NewCityView, NewCityWindowData> {
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        CityInfo city = _visuals->GetCityInfo(_data->CityId);
        _view->logo->SetSprite(Assets::Load<Sprite>(city.LocationId + "_logo"));
        _view->cityName->SetText(_texts->Get(city.Name));
        _view->go->CLICKED.Add(this, &NewCityMediator::Close);
        _windows->PressInAutoPlay(_view->go);
        AudioHelper::TriggerPlay(AudioTrigger::NewCityOpen);
    }

    Inject<GameCityVisualManager> _visuals{this};
    Inject<LocalizationManager> _texts{this};
};

// The new surroundings of the board can be seen behind it.
void BuildNewCityWindow(Build& b)
{
    b.Box("safe", Fill(), [&] {
         b.Confetti("confetti");
         b.Box("card", Size(1080, 1920), [&] {
             b.Rays("rays", Top(-150).Sized(1300, 1300), Theme::light.WithAlpha(0.5f));
             b.Image("logo", Top(230).Sized(420, 420), "icon_city");
             b.Ribbon("cityName", Top(640).Sized(860, 170), {}, Theme::grape);
             b.Button("go", Bottom(110).Sized(680, 198), "CITY_GO", Theme::yesButton);
         });
     }).With<SafeArea>();
}

}

void AddNewCityWindow(ModuleManager& modules)
{
    modules.AddWindow<NewCityMediator>(BuildNewCityWindow);
}

}
