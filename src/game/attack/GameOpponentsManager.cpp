#include "game/attack/GameOpponentsManager.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "base/Find.h"
#include "base/LooksRandom.h"
#include "framework/application/TimerManager.h"
#include "game/ITutorials.h"
#include "game/attack/BankHeistHudItem.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

static bool Chance(float probability)
{
    return LooksRandom::Range(0.f, 1.f) < probability;
}

void GameOpponentsManager::Initialize()
{
    Manager::Initialize();
    _timer->ONE_SECOND_TICK.Add(this, &GameOpponentsManager::RenewOpponents);
    _board->BUILT.Add(this, [this] {
        FetchBankHeistOpponent();
        FetchSpyHuntOpponents();
    });
    _hudItems->FILL.Add(this, [this](HudItems& items) {
        // Before the first heist the player wouldn't know what this is about.
        if (_play->Game().GetLiveState().Predefined->DarkScamBankHeistCount > 0)
            items.Add<BankHeistHudItem>(HudSide::Right);
    });
}

// Returns a bot if there is no opponent. A reservation lasts a minute at least, whatever the service says of
// its end.
GameOpponentData GameOpponentsManager::OrBot(std::optional<GameOpponentData> found) const
{
    GameOpponentData opponent = found.value_or(GameOpponentData());
    if (opponent.UserId == 0) // a bot's own name and face don't count
        opponent = {.UserId = DrawBot(), .ProlongateAt = DateTime::Max(), .CellIndex = opponent.CellIndex};
    opponent.ProlongateAt = std::max(opponent.ProlongateAt, _clock->GetTime().dateTime + TimeSpan(0, 1, 0));
    if (opponent.Name.empty())
        opponent.Name = PlayerInfoHelper::GetPlayerName(opponent.UserId);
    return opponent;
}

// Bots have a face that suits their name, and neither of the player's, who would seem to rob themselves.
// Whoever asks for another opponent to attack gets another one.
int64_t GameOpponentsManager::DrawBot() const
{
    const PlayerInfo& me = _players->GetMyPlayerInfo();
    int64_t bot;
    String name;
    do {
        bot = -LooksRandom::Range(1, 1000);
        name = PlayerInfoHelper::GetPlayerName(bot);
    } while (!PlayerInfoHelper::IsFaceSuited(bot) || name == me.Name ||
             (_shutDown && name == _shutDown->Name) || PlayerInfoHelper::GetPlayerAvatar(bot) == me.Avatar);
    return bot;
}

void GameOpponentsManager::RenewOpponents()
{
    auto isDue = [now = _clock->GetTime().dateTime](
                     const GameOpponentData& opponent) { return opponent.ProlongateAt <= now; };
    if (_bankHeist && isDue(*_bankHeist))
        FetchBankHeistOpponent();
    if (_shutDown && isDue(*_shutDown))
        Start(FetchShutDownOpponent());
    if (!_spySearch.IsRunning() && std::ranges::any_of(_spyHunt, isDue))
        FetchSpyHuntOpponents();
}

void GameOpponentsManager::FetchBankHeistOpponent()
{
    _bankHeist.reset();
    Stop(_bankSearch); // its answer may come after the next one's
    _bankSearch = Start(LoadBankHeistOpponent());
}

Routine GameOpponentsManager::LoadBankHeistOpponent()
{
    _bankHeist = OrBot(co_await _boardServer->OpponentBankHeist());
    CHANGE_BANK_HEIST.Invoke();
    _hudItems->Refill();
}

Routine GameOpponentsManager::FetchShutDownOpponent()
{
    _shutDown.reset();
    _shutDown = OrBot(co_await _boardServer->OpponentShutDown());
    CHANGE_SHUT_DOWN.Invoke();
}

void GameOpponentsManager::FetchSpyHuntOpponents()
{
    Stop(_spySearch); // it looked for spies on other cells
    _spySearch = Start(LoadSpyHuntOpponents());
}

Routine GameOpponentsManager::LoadSpyHuntOpponents()
{
    List<GameOpponentData> found;
    for (GameOpponentData& opponent : co_await _boardServer->OpponentsSpyHunt())
        found.push_back(OrBot(opponent));
    for (int32_t cell : _play->SpyCells()) {
        if (!FindBy(found, &GameOpponentData::CellIndex, cell))
            found.push_back(OrBot(GameOpponentData{.CellIndex = cell}));
    }
    _spyHunt = std::move(found);
    CHANGE_SPY_HUNT.Invoke();
}

Task<GameOpponentData> GameOpponentsManager::FetchExistsShutDownOpponent(Board::ReservationDto reservation)
{
    GameOpponentData opponent = OrBot(co_await _boardServer->GetOpponent(reservation));
    _shutDown = opponent;
    CHANGE_SHUT_DOWN.Invoke();
    co_return opponent;
}

// Nobody attacks an empty place: a city that can't be had or where nothing stands is furnished like a bot's.
Task<GameOpponentCityData> GameOpponentsManager::FetchShutDownOpponentCity(int64_t userId)
{
    auto city = co_await _cityServer->OpponentShutDownCity(userId);
    if (!city)
        city = {.CityIndex = userId < 0 ? int32_t(-userId) : 1, .ShieldOn = Chance(0.5f)};
    if (std::ranges::none_of(city->CityItems, [](const auto& item) { return item.Level > 0; }))
        city->CityItems = GetBotCityItems(city->CityIndex);
    co_return *city;
}

List<City::CityItemState> GameOpponentsManager::GetBotCityItems(int32_t city) const
{
    List<City::CityItemState> items;
    if (!HasLearned(_tutorials.Get(), TutorialType::Attack)) {
        for (int32_t i = 1; i <= 5; ++i)
            items.push_back({.Key = fmt::format("Tarvono_{}", i), .Level = 1, .MaxUpgradedLevel = 1});
        return items;
    }

    const auto& ranges = _settings->Get<City::CityUpgradeScopeDto>().Items;
    auto holds = [=](const auto& range) { return range.IndexFrom <= city && city <= range.IndexTo; };
    const City::CityUpgradeDto* range = FindFirst(ranges, holds);
    if (!range && !ranges.empty())
        range = &ranges[0];
    for (const auto& item : range ? range->UpgradeItems : List<City::CityUpgradeItemDto>()) {
        int32_t level = LooksRandom::Range(1, item.UpgradePriceMultipliers.Count());
        items.push_back(
            {.Key = item.Key, .Level = level, .MaxUpgradedLevel = level, .Damaged = Chance(0.5f)});
    }
    if (!_rpc->IsConnected() && items.Count() == 5 && Chance(0.34f)) { // some have lost more than others
        items[0].Damaged = true;
        items[0].Level = 0;
        items[3].Damaged = false;
        items[3].Level = 0;
    }
    return items;
}

}
