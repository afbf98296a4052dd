/*
 * Chooses how the dice fall: by script, aimed at certain cells, by chance, or by the development
 * cheat. ThrowCubes picks the path from the settings, and the normal path asks the script first,
 * then the play strategy. Aimed throws list the combinations whose sum leads to a wanted cell and
 * draw one of them; where none fits, or the limit on aimed throws is reached, chance takes over.
 * PotIteration in the game state carries the count of aimed throws from one call to the next.
 */
#include "shared/board/Cubes.h"

#include "shared/board/NotImplementedException.h"

namespace Shared::Board {

namespace {

// Every way in which the dice can fall, in counting order: the first die changes fastest.
class Combinations {
public:
    // Holds a reference to the dice, so the settings must outlive this object. The count is the
    // product of the face counts: two dice with six faces give 36 numbers, 0 to 35.
    explicit Combinations(const CubesDto& cubes) : _dice(cubes.Values)
    {
        for (const List<int32_t>& faces : _dice)
            _count *= faces.Count();
    }

    // Finds the throws whose sum fits.
    template <class Condition> std::vector<int32_t> Find(Condition condition) const
    {
        std::vector<int32_t> found;
        for (int32_t number = 0; number < _count; ++number) {
            if (condition(GetSum(number)))
                found.push_back(number);
        }
        return found;
    }

    List<int32_t> GetFaces(int32_t number) const
    {
        List<int32_t> result;
        ForEachFace(number, [&](int32_t face) { result.push_back(face); });
        return result;
    }

private:
    int32_t GetSum(int32_t number) const
    {
        int32_t sum = 0;
        ForEachFace(number, [&](int32_t face) { sum += face; });
        return sum;
    }

    // Reads the number as digits, one for each die, whose base is that die's face count. With two
    // six-faced dice, 8 gives index 2 for the first (8 % 6) and index 1 for the second (8 / 6).
    template <class Function> void ForEachFace(int32_t number, Function function) const
    {
        for (const List<int32_t>& faces : _dice) {
            function(faces[number % faces.Count()]);
            number /= faces.Count();
        }
    }

    const List<List<int32_t>>& _dice;
    int32_t _count = 1;
};

struct Target {
    std::span<const CellType> types;
    bool hasShields = false;       // cells with a shield are targets, too
    bool hasNoEventPoints = false; // cells with event points are none
};

constexpr CellType cellsWithDice[] = {CellType::Casino, CellType::Police, CellType::Law};

constexpr CellType cellsWithoutOpponents[] = {CellType::Start, CellType::Business, CellType::Bribe,
    CellType::Casino, CellType::Police, CellType::ShootingGallery, CellType::CommunityChest};

}

static std::vector<int32_t> FindTargets(
    const BoardGame& game, const Combinations& combinations, const Target& target)
{
    return combinations.Find([&](int32_t sum) {
        int32_t cell = game.Wrap(game.State.Cell + sum);
        // The exclusion comes first, so a cell with event points is no target even if its type
        // fits.
        if (target.hasNoEventPoints && game.State.EventPoints->Cells.Contains(cell))
            return false;
        return std::ranges::count(target.types, GetCellType(game.Config.Cells[cell])) > 0 ||
               (target.hasShields && game.State.Shields->Cells.Contains(cell));
    });
}

static List<int32_t> ThrowAtRandom(BoardGame& game)
{
    // A throw left to chance ends the run of aimed ones, so the count starts anew.
    game.State.PotIteration = 0;
    List<int32_t> cubes;
    for (const List<int32_t>& faces : game.Config.Cubes.Values)
        cubes.push_back(faces[game.Random.Next(0, faces.Count())]);
    return cubes;
}

// Throws any of the combinations, or at random when there are none.
static List<int32_t> ThrowOneOf(
    BoardGame& game, const Combinations& combinations, const std::vector<int32_t>& numbers)
{
    if (numbers.empty())
        return ThrowAtRandom(game);
    // Each combination has the same chance, not each sum: if 7 and 2 both fit on two ordinary
    // dice, 7 comes up six times out of seven.
    return combinations.GetFaces(numbers[game.Random.Next(0, static_cast<int32_t>(numbers.size()))]);
}

// Counts an aimed throw while an event runs. False: after so many of them this one is left to chance.
static bool TryAim(BoardGame& game)
{
    if (game.State.EventPoints->RootKey.empty())
        return true;
    int32_t max = game.Config.EventPoints->PotIterationsMax;
    // With a maximum of 3, counts 0, 1 and 2 may aim and the fourth throw may not; its random
    // throw then sets the count back to 0. A maximum of 0 or less sets no limit.
    return game.State.PotIteration++ < max || max <= 0;
}

static List<int32_t> ThrowByStrategy(BoardGame& game, PlayStrategyType playStrategy, bool& predefined)
{
    Combinations combinations(game.Config.Cubes);
    if (const int32_t* scripted = game.Config.Predefined->CubesSum.Find(game.State.ThrowsCount)) {
        // A scripted sum that the dice can't make is passed over, and the strategy decides.
        auto numbers = combinations.Find([&](int32_t sum) { return sum == *scripted; });
        predefined = !numbers.empty();
        if (predefined)
            return ThrowOneOf(game, combinations, numbers);
    }

    switch (playStrategy) {
    case PlayStrategyType::IncreaseDices:
        if (!TryAim(game))
            return ThrowAtRandom(game);
        return ThrowOneOf(game, combinations,
            FindTargets(game, combinations, {.types = cellsWithDice, .hasShields = true}));
    case PlayStrategyType::IgnoreEventPoints:
        game.State.PotIteration = 0;
        return ThrowOneOf(game, combinations,
            FindTargets(game, combinations, {.types = cellsWithoutOpponents, .hasNoEventPoints = true}));
    default:
        return ThrowAtRandom(game);
    }
}

// Answers the first way to land on a wanted cell. It takes no draw, so that later throws fall as they would
// have without the cheat.
static List<int32_t> ThrowCheated(BoardGame& game)
{
    Combinations combinations(game.Config.Cubes);
    auto numbers = FindTargets(game, combinations, {.types = game.TargetCellTypes});
    return numbers.empty() ? ThrowAtRandom(game) : combinations.GetFaces(numbers[0]);
}

List<int32_t> ThrowCubes(BoardGame& game, PlayStrategyType playStrategy, bool& predefined)
{
    predefined = false;
    switch (game.Config.CubesStrategyType) {
    case CubesStrategyType::Random:
        return ThrowByStrategy(game, playStrategy, predefined);
    case CubesStrategyType::CheatCellTypes:
        return ThrowCheated(game);
    }
    throw NotImplementedException(NameOf(game.Config.CubesStrategyType));
}

}
