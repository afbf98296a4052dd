/*
 * Shows the districts of one location as an island with a numbered point for each, in one of two
 * modes that FinishedCity selects. With 0 the player looks around, taps safes to see what they
 * hold and closes the window; otherwise a story runs by itself and closes it at its end. Bind
 * finds the district, builds the island and sets up its points, and in a story it then starts
 * Play. Play steps through arrival, opening of the safe, reward and drive, and waits for each step
 * before the next. The view keeps the flat buttons and the pin over the moving island.
 */
#include "game/city/MapWindow.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/ui/CameraPicture.h"
#include "engine/ui/SafeArea.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/city/scene/MapIsland.h"
#include "game/items/GameItemsManager.h"
#include "game/places/GameCityVisualManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/rewards/RewardsTooltip.h"
#include "game/settings/RateUsManager.h"
#include "game/shop/ShopCounters.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/Taps.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class MapView : public Component {
public:
    SLOT(CameraPicture, picture); // of the island
    SLOT(Text, cityName);
    SLOT(Text, progress);
    SLOT(LayoutRect, pin);
    SLOT(Image, avatar);
    SLOT(Confetti, confetti); // falls when the whole world is built
    SLOT(Button, close);
    SLOT(PassingCountersView, counters);
    TEMPLATE(Button, safe);

    // Made by Bind and destroyed in OnDestroy, as the view owns it. The picture shows what the
    // island's own camera, eye, sees.
    Ref<MapIslandView> island;
    std::vector<std::pair<Ref<Button>, Ref<Transform>>> safes; // each safe, and the place on which it lies

    void OnLateUpdate() override
    {
        if (!island)
            return;
        // The pin and the safes lie on the canvas while the car and the doors are in the scene, so
        // their places are converted anew on each update. Set once, they would stay behind when
        // the camera comes near or the car drives. The 0.25 lifts the pin above the car.
        pin->SetPosition(island->PlaceOnCanvas(*island->car) + Vec3(0, 0.25f, 0));
        for (const auto& [button, thing] : safes)
            button->GetTransform()->SetPosition(island->PlaceOnCanvas(*thing));
    }

    void OnDestroy() override
    {
        if (island)
            Destroy(island->Object());
    }
};

class MapMediator : public WindowMediator<MapView, MapWindowData> {
    // In a story neither Escape nor the hidden close button ends the window, so the reward chain
    // and the drive run to their end; Play closes it.
    bool CanCloseByEscape() const override { return !IsStory(); }
    bool IsStory() const { return _data->FinishedCity > 0; }

    void Bind() override
    {
        int32_t city = IsStory() ? _data->FinishedCity : _player->City();
        CityInfo info = _visuals->GetCityInfo(city);
        // StateOf, the safe buttons and PlaceCar all read _point, so it has to be set before the
        // points are shown.
        _point = size_t(info.DistrictIndex);
        _view->cityName->SetText(_texts->Get(info.Name));
        ShowProgress(info);
        const PlayerInfo& me = _players->GetMyPlayerInfo();
        _sprites->Show(_view->avatar, me.Avatar, PlayerInfoHelper::GetPlayerAvatar(me.UserId));
        _view->island = MapIslandView::Make(info);
        _view->picture->camera = _view->island->eye;
        _view->island->ComeNear();
        auto& points = _view->island->points;
        for (size_t i = 0; i < points.size(); ++i) {
            // Only districts that are not finished yet get a tappable safe. If the player is in
            // city 7 at point 2, point 2 belongs to city 7 and point 3 to city 8. In a story there
            // are no such buttons, as the safe opens by itself.
            points[i]->Show(int32_t(i), StateOf(i));
            if (!IsStory() && i >= _point)
                AddSafeButton(*points[i], city + int32_t(i - _point));
        }
        _view->island->PlaceCar(_point);
        SetActive(_view->close, !IsStory());
        AudioHelper::TriggerPlay(AudioTrigger::MapOpen);
        if (IsStory())
            Start(Play());
    }

    void ShowProgress(const CityInfo& info)
    {
        // The index counts from 0 and the text from 1: index 2 of 8 districts gives 3 and 8.
        _view->progress->SetText(Format(
            _texts->Get("CITY_WINDOW_AUTHORITY_PROGRESS"), info.DistrictIndex + 1, info.DistrictsCount));
    }

    MapPointState StateOf(size_t point) const
    {
        // With _point 2, points 0 and 1 are Completed, 2 is Current, and 3 and later are New.
        return point < _point    ? MapPointState::Completed
               : point == _point ? MapPointState::Current
                                 : MapPointState::New;
    }

    void AddSafeButton(const MapPointView& point, int32_t city)
    {
        // The copy gets the same parent as its template, so that it lies in the safe area with the
        // pin. OnLateUpdate then moves it to the door of its point.
        Ref<Button> button = Clone(_view->safe, _view->safe->Object()->Parent());
        _view->safes.emplace_back(button, point.door);
        // The rewards are worked out at the tap and converted for the safe's own city, not the
        // player's, since amounts may depend on the city.
        button->CLICKED.Add(this, [this, button, city] {
            auto config = _city->GetConfig(city);
            auto tooltip = _tooltips->ShowTooltip<RewardsTooltipView>({.Target = button->Object()});
            if (config && tooltip)
                tooltip->SetItems(_items->ToRewards(_items->Convert(config->CompleteRewards, city)));
        });
    }

    // Opens the safe and lets the car drive on.
    Routine Play()
    {
        _rateUs->TryShowRateUsPopup();
        MapIslandView& island = *_view->island;
        MapPointView& done = *island.points[_point];
        std::vector<Tween> arrivals;
        // The points go up one after the other, 0.1 s apart, each with its sound at the same
        // delay. Finished districts sound like flags, the others like safes.
        for (size_t i = 0; i < island.points.size(); ++i) {
            float delay = 0.1f * float(i);
            AudioHelper::TriggerPlay(
                i < _point ? AudioTrigger::MapFlagInstalled : AudioTrigger::MapSafeboxInstalled, delay);
            arrivals.push_back(island.points[i]->PutUp(delay));
        }
        co_await SecondsOrTap(0.8);
        // The wait may be shorter than the arrival: point 9 starts after 0.9 s, and a tap can cut
        // the 0.8 s short. Finishing the tween puts the safe in place before it opens.
        arrivals[_point].Finish();
        AudioHelper::TriggerPlay(AudioTrigger::MapSafeboxOpening);
        co_await done.OpenSafe();
        co_await SecondsOrTap(0.5);
        // The world is done when the city after the finished one belongs to a higher round.
        bool isWorldDone = _visuals->GetCityInfo(_data->FinishedCity + 1).Round >
                           _visuals->GetCityInfo(_data->FinishedCity).Round;
        // ShowWorld plants the flag itself, before the reward. Otherwise the flag follows the
        // reward further down, so it is planted once in either case.
        if (isWorldDone)
            co_await ShowWorld();
        _view->counters->Show(_data->Safe);
        co_await _windows->ShowChain(
            isWorldDone ? RewardMapPopupData{.Items = _data->Safe,
                              .Picture = "icon_world",
                              .Title = "CITY_WORLD_DONE",
                              .Description = "CITY_WORLD_DONE_DESCRIPTION"}
                        : RewardMapPopupData{.Items = _data->Safe, .Title = "CITY_DISTRICT_DONE"});
        if (!isWorldDone)
            co_await PlantFlag();
        // After the last point of the island there is nowhere to drive, so the car stays and the
        // progress remains as it is.
        if (_point + 1 < island.points.size()) {
            AudioHelper::TriggerPlay(AudioTrigger::MapCarDriving);
            co_await island.DriveOn(_point);
            island.points[_point + 1]->Show(int32_t(_point) + 1, MapPointState::Current);
            // Bind showed the progress of the finished city; this reads the player's current one.
            ShowProgress(_visuals->GetCityInfo(_player->City()));
        }
        co_await SecondsOrTap(0.8);
        co_await _states->Interlude(InterludeMoment::NewDistrict);
        Close();
    }

    Task<> PlantFlag()
    {
        AudioHelper::TriggerPlay(AudioTrigger::MapFlagInstalled);
        co_await _view->island->points[_point]->PlantFlag(int32_t(_point));
    }

    // Celebrates the last district of all.
    Task<> ShowWorld()
    {
        co_await PlantFlag();
        // Adds up the districts of all locations, so that the progress shows the full total on
        // both sides, such as 40 of 40.
        std::vector<CityInfo> world = _visuals->GetWorld();
        int32_t districts = 0;
        for (const CityInfo& location : world)
            districts += location.DistrictsCount;
        _view->cityName->SetText(_texts->Get("CITY_WORLD"));
        _view->progress->SetText(Format(_texts->Get("CITY_WINDOW_AUTHORITY_PROGRESS"), districts, districts));
        // The pin would point at a car on one island while the whole world is in view.
        SetActive(_view->pin, false);
        SetActive(_view->confetti, true);
        AudioHelper::TriggerPlay(AudioTrigger::MetaDistrictComplete);
        co_await _view->island->ShowWorld(std::move(world));
        co_await SecondsOrTap(3);
    }

    // An index into the island's points. In a story it is the district just finished, and it keeps
    // that value even after the car has driven on.
    size_t _point = 0; // where the player is

    Inject<GameCityManager> _city{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameStateManager> _states{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<PlayerModel> _player{this};
    Inject<RateUsManager> _rateUs{this};
    Inject<SpriteManager> _sprites{this};
};

// The names of the elements match the slots of MapView, so rename both together. Sea and picture
// fill the whole screen, while the controls stay within the safe area. The button named safe is a
// clear template of 180 by 180 that AddSafeButton copies; the safe below it is part of the island.
void BuildMapWindow(Build& b)
{
    b.Panel("sea", Fill(), {.color = Theme::sea});
    b.Raw("picture", Fill()).With<CameraPicture>();
    b.Box("safe area", Fill(), [&] {
         b.Confetti("confetti").Hidden();
         b.Sleeping<Button>("safe", Size(180, 180), Theme::clear, [] {});
         b.Pin("pin", Size(150, 150), [&] {
             b.Panel("disc", Size(132, 132), {.color = Theme::sea, .corners = Theme::round});
             b.Image("avatar", Size(100, 100), "avatar_001");
         });
         b.Panel("banner", Top(45).Sized(640, 188), Theme::ribbon, [&] {
             b.Caption("cityName", Top(20).Sized(580, 90), Theme::titleSize);
             b.Caption("progress", Top(106).Sized(580, 50), 42);
         });
         b.Button("close", Corner(Edge::Right, Edge::Top, 38, 57).Sized(110, 110), Theme::closeButton,
             [&] { b.Caption("sign", Centre(0, 10).Sized(110, 150), 110, "×")->SetColor(Colors::white); });
         b.Use<PassingCountersView>("counters", Top(60).Sized(740, 150));
     }).With<SafeArea>();
}

}

void AddMapWindow(ModuleManager& modules)
{
    AddMapIsland(Views::Get());
    modules.AddWindow<MapMediator>(BuildMapWindow);
}

}
