/*
 * Brings the settings of the three services into `_contents`, one record with its hash for each
 * scope. `Fetch` goes through the services in turn: with caching on it first gets a summary of the
 * newest hashes, then asks for the scopes whose hash differs from the one at hand. What arrives is
 * read and checked on a worker, replaces the old record only if it passes, and is then kept on the
 * device. Settings from the content folder stand in where nothing has been taken yet.
 */
#include "server/settings/GameSettingsManager.h"

#include "base/Find.h"
#include "base/Text.h"
#include "base/WhenAll.h"
#include "clients/ApiException.h"
#include "engine/assets/Assets.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/Files.h"
#include "framework/log/Log.h"
#include "server/RpcManager.h"
#include "server/settings/SettingsCheck.h"

namespace Game {

// A scope of any kind, as it travels. Without a content it is empty.
struct SettingsAnswer : Record {
    Json Settings = Json::Parse("{}");
    String Hash;

    FIELDS(Record, FIELD(Settings), FIELD(Hash))
};

// Scopes that the services send and the game has no use for.
constexpr std::string_view unusedScopes[] = {Profile::Scopes::SharedIncomes, // the city's are used
    Profile::Scopes::AdjustEvents, Profile::Scopes::Skins, Profile::Scopes::SkinsRewards,
    Profile::Scopes::MarketingMissions};

// Reading, writing and deleting all get their file from here, so `OnError` hits exactly what
// `Receive` has written.
static KitFile FileOf(std::string_view localName)
{
    std::string name = fmt::format("game_settings_cache/{}.settings", localName);
    return {.name = name, .testName = name, .password = &KitPasswords::Shop};
}

GameSettingsManager::Source::Source(ServiceAccess access, std::string_view summaryName)
    : Client(std::move(access)),
      SummaryFile(FileOf(summaryName))
{}

GameSettingsManager::GameSettingsManager(RpcManager& rpc) : _rpc(&rpc)
{
    _sources.try_emplace(SettingsService::Board, rpc.Access(rpc.Hosts().Board), "GameEngineSummaryInfo");
    _sources.try_emplace(SettingsService::City, rpc.Access(rpc.Hosts().City), "GameCitySummaryInfo");
    _sources.try_emplace(SettingsService::Profile, rpc.Access(rpc.Hosts().Profile), "GameProfileSummaryInfo");
    for (const SettingsGroup& group : SettingsGroups()) {
        // Gives each scope an empty record before anything is fetched, because `FetchScope` looks
        // it up with `at`, which throws on a missing entry. The hash stays null, the mark of a
        // scope for which nothing has been taken.
        for (const SettingsScope& scope : group.Scopes)
            _contents[scope.Type].Settings = SharedRecord(*scope.Type);
    }
    rpc.SHOW_ERROR.Add(this, &GameSettingsManager::OnError);
}

// If the game and a service compute different things, what the device keeps may be wrong, though under the
// right hashes. The next start fetches all anew, or it would go wrong again.
void GameSettingsManager::OnError(RpcNetworkState state)
{
    if (state != RpcNetworkState::SyncError)
        return;
    // Without its summary file a service is asked for everything at once by `FetchAll`. The
    // scopes' files have to go too, or `FetchScope` would take them up again. The records in
    // memory stay for the running game.
    for (const auto& [service, source] : _sources)
        _files->Delete(source.SummaryFile);
    for (const SettingsGroup& group : SettingsGroups()) {
        for (const SettingsScope& scope : group.Scopes)
            _files->Delete(FileOf(scope.LocalName));
    }
}

static std::optional<SharedRecord> Read(const SettingsScope& scope, std::string_view text)
try {
    if (text == "null")
        throw JsonError("", "the content is missing");
    SharedRecord settings(*scope.Type);
    ReadJson(text, settings.Get(), {ValueKind::Record, scope.Type});
    // Drafts go before the check, so that an unfinished entry can't get the whole scope refused.
    LeaveOutDrafts(settings);
    if (auto fault = FindFault(settings))
        throw JsonError(*fault, "the rules can't play with it");
    return settings;
} catch (const JsonError& error) {
    Log::Warning(LogChannel::Game, "The settings {} are refused: {}", scope.Name, error.what());
    return {};
}

void GameSettingsManager::ReadLocal()
{
    for (const SettingsGroup& group : SettingsGroups())
        std::ranges::for_each(group.Scopes, [this](const SettingsScope& scope) { ReadLocal(scope); });
}

void GameSettingsManager::ReadLocal(const SettingsScope& scope)
{
    if (scope.Source == SettingsSource::Online)
        return;
    std::string path = fmt::format("JSON/{}", scope.LocalName);
    Ref<TextAsset> text = Assets::Load<TextAsset>(path);
    auto settings = text ? Read(scope, text->text) : std::nullopt;
    // No hash is stored with it, so the scope still counts as not taken: the next fetch looks for
    // a kept file and asks the service.
    if (settings)
        _contents[scope.Type] = {std::move(*settings)};
    else
        Log::Warning(LogChannel::Game, "Can't find settings {}", path);
}

void GameSettingsManager::Write(const RecordType& type, const std::string& text)
{
    // Goes on after a hit, so a type that is listed in several groups is written for each of them.
    // A type in no group writes nothing.
    for (const SettingsGroup& group : SettingsGroups()) {
        if (const SettingsScope* scope = FindBy(group.Scopes, &SettingsScope::Type, &type)) {
            std::string folder = ContentFolder() + "/JSON";
            Files::CreateFolder(folder);
            Files::Write(fmt::format("{}/{}.json", folder, scope->LocalName), text);
        }
    }
}

bool GameSettingsManager::IsCaching() const
{
    return _rpc->Config().UseGameSettingsCaching;
}

Task<bool> GameSettingsManager::Fetch()
{
    // The first service that fails ends the fetch, and those after it aren't asked.
    for (SettingsService service : EnumValues<SettingsService>()) {
        if (!co_await FetchFrom(service))
            co_return false;
    }
    co_return true;
}

Task<bool> GameSettingsManager::FetchFrom(SettingsService service)
{
    // Has to be finished before the scopes are fetched, since `FetchScope` compares their hashes
    // with this summary.
    if (IsCaching() && !co_await FetchSummary(service))
        co_return false;
    for (const SettingsGroup& group : SettingsGroups()) {
        if (group.Service != service || !IsAvailable(_features, group.Feature))
            continue;

        // The scopes of one group are fetched side by side, the groups one after another. A
        // failure lets its own group finish but keeps the next from starting.
        std::vector<Task<bool>> fetches;
        for (const SettingsScope& scope : group.Scopes)
            fetches.push_back(FetchScope(service, scope));
        if (std::ranges::count(co_await WhenAll(std::move(fetches)), false) > 0)
            co_return false;
    }
    Log::Info(LogChannel::Game, "Fetched the settings of the {} service", ToLower(NameOf(service)));
    co_return true;
}

enum class SettingsChange { New, None, Unknown };

static Task<SettingsChange> ChangeOf(TaskLink call)
{
    // Waits for the end of the call whatever its outcome; `Check` then throws the error, if there
    // was one. Taking just the link lets this serve calls with any kind of answer.
    co_await TaskEnd{call};
    try {
        call->Check();
        co_return SettingsChange::New;
    } catch (const ApiException& error) {
        // 304 is HTTP's "not modified": the service has compared the hash that was sent and found
        // it current.
        if (error.StatusCode() == 304)
            co_return SettingsChange::None;
        Log::Warning(LogChannel::Net, error.what());
    } catch (const Cancelled&) { // offline
    } catch (const std::exception& error) {
        Log::Warning(LogChannel::Net, error.what());
    }
    co_return SettingsChange::Unknown;
}

Task<bool> GameSettingsManager::FetchSummary(SettingsService service)
{
    Source& source = _sources.at(service);
    source.Summary = _files->Read<SettingsInfoResponse>(source.SummaryFile).value_or(SettingsInfoResponse());
    // With no summary on the device, one request for everything replaces one for each scope.
    if (source.Summary.Hash.empty())
        co_return co_await FetchAll(service);

    auto call = source.Client.SummaryInfoAsync(source.Summary.Hash, true);
    SettingsChange change = co_await ChangeOf(call.GetState());
    // After `None` the summary read from the device stands. After `Unknown` the fetch fails, as
    // nobody can tell which scopes are out of date.
    if (change == SettingsChange::New) {
        source.Summary = call.Result();
        _files->Write(source.SummaryFile, source.Summary);
    }
    co_return change != SettingsChange::Unknown;
}

static const SettingsScope* FindScope(SettingsService service, std::string_view name)
{
    for (const SettingsGroup& group : SettingsGroups()) {
        const SettingsScope* scope = FindBy(group.Scopes, &SettingsScope::Name, name);
        // The name alone doesn't decide, for another service may have a scope of the same name.
        if (scope && group.Service == service)
            return scope;
    }
    return nullptr;
}

Task<bool> GameSettingsManager::FetchAll(SettingsService service)
{
    Source& source = _sources.at(service);
    auto call = source.Client.SummaryDataAsync("", true);
    if (co_await ChangeOf(call.GetState()) != SettingsChange::New)
        co_return false;

    source.Summary = {.Hash = call.Result().Hash};
    std::vector<Task<bool>> reads;
    for (const Shared::SettingsData& data : call.Result().Scopes) {
        // Noted even for a scope whose content is refused below. Its record then keeps another
        // hash than the summary, and that difference makes `FetchScope` ask for it.
        source.Summary.Scopes.push_back({.Scope = data.Scope, .Hash = data.Hash});
        if (const SettingsScope* scope = FindScope(service, data.Scope))
            reads.push_back(Receive(*scope, data)); // what is refused is asked for by itself
        else if (std::ranges::count(unusedScopes, std::string_view(data.Scope)) == 0)
            Log::Warning(LogChannel::Net, "Unsupported {} scope:{}", ToLower(NameOf(service)), data.Scope);
    }
    // The records must have their new hashes before the scopes are compared with the summary, or
    // they would be fetched a second time. Refusals don't count as a failure here.
    co_await WhenAll(std::move(reads));
    _files->Write(source.SummaryFile, source.Summary);
    co_return true;
}

Task<bool> GameSettingsManager::FetchScope(SettingsService service, SettingsScope scope)
{
    // A reference, so that after `Take` below it shows the hash of the kept file.
    const Content& content = _contents.at(scope.Type);
    const Source& source = _sources.at(service);
    // A null hash means that nothing has been taken since the game started, so the device is tried
    // before the service.
    if (content.Hash.IsNull() && IsCaching()) {
        if (auto kept = co_await _files->ReadLater<Shared::SettingsData>(FileOf(scope.LocalName)))
            co_await Take(scope, std::move(*kept));
    }
    const SettingsInfo* newest = FindBy(source.Summary.Scopes, &SettingsInfo::Scope, scope.Name);
    // If the summary says "b" and the record has "b", no request is needed; if the record has "a",
    // the service is asked with "a". Without caching no summary is fetched to compare with, and
    // the service is asked.
    if (newest && !newest->Hash.empty() && newest->Hash == content.Hash &&
        scope.Source != SettingsSource::AlwaysAsked)
        co_return true;

    std::string path = fmt::format("Settings/{}?hash", scope.Name);
    auto call = ServiceClient::Get<SettingsAnswer(String)>{&source.Client, path}(content.Hash);
    SettingsChange change = co_await ChangeOf(call.GetState());
    if (change == SettingsChange::New)
        co_await Receive(
            scope, {.Scope = scope.Name, .Hash = call.Result().Hash, .Data = call.Result().Settings});
    // Content that arrived but was refused still counts as fetched, and the game goes on with what
    // `Take` has left in place. Only a call without a usable answer is a failure.
    co_return change != SettingsChange::Unknown;
}

Task<bool> GameSettingsManager::Receive(SettingsScope scope, Shared::SettingsData data)
{
    // Kept on the device only after it has passed, so a refused content doesn't replace the last
    // good file. `Take` gets a copy because the data is still needed for writing.
    bool isTaken = co_await Take(scope, data);
    if (isTaken && IsCaching())
        _files->Write(FileOf(scope.LocalName), data);
    co_return isTaken;
}

Task<bool> GameSettingsManager::Take(SettingsScope scope, Shared::SettingsData data)
{
    // Reading and checking can take long, so a worker does it. It gets copies and touches no
    // member; the record is replaced after the wait.
    auto settings = co_await Workers::Run([scope, text = data.Data] { return Read(scope, text.Text()); });
    Content& content = _contents[scope.Type];
    // Record and hash change together, so the hash tells which content is in use. A refused
    // content leaves an earlier one as it is; where none was taken, the local settings step in,
    // and the result is still false.
    if (settings)
        content = {std::move(*settings), data.Hash};
    else if (content.Hash.IsNull())
        ReadLocal(scope);
    co_return settings.has_value();
}

}
