/*
 * Shows the districts of the player's city as a grid of tiles, with the player's avatar on a pin
 * at the current one. `Bind` reads the city once, lays out the tiles and draws them. When
 * animated, it draws the step before and lets a routine play the move to the present one. A
 * download of the location may run beside this and keeps the window open meanwhile.
 */
#include "game/city/MapOfDistrictsPopup.h"

#include "app/PlayerModel.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "framework/actions/ActionManager.h"
#include "game/city/LocationBundles.h"
#include "game/places/GameCityVisualManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "ui/widgets/FittedGrid.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class MapOfDistrictsItemView : public Component {
public:
    // Shared by the grid and the template, so that the computed places fit the tiles.
    static constexpr Vec2 size{236, 236};

    SLOT(Image, ground);
    SLOT(Image, building);
    SLOT(Image, flag);
    SLOT(Text, number);

    void Show(int32_t index, int32_t current);
};

void MapOfDistrictsItemView::Show(int32_t index, int32_t current)
{
    // With `current` at 2, districts 0 and 1 are completed, 2 is the present one, and those from 3
    // on are new.
    bool isCompleted = index < current;
    bool isNew = index > current;
    ground->SetColor(isCompleted ? Theme::leaf : isNew ? Theme::cream : Theme::amber);
    // The pictures are numbered from 1 with two digits: index 0 loads district_01.
    std::string picture = isCompleted ? fmt::format("district_{:02}", index + 1) : "icon_build";
    building->SetSprite(Assets::Load<Sprite>(picture));
    building->SetAlpha(isNew ? 0.7f : 1);
    SetActive(building, index != current); // where the player stands
    SetActive(flag, isCompleted);
    number->SetText(Format("{0}", index + 1));
}

class MapOfDistrictsPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, progress);
    SLOT(LayoutRect, plan);
    TEMPLATE(MapOfDistrictsItemView, district);
    SLOT(LayoutRect, pin);
    SLOT(Image, avatar);
    SLOT(Button, close);
};

class MapOfDistrictsPopupMediator : public WindowMediator<MapOfDistrictsPopupView, MapOfDistrictsPopupData> {
    // Escape follows the close button, so hiding the button during the download blocks both ways
    // out.
    bool CanCloseByEscape() const override { return _view->close->IsActiveAndEnabled(); }

    void Bind() override
    {
        _city = _visuals->GetCityInfo(_player->City());
        _view->title->SetText(_texts->Get(_city.Name.empty() ? "CITY_WINDOW_TARVO_CITY" : _city.Name));
        const PlayerInfo& me = _players->GetMyPlayerInfo();
        _sprites->Show(_view->avatar, me.Avatar, PlayerInfoHelper::GetPlayerAvatar(me.UserId));
        // Must come before `Show`, which looks up each tile and takes the pin's place from one of
        // them.
        PutDistricts();
        if (_data->LoadNewLocation)
            Start(LoadLocation());
        bool isFirst = _city.DistrictIndex == 0;
        // In an animated visit to district 3 the map first looks as it did at 2. The first
        // district has no earlier one in this city, so it is drawn as it is.
        Show(_data->Animated && !isFirst ? _city.DistrictIndex - 1 : _city.DistrictIndex);
        if (_data->Animated)
            Start(isFirst ? Arrive() : MoveOn());
    }

    // Puts the districts from the lower edge upwards, as on the map.
    void PutDistricts()
    {
        // The scale found here is given to the tiles and the pin alike, so they keep their
        // proportions for any number of districts.
        FittedGrid grid(
            size_t(_city.DistrictsCount), MapOfDistrictsItemView::size, _view->plan->Size(), 1.5f);
        for (int32_t i = 0; i < _city.DistrictsCount; ++i) {
            Ref<MapOfDistrictsItemView> district = Clone(_view->district, _view->plan->Object());
            RectOf(*district)->SetAnchoredPosition(grid.PlaceOf(size_t(i)) * Vec2(1, -1));
            district->GetTransform()->SetLocalScale(Vec3(grid.Scale()));
            _districts.push_back(district);
        }
        // The plan also holds the sleeping template. With 9 districts it has 11 children, so index
        // 10 is the last and is drawn on top.
        _view->pin->Object()->SetSiblingIndex(_city.DistrictsCount + 1); // the pin lies above the districts
        _view->pin->SetLocalScale(Vec3(grid.Scale()));
    }

    void Show(int32_t current)
    {
        for (int32_t i = 0; i < _city.DistrictsCount; ++i)
            _districts[size_t(i)]->Show(i, current);
        _view->pin->SetAnchoredPosition(PlaceOfPin(current));
        ShowProgress(current);
    }

    void ShowProgress(int32_t current)
    {
        // Indexes begin at 0 but the text counts from 1: index 2 of 9 districts is shown as 3 and
        // 9.
        _view->progress->SetText(
            Format(_texts->Get("CITY_WINDOW_AUTHORITY_PROGRESS"), current + 1, _city.DistrictsCount));
    }

    Vec2 PlaceOfPin(int32_t district) const
    {
        // A little below the middle of the tile's place. It is read from the tile itself, so the
        // pin follows whatever the grid has chosen.
        return RectOf(*_districts[size_t(district)])->AnchoredPosition() - Vec2(0, 80);
    }

    Routine LoadLocation()
    {
        SetActive(_view->close, false);
        // Bundles that the device has already are skipped, so the button may come back at once.
        co_await _actions->AddAction<CacheLocationAction>(_city)->WaitForCompletion();
        SetActive(_view->close, true);
    }

    // For the first district, where no finished one can be shown. The greeting takes the place of
    // the progress for a second.
    Routine Arrive()
    {
        _view->progress->SetText(_texts->Get("CITY_WINDOW_NEW_CITY"));
        Tween::PunchScale(_view->pin, Vec3(0.25f), 0.5f, 4);
        co_await Seconds(1);
        ShowProgress(0);
    }

    // Shows the new buildings, and lets the player's sign go on.
    Routine MoveOn()
    {
        // Not below 0, because `Bind` starts this routine only when the district isn't the first.
        int32_t done = _city.DistrictIndex - 1;
        Ref<MapOfDistrictsItemView> district = _districts[size_t(done)];
        co_await Seconds(0.5);
        // Only the finished tile is drawn anew. The next one keeps its look of a new district
        // until the pin has arrived.
        district->Show(done, _city.DistrictIndex);
        Tween::PunchScale(district->building, Vec3(0.3f), 0.5f, 4);
        co_await Tween::MoveAnchored(_view->pin, PlaceOfPin(_city.DistrictIndex), 1).With(Ease::InOutQuad);
        // Draws all tiles for the present district and sets the pin and the progress to match.
        Show(_city.DistrictIndex);
    }

    CityInfo _city;
    std::vector<Ref<MapOfDistrictsItemView>> _districts;

    Inject<ActionManager> _actions{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<PlayerModel> _player{this};
    Inject<SpriteManager> _sprites{this};
};

void BuildMapOfDistrictsPopup(Build& b)
{
    b.Popup([&] {
        b.Title();
        b.CloseButton();
        b.Caption("progress", Size(740, 60), Theme::counterSize);
        b.Panel("streets", Size(780, 800), {.color = Theme::sand, .corners = 48}, [&] {
            b.Box("plan", Stretch(24, 24, 24, 24), [&] {
                b.Sleeping<MapOfDistrictsItemView>(
                    "district", Size(MapOfDistrictsItemView::size.x, MapOfDistrictsItemView::size.y), [&] {
                        // Smaller than the tile's 236, which leaves a gap between neighbours.
                        // `Show` gives it its colour.
                        b.Panel("ground", Size(216, 216),
                            {.color = Colors::white, .corners = 40, .edge = 12, .shadow = 6});
                        b.Image("building", Centre(0, 14).Sized(140, 140));
                        b.Image("flag", Corner(Edge::Right, Edge::Top, 4, -8).Sized(80, 80), "icon_flag");
                        b.Caption("number", Corner(Edge::Left, Edge::Bottom, 26, 24).Sized(60, 50));
                    });
                // Lies in the same box as the tiles, so their anchored positions can be used for
                // it directly.
                b.Pin("pin", Size(150, 150), [&] { b.Image("avatar", Fill().Scaled(0.8f), "avatar_001"); });
            });
        });
    });
}

}

void AddMapOfDistrictsPopup(ModuleManager& modules)
{
    modules.AddWindow<MapOfDistrictsPopupMediator>(BuildMapOfDistrictsPopup);
}

}
