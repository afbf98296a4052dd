/*
 * Keeps the game's picture of tourneys in step with the service, and sends the player's requests
 * to join, finish and claim. At the start PostInit reads settings, tourneys and then entries,
 * which can be sorted only once the tourneys are known. Later a repeated task compares states over
 * time, while messages and changes of clan alter the same _data. Requests change _data after their
 * answers have come. Code that goes on after a wait or calls listeners works on copies of
 * tourneys, since the list may change meanwhile.
 */
#include "sdk/tourneys/TourneysService.h"

#include "base/Find.h"
#include "base/Text.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "base/WithoutSecrets.h"
#include "sdk/core/CustomParams.h"
#include "sdk/gameservices/signals/SignalBusService.h"
#include "sdk/notify/NotifyService.h"
#include "sdk/time/INtpTimer.h"
#include "sdk/updates/UpdateManager.h"

namespace ZandorraSDK {

static constexpr const char* category = "TOURNEYS";

// A path of the service. It has none for grids: they are listed, and that is all.
static std::string PathOf(TourneyType type)
{
    return type == TourneyType::Ladder ? "ladder/" : "league/basic/";
}

static std::string PathOf(TourneyType type, TourneyOpponentType opponents)
{
    // The opponents come first: a ladder of clans gives "cvc/ladder/", a league of players
    // "pvp/league/basic/".
    return ToLower(NameOf(opponents)) + "/" + PathOf(type);
}

// Without the data that was asked for a success is none.
static GameResult Expect(GameResult answer, bool hasData)
{
    // A failure passes through with its own reason. Only a success with nothing in it is turned
    // into a refusal, here with the number 500.
    return answer.Success && !hasData ? Refused(TourneysError::CannotProcessTourneys) : answer;
}

void TourneysService::Initialize()
{
    GameServiceBase::Initialize();
    auto& messages = _notify->GetContainer(NotifyServiceType::Tourneys);
    messages.Handle(this, [this](const NotifyMessage& message) {
        if (!IsInitialized())
            return false; // it waits for the start
        try {
            OnNotify(message);
        } catch (const std::exception& error) { // the next start would understand it no better
            ZandorraDebug::LogError(category, "{} can't be read: {}", message.Type, error.what());
        }
        return true;
    });
    // Until the start is over the handler returns false for each message, so they have to be
    // offered again once it can deal with them.
    INITIALIZED.Add(this, [&messages] { messages.RepeatMessages(); });
    _signals->USER_CLAN_CHANGED.Add(this, &TourneysService::OnClanChanged);
    _updates->AddTask(this, 5, [this] { UpdateStates(); });
}

void TourneysService::Describe(CustomParams& error, const String& tourneyId) const
{
    // For an unknown tourney all five values are put as empty strings, the id included, so the set
    // of keys stays the same.
    const TourneysItem* tourney = FindTourney(tourneyId);
    error.Put("TourneyId", tourney ? tourney->Id : "")
        .Put("TourneyKey", tourney ? tourney->Key : "")
        .Put("TourneyType", tourney ? NameOf(tourney->Type) : "")
        .Put("TourneyOpponentType", tourney ? NameOf(tourney->OpponentType) : "")
        .Put("TourneyState", tourney ? NameOf(GetState(*tourney)) : "");
}

// --- How it starts

struct TourneysService::Scope {
    const char* Name;
    // Points to an instance of FetchScope, which already knows the member of the settings that it
    // fills. The name is passed by value because the task may outlive the caller's string.
    Task<GameResult> (TourneysService::*Fetch)(std::string name);
    bool IsForStart = true; // others are read when the service says that they have changed
};

// Three scopes fill the same Tourneys member. They don't overwrite each other, because FetchScope
// stores the entries under the full name of the scope. A new kind of settings needs a row here,
// both to be fetched and to be recognised in OnSettingsChanged.
const TourneysService::Scope TourneysService::scopes[] = {
    {"ladder.v2", &TourneysService::FetchScope<&TourneysModuleSettings::Tourneys>},
    {"ladder.checkpoint.target.v2", &TourneysService::FetchScope<&TourneysModuleSettings::CheckPointTargets>},
    {"ladder.checkpoint.reward.v2", &TourneysService::FetchScope<&TourneysModuleSettings::CheckPointRewards>},
    {"ladder.position.reward.v2", &TourneysService::FetchScope<&TourneysModuleSettings::PositionRewards>},
    {"league.basic", &TourneysService::FetchScope<&TourneysModuleSettings::Tourneys>, false},
    {"tourney.reward.league.basic", &TourneysService::FetchScope<&TourneysModuleSettings::LeagueRewards>,
        false},
    {"grid", &TourneysService::FetchScope<&TourneysModuleSettings::Tourneys>, false},
};

template <auto entries> Task<GameResult> TourneysService::FetchScope(std::string name)
{
    using Entry = std::remove_cvref_t<decltype((_terms.*entries)[name][0])>;
    // The type of the entries is taken from the container that they go into, so a row in the table
    // can't pair a scope with the wrong record.
    auto answer = co_await ReadSettings<TourneysScope<Entry>>(name);
    if (!answer.Data->Entries.IsNull()) {
        (_terms.*entries)[name] = answer.Data->Entries;
        // Listeners hear of changes after the start only. During it other settings may still be on
        // their way.
        if (IsInitialized())
            SETTINGS_CHANGED.Invoke();
    }
    co_return answer;
}

Task<GameResult> TourneysService::FetchSettings()
{
    std::vector<Task<GameResult>> calls;
    for (const Scope& scope : scopes) {
        for (auto opponents : EnumValues<TourneyOpponentType>()) {
            // Four scopes are for the start, so this makes four calls, or eight when tourneys of
            // clans are enabled.
            if (scope.IsForStart && (IsCvcEnabled || opponents == TourneyOpponentType::PVP))
                calls.push_back((this->*scope.Fetch)(ScopeName(opponents, scope.Name)));
        }
    }
    // The calls run together, and the first failure in their order becomes the result. Scopes that
    // did arrive have been stored by then.
    for (const GameResult& result : co_await WhenAll(std::move(calls))) {
        if (!result.Success)
            co_return result;
    }
    co_return {.Success = true};
}

Task<GameResult> TourneysService::FetchTourneys()
{
    auto live = co_await GetLiveTourneys();
    if (GameResult result = Expect(live, !live.Data->Tournaments.IsNull()); !result.Success)
        co_return result;
    auto ended = co_await GetEndedTourneys();
    if (GameResult result = Expect(ended, !ended.Data->Tournaments.IsNull()); !result.Success)
        co_return result;

    // Nothing is stored until both answers are in, so a failure leaves the former list whole. The
    // live ones replace it and the ended ones are put in after them.
    _data.Tourneys = live.Data->Tournaments;
    for (const TourneysItem& tourney : ended.Data->Tournaments)
        _data.PutTourney(tourney);
    co_return {.Success = true};
}

// Fetches the player's part in the tourneys.
Task<GameResult> TourneysService::FetchEntries()
{
    auto users = co_await GetUserInfos();
    if (GameResult result = Expect(users, !users.Data->Statuses.IsNull()); !result.Success)
        co_return result;

    // Infos are asked by type alone, reward states by opponents and type, hence two groupings of
    // the same ids. A joined ladder of clans goes under "Tournament/ladder/" in the first and
    // "cvc/ladder/" in the second.
    std::map<std::string, TourneysIdsRequestData> byType, byKind; // by their paths
    for (const TourneysUserInfo& user : users.Data->Statuses) {
        const TourneysItem* tourney = FindTourney(user.TourneyId);
        // Entries of tourneys that aren't in the list are passed over here, so the tourneys must
        // have been fetched before.
        if (!user.HasJoined() || !tourney || !IsPlayed(*tourney))
            continue;
        byType["Tournament/" + PathOf(tourney->Type)].TourneyIds.push_back(tourney->Id);
        byKind[PathOf(tourney->Type, tourney->OpponentType)].TourneyIds.push_back(tourney->Id);
    }
    // Collected apart and stored after the last answer, so that a failure halfway doesn't leave
    // new entries beside old infos.
    List<TourneysInfo> infos;
    for (const auto& [path, ids] : byType) {
        auto answer = co_await GetInfos(ids, path);
        if (GameResult result = Expect(answer, !answer.Data->Infos.IsNull()); !result.Success)
            co_return result;
        infos.Append(answer.Data->Infos);
    }
    _data.UserInfos = users.Data->Statuses;
    _data.Infos = std::move(infos);
    for (const auto& [path, ids] : byKind) {
        // Missing reward states don't fail the fetch. They are asked for again in the background,
        // without waiting for them.
        if (!co_await FetchStates(ids, path))
            RepeatStates(ids, path); // meanwhile the tourneys go on
    }
    co_return {.Success = true};
}

// Fetches how far the clan is with entering them. The player's own part doesn't depend on the answer.
Task<> TourneysService::FetchClan()
{
    auto answer = co_await GetClanInfos();
    // A failure keeps the clan entries that are known, and no one is told. PostInit doesn't look
    // at the outcome either.
    if (!answer.Success)
        co_return;
    if (!answer.Data->Statuses.IsNull())
        _data.ClanInfos = answer.Data->Statuses;
    if (IsInitialized())
        CLAN_CHANGED.Invoke();
}

// Fetches what the player has reached in these tourneys and been paid for.
Task<bool> TourneysService::FetchStates(TourneysIdsRequestData ids, std::string path)
{
    auto answer = co_await GetStates(ids, path);
    if (!answer.Success || answer.Data.IsNull())
        co_return false;
    for (const TourneysRewardState& state : answer.Data->States)
        EditEntry(_data.RewardStates, state.TourneyId) = state;
    co_return true;
}

Task<> TourneysService::RepeatStates(TourneysIdsRequestData ids, std::string path)
{
    // The player is remembered, because another may sign in during the wait. The loop then ends
    // without asking for the states of the former one. Otherwise it goes on each minute until an
    // answer is stored.
    int64_t userId = _management->UserId();
    do
        co_await Seconds(60);
    while (userId == _management->UserId() && !co_await FetchStates(ids, path));
    if (IsInitialized())
        LIST_CHANGED.Invoke(); // there may be something to claim
}

Task<GameResult> TourneysService::PostInit()
{
    // They run one after another, and the first failure ends the start with its reason.
    // FetchEntries must stay behind FetchTourneys, as it looks up the tourneys that the player has
    // joined.
    for (auto fetch :
        {&TourneysService::FetchSettings, &TourneysService::FetchTourneys, &TourneysService::FetchEntries}) {
        GameResult result = co_await (this->*fetch)();
        if (!result.Success)
            co_return result;
    }
    if (IsCvcEnabled)
        co_await FetchClan();
    // The first UpdateStates compares with this moment. Without it every tourney would seem to
    // have changed since an older time.
    _updatedAt = Now();
    // Tourneys that finished while the game was away bring no change of state for UpdateStates to
    // see, so they are looked for here.
    for (const TourneysItem& tourney : List<TourneysItem>(_data.Tourneys)) {
        if (GetState(tourney) == TourneyState::Finished)
            FinishIfJoined(tourney);
    }
    co_return {.Success = true};
}

void TourneysService::ResetService()
{
    // Drops everything that belongs to the player, summaries too, so the next start can't show it
    // to another one.
    _terms = {};
    _data = {};
    _userSummaries.clear();
    _clanSummaries.clear();
}

// The service knows a claim by its payload. So one whose answer was lost can be made again.
template <class Request, class T>
Task<TourneysService::Answer<T>> TourneysService::Claim(
    Post<Request, T>& send, Request request, std::string path)
{
    auto answer = co_await send(request, path);
    // Up to three sends in all, each with the same payload. A refusal is an answer and ends the
    // loop; only a lost answer is worth a repeat.
    for (int32_t repeats = 0; answer.IsLost && repeats < 2; ++repeats)
        answer = co_await send(request, path);
    // Assigns only the result part of the answer, so the data that came with it stays in place.
    static_cast<GameResult&>(answer) = Expect(answer, !answer.Data.IsNull());
    co_return answer;
}

static bool IsPaid(const GameResult& claim)
{
    // A refusal because the reward was taken means that it has been paid before. The claims then
    // mark it as taken here too, though the caller still gets the refusal.
    return claim.Success || claim.Refusal == int32_t(TourneysError::TournamentRewardTaken);
}

Task<TourneysService::Answer<TourneysCheckPointsResponse>> TourneysService::ClaimCheckPoints(
    String tourneyId, List<int32_t> checkPoints, String developerPayload)
{
    const TourneysItem* tourney = FindTourney(tourneyId);
    if (!tourney || !IsPlayed(*tourney) || checkPoints.empty())
        co_return {Refused(TourneysError::TournamentNotFound)};
    TourneysCheckPointsRewardRequestData request;
    request.TourneyId = tourneyId;
    request.DeveloperPayload = developerPayload;
    auto terms = GetTerms(*tourney);
    for (int32_t place : checkPoints) {
        // Callers give places, the service wants points. With steps at 100, 250 and 500 points,
        // the places 0 and 2 become 100 and 500. A place outside the settings is skipped, and so
        // is each one if there are no settings.
        if (terms && place >= 0 && size_t(place) < terms->Steps.size())
            request.CheckPoints.push_back(terms->Steps[size_t(place)].Points);
    }
    if (request.CheckPoints.empty()) {
        ZandorraDebug::LogError(category, "Can`t request checkpoints. Checkpoints empty");
        co_return {Refused(TourneysError::RewardNotFound)};
    }

    // Taken before the wait, because the pointer to the tourney may not hold after it.
    std::string path = PathOf(tourney->Type, tourney->OpponentType);
    auto answer = co_await Claim(SendCheckPoints, request, path);
    // Needs an existing entry, so a claim doesn't make up a reward state that the service has
    // never told.
    if (IsPaid(answer) && FindRewardState(tourneyId))
        EditEntry(_data.RewardStates, tourneyId).CheckPointsRewardsTaken.Append(request.CheckPoints);
    // All the steps have just been marked as taken, which may be too many. The fetched state
    // replaces that guess. With a single step there is nothing to guess.
    if (IsPaid(answer) && !answer.Success && request.CheckPoints.Count() > 1) {
        TourneysIdsRequestData ids; // one was taken before, but perhaps not the others
        ids.TourneyIds = {tourneyId};
        RepeatStates(ids, path);
    }
    co_return answer;
}

Task<TourneysService::Answer<TourneysPositionResponse>> TourneysService::ClaimPositionReward(
    String tourneyId, String developerPayload)
{
    const TourneysItem* tourney = FindTourney(tourneyId);
    if (!tourney || !IsPlayed(*tourney))
        co_return {Refused(TourneysError::TournamentNotFound)};
    TourneysRewardRequestData request;
    request.TourneyId = tourneyId;
    request.DeveloperPayload = developerPayload;
    auto answer = co_await Claim(SendPosition, request, PathOf(tourney->Type, tourney->OpponentType));
    if (IsPaid(answer) && FindRewardState(tourneyId))
        EditEntry(_data.RewardStates, tourneyId).IsPositionRewardTaken = true;
    co_return answer;
}

// Counts the members of the clan that have come as far as this step. It may need several of them.
static void CountMembers(
    TourneysCheckPointStatus& step, int32_t minMembers, const TourneysCheckPointInfo* reached)
{
    using enum TourneysRewardStatus;
    step.RequiredMembers = minMembers;
    // A paid step counts as full, whatever the answer says. With three members needed and two
    // there, a step that could be taken becomes NotEnoughMembers; with no entry for it the count
    // is 0 and the status CheckpointNotFound.
    step.ActualMembers = step.Status == AlreadyTaken ? minMembers : reached ? reached->UsersCount : 0;
    if (step.Status == CanBeTaken && !reached)
        step.Status = CheckpointNotFound;
    else if (step.Status == CanBeTaken && reached->UsersCount < minMembers)
        step.Status = NotEnoughMembers;
}

Task<TourneysService::Answer<TourneysCheckpointsResult>> TourneysService::GetCheckPoints(String tourneyId)
{
    Answer<TourneysCheckpointsResult> result = ListCheckPoints(tourneyId);
    if (!result.Success)
        co_return result;
    // Neither lookup is tested, so a success of ListCheckPoints has to mean that both the tourney
    // and its settings exist. Copies are made because of the wait below.
    TourneysItem tourney = *FindTourney(tourneyId);
    TourneysTerms terms = *GetTerms(tourney);
    // Members matter only in tourneys of clans where the clan as a whole isn't what contributes.
    // Elsewhere the list is complete without a request.
    if (tourney.OpponentType == TourneyOpponentType::PVP ||
        terms.ContributionType == TourneysContributionType::Clan)
        co_return result;

    TourneysRequestData request;
    request.TourneyId = tourneyId;
    auto answer = co_await GetCheckpointsUsers(request, PathOf(tourney.Type, tourney.OpponentType));
    if (GameResult members = Expect(answer, !answer.Data.IsNull()); !members.Success)
        co_return {members};
    for (size_t i = 0; i < terms.Steps.size(); ++i) {
        int64_t points = terms.Steps[i].Points;
        // The index links a step in the settings to its status, while the member count is found by
        // the step's points.
        CountMembers(result.Data.Edit().CheckpointsResult[i], terms.Steps[i].MinMembers,
            FindBy(answer.Data->CheckPoints, &TourneysCheckPointInfo::CheckPoint, points));
    }
    co_return result;
}

// --- How earlier ones went

Task<TourneysService::Answer<TourneysSummaryResponse>> TourneysService::GetSummary(
    Post<TourneysClanSummaryRequestData, TourneysSummaryResponse>& ask, Summaries& known,
    List<String> rootKeys)
{
    TourneysClanSummaryRequestData request;
    for (const String& key : rootKeys) {
        // Only series that haven't been asked about go into the request. If "a" is known, a call
        // for "a" and "b" asks for "b" alone, and if both are known nothing is sent.
        if (!known.contains(key))
            request.RootKeys.push_back(key);
    }
    if (!request.RootKeys.empty()) {
        auto answer = co_await ask(request);
        if (!answer.Success)
            co_return answer;
        for (const String& key : request.RootKeys) {
            auto* summary = FindBy(answer.Data->Summaries, &TourneysSummary::RootKey, key);
            // A series without a summary is remembered as well, as an empty optional, so it isn't
            // asked for each time. Finish erases the entry when there may be something new.
            known[key] = summary ? std::optional(*summary) : std::nullopt;
        }
    }
    TourneysSummaryResponse result;
    // The result follows the order of the caller's keys and leaves out those without a summary.
    for (const String& key : rootKeys) {
        if (known[key])
            result.Summaries.push_back(*known[key]);
    }
    co_return {{.Success = true}, result};
}

Task<TourneysService::Answer<TourneysSummaryResponse>> TourneysService::GetUserSummary(List<String> rootKeys)
{
    // Player and clan have maps of their own, because the same series has a different summary for
    // each.
    return GetSummary(AskForUser, _userSummaries, std::move(rootKeys));
}

Task<TourneysService::Answer<TourneysSummaryResponse>> TourneysService::GetClanSummary(List<String> rootKeys)
{
    return GetSummary(AskForClan, _clanSummaries, std::move(rootKeys));
}

// --- Taking part

// The segment in which he has entered stays.
void TourneysService::SetUserState(const String& tourneyId, TourneysUserState state, const String& segmentKey)
{
    TourneysUserInfo& user = EditEntry(_data.UserInfos, tourneyId);
    user.UserState = state;
    if (user.SegmentKey.empty())
        user.SegmentKey = segmentKey;
    // Listeners get a copy, as one of them may cause the entries to change while the others are
    // still being called.
    if (IsInitialized())
        ENTRY_CHANGED.Invoke(TourneysUserInfo(user));
}

Task<GameResult> TourneysService::Prejoin(String tourneyId, String segmentKey)
{
    const TourneysItem* tourney = FindTourney(tourneyId);
    if (!tourney) {
        ZandorraDebug::LogError(category, "Can`t find {} tourney to prejoin", tourneyId);
        co_return Refused(TourneysError::TournamentNotFound);
    }
    TourneysJoinRequestData request;
    request.TourneyId = tourneyId;
    // A key from the caller wins. Otherwise the player's own segment is looked up, and without one
    // there is nothing to enter with.
    request.SegmentKey = segmentKey.empty() ? GetTargetSegmentKey(*tourney) : segmentKey;
    if (request.SegmentKey.empty()) {
        ZandorraDebug::LogError(category, "Can`t find segment key for tourney {}", tourneyId);
        co_return Refused(TourneysError::SegmentKeyNotFound);
    }
    GameResult answer = co_await SendPrejoin(request);
    if (answer.Success)
        SetUserState(tourneyId, TourneysUserState::PreJoin, request.SegmentKey);
    co_return answer;
}

Task<GameResult> TourneysService::Join(String tourneyId, String segmentKey)
{
    const TourneysItem* found = FindTourney(tourneyId);
    if (!found || !IsPlayed(*found)) {
        ZandorraDebug::LogError(category, "[SendJoin] Can`t find {} tourney to join", tourneyId);
        co_return Refused(TourneysError::TournamentNotFound);
    }
    // The path, the series and the end are needed after the wait, when the pointer may no longer
    // hold.
    TourneysItem tourney = *found;
    TourneysJoinRequestData request;
    request.TourneyId = tourneyId;
    request.SegmentKey = segmentKey.empty() ? GetTargetSegmentKey(tourney) : segmentKey;
    if (request.SegmentKey.empty()) {
        ZandorraDebug::LogError(category, "[SendJoin] Can`t find segment key for tourney {}", tourneyId);
        co_return Refused(TourneysError::SegmentKeyNotFound);
    }

    auto answer = co_await SendJoin(request, PathOf(tourney.Type, tourney.OpponentType));
    GameResult result = Expect(answer, !answer.Data.IsNull());
    // In both cases the player may be in already, and this answer holds no party or ladder.
    // Fetching the entries settles it. If they show no info for the tourney, the caller gets the
    // first answer, not that of the fetch.
    if (answer.IsLost || answer.Error() == TourneysError::AlreadyJoinTournament) {
        result = co_await FetchEntries(); // it may have let the player in
        if (!FindInfo(tourneyId))
            co_return answer;
    } else if (result.Success) {
        TourneysInfo& info = EditEntry(_data.Infos, tourneyId);
        info.PartyId = answer.Data->PartyId;
        info.LadderKey = answer.Data->LadderKey;
        // Called for its effect alone: a player who has just joined needs a reward state, or later
        // claims would find none to mark.
        EditEntry(_data.RewardStates, tourneyId);
    }
    if (result.Success) {
        SetUserState(tourneyId, TourneysUserState::Join, request.SegmentKey);
        _signals->TellTourney(tourney.RootKey, tourney.FinishStartsAt);
    }
    co_return result;
}

void TourneysService::UpdateStates()
{
    if (!IsInitialized())
        return;
    // Each run covers the time since the last one. If a tourney becomes active at 1000 and the
    // runs are at 900 and 1100, the second sees Upcoming before and Active now, and tells the
    // change. Equal states are skipped.
    int64_t before = std::exchange(_updatedAt, Now());
    for (const TourneysItem& tourney : List<TourneysItem>(_data.Tourneys)) { // others may come meanwhile
        TourneyState state = tourney.StateAt(_updatedAt);
        if (state == tourney.StateAt(before))
            continue;
        if (state == TourneyState::Finished)
            FinishIfJoined(tourney);
        STATE_CHANGED.Invoke(tourney, state);
    }
}

void TourneysService::FinishIfJoined(const TourneysItem& tourney)
{
    const TourneysUserInfo* user = FindEntry(_data.UserInfos, tourney.Id);
    const TourneysRewardState* state = FindRewardState(tourney.Id);
    bool isPaid = state && state->IsPositionRewardTaken;
    // Only an entry in state Join is reported. Prejoined players, those already finished and those
    // whose place has been paid have nothing to send.
    if (user && user->UserState == TourneysUserState::Join && !isPaid && IsPlayed(tourney))
        Finish(tourney);
}

// Takes the tourney by value, since the callers don't wait and their own copy may be gone before
// the answer comes.
Task<> TourneysService::Finish(TourneysItem tourney)
{
    TourneysRequestData request;
    request.TourneyId = tourney.Id;
    auto answer = co_await SendFinish(request, PathOf(tourney.Type, tourney.OpponentType));
    // After a failure the entry stays at Join, so a later call of FinishIfJoined can try again.
    if (!answer.Success)
        co_return;
    // The finished tourney adds to what its series has come to. Without this, GetSummary would go
    // on giving the remembered summary.
    _userSummaries.erase(tourney.RootKey);
    _clanSummaries.erase(tourney.RootKey);
    if (const TourneysUserInfo* user = FindUserInfo(tourney.Id))
        SetUserState(tourney.Id, TourneysUserState::Finish, user->SegmentKey);
}

// --- What the service tells

ENUM(TourneysNotifyType,
    (None),
    (Settings),
    (TournamentAnnounced),
    (TournamentFinished),
    (TournamentPhaseUpdated),
    (TournamentDeleted),
    (SupplyPoints),
    (SupplyClanPoints),
    (UpdateClanPoints),
    (CvcClanPrejoin),
    (CvcClanJoin));

void TourneysService::OnNotify(const NotifyMessage& message)
{
    using enum TourneysNotifyType;
    auto type = ParseEnumIgnoringCase<TourneysNotifyType>(message.Type);
    const Json& payload = message.Payload;
    if (!type)
        return ZandorraDebug::LogWarning(
            category, "Can't parse : {} Payload: {}", message.Type, WithoutSecrets(payload.Text()));
    ZandorraDebug::LogDebug(
        category, "Notify: {}; Payload: {}", message.Type, WithoutSecrets(payload.Text()));
    // From here on each branch reads the payload as a record. One that can't be read throws, and
    // the handler in Initialize catches it.
    if (payload.IsNull())
        return;

    if (type == Settings) {
        OnSettingsChanged(payload.As<TourneysSettingsNotifyPayload>());
    } else if (type == TournamentAnnounced) {
        _data.PutTourney(payload.As<TourneysItem>());
        LIST_CHANGED.Invoke();
    } else if (type == TournamentFinished) {
        auto tourney = payload.As<TourneysItem>();
        _data.PutTourney(tourney); // it may end earlier than it was meant to
        // While the new times still say Active, nothing is announced here. They are stored
        // already, so UpdateStates tells the change when it comes.
        if (GetState(tourney) != TourneyState::Finished)
            return; // by this clock it goes on for a while
        FinishIfJoined(tourney);
        STATE_CHANGED.Invoke(tourney, TourneyState::Finished);
    } else if (type == TournamentDeleted) {
        _data.RemoveTourney(payload.As<TourneysItem>().Id);
        LIST_CHANGED.Invoke();
    } else if (type == SupplyPoints) {
        AddPoints(payload.As<TourneysSupplyPoints>());
    } else if (type == UpdateClanPoints) {
        SetClanPoints(payload.As<TourneysClanPoints>());
    } else if (type == CvcClanPrejoin) {
        _data.SetClanState(payload.As<TourneysClanInfo>(), TourneysClanState::PreJoin);
        CLAN_CHANGED.Invoke();
    } else if (type == CvcClanJoin) {
        _data.SetClanState(payload.As<TourneysClanInfo>(), TourneysClanState::Join);
        CLAN_CHANGED.Invoke();
    }
}

void TourneysService::OnSettingsChanged(const TourneysSettingsNotifyPayload& settings)
{
    for (const TourneysSettingsNotifyScope& changed : settings.Settings) {
        bool isKnown = false;
        for (const Scope& scope : scopes) {
            for (auto opponents : EnumValues<TourneyOpponentType>()) {
                // The full name holds the opponents too, so each scope is tried with both kinds.
                // Those not read at the start are found as well. The fetch isn't waited for;
                // SETTINGS_CHANGED tells when new entries are in.
                if (changed.Scope != ScopeName(opponents, scope.Name))
                    continue;
                isKnown = true;
                (this->*scope.Fetch)(changed.Scope);
            }
        }
        if (!isKnown)
            ZandorraDebug::LogError(category, "There are no settings {}", changed.Scope);
    }
}

void TourneysService::AddPoints(const TourneysSupplyPoints& points)
{
    const TourneysItem* found = FindTourney(points.TourneyId);
    if (!found || !IsPlayed(*found))
        return;
    TourneysItem tourney = *found;
    // Without a summary the totals stay as they are, but listeners still hear of the points.
    if (!points.PointsSummary.IsNull())
        _data.SetPoints(tourney, *points.PointsSummary);
    POINTS_RECEIVED.Invoke(tourney, points);
}

void TourneysService::SetClanPoints(const TourneysClanPoints& points)
{
    const TourneysItem* tourney = FindTourney(points.TourneyId);
    if (!tourney || !IsPlayed(*tourney))
        return;
    TourneysRewardState& state = EditEntry(_data.RewardStates, tourney->Id);
    // These are totals, not gains, so they replace the old values. The same message twice changes
    // nothing more.
    state.ClanPoints = points.ClanTotalPoints;
    state.MaxClanPoints = points.ClanMaxTotalPoints;
    CLAN_POINTS_RECEIVED.Invoke(TourneysItem(*tourney), points);
}

void TourneysService::OnClanChanged(const String& clanId)
{
    if (!IsInitialized())
        return;
    // An empty id means that the player is in no clan now, so there is nothing to ask the service.
    if (clanId.empty())
        return _data.LeaveClan();
    // Both start at once and neither is waited for. The entries are needed too, because the
    // player's part in tourneys may differ with the clan.
    FetchEntries();
    FetchClan();
}

}
