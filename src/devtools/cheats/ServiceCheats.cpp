/*
 * Sends requests to the services at the press of a button and shows each answer as text, in a
 * popup and in the log. The Add methods collect pairs of a name and an Ask, a function that starts
 * a request and returns a task with its text, and GetRows turns the pairs into online buttons. A
 * press starts Show, which awaits the Ask. The Text overloads turn different kinds of answer into
 * a string and are picked by the type of the task. Lookups such as FindTourney run on the press,
 * so they see the tournaments of that moment.
 */
#include "base/Format.h"
#include "base/Utf8.h"
#include "devtools/cheats/Cheats.h"
#include "engine/services/Store.h"
#include "framework/log/Log.h"
#include "game/items/InventoryManager.h"
#include "sdk/account/FastOperations.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/friends/FriendsService.h"
#include "sdk/gameservices/leaderboard/LeaderboardService.h"
#include "sdk/profiles/ProfilesService.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/ChainOfferService.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "sdk/shop/logics/StampsService.h"
#include "sdk/tourneys/TourneysService.h"
#include "server/ProfileServer.h"
#include "server/settings/GameSettingsManager.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using Profile::SkinType;

namespace {

// Asks the services for what the game itself has no use for, and shows what they answer.
class ServiceCheats final : public Cheats {
public:
    std::vector<Cheat> GetRows() override;

private:
    using Ask = std::function<Task<std::string>()>;
    using Rows = std::vector<std::pair<std::string, Ask>>;

    // The Add methods only describe requests. Nothing is sent until a button calls its Ask.
    void AddPlayer(Rows& rows);
    void AddTourneys(Rows& rows);
    void AddStatistics(Rows& rows);
    void AddShop(Rows& rows);
    void AddAccount(Rows& rows);
    // Takes both by value, because a coroutine outlives the call that starts it. References would
    // dangle after the first wait.
    Routine Show(std::string name, Ask ask);

    Task<std::string> AskForTagged();
    Task<std::string> ClaimTokens();
    template <class Answer> Task<std::string> Take(Task<Answer> reward);

    String FindTourney(TourneyState state) const; // the first one; empty without any
    List<String> GetSeries() const;               // the root keys of all series of tournaments
    template <class Request, class Answer>
    Ask AskForAll(const TourneysService::Post<Request, Answer>& statistics) const;

    Inject<BattlePassService> _passes{this};
    Inject<ChainOfferService> _chains{this};
    Inject<FastOperations> _account{this};
    Inject<FriendsService> _friends{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<IapService> _shop{this};
    Inject<InventoryManager> _inventory{this};
    Inject<IZandorraIdService> _player{this};
    Inject<LeaderboardService> _ladders{this};
    Inject<OfferProgressChainService> _progressChains{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<ProfilesService> _profiles{this};
    Inject<StampsService> _stamps{this};
    Inject<TourneysService> _tourneys{this};
    Inject<WindowsManager> _windows{this};
};

}

static constexpr const char* refused = "Refused";
static constexpr const char* testTag = "developer";
static constexpr const char* testToken = "developer"; // the token of an account of another service

// --- What they answer, as a text

template <class T, class Error> static Task<std::string> Text(Task<GameAnswer<T, Error>> call)
{
    // A success without data gives "Done", and one with data gives the data as JSON.
    auto answer = co_await call;
    if (answer.Success)
        co_return answer.Data ? ToJson(*answer.Data) : "Done";
    // NoError on the server's side means that the failure has a reason of its own, which Error()
    // names. Otherwise the server's error is the one to show.
    bool hasReason = answer.ServerError == GameServerError::NoError;
    co_return fmt::format("{}: {}", refused, hasReason ? NameOf(answer.Error()) : NameOf(answer.ServerError));
}

static Task<std::string> Text(Task<bool> call)
{
    // co_await binds tighter than the conditional, so it is the awaited result that chooses the
    // text.
    co_return co_await call ? "Done" : refused;
}

static Task<std::string> Text(Task<GameResult> call)
{
    co_return (co_await call).Success ? "Done" : refused;
}

static Task<std::string> Text(Task<ZandorraIdResultType> call)
{
    co_return std::string(NameOf(co_await call));
}

static Task<std::string> Text(Task<ServerResponse<Json>> call)
{
    // A success shows only "Done", even if the response carries JSON.
    auto answer = co_await call;
    co_return answer.IsError() ? Format("{0}: {1}", refused, answer.internalClientError.Message) : "Done";
}

// Sends a request that only developers make.
template <class Service, class Request>
static Task<std::string> Send(Service& service, const char* path, const char* trigger, const Request& request)
{
    // Works for each service that has a nested Post template, here those of ladders, profiles and
    // tournaments. The path and the trigger are given on the spot, so such a request needs no
    // member in the service.
    typename Service::template Post<Request> send{&service, path, trigger};
    return Text(send(request));
}

std::vector<Cheat> ServiceCheats::GetRows()
{
    Rows rows;
    AddPlayer(rows);
    AddTourneys(rows);
    AddStatistics(rows);
    AddShop(rows);
    AddAccount(rows);
    std::vector<Cheat> cheats;
    // Each button copies its name and its Ask, because rows is gone once this method returns.
    for (const auto& [name, ask] : rows)
        cheats.push_back({CheatCategory::Services, CheatPlace::Online, name,
            CheatButton{[=, this] { Start(Show(name, ask)); }}});
    return cheats;
}

Routine ServiceCheats::Show(std::string name, Ask ask)
{
    std::string answer = co_await ask();
    // The log gets the whole answer, while the popup below gets at most 400 UTF-16 units of it.
    // The limit is turned into a byte position first, because substr counts bytes: 400 Latin
    // letters take 400 bytes, but 400 Cyrillic ones take 800.
    Log::Info(LogChannel::Zandorra, "{}: {}", name, answer);
    _windows->Open(ConfirmationPopupData{.TitleText = name,
        .DescriptionText = answer.substr(0, ByteAtUtf16Index(answer, 400)),
        .ConfirmText = "OK"});
}

// --- What is known of the player

void ServiceCheats::AddPlayer(Rows& rows)
{
    // The three ladder rows differ only in the path and the points. Leaving passes no points, so
    // Score stays unset. The rows capture this lambda by copy, since it is a local of AddPlayer.
    auto score = [this](const char* change, std::optional<int64_t> points) {
        LeaderboardCheatRequestData request{.LadderKey = {.Type = "test", .Guid = "developers"},
            .Member = fmt::to_string(_player->GetAccountInternalUserId()),
            .Score = points};
        return Send(*_ladders, change, "Cheat", request);
    };
    rows.emplace_back("Ladder: set 1000", [=] { return score("Cheats/ladder/score/set", 1000); });
    rows.emplace_back("Ladder: add 100", [=] { return score("Cheats/ladder/score/add", 100); });
    rows.emplace_back("Ladder: leave", [=] { return score("Cheats/ladder/score/del", {}); });

    // Setting and removing fill Tag with one tag, while dropping fills the list in Tags.
    auto tag = [this](const char* path, const char* trigger, ProfilesCheatTagRequest request) {
        return Send(*_profiles, path, trigger, request);
    };
    rows.emplace_back("Tag: set", [=] { return tag("test/tag/set", "CheatSetTag", {.Tag = testTag}); });
    rows.emplace_back("Tag: who has it", [this] { return AskForTagged(); });
    rows.emplace_back(
        "Tag: remove", [=] { return tag("test/tag/remove", "CheatRemoveTag", {.Tag = testTag}); });
    rows.emplace_back("Tag: drop", [=] { return tag("test/tag/drop", "CheatDropTag", {.Tags = {testTag}}); });

    rows.emplace_back("Reward for a friend who came", [this] {
        // Uses the first segment of the first reward in the settings. If either list is empty, the
        // request is still sent, with an empty key, and the popup shows what comes of it.
        const auto& rewards = _settings->Get<Profile::ReferralEngagementScopeDto>().Items;
        bool isKnown = !rewards.empty() && !rewards[0].Segments.empty();
        return Take(_profileServer->ClaimReferralEngagementReward(
            isKnown ? rewards[0].Segments[0].SegmentKey : String()));
    });
    rows.emplace_back("Reward for tokens", [this] { return ClaimTokens(); });
    rows.emplace_back("Blocked players", [this] { return Text(_friends->GetBlockedList({.Limit = 50})); });
}

Task<std::string> ServiceCheats::AskForTagged()
{
    auto answer = co_await _profiles->GetProfilesByTag(testTag, {.Paths = {"data.name"}});
    if (!answer.Success)
        co_return refused;
    std::string players;
    for (const ProfileInfo& player : *answer.Data)
        players += fmt::format("{} ", player.Uid);
    // "Nobody" tells a tag that no player has from a request that failed, which gives the refusal
    // above.
    co_return players.empty() ? "Nobody" : players;
}

// Claims the reward for tokens. The player needs a token for that, so one is collected first.
Task<std::string> ServiceCheats::ClaimTokens()
{
    // The result of collecting isn't looked at. If it fails, the claim is still made, and its own
    // answer is what gets shown.
    co_await _profileServer->CollectSkin("game_token_01");
    co_return co_await Take(_profileServer->ClaimSkinsReward(SkinType::Tokens, 0));
}

template <class Answer> Task<std::string> ServiceCheats::Take(Task<Answer> reward)
{
    // Result() is read only after Ended() has given true. A failed claim returns here and leaves
    // the inventory alone.
    if (!co_await reward.Ended())
        co_return refused;
    // Puts what the service credited into the local inventory as well, so that the two agree. A
    // record with a DeltaValue of 5 adds 5, and one without a value adds 0.
    for (const InventoryDeltaRecordDto& record : reward.Result().CreditDelta->InventoryDelta)
        _inventory->AddItem(AsTemplate(record.Item), record.DeltaValue.value_or(0));
    co_return ToJson(reward.Result());
}

// --- Tournaments

void ServiceCheats::AddTourneys(Rows& rows)
{
    using enum TourneyState;
    // Fits operations whose request has a TourneyId. The tournament is looked up when the button
    // is pressed, and without one in that state the id is empty.
    auto ask = [this](const auto& operation, TourneyState state) {
        return Text(operation({.TourneyId = FindTourney(state)}));
    };
    rows.emplace_back(
        "Tournament: prejoin", [this] { return Text(_tourneys->Prejoin(FindTourney(Upcoming))); });
    rows.emplace_back("Tournament: clans", [this] {
        // FindInfo can give null, and then an empty party id is sent instead of reading through
        // the pointer.
        const TourneysInfo* info = _tourneys->FindInfo(FindTourney(Active));
        return Text(_tourneys->GetClansOfParties({.PartyIds = {info ? info->PartyId : String()}}));
    });
    rows.emplace_back(
        "Tournament: steps", [this] { return Text(_tourneys->GetCheckPoints(FindTourney(Active))); });
    rows.emplace_back(
        "Tournament: what a clan does", [=, this] { return ask(_tourneys->GetClanActions, Active); });

    // Finishing and deleting both go to the first active tournament, so after one of them a second
    // press may meet another one.
    auto change = [this](const char* path, const char* trigger) {
        return Send(*_tourneys, path, trigger, TourneysRequestData{.TourneyId = FindTourney(Active)});
    };
    rows.emplace_back(
        "Tournament: finish", [=] { return change("Cheats/tournament/finish", "CheatFinish"); });
    rows.emplace_back(
        "Tournament: delete", [=] { return change("Cheats/tournament/delete", "CheatDelete"); });
}

String ServiceCheats::FindTourney(TourneyState state) const
{
    // Goes by the order of the service's list, so with two tournaments in the same state the
    // earlier entry wins.
    for (const TourneysItem& tourney : _tourneys->GetTourneys()) {
        if (_tourneys->GetState(tourney) == state)
            return tourney.Id;
    }
    return {};
}

void ServiceCheats::AddStatistics(Rows& rows)
{
    rows.emplace_back("Races: summary", [this] { return Text(_tourneys->GetUserSummary(GetSeries())); });
    rows.emplace_back(
        "Races: clan's summary", [this] { return Text(_tourneys->GetClanSummary(GetSeries())); });
    // Hands over the operation itself and doesn't call it. AskForAll reads the types of the
    // request and the answer from it.
    rows.emplace_back("Races: points", AskForAll(_tourneys->GetUserPointsStats));
    rows.emplace_back("Races: clan's points", AskForAll(_tourneys->GetClanPointsStats));
    rows.emplace_back("Races: most points", AskForAll(_tourneys->GetUserPointsMaxStats));
    rows.emplace_back("Races: clan's most points", AskForAll(_tourneys->GetClanPointsMaxStats));
    rows.emplace_back("Races: steps", AskForAll(_tourneys->GetUserCheckpointsCountStats));
    rows.emplace_back("Races: clan's steps", AskForAll(_tourneys->GetClanCheckpointsCountStats));
}

List<String> ServiceCheats::GetSeries() const
{
    List<String> rootKeys;
    for (const TourneysItem& tourney : _tourneys->GetTourneys()) {
        // Keeps the order in which the keys first appear: tournaments with the roots a, b, a give
        // a, b.
        if (!rootKeys.Contains(tourney.RootKey))
            rootKeys.push_back(tourney.RootKey);
    }
    return rootKeys;
}

// Asks for all series and the last few tournaments of each.
template <class Request, class Answer>
ServiceCheats::Ask ServiceCheats::AskForAll(const TourneysService::Post<Request, Answer>& statistics) const
{
    // Holds the operation by reference, so it must live as long as the button. The callers pass
    // members of the injected service; a temporary would dangle.
    return [this, &statistics] {
        Request request;
        request.RootKeys = GetSeries();
        // Not every request type has a Count. Those without one compile without this line and are
        // sent with the root keys alone.
        if constexpr (requires { request.Count; })
            request.Count = 10;
        return Text(statistics(request));
    };
}

// --- The shop

void ServiceCheats::AddShop(Rows& rows)
{
    rows.emplace_back("Pay a task's reward",
        [this] { return Text(_shop->Ask(CheatOfferTaskRewardsRequestData{.key = "task_chain"})); });
    rows.emplace_back("Forget passes", [this] { return Text(_passes->ClearCheat()); });
    rows.emplace_back("Forget chains", [this] { return Text(_chains->ClearCheat()); });
    rows.emplace_back("Forget tasks", [this] { return Text(_tasks->ClearCheat()); });
    rows.emplace_back("Forget progress chains", [this] { return Text(_progressChains->ClearCheat()); });
    rows.emplace_back("Forget stamp cards", [this] { return Text(_stamps->ClearCheat()); });
    rows.emplace_back("Restore transactions", [] {
        // The store may call back after this lambda has returned, so the callback holds its own
        // copy of the completion. Both copies have to stand for the same result, or the task would
        // never end.
        Completion<bool> isRestored;
        Engine::Store::Restore([isRestored](bool isSuccess) { isRestored.Set(isSuccess); });
        return Text(isRestored.GetTask());
    });
}

// --- The account

void ServiceCheats::AddAccount(Rows& rows)
{
    // Restoring uses the player's own token, read at the press. The rows that link or enter by
    // another service send the fixed test token instead.
    rows.emplace_back(
        "Account: restore", [this] { return Text(_account->RestoreAccount(_player->Token())); });
    rows.emplace_back("Account: link Facebook", [this] { return Text(_account->LinkFacebook(testToken)); });
    rows.emplace_back(
        "Account: link Google Play", [this] { return Text(_account->LinkGooglePlay(testToken)); });
    rows.emplace_back(
        "Account: enter by Facebook", [this] { return Text(_account->FastFacebookAuth(testToken)); });
    rows.emplace_back(
        "Account: enter a cloud game", [this] { return Text(_account->FacebookCloudGameAuth(testToken)); });
    rows.emplace_back("Account: log out", [this] { return Text(_account->FastLogout()); });
}

void InstallServiceCheats(IContext& game)
{
    game.Install<ServiceCheats>();
}

}
