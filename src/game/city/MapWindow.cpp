#include "game/city/MapWindow.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/ui/SafeArea.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/city/GameCityVisualManager.h"
#include "game/city/scene/MapIsland.h"
#include "game/items/GameItemsManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/rewards/RewardsTooltip.h"
#include "game/settings/RateUsManager.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/Taps.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class MapView : public Component {
public:
    static constexpr float size = 154; // of a unit of the island, on the canvas

    SLOT(Transform, ground);
    SLOT(Text, cityName);
    SLOT(Text, progress);
    SLOT(LayoutRect, pin);
    SLOT(Image, avatar);
    SLOT(Button, close);
    TEMPLATE(Button, safe);

    Ref<MapIslandView> island;

    void OnStart() override
    {
        ground->SetLocalScale({});
        Tween::Scale(ground, size, 0.35f).With(Ease::OutBack).After(0.1f);
    }

    void OnLateUpdate() override
    {
        if (!island)
            return;
        pin->SetPosition(island->car->Position() + Vec3(0, 0.5f, 0));
        pin->SetLocalScale(Vec3(ground->LocalScale().x / size));
    }
};

class MapMediator : public WindowMediator<MapView, MapWindowData> {
    bool CanCloseByEscape() const override { return !IsStory(); }
    bool IsStory() const { return _data->FinishedCity > 0; }

    void Bind() override
    {
        int32_t city = IsStory() ? _data->FinishedCity : _player->City();
        CityInfo info = _visuals->GetCityInfo(city);
        _point = size_t(info.DistrictIndex);
        _view->cityName->SetText(_texts->Get(info.Name));
        ShowProgress(info);
        const PlayerInfo& me = _players->GetMyPlayerInfo();
        _sprites->Show(_view->avatar, me.Avatar, PlayerInfoHelper::GetPlayerAvatar(me.UserId));
        _view->island = MapIslandView::Make(info, _view->ground->Object());
        auto& points = _view->island->points;
        for (size_t i = 0; i < points.size(); ++i) {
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
        _view->progress->SetText(Format(
            _texts->Get("CITY_WINDOW_AUTHORITY_PROGRESS"), info.DistrictIndex + 1, info.DistrictsCount));
    }

    MapPointState StateOf(size_t point) const
    {
        return point < _point    ? MapPointState::Completed
               : point == _point ? MapPointState::Current
                                 : MapPointState::New;
    }

    void AddSafeButton(const MapPointView& point, int32_t city)
    {
        Ref<Button> button = Clone(_view->safe, _view->safe->Object()->Parent());
        button->GetTransform()->SetPosition(point.safe->Position());
        button->CLICKED.Add(this, [this, button, city] {
            auto config = _city->GetConfig(city);
            auto tooltip = _tooltips->ShowTooltip<RewardsTooltipView>({.Target = button->Object()});
            if (config && tooltip)
                tooltip->SetItems(_items->ToRewards(_items->Convert(config->CompleteRewards, city)));
        });
    }

    // The safe opens, and the car drives on.
    Routine Play()
    {
        _rateUs->TryShowRateUsPopup();
        MapIslandView& island = *_view->island;
        MapPointView& done = *island.points[_point];
        for (size_t i = 0; i < island.points.size(); ++i)
            AudioHelper::TriggerPlay(
                i < _point ? AudioTrigger::MapFlagInstalled : AudioTrigger::MapSafeboxInstalled,
                0.1 * double(i));
        co_await SecondsOrTap(0.8);
        AudioHelper::TriggerPlay(AudioTrigger::MapSafeboxOpening);
        co_await done.OpenSafe();
        co_await SecondsOrTap(0.5);
        co_await _windows->ShowChain(RewardMapPopupData{.Items = _data->Safe, .Title = "CITY_DISTRICT_DONE"});
        AudioHelper::TriggerPlay(AudioTrigger::MapFlagInstalled);
        co_await done.PlantFlag(int32_t(_point));
        if (_point + 1 < island.points.size()) {
            AudioHelper::TriggerPlay(AudioTrigger::MapCarDriving);
            co_await island.DriveOn(_point);
            island.points[_point + 1]->Show(int32_t(_point) + 1, MapPointState::Current);
            ShowProgress(_visuals->GetCityInfo(_player->City()));
        }
        co_await SecondsOrTap(0.8);
        co_await _states->Pause(PauseMoment::NewDistrict);
        Close();
    }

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

void BuildMapWindow(Build& b)
{
    b.Panel("sea", Fill(), {.color = Theme::sea});
    b.Box("safe area", Fill(), [&] {
         b.Box("map", Centre(0, -110).Sized(1080, 1700), [&] {
             b.Spot("ground", {}, 0).With<Transform>([](Transform& ground) {
                 ground.SetLocalEulerAngles({-52, 0, 0});
                 ground.SetLocalScale(Vec3(MapView::size));
             });
             b.Sleeping<Button>("safe", Size(180, 180), Theme::clear, [] {});
             b.Pin("pin", Size(150, 150), [&] { b.Image("avatar", Fill().Scaled(0.8f), "avatar_001"); });
         });
         b.Panel("banner", Top(150).Sized(640, 180), Theme::ribbon, [&] {
             b.Caption("cityName", Top(14).Sized(580, 90), Theme::titleSize);
             b.Caption("progress", Top(98).Sized(580, 50), 38);
         });
         b.Button("close", Corner(Edge::Right, Edge::Top, 40, 160).Sized(110, 110), Theme::closeButton,
             [&] { b.Caption("sign", Centre(0, 10).Sized(110, 150), 110, "×")->SetColor(Colors::white); });
     }).With<SafeArea>();
}

}

void AddMapWindow(ModuleManager& modules)
{
    AddMapIsland(Views::Get());
    modules.AddWindow<MapMediator>(BuildMapWindow);
}

}
