/*
 * Offers the tourney cheats as a plain list of rows from a manager of its own, with no windows.
 * GetCheats binds each label to Begin, AddPoints or AddRivals, and these post requests to the
 * service without waiting for the answer. The last two reach their tourneys through ForEach, so
 * they do nothing until a tourney is active and the player has joined it.
 */
#include "devtools/cheats/TourneyCheats.h"

#include "sdk/tourneys/TourneysCheatRequests.h"

#include <random>

namespace Game {

std::vector<Cheat> TourneyCheats::GetCheats()
{
    std::vector<Cheat> cheats;
    auto add = [&](std::string label, std::function<void()> action) {
        // The rows need a service to answer them, so they are for online play only.
        cheats.push_back(
            {CheatCategory::Tourneys, CheatPlace::Online, std::move(label), CheatButton{action}});
    };
    for (int32_t minutes : {3, 15, 60})
        add(fmt::format("Start default pvp: {}m", minutes), [=, this] { Begin(minutes); });
    for (int32_t points : {1, 100})
        add(fmt::format("Add default points: x{}", points), [=, this] { AddPoints(points); });
    for (int32_t users : {10, 50})
        add(fmt::format("Join users: {}", users), [=, this] { AddRivals(users); });
    return cheats;
}

void TourneyCheats::Begin(int32_t minutes)
{
    Order<TourneysCheatBeginRequest> begin{&*_tourneys, "Cheats/tournament/begin", "CheatBegin"};
    // The argument sets the length of the active phase alone; Finish and Ended stay at 5 minutes
    // each.
    begin({.Key = "pvp-ladder",
        .Active = {.Minutes = minutes},
        .Finish = {.Minutes = 5},
        .Ended = {.Minutes = 5}});
}

void TourneyCheats::AddPoints(int64_t points)
{
    Order<TourneysCheatActionRequest> act{&*_tourneys, "Cheats/tournament/actions", "CheatActions"};
    ForEach(
        [&](const TourneysItem&, int32_t action) { act({.Actions = {{.Key = action, .Value = points}}}); });
}

void TourneyCheats::AddRivals(int32_t count)
{
    // One generator for all calls, seeded at the first, so that repeated presses do not bring the
    // same rivals.
    static std::mt19937 chance{std::random_device()()};
    auto draw = [](int64_t end) { return std::uniform_int_distribution<int64_t>(0, end - 1)(chance); };
    Order<TourneysCheatJoinRequest> join{&*_tourneys, "Cheats/tournament/join", "CheatJoin"};
    ForEach([&](const TourneysItem& tourney, int32_t action) {
        TourneysCheatJoinRequest request{
            .TourneyId = tourney.Id, .SegmentKey = _tourneys->GetTargetSegmentKey(tourney)};
        // Scores rise with the index: rival 0 gets 0 to 9 and rival 9 gets 90 to 99, which leaves
        // no ties within a request.
        for (int32_t i = 0; i < count; ++i)
            request.Rivals.push_back({.UserId = draw(std::numeric_limits<int32_t>::max()),
                .Points = {{.Key = action, .Value = draw(10) + 10 * i}}});
        join(request);
    });
}

void TourneyCheats::ForEach(const std::function<void(const TourneysItem& tourney, int32_t action)>& change)
{
    for (const TourneysItem& tourney : _tourneys->GetTourneys()) {
        bool isRunning = _tourneys->GetState(tourney) == TourneyState::Active;
        auto terms =
            isRunning && _tourneys->FindInfo(tourney.Id) ? _tourneys->GetTerms(tourney) : std::nullopt;
        // The first action with points stands for all of them, so it must exist before it is read.
        if (terms && !terms->Rules.ActionPoints.empty())
            change(tourney, terms->Rules.ActionPoints[0].Key);
    }
}

}
