/*
 * Plays an attack as a step of the board. Prepare stores the output and keeps the payouts that are
 * already certain. Process then loads an opponent, builds the scene of that city and asks the
 * attack window, over and over while the player wants someone else. Afterwards it adds what was
 * won, pays everything together and lets the board have its interlude. Dispose clears away what is
 * still there.
 */
#include "game/attack/AttackSteps.h"

#include "base/Find.h"
#include "game/attack/AttackWindow.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/playback/RisingText.h"
#include "game/city/scene/CityScene.h"
#include "game/places/GameCityVisualManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "ui/core/TransitionManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void DarkScamShutDownOutputSubAction::Prepare()
{
    _payouts = _attack->StoreAttackOutput(_output);
}

// The items lie as in the player's own city. Those that the player's settings don't know take the free
// places.
static std::vector<CityItemInfo> Arrange(
    const List<City::CityItemState>& items, const List<City::CityUpgradeItemDto>& known)
{
    // One place for each item of the player's settings, null where the opponent lacks it. With A,
    // B and C known and C, X and A given, the places are A, null, C; then X takes index 1, and
    // another unknown one is appended at index 3.
    std::vector<const City::CityItemState*> places;
    for (const auto& item : known)
        places.push_back(FindBy(items, &City::CityItemState::Key, item.Key));
    for (const auto& item : items) {
        if (FindBy(known, &City::CityUpgradeItemDto::Key, item.Key))
            continue;
        auto free = std::ranges::find(places, nullptr);
        // Inserting may move the vector's storage, so the iterator has to be taken anew from the
        // result.
        if (free == places.end())
            free = places.insert(free, nullptr);
        *free = &item;
    }

    std::vector<CityItemInfo> infos;
    // Empty places are left out but still count, so Index may have gaps. The window uses it to
    // find the animal and the aim, so it must not be renumbered.
    for (size_t i = 0; i < places.size(); ++i) {
        if (places[i])
            infos.push_back({.Index = int32_t(i),
                .Key = places[i]->Key,
                .Level = places[i]->Level,
                .NeedToFix = places[i]->Damaged});
    }
    return infos;
}

static std::string Describe(const std::vector<CityItemInfo>& items)
{
    std::string text = "Init city items:\n";
    for (const CityItemInfo& item : items)
        text += fmt::format("index = {}; level={}; damaged={}; canBeAttacked={}\n", item.Index, item.Level,
            item.NeedToFix,
            !item.NeedToFix  ? "Normal"
            : item.Level > 0 ? "Damaged"
                             : "CantBeAttacked");
    return text;
}

Routine DarkScamShutDownOutputSubAction::Process()
{
    constexpr std::string_view part = "attack_scene";
    AttackWindowData attack{.Bet = _multiplier->LastPlayBet()};
    do {
        co_await _transition->Show(TransitionType::AttackOpponent, _players->GetMyPlayerInfo());
        // The wish is taken out as it is used. Left in, it would go along to the next window and
        // could start another round that nobody asked for.
        co_await _attack->LoadOpponent(std::exchange(attack.Wanted, {}));
        const GameOpponentData& opponent = _attack->CurrentOpponentData();
        const GameOpponentCityData& city = _attack->CurrentOpponentCityData();
        if (_scene)
            DestroyNow(_scene->Object()); // its camera must be gone before the next one begins
        CityInfo place = _visuals->GetCityInfo(city.CityIndex);
        Log::Warning(
            LogChannel::Game, "Start load Attack Scene : {}", PartOfLocation(place.LocationId, part));
        _scene = CityScene::Make(place, part);
        attack.Scene = _scene;
        // If there is no configuration for this city, the known list is empty, and the items
        // simply line up from index 0.
        attack.Items =
            Arrange(city.CityItems, _cities->GetConfig(city.CityIndex).value_or(City::CityConfig()).Items);
        Log::Info(LogChannel::Game, "Attack: {}", Describe(attack.Items));
        _scene->Show(attack.Items, _visuals->GetHeroIds(city.CityIndex));
        _scene->street->SetProgress(1, false); // nobody attacks a wasteland

        // The window is asked for before the transition is told to hide, and awaited only
        // afterwards.
        auto game = _windows->Ask(attack);
        _transition->Hide({.UserId = opponent.UserId, .Name = opponent.Name, .Avatar = opponent.Avatar});
        attack = co_await game;
    } while (attack.Wanted);

    // Started first and awaited last, so that the scene is destroyed while the transition is
    // running.
    auto wayBack = _transition->ShowAndHide(_players->GetMyPlayerInfo());
    Destroy(_scene->Object());
    co_await wayBack;

    _transition->ForceHide(); // so that the HUD shows what comes
    // What was won must join the payouts before PayAll.
    _payouts.insert(_payouts.end(), attack.Won.begin(), attack.Won.end());
    PayAll();
    // The sum is only for the text above the cell. With 50 from TakeDoubled and payouts of 100
    // money, one card and 200 money, it shows 350; the card isn't counted.
    int64_t money = _attack->TakeDoubled();
    for (const Reward& payout : _payouts) {
        if (GetItemType(payout.Item.Template) == ItemType::Money)
            money += payout.Item.Amount;
    }
    _actionManager->AddAction<ShowCellMoneyAction>(_output->Cell, money);
    co_await _states->Interlude(InterludeMoment::Attack);
}

// Process may stop at any of its waits, so a window may still be open, and there may be no scene
// yet.
void DarkScamShutDownOutputSubAction::Dispose()
{
    if (_windows->IsOpened(AttackWindowData::Id()))
        _windows->Close(AttackWindowData::Id());
    if (_scene)
        Destroy(_scene->Object());
    _transition->ForceHide();
}

}
