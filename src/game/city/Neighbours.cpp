/*
 * Fills the park on the board with the animals that moved in last. On binding and on each change
 * of the city's state, Show lets UpdateNeighbours bring the stored list up to date and gives its
 * tail to the animals of the view.
 */
#include "game/city/Neighbours.h"

#include "app/PlayerModel.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/board/scene/Park.h"
#include "game/city/GameCityManager.h"
#include "game/places/GameCityVisualManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

RECORD(Neighbour, Record,
    (int32_t) City,
    (String) Hero);

class ParkMediator : public Mediator<ParkView> {
    void Bind() override
    {
        _city->CHANGE_STATE.Add(this, &ParkMediator::Show);
        Show();
    }

    void Show()
    {
        List<Neighbour> neighbours = UpdateNeighbours();
        // The newest are at the end of the list. With 7 neighbours and 5 animals first is 2, so
        // numbers 2 to 6 are shown; with 3 neighbours first is 0 and the last two animals are
        // hidden.
        int32_t first = std::max(neighbours.Count() - _view->animals.Count(), 0);
        for (int32_t i = 0; i < _view->animals.Count(); ++i) {
            const Ref<AnimalView>& animal = _view->animals[size_t(i)];
            bool isThere = first + i < neighbours.Count();
            SetActive(animal, isThere);
            if (isThere)
                animal->SetFace(neighbours[size_t(first + i)].Hero);
        }
    }

    // Adds the animals that have moved in since the last time, and returns all in their order, which only this
    // device remembers. Many live in one district after the other.
    List<Neighbour> UpdateNeighbours()
    {
        constexpr std::string_view key = "neighbours";
        auto known = _prefs->Get<List<Neighbour>>(key);
        auto before = known;
        int32_t city = _player->City();
        // Without a stored list, the heroes of the previous city move in first, so that the park
        // is not empty in a new one. The first city has none before it.
        if (known.empty() && city > 1) {
            for (const String& hero : _visuals->GetHeroIds(city - 1))
                known.push_back({{}, city - 1, hero});
        }
        List<String> heroes = _visuals->GetHeroIds(city);
        for (const CityItemInfo& item : _city->GetCityItemsInfoList()) {
            // Skips items that are not built yet and those that have no hero in this city.
            if (item.Level == 0 || item.Index >= heroes.Count())
                continue;
            Neighbour neighbour{{}, city, heroes[size_t(item.Index)]};
            // Whoever already lives in this city keeps the place in the order.
            if (known.Contains(neighbour))
                continue;
            // A hero known from an earlier city moves to the end instead of standing in the park
            // twice.
            std::erase_if(known, [&](const Neighbour& other) { return other.Hero == neighbour.Hero; });
            known.push_back(neighbour);
        }
        // Show runs on every change of state, so the list is stored just when it differs.
        if (known != before)
            _prefs->SetAsync(key, known);
        return known;
    }

    Inject<GameCityManager> _city{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<PlayerModel> _player{this};
    Inject<PlayerPrefsFile> _prefs{this};
};

}

void AddNeighbours(ModuleManager& modules)
{
    modules.Add<ParkMediator>();
}

}
