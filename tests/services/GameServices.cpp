/*
 * Runs the board, city and profile rules behind one local server and can disturb the traffic on
 * purpose. A request enters Answer, which may lose, fail, delay, redirect or repeat it; AnswerOnce
 * then looks for a stored reply by the request's id, and Compute finds the service and runs the
 * operation. Methods that touch the rules or the planned troubles take the same _mutex as Answer.
 * It isn't recursive, so none of them may be called while it is held.
 */
#include "services/GameServices.h"

#include "framework/context/Context.h"
#include "server/RpcError.h"
#include "server/RpcManager.h"
#include "services/BoardService.h"
#include "services/CityService.h"
#include "services/ProfileService.h"
#include "services/ServedSettings.h"
#include "services/ShopService.h"
#include "shared/ItemText.h"

namespace Game {

// The services themselves. `GameServices` lets one thread at a time use them.
struct GameServices::Rules : Tracked {
    struct Settings : Context {
        Settings()
        {
            Install<RpcManager>();
            Install<GameSettingsManager>();
            Install<GameSegmentsManager>();
            Initialize();
            Get<GameSettingsManager>()->ReadLocal();
        }
    };
    struct Service {
        RulesService& Operations;
        ServedSettings Settings;
    };

    Rules()
    {
        // The city service knows neither the board nor that the profile follows its cities, so the
        // news is passed on here.
        City.CITY_BEGUN.Add(this, [this](int32_t city) {
            Board.SetCity(city);
            Profile.SetCity(city);
        });
        // Hands the board the full list of opened keys after each change, not just the new ones.
        Profile.Experience().CHANGED.Add(this, [this] {
            List<String> keys;
            for (const auto& item : Profile.Experience().GetState().Items)
                keys.push_back(item.ConfigKey);
            Board.SetRules(keys);
        });
        // Must come after the listener above is added, or the board would miss these first levels.
        Profile.Experience().SetExperience(0); // opens the levels that need none
    }

    // The order of these members matters: the settings and the bus must exist before the services
    // built from them, Profile before the two that refer to it, and Services last, as it refers to
    // all three.
    Settings Configs;
    ClientEventBus Bus;
    ProfileService Profile{RulesConfigs(Configs), Bus};
    BoardService Board{RulesConfigs(Configs), Bus, Profile};
    CityService City{RulesConfigs(Configs), Bus, Profile};
    std::map<std::string, Service> Services{{"/board", {Board, ServedSettings(SettingsService::Board)}},
        {"/city", {City, ServedSettings(SettingsService::City)}},
        {"/profile", {Profile, ServedSettings(SettingsService::Profile)}}};
};

GameServices::GameServices() : _rules(std::make_unique<Rules>())
{
    for (auto& [name, service] : _rules->Services)
        service.Operations.PUSHED.Add(this, [this](const NotifyMessage& message) { PUSHED.Invoke(message); });
    _rules->Board.THROWN.Add(
        this, [this](const auto& events, const auto& roll) { THROWN.Invoke(events, roll); });
}

// Defined here because unique_ptr needs the complete Rules to delete it, and the header only
// declares it.
GameServices::~GameServices() = default;

RpcSettings GameServices::Settings() const
{
    RpcHosts hosts{
        .Board = server.Url("/board"), .City = server.Url("/city"), .Profile = server.Url("/profile")};
    return {.Online = true, .Develop = hosts, .Stage = hosts, .Production = hosts};
}

void GameServices::SetShop(ShopService& shop)
{
    std::lock_guard lock(_mutex);
    _rules->Profile.SetShop(shop);
}

void GameServices::Give(const List<Json>& items, const Json& payload)
{
    ItemDefinitionList given;
    for (const Json& item : items)
        given.push_back(CreateItemDefinition(item.As<ItemText>()));
    std::lock_guard lock(_mutex);
    // The cause is static, not part of one service, so it is set under the lock and right before
    // the gift it belongs to.
    RulesService::SetCause(payload);
    _rules->Profile.GiveByMessage(given, OperationSource::ExternalSupply);
}

void GameServices::Count(Shared::GameActionType action, int32_t times)
{
    std::lock_guard lock(_mutex);
    _rules->Profile.Count({{.Type = action, .Progress = times}}, 1);
}

void GameServices::BeginEvents()
{
    std::lock_guard lock(_mutex);
    _rules->Profile.BeginFair();
    _rules->Profile.BeginChallenge();
    _rules->Profile.BeginCups();
    _rules->Profile.BeginBooster();
}

void GameServices::BeginSeason()
{
    std::lock_guard lock(_mutex);
    _rules->Profile.BeginSeason();
}

void GameServices::Attack()
{
    std::lock_guard lock(_mutex);
    _rules->Board.LoseShield();
}

void GameServices::Refuse(const std::string& operation, int32_t status)
{
    // Only the operation's name counts, so the refusal holds for whichever service is asked for
    // it.
    std::lock_guard lock(_mutex);
    _refusals[operation] = status;
}

void GameServices::Allow(const std::string& operation)
{
    std::lock_guard lock(_mutex);
    _refusals.erase(operation);
}

std::string GameServices::Ask(const std::string& path, int64_t time)
{
    // Goes straight to Compute, past the troubles and the stored answers, though refusals still
    // hold. The empty authorization header is enough, as only its presence is checked. The zeros
    // turn seconds into the milliseconds that Compute expects.
    std::lock_guard lock(_mutex);
    return Compute({.method = "GET",
                       .path = path,
                       .headers = {{"authorization", ""}, {"x-time", fmt::format("{}000", time)}}})
        .body;
}

void GameServices::LoseAnswer(const std::string& operation)
{
    std::lock_guard lock(_mutex);
    _losing = operation;
}

void GameServices::Disturb(int32_t percent, uint32_t seed)
{
    std::lock_guard lock(_mutex);
    // The same seed brings the same troubles again, as long as the requests come in the same
    // order.
    _chance.seed(seed);
    _disturbedPercent = percent;
}

// In front of a path to which a request was redirected.
static constexpr std::string_view elsewhere = "/elsewhere";

static std::string OwnPath(const LocalServer::Request& request)
{
    // Without this, a request that is redirected twice would carry the prefix twice.
    return request.path.substr(request.path.starts_with(elsewhere) ? elsewhere.size() : 0);
}

LocalServer::Reply GameServices::Answer(const LocalServer::Request& request)
{
    std::lock_guard lock(_mutex);
    Trouble trouble = Trouble::None;
    if (!_losing.empty() && request.path.ends_with(_losing)) {
        // Cleared at once, so that the next try gets through.
        _losing.clear();
        trouble = Trouble::LostAnswer;
    }
    // At 0 percent this is never true and at 100 always. A random trouble takes the place of a
    // planned lost answer. The second draw gives 1 to 6, which are the values from LostRequest to
    // Repetition.
    if (int32_t(_chance() % 100) < _disturbedPercent)
        trouble = Trouble(1 + _chance() % 6);

    switch (trouble) {
    case Trouble::LostRequest:
        return {.fault = LocalServer::Reply::HangsUp};
    case Trouble::LostAnswer:
        // The work is done and, if the request has an id, its reply is stored, so a repeated
        // request finds it instead of acting twice.
        AnswerOnce(request);
        return {.fault = LocalServer::Reply::HangsUp};
    case Trouble::Failure:
        return {.status = 503};
    case Trouble::Redirect:
        // With 307 the client repeats the same method and body at the new address.
        return {.status = 307, .headers = {{"Location", server.Url(elsewhere) + OwnPath(request)}}};
    case Trouble::Delay:
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        break;
    case Trouble::Repetition: // of an earlier one
        // Runs the request kept at the last repetition and keeps the present one for the next, so
        // an old request arrives after newer ones.
        AnswerOnce(std::exchange(_repeated, request));
        break;
    case Trouble::None:
        break;
    }
    return AnswerOnce(request);
}

// Gives whoever asks again the first answer once more: what was asked for is done.
LocalServer::Reply GameServices::AnswerOnce(const LocalServer::Request& request)
{
    // Requests other than POST, or without an id, are computed anew each time.
    auto id = request.headers.find("correlationid");
    if (request.method != "POST" || id == request.headers.end())
        return Compute(request);

    constexpr size_t remembered = 1000; // repeated ones may be late
    auto known = std::ranges::find(_answers, id->second, &decltype(_answers)::value_type::first);
    if (known != _answers.end())
        return known->second;
    LocalServer::Reply answer = Compute(request);
    // Other replies aren't stored, so that a new try with the same id is computed again.
    if (!IsDecision(answer.status))
        return answer;
    // Drops the oldest reply, which keeps the list at 1000.
    if (_answers.size() == remembered)
        _answers.pop_front();
    return _answers.emplace_back(id->second, std::move(answer)).second;
}

// "/board/api/v1/Game/state?userId=5"
LocalServer::Reply GameServices::Compute(const LocalServer::Request& request)
{
    // Only the services themselves may get the player's token, not the address to which a request is
    // redirected.
    if (request.path.starts_with(elsewhere) == request.headers.contains("authorization"))
        return {.status = 401};

    // The example above splits into "/board" and "Game/state?userId=5", then into "Game/state" and
    // "userId=5".
    std::vector<std::string> parts = Split(OwnPath(request), "/api/v1/");
    auto service = _rules->Services.find(parts[0]);
    if (service == _rules->Services.end() || parts.size() != 2)
        return {.status = 404};
    std::vector<std::string> path = Split(parts[1], "?");
    // Comes before anything is computed, so a refused operation changes nothing. Status 0 hangs up
    // instead of replying.
    if (auto refusal = _refusals.find(path[0]); refusal != _refusals.end())
        return {.status = refusal->second,
            .body = R"({"code":1})",
            .fault = refusal->second ? LocalServer::Reply::None : LocalServer::Reply::HangsUp};
    // Settings need no time. The 5 skips "hash=" and the 9 skips "Settings/"; without a query the
    // hash is empty.
    if (path[0].starts_with("Settings/")) {
        std::string hash = path.size() > 1 ? Split(path[1].substr(5), "&")[0] : ""; // "hash=5&..."
        return service->second.Settings.Answer(path[0].substr(9), hash);
    }
    for (auto& [name, other] : _rules->Services) // all services work together, so they need the same time
        other.Operations.SetTime(std::stoll(request.headers.at("x-time")) / 1000);
    // The operation gets the query if there is one, else the body.
    return service->second.Operations.Answer(path[0], path.size() > 1 ? path[1] : request.body);
}

}
