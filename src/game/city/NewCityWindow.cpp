/*
 * Presents a location by its logo, its name and one line of promise, until the player presses the
 * button. Bind fills the view from the info of the given city and chooses the promise: growth of
 * income at the start of a new round, otherwise the number of districts.
 */
#include "game/city/NewCityWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "game/items/GameItemsManager.h"
#include "game/places/GameCityVisualManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class NewCityView : public Component {
public:
    SLOT(Image, logo);
    SLOT(Text, cityName);
    SLOT(Text, promise);
    SLOT(Button, go);
};

class NewCityMediator : public WindowMediator<NewCityView, NewCityWindowData> {
    // The go button is the way out, as Escape is refused.
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        CityInfo city = _visuals->GetCityInfo(_data->CityId);
        _view->logo->SetSprite(Assets::Load<Sprite>(city.LocationId + "_logo"));
        _view->cityName->SetText(_texts->Get(city.Name));
        // A round starts anew at the first location of the world. Later locations of the same
        // round get the text about districts.
        bool isNewRound = city.Round > 0 && city.LocationId == _visuals->GetWorld()[0].LocationId;
        int64_t growth = isNewRound ? CompareIncome() : 0;
        // Round counts from 0, so round 1 is announced as 2. Without a growth to name, the text
        // about districts takes its place.
        _view->promise->SetText(growth > 0 ? Format(_texts->Get("CITY_NEW_ROUND"), city.Round + 1, growth)
                                           : Format(_texts->Get("CITY_NEW_DISTRICTS"), city.DistrictsCount));
        _view->go->CLICKED.Add(this, &NewCityMediator::Close);
        AudioHelper::TriggerPlay(AudioTrigger::NewCityOpen);
    }

    // Returns how many times as much everything pays now as in the first city; 0 if that one pays nothing.
    int64_t CompareIncome() const
    {
        // Converts a single income item for the given city and takes its amount, so that the same
        // item can be compared between cities.
        auto pay = [this](int32_t city) {
            ItemDefinitionList income = _items->Convert({{IncomeItemTemplate(), 1}}, city);
            return income.empty() ? 0 : income[0].Amount;
        };
        int64_t first = pay(1);
        // Whole division rounds down: 200 in the first city and 500 here give 2. The check keeps a
        // first income of 0 from being a divisor.
        return first > 0 ? pay(_data->CityId) / first : 0;
    }

    Inject<GameCityVisualManager> _visuals{this};
    Inject<GameItemsManager> _items{this};
    Inject<LocalizationManager> _texts{this};
};

// Builds all of it over the sea, so that the new surroundings of the board can be seen below.
void BuildNewCityWindow(Build& b)
{
    b.Box("safe", Fill(), [&] {
         b.Confetti("confetti");
         b.Box("card", Upright(1080), [&] {
             b.Box("sky", Top(Tall(0, 30)).Sized(1080, 600).Scaled(Tall(1, 1.1f)), [&] {
                 b.Rays("rays", Centre(0, 120).Sized(1100, 1100), Theme::light.WithAlpha(0.5f));
                 b.Image("logo", Top(24).Sized(320, 320), "icon_city");
                 b.Ribbon("cityName", Top(330).Sized(800, 150), {}, Theme::grape);
                 // The plate is partly transparent and has its own colour behind the white
                 // promise, so the text stays legible over the sky.
                 b.Panel("plate", Top(500).Sized(700, 80),
                     {.color = Theme::navy.WithAlpha(0.75f), .corners = 45},
                     [&] { b.Caption("promise", Stretch(30, 6, 30, 10), 44)->SetColor(Colors::white); });
             });
             b.Button("go", Bottom(110).Sized(680, 198), Theme::yesButton,
                 [&] { b.Caption("caption", Fill(), 96, "CITY_GO"); });
         });
     }).With<SafeArea>();
}

}

void AddNewCityWindow(ModuleManager& modules)
{
    modules.AddWindow<NewCityMediator>(BuildNewCityWindow);
}

}
