#pragma once

#include "sdk/tourneys/TourneysDataService.h"

#include <map>

namespace ZandorraSDK {

class NotifyService;
class SignalBusService;
class UpdateManager;
struct NotifyMessage;

// Competitions that come one after another in series. The service lets the player take part in them. What can
// be asked of it without a wait stands in its base:
//
//     const TourneysItem* race = _tourneys->GetTargetTourney(rootKey, TourneyState::Active);
//     if (race && _tourneys->CanJoin(*race))
//         co_await _tourneys->Join(race->Id);
//
// Whatever it answers a pointer to may be gone after the next wait.
class TourneysService final : public GameService<TourneysError>, public TourneysDataService {
public:
    template <class T> using Answer = GameService::Answer<T>;

    TourneysService() : GameService({"Tourneys", "3.0.3", &KitHosts::Tourneys}), TourneysDataService(this) {}

    bool IsCvcEnabled = false; // clans compete, too; to be said before the start

    // None of these is raised before the service has started.
    Event<> LIST_CHANGED;
    Event<> SETTINGS_CHANGED;
    Event<const TourneysItem&, TourneyState> STATE_CHANGED;
    Event<const TourneysUserInfo&> ENTRY_CHANGED; // the service has let the player in, or accepted his finish
    Event<const TourneysItem&, const TourneysSupplyPoints&> POINTS_RECEIVED;
    Event<> CLAN_CHANGED; // it has entered a tourney, or will
    Event<const TourneysItem&, const TourneysClanPoints&> CLAN_POINTS_RECEIVED;

    // --- What the player does

    // Lets the player enter the tourney: in the given segment, or else in the one to which he belongs.
    Task<GameResult> Join(String tourneyId, String segmentKey = {});

    // The service gives the items to the player, and the payload to the message that tells of them. An answer
    // without data is a failure.
    Task<Answer<TourneysCheckPointsResponse>> ClaimCheckPoints(
        String tourneyId, List<int32_t> checkPoints, String developerPayload);
    Task<Answer<TourneysPositionResponse>> ClaimPositionReward(String tourneyId, String developerPayload);

    // For games that let players enter before it begins. Ours doesn't.
    Task<GameResult> Prejoin(String tourneyId, String segmentKey = {});

    // How each step stands, for windows that list them all; for a clan the service is asked who has come so
    // far.
    Task<Answer<TourneysCheckpointsResult>> GetCheckPoints(String tourneyId);

    // --- How clans do

    Post<TourneysPartiesRequestData, TourneysClansPartiesResponse> GetClansOfParties{
        this, "Tournament/cvc/clans", "ClanParties"};
    Post<TourneysRequestData, TourneysLadderActionsResponse> GetClanActions{
        this, "cvc/ladder/actions", "CVCLadderActions"};

    // --- How earlier ones went

    // Series by their root keys. Each is asked for once, until another of its tourneys has finished.
    Task<Answer<TourneysSummaryResponse>> GetUserSummary(List<String> rootKeys);
    Task<Answer<TourneysSummaryResponse>> GetClanSummary(List<String> rootKeys);

    Post<TourneysPointsStatsRequestData, TourneysPointsStatsResponse> GetUserPointsStats{
        this, "statistics/ladder/user/points", "UserPointsStats"};
    Post<TourneysPointsStatsRequestData, TourneysPointsStatsResponse> GetClanPointsStats{
        this, "statistics/ladder/clan/points", "ClanPointsStats"};
    Post<TourneysSeriesRequestData, TourneysPointsStatsResponse> GetUserPointsMaxStats{
        this, "statistics/ladder/user/points/max", "UserPointsMaxStats"};
    Post<TourneysSeriesRequestData, TourneysPointsStatsResponse> GetClanPointsMaxStats{
        this, "statistics/ladder/clan/points/max", "ClanPointsMaxStats"};
    Post<TourneysCheckpointsCountStatsRequestData, TourneysCheckpointsCountStatsResponse>
        GetUserCheckpointsCountStats{
            this, "statistics/ladder/user/checkpoints/count", "UserCheckpointsCountStats"};
    Post<TourneysCheckpointsCountStatsRequestData, TourneysCheckpointsCountStatsResponse>
        GetClanCheckpointsCountStats{
            this, "statistics/ladder/clan/checkpoints/count", "ClanCheckpointsCountStats"};

protected:
    void Initialize() override;
    Task<GameResult> PostInit() override;
    void ResetService() override;
    void Describe(CustomParams& error, const String& tourneyId) const override;

private:
    struct Scope;
    static const Scope scopes[];

    template <auto entries> Task<GameResult> FetchScope(std::string name);
    Task<GameResult> FetchSettings();
    Task<GameResult> FetchTourneys();
    Task<GameResult> FetchEntries();
    Task<> FetchClan();
    Task<bool> FetchStates(TourneysIdsRequestData ids, std::string path);
    Task<> RepeatStates(TourneysIdsRequestData ids, std::string path);

    void SetUserState(const String& tourneyId, TourneysUserState state, const String& segmentKey);
    void UpdateStates();
    void FinishIfJoined(const TourneysItem& tourney);
    Task<> Finish(TourneysItem tourney);
    template <class Request, class T>
    Task<Answer<T>> Claim(Post<Request, T>& send, Request request, std::string path);

    void OnNotify(const NotifyMessage& message);
    void OnSettingsChanged(const TourneysSettingsNotifyPayload& settings);
    void AddPoints(const TourneysSupplyPoints& points);
    void SetClanPoints(const TourneysClanPoints& points);
    void OnClanChanged(const String& clanId);

    Get<TourneysListResponseData> GetLiveTourneys{this, "Tournament/live", "LiveTourneysList"};
    Get<TourneysListResponseData> GetEndedTourneys{this, "Tournament/ended/user", "EndedTourneysList"};
    Get<TourneysUserInfosResponse> GetUserInfos{this, "Tournament/user/status", "UserInfosList"};
    Get<TourneysClanInfosResponse> GetClanInfos{this, "Tournament/clan/status", "ClanInfosList"};

    // Below the path of the tourney's kind.
    Post<TourneysIdsRequestData, TourneysInfoResponseData> GetInfos{this, "info", "TourneyInfo"};
    Post<TourneysIdsRequestData, TourneysStatesResponse> GetStates{this, "achievements", "RewardStates"};
    Post<TourneysJoinRequestData, TourneysJoinResponse> SendJoin{this, "join", "Join"};
    Post<TourneysRequestData> SendFinish{this, "finish", "Finish"};
    Post<TourneysCheckPointsRewardRequestData, TourneysCheckPointsResponse> SendCheckPoints{
        this, "reward/checkpoint", "CheckPointsReward"};
    Post<TourneysRewardRequestData, TourneysPositionResponse> SendPosition{
        this, "reward/position", "PositionReward"};

    Post<TourneysRequestData, TourneysCheckpointsUsersResponse> GetCheckpointsUsers{
        this, "reward/checkpoint/users", "CheckPointsAvailable"};
    Post<TourneysJoinRequestData> SendPrejoin{this, "Tournament/prejoin", "Prejoin"};
    Post<TourneysClanSummaryRequestData, TourneysSummaryResponse> AskForUser{
        this, "statistics/ladder/user/summary/details", "PVPUserSummary"};
    Post<TourneysClanSummaryRequestData, TourneysSummaryResponse> AskForClan{
        this, "statistics/ladder/clan/summary/details", "ClanSummary"};

    // By root key; none where the service knows nothing.
    using Summaries = std::map<String, std::optional<TourneysSummary>>;
    Task<Answer<TourneysSummaryResponse>> GetSummary(
        Post<TourneysClanSummaryRequestData, TourneysSummaryResponse>& ask, Summaries& known,
        List<String> rootKeys);
    Summaries _userSummaries, _clanSummaries;

    int64_t _updatedAt = 0; // when states were looked at last

    Inject<NotifyService> _notify{this};
    Inject<SignalBusService> _signals{this};
    Inject<UpdateManager> _updates{this};
};

}
