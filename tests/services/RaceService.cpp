/*
 * Runs races in memory: it answers the game's tournament requests, counts points, ranks the player
 * among computed rivals and pays prizes. The number, times and look of a race follow from the
 * clock and the list of seasons, and only what the player did in it is stored, from the moment he
 * joins. Answer holds the mutex while an operation runs; operations leave payments and messages in
 * queues, which it hands to the listeners after unlocking. Points come in through AddPoints, and
 * the ladder service gets the ranking through the source set in the constructor.
 */
#include "services/RaceService.h"

#include "base/SecureRandom.h"
#include "base/Text.h"
#include "sdk/tourneys/TourneysCheatRequests.h"
#include "sdk/tourneys/TourneysSettings.h"

#include <numeric>

namespace Game {

using Shared::Board::BoardEventData;

static constexpr int32_t rivals = 19;
static constexpr std::string_view raceName = "race_"; // and its number

static constexpr std::pair<GameActionType, int32_t> actionPoints[] = {
    {GameActionType::CellBusiness, 5}, {GameActionType::PassLap, 20}, {GameActionType::BankHeist, 15}};

// The player counts in the party size, so 19 rivals make a party of 20. The factors come from the
// same table that PointsFor reads, so the rules told to the game and the points counted here
// agree.
static const TourneysRules rules = [] {
    TourneysRules rules{.PartySize = rivals + 1, .MinPointsThreshold = 20};
    for (auto [action, points] : actionPoints)
        rules.ActionPoints.push_back({.Key = int32_t(action), .Factor = double(points)});
    return rules;
}();

// Formatting turns the doubled braces into single ones. The result is a list with one item, as the
// prize fields of the settings and answers take lists.
static List<Json> Item(const char* id, int64_t amount)
{
    return {Json::Parse(fmt::format(R"({{"Id":"{}","Amount":{}}})", id, amount))};
}

struct Step {
    int64_t points;
    List<Json> items;
};
// A step is claimed by its points and not by its index, so no two steps may have the same number
// of points.
static const std::vector<Step> steps = {{20, Item("Income", 1)}, {80, Item("Dice", 2)},
    {200, Item("Income", 3)}, {400, Item("Dice", 4)}, {700, Item("CardPack__season_common", 1)}};

// The races take turns. Their titles are keys of the text table.
struct RaceLook {
    const char *Key, *Title, *Icon, *Header;
    int32_t TextIcon; // its number in "uiTextIcons"
    List<Json> FirstPrize;
};
// The position in this list decides which races get a look. Key also names the place prizes in the
// settings, so it must be unique.
static const std::vector<RaceLook> looks = {
    {"harbour", "RACE_HARBOUR", "race_buoy", "icon_tournament", 6, Item("Dice", 15)},
    {"lighthouse", "RACE_LIGHTHOUSE", "race_lighthouse", "race_lighthouse", 7,
        Item("CardPack__season_epic", 1)},
    {"islands", "RACE_ISLANDS", "race_island", "race_island", 8, Item("Income", 40)}};

static const RaceLook& LookOf(const String& race)
{
    // "race_4" gives 4 % 3 = 1, the lighthouse. If no number can be read after the prefix, the
    // first look is taken.
    return looks[ParseNumber<size_t>(race.substr(raceName.size())).value_or(0) % looks.size()];
}

static List<TourneysPositionReward> PlacesOf(const RaceLook& look)
{
    // The ranges mustn't overlap, since ClaimPlace would keep only the last one that fits. Places
    // from 11 on match none and win nothing.
    return {{.From = 1, .To = 1, .Items = look.FirstPrize}, {.From = 2, .To = 3, .Items = Item("Dice", 10)},
        {.From = 4, .To = 10, .Items = Item("Dice", 5)}};
}

// The part of a race's settings that only the game reads.
static constexpr const char* custom = R"({{"Title":"{}","IconImage":"{}",
    "IconBtnImage":"{}","HeaderImage":"{}","PointsTextIcon":{},"LeaderboardUpdateTime":3,"TasksMultiplier":true,
    "TaskGroups":[
        {{"Icon":"icon_business","GroupMultiplier":true,
            "Tasks":[{{"Type":"CellBusiness","Title":"RACE_SHOP"}}]}},
        {{"Icon":"icon_start","GroupMultiplier":true,
            "Tasks":[{{"Type":1000,"Title":"RACE_LAP"}}]}},
        {{"Icon":"icon_heist","GroupMultiplier":true,
            "Tasks":[{{"Type":"BankHeist","Title":"RACE_HEIST"}}]}}]}})";

template <class T> static std::string ScopeOf(List<T> entries)
{
    TourneysScope<T> scope;
    // AnswerOnce replies 304 to a request that carries this hash, so the two must change together.
    scope.Hash = "first";
    scope.Entries = std::move(entries);
    return ToJson(scope);
}

static std::string SettingsOf(std::string_view scope)
{
    if (scope == "gs.pvp.ladder.v2") {
        List<TourneysSettings> races;
        for (const RaceLook& look : looks) {
            // The arguments follow the order of the placeholders in the custom text, where the
            // header image fills both the button icon and the header.
            TourneysSettings settings{.Key = look.Key,
                .Custom = Json::Parse(
                    fmt::format(custom, look.Title, look.Icon, look.Header, look.Header, look.TextIcon)),
                .Segments = {{.SegmentKey = "all"}},
                .Rules = rules};
            // The keys tie a race to the lists below. All races share the steps, while the place
            // prizes are found under the key of the look.
            settings.CheckPointTargetKey = settings.CheckPointRewardKey = "steps";
            settings.PositionRewardKey = look.Key;
            races.push_back(settings);
        }
        return ScopeOf(races);
    }
    TourneysCheckPointTargets targets{.Key = "steps"};
    TourneysCheckPointRewards rewards{.Key = "steps"};
    // The id joins a target to its reward and counts from 1: id 3 stands for 200 points in one
    // list and for 3 of "Income" in the other.
    for (int32_t i = 0; i < std::ssize(steps); ++i) {
        targets.CheckPointTargets.push_back({.Id = i + 1, .Points = steps[size_t(i)].points});
        rewards.CheckpointRewards.push_back({.Id = i + 1, .Items = steps[size_t(i)].items});
    }
    if (scope == "gs.pvp.ladder.checkpoint.target.v2")
        return ScopeOf(List<TourneysCheckPointTargets>{targets});
    if (scope == "gs.pvp.ladder.checkpoint.reward.v2")
        return ScopeOf(List<TourneysCheckPointRewards>{rewards});
    List<TourneysPositionRewards> prizes;
    for (const RaceLook& look : looks)
        prizes.push_back({.Key = look.Key, .PositionRewards = PlacesOf(look)});
    return ScopeOf(prizes);
}

RaceService::RaceService(LadderService& ladders, PlayerOf playerOf) : _playerOf(std::move(playerOf))
{
    // The source is called from outside Answer, so it takes the mutex itself. It mustn't be called
    // by code that already holds the mutex.
    ladders.SetSource([this](const std::string& ladder) {
        std::lock_guard lock(_mutex);
        return Ranking(ladder);
    });
}

// --- Time

int64_t RaceService::Now() const
{
    return DateTime::UtcNow().ToUnixMilliseconds() + _ahead;
}

void RaceService::SetTime(DateTime now)
{
    std::lock_guard lock(_mutex);
    // Only the distance to the real clock is kept, so time runs on from the given moment. A time
    // one hour ahead gives 3,600,000, which Now adds from then on.
    _ahead = int64_t((now - DateTime::UtcNow()).TotalMilliseconds());
}

void RaceService::SetLength(int32_t seconds)
{
    std::lock_guard lock(_mutex);
    // This length is used just once, when the first request begins the first season. Later seasons
    // bring their own, so a change after that request doesn't touch the races.
    _length = int64_t(seconds) * 1000;
}

void RaceService::Disturb()
{
    std::lock_guard lock(_mutex);
    _isDisturbed = true;
}

int32_t RaceService::Current() const
{
    // Races of a season follow each other without a gap. If the last season begins with race 4 and
    // a length of 10 minutes, then 25 minutes later 2 races have passed and race 6 is on. There
    // must be a season, and its length can't be 0.
    const Season& season = _seasons.back();
    return season.First + int32_t((Now() - season.Begin) / season.Length);
}

TourneysItem RaceService::ItemOf(int32_t number) const
{
    // Finds the first season that begins after this race; the one before it holds the race. The
    // first season begins with race 0, so any number from 0 on has a season before the one found.
    auto next = std::ranges::find_if(_seasons, [=](const Season& season) { return season.First > number; });
    const Season& season = next[-1];
    int64_t start = season.Begin + (number - season.First) * season.Length, end = start + season.Length;
    // A later season cuts off the last race of the one before. If race 3 would run from minute 30
    // to 40 and the next season begins at minute 34, race 3 ends at 34.
    if (next != _seasons.end())
        end = std::min(end, next->Begin);
    String id = fmt::format("{}{}", raceName, number);
    // All times are in milliseconds. The finish stage lasts as long as a full race of the season,
    // even if this race was cut short, and the race expires 24 hours after its end.
    return {.Id = id,
        .RootKey = "races",
        .Key = LookOf(id).Key,
        .UpcomingStartsAt = _seasons[0].Begin,
        .ActiveStartsAt = start,
        .FinishStartsAt = end,
        .EndedStartsAt = end + season.Length,
        .ExpiresAt = end + 24 * 3'600'000};
}

// --- What can be asked for

const std::map<std::string, RaceService::Operation> RaceService::operations = {
    {"Tournament/live", &RaceService::GetLive},
    {"Tournament/ended/user", &RaceService::GetEnded},
    {"Tournament/user/status", &RaceService::GetUserInfos},
    {"Tournament/ladder/info", &RaceService::GetInfos},
    {"pvp/ladder/achievements", &RaceService::GetStates},
    {"pvp/ladder/join", &RaceService::Join},
    {"pvp/ladder/finish", &RaceService::Finish},
    {"pvp/ladder/reward/checkpoint", &RaceService::ClaimSteps},
    {"pvp/ladder/reward/position", &RaceService::ClaimPlace},
    {"Tournament/prejoin", &RaceService::Prejoin},
    {"Tournament/cvc/clans", &RaceService::GetClans},
    {"cvc/ladder/reward/checkpoint/users", &RaceService::GetClanSteps},
    {"cvc/ladder/actions", &RaceService::GetClanActions},
    {"statistics/ladder/user/summary/details", &RaceService::GetSummary},
    {"statistics/ladder/clan/summary/details", &RaceService::GetSummary},
    {"statistics/ladder/user/points", &RaceService::GetPoints},
    {"statistics/ladder/clan/points", &RaceService::GetPoints},
    {"statistics/ladder/user/points/max", &RaceService::GetMostPoints},
    {"statistics/ladder/clan/points/max", &RaceService::GetMostPoints},
    {"statistics/ladder/user/checkpoints/count", &RaceService::CountSteps},
    {"statistics/ladder/clan/checkpoints/count", &RaceService::CountSteps},
    {"Cheats/tournament/begin", &RaceService::CheatBegin},
    {"Cheats/tournament/finish", &RaceService::CheatFinish},
    {"Cheats/tournament/delete", &RaceService::CheatDelete},
    {"Cheats/tournament/join", &RaceService::CheatJoin},
    {"Cheats/tournament/actions", &RaceService::CheatActions},
};

LocalServer::Reply RaceService::Answer(const LocalServer::Request& request)
{
    LocalServer::Reply reply;
    std::vector<Payment> payments;
    std::vector<NotifyMessage> news;
    {
        std::lock_guard lock(_mutex);
        // When disturbed, the service fails in a cycle of six requests. The third is refused
        // before anything is done, while the sixth is carried out and its reply then gets a fault,
        // so the game must be able to repeat a request whose effect has already happened.
        int32_t trouble = _isDisturbed ? ++_asked % 6 : 0;
        if (trouble == 3)
            return {.status = 503};
        reply = AnswerOnce(request);
        if (_isDisturbed && trouble == 0)
            reply.fault = LocalServer::Reply::HangsUp;
        // The queues are emptied under the lock, so each payment and message is handed out once,
        // even when several requests run at the same time.
        payments.swap(_payments);
        news.swap(_news);
    }
    for (const Payment& payment : payments) // others may wait for this service meanwhile
        PAID.Invoke(payment.Items, payment.Payload);
    for (const NotifyMessage& message : news)
        PUSHED.Invoke(message);
    return reply;
}

LocalServer::Reply RaceService::AnswerOnce(const LocalServer::Request& request)
{
    // The player stays the one of the last request with a token. Ranking depends on this, as the
    // ladder service asks for it without naming a player.
    auto token = request.headers.find("authorization");
    if (token != request.headers.end())
        _player = _playerOf(token->second.substr(7)); // after "Bearer "
    // Time for the races begins with the first request, not with the service. Code that can run
    // earlier must check for an empty list before it calls Current.
    if (_seasons.empty())
        _seasons.push_back({0, Now(), _length});

    std::string path = request.path.substr(4); // after "/v1/"
    if (path.starts_with("Settings/"))
        return path.ends_with("?hash=first") ? LocalServer::Reply{.status = 304}
                                             : LocalServer::Reply{.body = SettingsOf(path.substr(9))};
    auto operation = operations.find(path);
    if (operation == operations.end())
        return {.status = 404};
    // An operation gets only the body and reports a refusal by throwing, which ends up here as
    // status 400 with the error code.
    try {
        return {.body = (this->*operation->second)(request.body)};
    } catch (const Refusal& refusal) {
        return {.status = 400, .body = fmt::format(R"({{"code":{}}})", int32_t(refusal.Reason))};
    }
}

std::string RaceService::GetLive(const std::string&)
{
    // Current doesn't depend on deleted races, so without the filter a deleted one would still be
    // listed until its time is over.
    TourneysListResponseData live{.Tournaments = {ItemOf(Current()), ItemOf(Current() + 1)}};
    live.Tournaments.RemoveWhere(
        [this](const TourneysItem& race) { return _deletedRaces.contains(race.Id); });
    return ToJson(live);
}

std::string RaceService::GetEnded(const std::string&)
{
    TourneysListResponseData ended{.Tournaments = List<TourneysItem>::Empty()};
    // Only races that the player joined count as ended for him; those he missed are left out.
    for (int32_t number = 0; number < Current(); ++number) {
        if (_races.contains(ItemOf(number).Id))
            ended.Tournaments.push_back(ItemOf(number));
    }
    return ToJson(ended);
}

std::string RaceService::GetUserInfos(const std::string&)
{
    TourneysUserInfosResponse response{.Statuses = List<TourneysUserInfo>::Empty()};
    for (const auto& [id, race] : _races) {
        auto state = race.HasFinished ? TourneysUserState::Finish : TourneysUserState::Join;
        response.Statuses.push_back({.TourneyId = id, .SegmentKey = "all", .UserState = state});
    }
    return ToJson(response);
}

static LeaderboardKey LadderOf(const String& id)
{
    // The ladder bears the id of the race, because Ranking looks up its argument among the joined
    // races.
    return {.Type = "party", .Guid = id};
}

std::string RaceService::GetInfos(const std::string& body)
{
    TourneysInfoResponseData response;
    for (const String& id : FromJson<TourneysIdsRequestData>(body).TourneyIds)
        response.Infos.push_back({.TourneyId = id, .PartyId = "party", .LadderKey = LadderOf(id)});
    return ToJson(response);
}

std::string RaceService::GetStates(const std::string& body)
{
    TourneysStatesResponse response;
    for (const String& id : FromJson<TourneysIdsRequestData>(body).TourneyIds)
        response.States.push_back(Find(id).State);
    return ToJson(response);
}

// Throws where the player hasn't joined the race, so it belongs only into operations, whose
// refusals AnswerOnce catches. Score and Ranking are also reached from elsewhere and look up the
// race themselves.
RaceService::Race& RaceService::Find(const String& id)
{
    auto race = _races.find(id);
    if (race == _races.end())
        throw Refusal{TourneysError::NotParticipateTournament};
    return race->second;
}

std::string RaceService::Join(const std::string& body)
{
    auto id = FromJson<TourneysJoinRequestData>(body).TourneyId;
    if (id != ItemOf(Current()).Id)
        throw Refusal{TourneysError::NotAllowedDueToStage};
    if (_races.contains(id))
        throw Refusal{TourneysError::AlreadyJoinTournament};
    // This entry is what makes the player a participant: from now on Score counts for the race and
    // Ranking gives a list instead of an empty one.
    _races[id].State.TourneyId = id;
    Announce("TournamentAnnounced", Current() + 1);
    return ToJson(TourneysJoinResponse{.PartyId = "party", .LadderKey = LadderOf(id)});
}

std::string RaceService::Finish(const std::string& body)
{
    Find(FromJson<TourneysRequestData>(body).TourneyId).HasFinished = true;
    return "{}";
}

// --- Points

void RaceService::AddPoints(const std::vector<BoardEventData>& events, int32_t bet, const Json& payload)
{
    std::optional<NotifyMessage> message;
    {
        std::lock_guard lock(_mutex);
        // The message is made under the lock but sent after it, so a listener may call this
        // service again without waiting for itself.
        message = Score(events, bet, payload);
    }
    if (message)
        PUSHED.Invoke(*message);
}

static int64_t PointsFor(GameActionType done, int64_t times)
{
    int64_t sum = 0;
    // An action that isn't in the table earns 0. One lap at a bet of 3 is 20 * 3 = 60 points.
    for (auto [action, points] : actionPoints)
        sum += action == done ? points * times : 0;
    return sum;
}

// Counts the points for the present race, if the player takes part in it, and tells the game by a message.
std::optional<NotifyMessage> RaceService::Score(
    const std::vector<BoardEventData>& events, int32_t bet, const Json& payload)
{
    // Before the first request there is no season and Current would have nothing to read. The
    // empty id then finds no joined race, and the points are dropped.
    TourneysSupplyPoints points{
        .TourneyId = _seasons.empty() ? String() : ItemOf(Current()).Id, .DeveloperPayload = ToJson(payload)};
    auto race = _races.find(points.TourneyId);
    if (race == _races.end())
        return {};
    for (const BoardEventData& event : events) {
        int64_t earned = PointsFor(event.Type, int64_t(event.Progress) * bet);
        if (earned == 0)
            continue;
        // Events of the same action are added up in one entry, which holds only what this call has
        // earned. Two shops of progress 1 at a bet of 2 give 10 + 10 = 20, while Done goes on
        // counting for the whole race: its value grows by 20 and its count by 2, without the bet.
        points.Points[int32_t(event.Type)].Value += earned;
        TourneysActionPointInfo& done = race->second.Done[int32_t(event.Type)];
        done = {
            .Key = int32_t(event.Type), .Value = done.Value + earned, .Count = done.Count + event.Progress};
    }
    if (points.Points.empty())
        return {};
    TourneysRewardState& state = race->second.State;
    // The state is raised before the summary is filled, so the message tells the new total along
    // with the gain. Points only add up here, so the highest total is the present one.
    state.UserPoints += points.Sum();
    state.MaxUserPoints = state.UserPoints;
    points.PointsSummary =
        TourneysPointsSummary{.TotalPoints = state.UserPoints, .MaxPoints = state.MaxUserPoints};
    return NotifyMessage{.Id = NewGuid(),
        .Scope = "tourneys",
        .Type = "SupplyPoints",
        .Payload = Json::Of(points),
        .Critical = true};
}

int64_t RaceService::ScoreOf(int32_t rival, const TourneysItem& race) const
{
    // The time is held within the race, so rivals have 0 points before the start and keep their
    // score after the end. That makes the final ranking the same whenever the prize is claimed.
    int64_t time = std::clamp<int64_t>(Now(), race.ActiveStartsAt, race.FinishStartsAt) - race.ActiveStartsAt;
    // Speeds are spread evenly from 0.2 points a second for rival 0 to 2.5 for rival 18. After 100
    // seconds that is about 20 and 250 points.
    double perSecond = 0.2 + 2.3 * rival / (rivals - 1);
    return int64_t(perSecond * double(time) / 1000);
}

// Ranks the player, the rivals and the guests. Among equals the player comes first.
List<LeaderboardItem> RaceService::Ranking(const String& id) const
{
    auto ranking = List<LeaderboardItem>::Empty();
    auto race = _races.find(id);
    if (race == _races.end())
        return ranking;
    // The player is put in first, and the stable sort keeps him ahead of equals. Another order
    // here would change the places.
    ranking.push_back({.Member = fmt::format("{}", _player), .Score = race->second.State.UserPoints});
    int32_t number = std::stoi(id.substr(5)); // after "race_"
    for (int32_t rival = 0; rival < rivals; ++rival) {
        // 37 and 199 have no common divisor, so the rivals of a race all get different numbers
        // from 1001 to 1199. In race 4, rival 0 is 1005 and rival 18 is 1001 + 670 % 199 = 1074.
        int32_t member = 1001 + (37 * rival + number) % 199; // whose names aren't the player's
        ranking.push_back({.Member = fmt::format("{}", member), .Score = ScoreOf(rival, ItemOf(number))});
    }
    ranking.Append(race->second.Guests);
    std::ranges::stable_sort(ranking, std::greater(), &LeaderboardItem::Score);
    // Places simply count up from 1, so members with equal scores get different places.
    for (size_t i = 0; i < ranking.size(); ++i)
        ranking[i].Place = int64_t(i) + 1;
    return ranking;
}

// --- Prizes

std::string RaceService::ClaimSteps(const std::string& body)
{
    auto request = FromJson<TourneysCheckPointsRewardRequestData>(body);
    // A repeated claim gets the stored answer and isn't paid again, which matters when the first
    // reply was lost. The payload is the key for both kinds of claim, so each new claim needs its
    // own.
    if (auto known = _claims.find(request.DeveloperPayload); known != _claims.end())
        return known->second;
    TourneysRewardState& state = Find(request.TourneyId).State;
    TourneysCheckPointsResponse response{.Items = Map<String, List<Json>>::Empty()};
    List<Json> won;
    // With 210 points the steps 20, 80 and 200 can be claimed, and 400 is refused. One refused
    // step refuses the whole claim, which is why the state changes only after the loop.
    for (int64_t points : request.CheckPoints) {
        auto step = std::ranges::find(steps, points, &Step::points);
        if (step == steps.end() || points > state.MaxUserPoints)
            throw Refusal{TourneysError::RewardKeyNotFound};
        if (state.CheckPointsRewardsTaken.Contains(points))
            throw Refusal{TourneysError::TournamentRewardTaken};
        response.Items[fmt::format("{}", points)] = step->items;
        won.Append(step->items);
    }
    state.CheckPointsRewardsTaken.Append(request.CheckPoints);
    _payments.push_back({won, Json::Parse(request.DeveloperPayload)});
    return _claims[request.DeveloperPayload] = ToJson(response);
}

std::string RaceService::ClaimPlace(const std::string& body)
{
    auto request = FromJson<TourneysRewardRequestData>(body);
    if (auto known = _claims.find(request.DeveloperPayload); known != _claims.end())
        return known->second;
    TourneysRewardState& state = Find(request.TourneyId).State;
    // The stage must be checked before the prize is marked as taken, or a claim that comes too
    // early would use it up.
    if (ItemOf(Current()).Id == request.TourneyId)
        throw Refusal{TourneysError::NotAllowedDueToStage};
    if (std::exchange(state.IsPositionRewardTaken, true))
        throw Refusal{TourneysError::TournamentRewardTaken};
    TourneysPositionResponse response{.Items = List<Json>::Empty()};
    auto ranking = Ranking(request.TourneyId);
    // Find has already refused races that weren't joined, so the ranking holds the player and the
    // search can't miss.
    int64_t place = std::ranges::find(ranking, fmt::format("{}", _player), &LeaderboardItem::Member)->Place;
    for (const TourneysPositionReward& reward : PlacesOf(LookOf(request.TourneyId))) {
        // Place 3 falls into the range 2 to 3 and wins 10 dice, but only from 20 points on. With
        // fewer points or a lower place the list stays empty, and the claim still counts as taken.
        if (reward.From <= place && place <= reward.To && state.MaxUserPoints >= rules.MinPointsThreshold)
            response.Items = reward.Items;
    }
    _payments.push_back({response.Items, Json::Parse(request.DeveloperPayload)});
    return _claims[request.DeveloperPayload] = ToJson(response);
}

// --- The player's results. He is the only member of his clan

std::vector<const RaceService::Race*> RaceService::LatestRaces(int32_t count) const
{
    std::vector<const Race*> races;
    // Walks back from the present race and skips those not joined, so the count means races he
    // took part in. The pointers lead into the stored races and hold only while the mutex is
    // locked.
    for (int32_t number = Current(); number >= 0 && std::ssize(races) < count; --number) {
        auto race = _races.find(ItemOf(number).Id);
        if (race != _races.end())
            races.push_back(&race->second);
    }
    return races;
}

std::string RaceService::GetSummary(const std::string&)
{
    TourneysSummary summary{.RootKey = "races"};
    // The loop runs once at most. If the player has joined no race yet, the summary carries just
    // its root key.
    for (const Race* race : LatestRaces(1)) {
        for (const LeaderboardItem& item : Ranking(race->State.TourneyId))
            summary.Place = item.Member == fmt::format("{}", _player) ? item.Place : summary.Place;
        for (const auto& [action, done] : race->Done)
            summary.ActionPointInfos.push_back(done);
    }
    return ToJson(TourneysSummaryResponse{.Summaries = {summary}});
}

static std::string PointsOfRaces(int64_t points)
{
    return ToJson(TourneysPointsStatsResponse{.Statistics = {{.RootKey = "races", .Points = points}}});
}

std::string RaceService::GetPoints(const std::string& body)
{
    auto request = FromJson<TourneysPointsStatsRequestData>(body);
    std::vector<int64_t> points;
    for (const Race* race : LatestRaces(request.Count))
        points.push_back(race->State.UserPoints);
    // Without races there is no minimum or maximum, and the average would divide by 0.
    if (points.empty())
        return PointsOfRaces(0);
    int64_t sum = std::accumulate(points.begin(), points.end(), int64_t(0));
    using enum TourneysOperation;
    // The average is a whole number: 50 and 75 points give 125 / 2 = 62. An operation other than
    // these three gives the sum.
    return PointsOfRaces(request.Operation == Min       ? std::ranges::min(points)
                         : request.Operation == Max     ? std::ranges::max(points)
                         : request.Operation == Average ? sum / std::ssize(points)
                                                        : sum);
}

std::string RaceService::GetMostPoints(const std::string&)
{
    TourneysPointsStatsRequestData all;
    all.Operation = TourneysOperation::Max;
    // Races are numbered from 0, so this count reaches back to the first one. The request is then
    // turned into text because GetPoints reads a body like any operation.
    all.Count = Current() + 1;
    return GetPoints(ToJson(all));
}

std::string RaceService::CountSteps(const std::string& body)
{
    auto request = FromJson<TourneysCheckpointsCountStatsRequestData>(body);
    // Counts races and not steps: a race adds 1 if at least as many of its steps were claimed as
    // the threshold says.
    int64_t count = std::ranges::count_if(LatestRaces(request.Count),
        [&](const Race* race) { return race->State.CheckPointsRewardsTaken.Count() >= request.Threshold; });
    return ToJson(
        TourneysCheckpointsCountStatsResponse{.Statistics = {{.RootKey = "races", .Count = count}}});
}

std::string RaceService::Prejoin(const std::string& body)
{
    // Only the race after the present one can be joined in advance. Nothing is stored, so the
    // player must still join once it begins.
    if (FromJson<TourneysJoinRequestData>(body).TourneyId != ItemOf(Current() + 1).Id)
        throw Refusal{TourneysError::NotAllowedDueToStage};
    return "{}";
}

std::string RaceService::GetClans(const std::string& body)
{
    TourneysClansPartiesResponse response;
    for (const String& party : FromJson<TourneysPartiesRequestData>(body).PartyIds)
        response.Parties.push_back({.PartyId = party, .ClanIds = {fmt::format("clan_{}", _player)}});
    return ToJson(response);
}

std::string RaceService::GetClanSteps(const std::string& body)
{
    TourneysCheckpointsUsersResponse response;
    int64_t points = Find(FromJson<TourneysRequestData>(body).TourneyId).State.MaxUserPoints;
    // The comparison serves as the number of users, 1 or 0. With 210 points the first three steps
    // give 1 and the last two 0.
    for (const Step& step : steps)
        response.CheckPoints.push_back({.CheckPoint = step.points, .UsersCount = points >= step.points});
    return ToJson(response);
}

std::string RaceService::GetClanActions(const std::string& body)
{
    TourneysLadderActionsResponse response;
    for (const auto& [action, done] : Find(FromJson<TourneysRequestData>(body).TourneyId).Done)
        response.Actions.push_back({.Key = action, .Value = done.Value});
    return ToJson(response);
}

// --- Tools for developers

void RaceService::Announce(const char* change, int32_t number)
{
    // The message only waits in the queue until Answer has unlocked. Its payload holds the times
    // of the race as they are now, so changes to the seasons must come first.
    _news.push_back({.Id = NewGuid(),
        .Scope = "tourneys",
        .Type = change,
        .Payload = Json::Of(ItemOf(number)),
        .Critical = true});
}

void RaceService::BeginSeason(int64_t length)
{
    constexpr int64_t lag = 2'000; // a client whose clock is late ignores an end that is yet to come
    // Both values must be taken before the new season is added, as Current then already counts
    // from it.
    int32_t last = Current();
    int64_t begin = std::max(Now() - lag, ItemOf(last).ActiveStartsAt); // no race ends before it has begun
    // The new season cuts off the present race, so the announcements below tell its new end and
    // the start of the next one.
    _seasons.push_back({last + 1, begin, length});
    Announce("TournamentFinished", last);
    Announce("TournamentAnnounced", last + 1);
}

std::string RaceService::CheatBegin(const std::string& body)
{
    // The minutes become milliseconds, so 5 gives 300,000. The length holds for all races until
    // another season begins.
    BeginSeason(FromJson<TourneysCheatBeginRequest>(body).Active.Minutes * 60'000);
    return "{}";
}

std::string RaceService::CheatFinish(const std::string& body)
{
    if (FromJson<TourneysRequestData>(body).TourneyId != ItemOf(Current()).Id)
        throw Refusal{TourneysError::NotAllowedDueToStage};
    // The next race starts early but keeps the usual length.
    BeginSeason(_seasons.back().Length);
    return "{}";
}

std::string RaceService::CheatDelete(const std::string& body)
{
    auto id = FromJson<TourneysRequestData>(body).TourneyId;
    for (int32_t number : {Current(), Current() + 1}) {
        if (ItemOf(number).Id != id)
            continue;
        _races.erase(id);
        // Erasing takes away the player's points and state. The id is remembered because the race
        // would otherwise come back into the live list, which is worked out from the clock.
        _deletedRaces.insert(id);
        Announce("TournamentDeleted", number);
        return "{}";
    }
    throw Refusal{TourneysError::TournamentNotFound};
}

std::string RaceService::CheatJoin(const std::string& body)
{
    auto request = FromJson<TourneysCheatJoinRequest>(body);
    for (const TourneysCheatRival& rival : request.Rivals) {
        LeaderboardItem guest{.Member = fmt::format("{}", rival.UserId)};
        // Guests are rated by the same table as the player: two laps give 40 points. Their score
        // is fixed here and doesn't grow with time as that of the rivals does.
        for (const TourneysCheatAction& done : rival.Points)
            guest.Score += PointsFor(GameActionType(done.Key), done.Value);
        Find(request.TourneyId).Guests.push_back(guest);
    }
    return "{}";
}

std::string RaceService::CheatActions(const std::string& body)
{
    std::vector<BoardEventData> events;
    for (const TourneysCheatAction& done : FromJson<TourneysCheatActionRequest>(body).Actions)
        events.push_back({GameActionType(done.Key), int32_t(done.Value)});
    // Answer already holds the mutex, so this calls Score and not AddPoints, which would lock it
    // again. The message goes out through the queue for the same reason.
    if (auto message = Score(events, 1, {}))
        _news.push_back(*message);
    return "{}";
}

}
