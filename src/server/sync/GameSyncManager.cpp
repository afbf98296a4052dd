/*
 * Checks the services' answers against what the game has computed and reports where they disagree.
 * The constructor fills `_checks`, which gives for a request the states that it changes and the
 * function that compares its answer. A move that is sent or has failed raises the numbers in
 * `_awaited`; when an answer comes, `OnAnswered` runs its check, and `IsAhead` skips states that a
 * newer move has changed. `Finish` turns a reason into `ERROR` and false, upon which `OnAnswered`
 * shows the sync error.
 */
#include "server/sync/GameSyncManager.h"

#include "clients/profile/StateRecords.h"
#include "framework/application/Version.h"
#include "framework/log/Log.h"
#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "server/PlayerState.h"
#include "shared/board/GameManager.h"

namespace Game {

template <class Request, class Function>
void GameSyncManager::On(std::vector<GameSyncErrorType> types, Function check)
{
    // The key is the address of the request's record type, the same that `Request.Type()` is
    // looked up with later. The cast isn't checked at run time, so the answer must really be this
    // request's `Response`. A second call for the same request replaces the first.
    _checks[&recordType<Request>] = {std::move(types), [check](const Record& answer) {
                                         return check(static_cast<const typename Request::Response&>(answer));
                                     }};
}

GameSyncManager::GameSyncManager()
{
    using namespace Shared::Profile;
    using enum GameSyncErrorType;

    // The types name what the throw changes, not just what its answer is checked for. Milestone
    // has no check here, but older milestone states must be skipped until the throw is answered.
    On<Board::RollDiceRequest>({Board, Dices, CommunityChest, Milestone}, [this](const auto& answer) {
        CompareOutputs(answer.Outputs);
        // Stops at the first state that disagrees, so one answer raises `ERROR` at most once.
        return Check(Board, answer.GameState) && Check(Dices, answer.DicesState) &&
               Check(CommunityChest, answer.ChestState);
    });
    On<Board::ChestCollectRequest>({CommunityChest, Dices}, [this](const auto& answer) {
        return Check(CommunityChest, answer.ChestState) && Check(Dices, answer.DicesState);
    });
    On<Board::MultiplierSetRequest>(
        {Dices}, [this](const auto& answer) { return Check(Dices, answer.DicesState); });

    auto city = [this](const auto& answer) { return CheckCity(answer.CityIndex, answer.CityItems); };
    On<City::UpgradeRequest>({City}, city);
    On<City::UpgradeBatchRequest>({City}, city);

    auto cards = [this](const auto& answer) { return Check(Cards, answer.State); };
    On<CardsPackOpenRequest>({Cards}, cards);
    On<CardsSafeOpenRequest>({Cards}, cards);
    On<CardsSafeReleaseRequest>({Cards}, cards);
    On<CardsPackIntroRequest>({Cards}, cards);

    auto missions = [this](const auto& answer) { return Check(Missions, answer.MissionsState); };
    On<MissionsCompleteDailyRequest>({Missions}, missions);
    On<MissionsCompleteWeeklyRequest>({Missions}, missions);

    auto calendar = [this](const auto& answer) { return Check(Calendar, answer.CalendarState); };
    On<CalendarDailyRewardRequest>({Calendar}, calendar);
    On<CalendarCheckPointRequest>({Calendar}, calendar);

    On<MilestoneStepCompleteRequest>(
        {Milestone}, [this](const auto& answer) { return Check(Milestone, answer.State); });
    On<ChestOpenRequest>({Chest}, [this](const auto& answer) { return Check(Chest, answer.State); });
}

void GameSyncManager::Initialize()
{
    Manager::Initialize();
    // Larger than the number of any answer. A failed move thus keeps its states ahead for good,
    // and they are no longer compared.
    constexpr int64_t never = std::numeric_limits<int64_t>::max();
    _rpc->SENDING.Add(this, [this](const RpcMove& move) { AwaitAnswer(move, move.Number); });
    _rpc->FAILED.Add(this, [this](const RpcMove& move) { AwaitAnswer(move, never); });
    _rpc->ANSWERED.Add(this, &GameSyncManager::OnAnswered);
}

// Notes that the game is ahead of the service until this move is answered.
void GameSyncManager::AwaitAnswer(const RpcMove& move, int64_t number)
{
    auto check = _checks.find(move.Request.Type());
    if (check == _checks.end())
        return;
    // A type not seen before starts at 0. The larger number stays, so a later move can't undo
    // `never`.
    for (GameSyncErrorType type : check->second.Types)
        _awaited[type] = std::max(_awaited[type], number);
}

void GameSyncManager::OnAnswered(const RpcMove& move)
{
    // Moves without an entry change nothing that is compared, and their answers pass unchecked.
    auto check = _checks.find(move.Request.Type());
    if (check != _checks.end() && !check->second.Check(*move.Answer))
        _rpc->ShowError(RpcNetworkState::SyncError);
}

bool GameSyncManager::IsAhead(GameSyncErrorType type)
{
    bool isChangedByDeeds = type != GameSyncErrorType::Board && type != GameSyncErrorType::City;
    // For the types other than board and city, moves that were sent aren't the whole story: the
    // queue can also say that the states may differ.
    if (isChangedByDeeds && _rpc->Queue().MayDiffer())
        return true;
    // If move 12 changed the state and 11 is the last one answered, the service's state is too old
    // to compare. At 12 it is compared again, so `LastAnswered()` must already include the answer
    // being checked.
    int64_t newest = _awaited[type], answered = _rpc->LastAnswered();
    if (newest > answered)
        Log::Info(LogChannel::Game, "Sync {}: skip by id: {} {}", NameOf(type), answered, newest);
    return newest > answered;
}

bool GameSyncManager::Finish(GameSyncErrorType type, const Comparison& comparison)
{
    if (comparison.Reason().IsNull()) {
        comparison.Tell("Done");
        return true;
    }
    Log::Warning(LogChannel::Game, "SyncError: {} {} {} {} {}", GetVersion(), _boardServer->EngineVersion(),
        Board::GameManagerVersion::Version, NameOf(type), comparison.Reason());
    // Listeners hear of it before the caller gets false, hence before `OnAnswered` shows the
    // error.
    ERROR.Invoke({type, comparison.Reason()});
    return false;
}

void GameSyncManager::SetOutputs(const Board::OutputList& outputs)
{
    _outputs.clear();
    // Kept as text, because the service's outputs come as strings, too.
    for (const auto& output : outputs)
        _outputs.push_back(output->ToString());
}

void GameSyncManager::CompareOutputs(const List<String>& server)
{
    // Just the newest throw's outputs are kept. While a newer throw is awaited, they don't belong
    // to this answer.
    if (_outputs.IsNull() || IsAhead(GameSyncErrorType::Board)) // no throw yet
        return;
    // Runs to the end of the longer list and puts a missing string where the other has no output.
    // Differences are logged, but they don't fail the check.
    for (int32_t i = 0; i < std::max(server.Count(), _outputs.Count()); ++i) {
        String own = i < _outputs.Count() ? _outputs[i] : String();
        String other = i < server.Count() ? server[i] : String();
        if (own != other)
            Log::Info(LogChannel::Board, "[SyncGameState] Output client: {}, server: {}", own, other);
    }
}

bool GameSyncManager::CheckCity(int32_t cityIndex, const List<City::CityItemState>& items)
{
    auto* city = Keeper<City::CityState>();
    auto* player = Keeper<PlayerState>();
    if (!city || !player || cityIndex < player->GetState()->City) // the player has finished that city
        return true;
    // The service may have gone on to the next city, which has no items yet. Its higher index
    // would fail the comparison below.
    if (items.empty() && city->IsCompleted())
        return true;
    if (_cityServer->HasUpgrades() || IsAhead(GameSyncErrorType::City)) // the last city may have begun anew
        return true;

    auto countUpgrades = [](const List<City::CityItemState>& items) {
        int32_t count = 0;
        // Adds up the levels of all items: 2, 0 and 3 give 5. Which item has them isn't compared.
        for (const City::CityItemState& item : items)
            count += item.MaxUpgradedLevel;
        return count;
    };
    Comparison comparison(GameSyncErrorType::City);
    comparison.Require("Index", cityIndex, player->GetState()->City);
    int32_t server = countUpgrades(items), client = countUpgrades(city->GetState()->Items);
    // Fails when the service has more upgrades than the game, as with 6 against 5. With 5 against
    // 6 the note below is all that happens.
    if (server > client)
        comparison.Require("Upgrade counts", server, client);
    comparison.Note("Upgrade counts", server, client); // the game may be ahead
    return Finish(GameSyncErrorType::City, comparison);
}

}
