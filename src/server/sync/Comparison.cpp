/*
 * Decides how much a difference between a service's state and the game's own matters, field by
 * field. Each `Compare` hands pairs of values to its `Comparison`: `Note` and `Warn` write a line,
 * while `Require` makes it fail. They share `_reason`: once `Fail` has set it, later differences
 * are neither logged nor able to replace it, so details for the log must come before the step that
 * fails. States with a period ask `IsSamePeriod` first and return without a reason if it differs,
 * which counts as agreement. The caller reads `Reason()` at the end.
 */
#include "server/sync/Comparison.h"

#include "base/Find.h"
#include "framework/log/Log.h"

namespace Game {

using namespace Board;
using namespace Profile;

// The board is called "Game" in the log, so its lines begin with [SyncGameState]; the other types
// use their own name, as in [SyncDicesState].
Comparison::Comparison(GameSyncErrorType type)
    : _name(fmt::format("[Sync{}State]", type == GameSyncErrorType::Board ? "Game" : NameOf(type)))
{
    using enum GameSyncErrorType;
    if (type == GameSyncErrorType::Board || type == Dices || type == CommunityChest)
        _channel = LogChannel::Board;
    else if (type == City)
        _channel = LogChannel::City;
}

static std::string TextOf(std::string_view what, const FormatArgument& server, const FormatArgument& client)
{
    return fmt::format("{}: {} {}", what, server.ToString({}), client.ToString({}));
}

static bool AreSame(const FormatArgument& server, const FormatArgument& client)
{
    // Values are equal when their texts are. Both sides must therefore be passed in the same form,
    // such as two counts or two times in seconds.
    return server.ToString({}) == client.ToString({});
}

bool Comparison::IsSamePeriod(const FormatArgument& server, const FormatArgument& client) const
{
    if (AreSame(server, client))
        return true;
    Tell(TextOf("Skip by period", server, client));
    return false;
}

void Comparison::Note(std::string_view what, const FormatArgument& server, const FormatArgument& client)
{
    if (!AreSame(server, client))
        Tell(TextOf(what, server, client));
}

void Comparison::Warn(std::string_view what, const FormatArgument& server, const FormatArgument& client)
{
    // After a failure this stays silent, which lets a `Compare` follow a `Require` with a `Warn`
    // on the same values without a second line.
    if (_reason.IsNull() && !AreSame(server, client))
        Log::Warning(_channel, "{} {}", _name, TextOf(what, server, client));
}

void Comparison::Require(std::string_view what, const FormatArgument& server, const FormatArgument& client)
{
    if (!AreSame(server, client))
        Fail(TextOf(what, server, client));
}

void Comparison::Tell(std::string_view line) const
{
    if (_reason.IsNull())
        Log::Info(_channel, "{} {}", _name, line);
}

void Comparison::Fail(std::string reason)
{
    // The first reason stays, since later differences are often just its consequences.
    if (!_reason.IsNull())
        return;
    // Logged before the move below, which leaves `reason` without its text.
    Log::Warning(_channel, "{} {}", _name, reason);
    _reason = std::move(reason);
}

// Both sides should have the same objects on the board.
static void CompareCells(
    Comparison& comparison, std::string_view object, const List<int32_t>& server, const List<int32_t>& client)
{
    // Looks both ways, because each loop finds just what the other side lacks. Order and repeats
    // don't count: {3, 3} and {3} give no line. A difference here is told but never fails the
    // comparison.
    for (int32_t cell : client) {
        if (!server.Contains(cell))
            comparison.Tell(fmt::format("{} missed in server: {}", object, cell));
    }
    for (int32_t cell : server) {
        if (!client.Contains(cell))
            comparison.Tell(fmt::format("{} missed in client: {}", object, cell));
    }
}

static List<int32_t> CellsOf(const GameBoostersState& boosters)
{
    // Puts the cells of all boosters into one list, so which booster a cell belongs to plays no
    // part in the comparison.
    List<int32_t> cells;
    for (const GameBoosterState& booster : boosters.Boosters)
        cells.Append(booster.Cells);
    return cells;
}

void Compare(Comparison& comparison, const BoardState& server, const BoardState& client)
{
    // Comes first: with different throw counts the two boards are of different moments, and this
    // reason silences all that follows.
    comparison.Require("ThrowsCount", server.ThrowsCount, client.ThrowsCount);
    CompareCells(comparison, "Shield", server.Shields->Cells, client.Shields->Cells);
    CompareCells(comparison, "EventPoints", server.EventPoints->Cells, client.EventPoints->Cells);
    // Boosters may be missing on either side, and then they aren't compared.
    if (server.Boosters && client.Boosters)
        CompareCells(comparison, "BoosterCell", CellsOf(*server.Boosters), CellsOf(*client.Boosters));

    // Beyond the throw count, this sum decides whether the boards agree. Circle 2, cell 14 and 30
    // throws give 46 on both sides, logged as "True, step: 30, hash: 46 46".
    int64_t serverSum = server.Circle + server.Cell + server.ThrowsCount;
    int64_t clientSum = client.Circle + client.Cell + client.ThrowsCount;
    std::string sums = fmt::format("step: {}, hash: {} {}", client.ThrowsCount, clientSum, serverSum);
    if (serverSum == clientSum)
        return comparison.Tell("True, " + sums);
    // Here the game's own value comes first.
    comparison.Note("Cell", client.Cell, server.Cell);
    comparison.Note("Circle", client.Circle, server.Circle);
    comparison.Note("PotIteration", client.PotIteration, server.PotIteration);
    // The random state is looked at just to explain a different sum. A different seed alone
    // doesn't make the boards disagree.
    comparison.Note("Seed", client.Random->Seed, server.Random->Seed);
    comparison.Note("Iteration", client.Random->Iteration, server.Random->Iteration);
    comparison.Note("SubIteration", client.Random->SubIteration, server.Random->SubIteration);
    // Has to be last, as the notes above would be silent once there is a reason.
    comparison.Fail(std::move(sums));
}

// Dice and chests refill with the clock, which may differ.
void Compare(Comparison& comparison, const DicesState& server, const DicesState& client)
{
    // Nothing but warnings here, so dice can't make the two sides disagree, whatever the values
    // are.
    comparison.Warn("Multiplier", server.Multiplier, client.Multiplier);
    comparison.Warn("Amount", server.Amount, client.Amount);
    comparison.Warn("RefillAt", server.RefillAt, client.RefillAt);
}

void Compare(Comparison& comparison, const CommunityChestState& server, const CommunityChestState& client)
{
    comparison.Warn("DebitCount", server.DebitCount, client.DebitCount);
    // The number of items is compared, not what they are.
    comparison.Warn("Items", server.Items.Count(), client.Items.Count());
    comparison.Warn("AvailableAt", server.AvailableAt, client.AvailableAt);
}

static int32_t HashOf(const RandomState& random)
{
    // One number stands for the whole random state: seed 100, iteration 4 and subiteration 2 give
    // 106.
    return random.Seed + random.Iteration + random.SubIteration; // wraps
}

void Compare(Comparison& comparison, const CardsState& server, const CardsState& client)
{
    if (!comparison.IsSamePeriod(server.StartedAt, client.StartedAt))
        return;
    // Checked before the way out for a repeated collection, so the random states must agree even
    // then.
    comparison.Require("Hash", HashOf(*server.Random), HashOf(*client.Random));
    // With a completed collection the service may already hold an empty new one. Its 0 cards
    // against the game's full set would otherwise fail the count below.
    if (comparison.IsCompleted && server.Cards.empty())
        return comparison.Tell("Skip by repeat collection");

    // The loop looks up just the service's cards. Equal counts are what reveals a card that the
    // game alone has.
    comparison.Require("Cards", server.Cards.Count(), client.Cards.Count());
    for (const CardsItemState& card : server.Cards) {
        const CardsItemState* own = FindBy(client.Cards, &CardsItemState::CardKey, card.CardKey);
        if (!own)
            return comparison.Fail("Can't find client card: " + card.CardKey);
        std::string what = "Card count: " + card.CardKey;
        // Having a card or not must agree, while the number of copies may differ: 0 against 2
        // fails, 2 against 3 is a warning.
        if (card.Count == 0 || own->Count == 0)
            comparison.Require(what, card.Count, own->Count);
        comparison.Warn(what, card.Count, own->Count);
    }
    comparison.Warn(
        "SetRewardClaimed", server.Complete.SetRewardClaimed.size(), client.Complete.SetRewardClaimed.size());
    comparison.Warn("CollectionRewardClaimed", server.Complete.CollectionRewardClaimed,
        client.Complete.CollectionRewardClaimed);
    comparison.Require("SafeStarsCount", server.Safe.StarsCount, client.Safe.StarsCount);
}

// Finds the game's own entry with the same key as this one of the service. If a list has the key twice, their
// places tell them apart.
template <class Entry>
static const Entry* FindTwin(
    const List<Entry>& client, const List<Entry>& server, const Entry& sought, String Entry::* key)
{
    // The place comes from the address, so `sought` must be a reference to an element of `server`
    // itself, not a copy.
    auto place = &sought - server.data();
    // With A, B, A on both sides the third entry has place 2 and finds the third of the game,
    // where a search by key could give the first. If the place is out of range or holds another
    // key, the key alone decides.
    bool isThere = place < client.Count() && client[place].*key == sought.*key;
    return isThere ? &client[place] : FindBy(client, key, sought.*key);
}

void Compare(Comparison& comparison, const MissionsState& server, const MissionsState& client)
{
    if (!comparison.IsSamePeriod(
            server.DailyPeriodStartedAt.ToUnixSeconds(), client.DailyPeriodStartedAt.ToUnixSeconds()))
        return;
    comparison.Require("WeeklyScore", server.WeeklyScore, client.WeeklyScore);
    comparison.Require(
        "CheckPointsTaken count", server.CheckPointsTaken.Count(), client.CheckPointsTaken.Count());
    comparison.Require("DailyMissions count", server.DailyMissions.Count(), client.DailyMissions.Count());
    for (const DailyMissionState& mission : server.DailyMissions) {
        const String& key = mission.MissionKey;
        const auto* own =
            FindTwin(client.DailyMissions, server.DailyMissions, mission, &DailyMissionState::MissionKey);
        if (!own)
            return comparison.Fail("Can't find client mission: " + key);
        // The game may be ahead of the service but not behind it: 5 at the service and 3 here
        // fails, while 3 there and 5 here gives no line.
        if (own->ProgressCounter < mission.ProgressCounter)
            comparison.Require("ProgressCounter: " + key, mission.ProgressCounter, own->ProgressCounter);
        comparison.Warn("Completed: " + key, mission.Completed, own->Completed);
        comparison.Warn("Rewarded: " + key, mission.Rewarded, own->Rewarded);
    }
}

void Compare(Comparison& comparison, const CheckPointsState& server, const CheckPointsState& client)
{
    if (!comparison.IsSamePeriod(server.StartedAt, client.StartedAt))
        return;
    // After an answer these differences fail the comparison; in a message that the service sent by
    // itself they are just warnings.
    auto compare = comparison.Source == StateSource::Answer ? &Comparison::Require : &Comparison::Warn;
    // Here, unlike with missions, it's the service that must not be behind. On an answer, 10 there
    // and 12 here fails; 12 there and 10 here is a note.
    if (server.ProgressCounter < client.ProgressCounter)
        (comparison.*compare)("ProgressCounter", server.ProgressCounter, client.ProgressCounter);
    else
        comparison.Note("ProgressCounter", server.ProgressCounter, client.ProgressCounter);
    (comparison.*compare)(
        "CheckPointsTaken count", server.CheckPointsTaken.Count(), client.CheckPointsTaken.Count());
}

// Days begin anew after a week or a missed one, safes once all are taken.
static bool IsSameRound(
    const Comparison& comparison, const CalendarState& server, const CalendarState& client)
{
    auto startOf = [](const CalendarState& state) {
        // An empty list has no first day, so 0 stands for its start. Against a list with days it
        // normally counts as another period and is skipped.
        return state.ProgressItems.empty() ? 0 : state.ProgressItems[0].PeriodStartsAt.ToUnixSeconds();
    };
    // For the safes it matters whether any is taken: none against 4 is another round and is
    // skipped, but 3 against 4 goes on and fails by its count. If the days already differ, the
    // safes aren't asked, which leaves one line in the log.
    return comparison.IsSamePeriod(startOf(server), startOf(client)) &&
           comparison.IsSamePeriod(server.CheckPointsTaken.empty(), client.CheckPointsTaken.empty());
}

void Compare(Comparison& comparison, const CalendarState& server, const CalendarState& client)
{
    if (!IsSameRound(comparison, server, client))
        return;
    comparison.Require("TargetScore", server.TargetScore, client.TargetScore);
    comparison.Require(
        "CheckPointsTaken count", server.CheckPointsTaken.Count(), client.CheckPointsTaken.Count());
    comparison.Require("ProgressItems count", server.ProgressItems.Count(), client.ProgressItems.Count());
    for (const CalendarStateItem& day : server.ProgressItems) {
        const String& key = day.CalendarDayKey;
        // A day's key may occur twice, so its place in the list is tried before the key.
        const auto* own =
            FindTwin(client.ProgressItems, server.ProgressItems, day, &CalendarStateItem::CalendarDayKey);
        if (!own)
            return comparison.Fail("Can't find client day: " + key);
        comparison.Require("RewardTaken: " + key, day.RewardTaken, own->RewardTaken);
    }
}

void Compare(Comparison& comparison, const ChestState& server, const ChestState& client)
{
    // The random state is all that is compared of a chest.
    comparison.Require("Hash", HashOf(*server.Random), HashOf(*client.Random));
}

}
