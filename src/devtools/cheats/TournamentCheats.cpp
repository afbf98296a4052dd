/*
 * Adds buttons that start a tournament, score in it and fill it with rivals, and openers for three
 * tournament windows. The buttons send cheat requests through TourneysService and wait for no
 * answer here. Begin comes first: AddPoints and AddRivals go through ForEach, which passes over
 * tournaments that are not active or not joined, so without one they send nothing. The race and
 * info windows take the first entry of GetRaces, while the reward window shows made-up prizes.
 */
#include "devtools/cheats/Cheats.h"
#include "features/tournament/RewardTournamentWindow.h"
#include "features/tournament/TournamentInfoPopup.h"
#include "features/tournament/TournamentWindow.h"
#include "sdk/tourneys/TourneysCheatRequests.h"
#include "sdk/tourneys/TourneysService.h"

#include <random>

namespace Game {

namespace {

// Races that begin at once, with rivals and points for nothing.
class TournamentCheats : public Cheats {
    void Initialize() override;
    std::vector<Cheat> GetRows() override;

    // Names the request alone and leaves the answer type of Post at its default, as no answer is
    // read here.
    template <class Request> using Order = TourneysService::Post<Request>;

    void Begin(int32_t minutes);
    void AddPoints(int64_t points);
    void AddRivals(int32_t count);

    // Calls `change` for each running tournament that the player has joined, with an action that brings
    // points there.
    void ForEach(const std::function<void(const TourneysItem& tourney, int32_t action)>& change);

    std::vector<TourneyVisualInfo> GetRaces() const; // the races in which the player takes part

    Inject<TourneysManager> _tourneys{this};
    Inject<TourneysService> _service{this};
};

void TournamentCheats::Initialize()
{
    Cheats::Initialize();
    AddWindow([this] {
        return RewardTournamentWindowData{.Items = Prizes(),
            .Look = {.Title = "RACE_HARBOUR", .HeaderImage = "icon_tournament"},
            .Place = 2};
    });
    auto race = [this] {
        return OfFirst(GetRaces(), [](const auto& race) { return TournamentWindowData{.Tourney = race}; });
    };
    auto info = [this] {
        return OfFirst(
            GetRaces(), [](const auto& race) { return TournamentInfoPopupData{.TourneyId = race.Item.Id}; });
    };
    // Online only, since both windows show a tournament that the service must know.
    AddWindow(race, CheatPlace::Online);
    AddWindow(info, CheatPlace::Online);
}

std::vector<TourneyVisualInfo> TournamentCheats::GetRaces() const
{
    std::vector<TourneyVisualInfo> races;
    for (const TourneysItem& tourney : _service->GetTourneys()) {
        // A tourney without visual info is left out, so the list may be shorter than the service's
        // own, or empty.
        if (auto race = _tourneys->GetVisualInfo(tourney.Id))
            races.push_back(*race);
    }
    return races;
}

std::vector<Cheat> TournamentCheats::GetRows()
{
    std::vector<Cheat> rows;
    auto add = [&](std::string label, std::function<void()> action) {
        rows.push_back({CheatCategory::Tourneys, CheatPlace::Online, std::move(label), CheatButton{action}});
    };
    // The number is captured by copy, because the button is pressed long after the loop has ended.
    for (int32_t minutes : {3, 15, 60})
        add(fmt::format("Start default pvp: {}m", minutes), [=, this] { Begin(minutes); });
    for (int32_t points : {1, 100})
        add(fmt::format("Add default points: x{}", points), [=, this] { AddPoints(points); });
    for (int32_t users : {10, 50})
        add(fmt::format("Join users: {}", users), [=, this] { AddRivals(users); });
    return rows;
}

void TournamentCheats::Begin(int32_t minutes)
{
    Order<TourneysCheatBeginRequest> begin{&*_service, "Cheats/tournament/begin", "CheatBegin"};
    // Only the active phase varies: a button for 3 minutes asks for 3 active ones, then 5 for
    // Finish and 5 for Ended.
    begin({.Key = "pvp-ladder",
        .Active = {.Minutes = minutes},
        .Finish = {.Minutes = 5},
        .Ended = {.Minutes = 5}});
}

void TournamentCheats::AddPoints(int64_t points)
{
    Order<TourneysCheatActionRequest> act{&*_service, "Cheats/tournament/actions", "CheatActions"};
    // One request for each tournament that ForEach finds, each with a single action.
    ForEach(
        [&](const TourneysItem&, int32_t action) { act({.Actions = {{.Key = action, .Value = points}}}); });
}

void TournamentCheats::AddRivals(int32_t count)
{
    // Static, so it is seeded once and goes on from press to press; a second press draws new
    // rivals. It also lets the lambda below use it without a capture.
    static std::mt19937 chance{std::random_device()()};
    // The distribution includes both ends, hence the minus one: draw(10) gives 0 to 9. The end
    // must be at least 1.
    auto draw = [](int64_t end) { return std::uniform_int_distribution<int64_t>(0, end - 1)(chance); };
    Order<TourneysCheatJoinRequest> join{&*_service, "Cheats/tournament/join", "CheatJoin"};
    ForEach([&](const TourneysItem& tourney, int32_t action) {
        TourneysCheatJoinRequest request{
            .TourneyId = tourney.Id, .SegmentKey = _service->GetTargetSegmentKey(tourney)};
        // Each rival gets a band of ten for himself, so that no two scores are equal: the first
        // has 0 to 9, the second 10 to 19, and the last of 50 has 490 to 499.
        for (int32_t i = 0; i < count; ++i)
            request.Rivals.push_back({.UserId = draw(std::numeric_limits<int32_t>::max()),
                .Points = {{.Key = action, .Value = draw(10) + 10 * i}}});
        join(request);
    });
}

void TournamentCheats::ForEach(const std::function<void(const TourneysItem& tourney, int32_t action)>& change)
{
    for (const TourneysItem& tourney : _service->GetTourneys()) {
        bool isRunning = _service->GetState(tourney) == TourneyState::Active;
        // Terms are asked for only once the tourney is known to be active and joined. Rules
        // without action points are passed over below, as there would be no key to hand on.
        auto terms = isRunning && _service->FindInfo(tourney.Id) ? _service->GetTerms(tourney) : std::nullopt;
        if (terms && !terms->Rules.ActionPoints.empty())
            change(tourney, terms->Rules.ActionPoints[0].Key);
    }
}

}

void InstallTournamentCheats(IContext& game)
{
    game.Install<TournamentCheats>();
}

}
