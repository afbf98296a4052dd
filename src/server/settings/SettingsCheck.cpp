/*
 * Judges whether settings can be played: one entry point removes unfinished entries in place, the
 * other looks for a value the rules can't use and changes nothing. The search walks down from a
 * scope through the descriptions of its types. At each record it tries the conditions of the table
 * that match the record's type, then goes on into the fields. The first fault ends the walk, and
 * its path grows from the inside out as the calls return. Removal has to come first, for some
 * conditions refuse a whole scope because of drafts that removal would take out.
 */
#include "server/settings/SettingsCheck.h"

#include "base/ValueAccess.h"
#include "clients/board/SettingsScopes.h"
#include "clients/city/SettingsScopes.h"
#include "clients/profile/SettingsScopes.h"
#include "framework/log/Log.h"
#include "shared/Income.h"

#include <set>

namespace Game {

using namespace Board;
using namespace City;
using namespace Profile;

namespace {

// A condition for each record of a kind, and the field that breaks it.
struct Condition {
    const RecordType* record;
    std::string_view field;
    std::function<bool(const void* record)> holds;
};

// Wraps a typed check so that conditions on different records fit into one list. `T` has to be
// named in the call, and a lambda given here may capture nothing, or it won't turn into a plain
// function pointer.
template <IsRecord T> Condition Needs(std::string_view field, bool (*holds)(const T& record))
{
    return {&recordType<T>, field, [holds](const void* record) { return holds(As<T>(record)); }};
}

constexpr int32_t plenty = 1000;   // of what is made, drawn or shown one by one
constexpr int32_t manyCards = 100; // in one pack
constexpr int32_t manyThrows = 10; // before a window lets the player go

// What the screen has room for.
constexpr int32_t boardCells = 36, heistBags = 12, cityBuildings = 5;

template <IsRecord T> Condition Limits(std::string_view field, int32_t T::* number, int32_t most = plenty)
{
    return {&recordType<T>, field, [=](const void* record) { return As<T>(record).*number <= most; }};
}

// The rules draw by the sum of all weights, which has 32 bits.
template <class Entries, class WeightOf> bool CanDraw(const Entries& entries, WeightOf weightOf)
{
    // Two weights of 2,000,000,000 make 4,000,000,000, which is refused below but would have
    // overflowed a sum of 32 bits.
    int64_t sum = 0;
    for (const auto& entry : entries)
        sum += std::invoke(weightOf, entry);
    return 0 <= sum && sum <= std::numeric_limits<int32_t>::max();
}

template <class Key> bool CanDraw(const Map<Key, int32_t>& weights)
{
    return CanDraw(weights, [](const auto& entry) { return entry.second; });
}

// Some throws look through all ways in which the dice can fall.
bool CanThrow(const CubesDto& dice)
{
    // Seven dice with six faces fall in 279,936 ways and pass, an eighth makes 1,679,616 and is
    // refused. Testing after each die also keeps the product far from overflowing, and a die
    // without faces brings it to 0, which is refused as less than one.
    int64_t ways = 1;
    for (const List<int32_t>& faces : dice.Values) {
        ways *= faces.Count();
        bool canMove = std::ranges::all_of(faces, [](int32_t face) { return 0 <= face && face <= plenty; });
        if (ways < 1 || ways > plenty * plenty || !canMove)
            return false;
    }
    return !dice.Values.empty();
}

// Else nobody ever has dice enough for a throw.
bool CanBet(const DicesDto& dices)
{
    // The most dice a player is taken to own. With a `Limit` of 50 and 30 `DefaultDices` it is 50,
    // so one multiplier of 50 or less is enough. With both at 0 it is 1, and a multiplier of 1
    // still passes.
    int32_t most = std::clamp(std::max(dices.Limit, dices.DefaultDices), 1, plenty);
    return dices.Multipliers.empty() ||
           std::ranges::any_of(
               dices.Multipliers, [most](const DicesMultiplierDto& bet) { return bet.Multiplier <= most; });
}

// Bags are opened until there are enough of one kind. The last one is the player's, however unlucky.
bool CanBeWon(const DarkScamBankHeistDto& heist)
{
    std::set<String> keys;
    bool hasEnough = false;
    // The longest game without luck: of each kind one bag fewer than needed, and then the bag that
    // decides. With a `CollectCount` of 3 and five kinds of three bags that is 1 + 5 * 2 = 11,
    // which fits the 12 bags on the screen; a sixth kind makes 13 and is refused.
    int64_t most = 1;
    for (const DarkScamBankHeistItemDto& bag : heist.Items) {
        hasEnough = hasEnough || bag.ItemsCount >= heist.CollectCount;
        // The inner `max` keeps the upper bound from falling below 0, for `std::clamp` has no
        // defined result when its bounds are crossed. A `CollectCount` of 0 is refused at the end.
        most += std::clamp(bag.ItemsCount, 0, std::max(heist.CollectCount - 1, 0));
        if (bag.ItemsCount > plenty || !keys.insert(bag.Key).second)
            return false;
    }
    return hasEnough && heist.CollectCount > 0 && most <= heistBags;
}

// Where nothing can be drawn, a heist is played, too. A script brings one wherever there are bags.
bool HasOnlyAttacks(const DarkScamCellDto& cell)
{
    // Weights of 0 for the heist and 10 for the attack, with no bags, make this true. With both at
    // 0 it is false, and the heist then has to be one that can be won.
    int64_t heists = cell.GamesProbability.Get(DarkScamGameType::BankHeist),
            attacks = cell.GamesProbability.Get(DarkScamGameType::ShutDown);
    return heists <= 0 && heists + attacks > 0 && cell.BankHeist->Items.empty();
}

// All that is paid is a multiple of a city's income. Few players see more cities than these.
bool CanBePaid(const Shared::SharedIncomeDto& income)
{
    constexpr int32_t cities = 50;
    constexpr int64_t most = 1'000'000'000'000;
    for (int32_t city = 1; city <= cities; ++city) {
        int64_t factor = GetMoneyIncomeFactor(income, city);
        if (factor < 0 || factor > most)
            return false;
    }
    return true;
}

// The default chance is the weight of all cards that aren't named.
bool CanDrawCard(const CardChancesDto& chances)
{
    // Reckons with up to 1000 unnamed cards. A `DefaultChance` of 2,000,000 alone takes
    // 2,000,000,000, which leaves 147,483,647 for the named ones.
    int64_t sum = int64_t(chances.DefaultChance) * plenty;
    bool isNegative = chances.DefaultChance < 0;
    for (const auto& [card, chance] : chances.Chances) {
        sum += chance;
        isNegative = isNegative || chance < 0;
    }
    return !isNegative && sum <= std::numeric_limits<int32_t>::max();
}

// Sets are paid by their keys. With two of one key an album would be full too early.
bool HasDifferentSets(const CardSetsDto& album)
{
    std::set<String> keys;
    return std::ranges::all_of(
        album.Sets, [&](const CardSetDto& set) { return keys.insert(set.SetKey).second; });
}

// A player without a first city never gets any of the others.
template <class Range> bool HoldsFirstCity(const Range& range)
{
    return range.IndexFrom <= 1 && 1 <= range.IndexTo;
}

// What can't be summed up lies in the inventory one by one.
bool CanBeHeld(const ItemDefinition& item)
{
    constexpr int64_t most = 1'000'000'000'000'000;
    int64_t limit = item.Template.Is<StandaloneItemTemplate>() ? plenty : most;
    return -limit <= item.Amount && item.Amount <= limit;
}

const std::vector<Condition>& Conditions()
{
    // Built once, at the first call. The order decides which fault is named when a record breaks
    // several conditions. The field names only serve that message: the compiler doesn't compare
    // them with the record, so whoever renames a field has to change them here, too.
    static const std::vector<Condition> conditions{
        Needs<ItemDefinition>("Amount", &CanBeHeld),
        Needs<Shared::SharedIncomeDto>("FactorA", &CanBePaid),

        // The board
        Needs<Board::CommonScopeDto>("Cubes", [](const auto& board) { return CanThrow(*board.Cubes); }),
        Needs<Board::CommonSegmentScopeDto>("Items", [](const auto& scope) { return !scope.Items.empty(); }),
        Needs<Board::CommonSegmentDto>(
            "BoardCellKeys", [](const auto& segment) { return segment.BoardCellKeys.Count() == boardCells; }),
        Needs<DicesDto>("Multipliers", &CanBet),
        Needs<DicesMultiplierDto>("Multiplier", [](const auto& bet) { return bet.Multiplier > 0; }),
        Needs<EngineCellScopeDto>("Items", [](const auto& scope) { return !scope.Items.empty(); }),
        Limits("SlotsCount", &CasinoCellDto::SlotsCount),
        Limits("ThrowsCount", &PoliceCellDto::ThrowsCount, manyThrows),
        Needs<PoliceCellDto>("SuccessProbability",
            [](const auto& cell) {
                return CanDraw(std::array{cell.SuccessProbability, cell.FineProbability}, std::identity());
            }),
        Limits("ItemsCount", &ShootingGalleryItemCellDto::ItemsCount),
        Needs<ShootingGalleryCellDto>("Items",
            [](const auto& cell) {
                return CanDraw(cell.Items, [](const ShootingGalleryItemCellDto& item) {
                    return int64_t(item.ItemsCount) * item.Probability;
                });
            }),
        Needs<LawCellDto>(
            "Laws", [](const auto& cell) { return CanDraw(cell.Laws, &LawItemCellDto::Probability); }),
        Needs<DarkScamCellDto>(
            "GamesProbability", [](const auto& cell) { return CanDraw(cell.GamesProbability); }),
        Needs<DarkScamCellDto>("BankHeist",
            [](const auto& cell) { return HasOnlyAttacks(cell) || CanBeWon(*cell.BankHeist); }),
        Needs<StarsDto>("RewardItems",
            [](const auto& stars) { return CanDraw(stars.RewardItems, &StarsRewardItemDto::Probability); }),
        Limits("Limit", &ShieldsDto::Limit),
        Limits("Limit", &LimitRuleDto::Limit),
        Needs<GamePredefinedDto>("DarkScamGame",
            [](const auto& script) {
                return std::ranges::all_of(
                    script.DarkScamGame, [](const auto& entry) { return IsMember(entry.second); });
            }),

        // The city
        Needs<CityUpgradeScopeDto>("Items",
            [](const auto& scope) { // without any the city is closed
                return scope.Items.empty() ||
                       std::ranges::any_of(scope.Items, &HoldsFirstCity<CityUpgradeDto>);
            }),
        Needs<CityDistrictScopeDto>("Items",
            [](const auto& scope) {
                // `any_of` is false for an empty list, so unlike the upgrades above, the districts
                // may not be missing.
                return std::ranges::any_of(scope.Items, [](const CityDto& cities) {
                    return std::ranges::any_of(cities.Rewards, &HoldsFirstCity<CityRewardDto>);
                });
            }),
        Needs<CityUpgradeDto>(
            "UpgradeItems", [](const auto& city) { return city.UpgradeItems.Count() <= cityBuildings; }),
        Limits("DistrictsCount", &CityVisualLocationInfoDto::DistrictsCount),
        Limits("MetaPartsCount", &CityVisualLocationInfoDto::MetaPartsCount),

        // The profile
        Needs<CardPackDto>(
            "Type", [](const auto& pack) { return int32_t(pack.Type) <= plenty; }), // its stars
        Needs<CardPackDto>("Cards",
            [](const auto& pack) {
                // Negative counts are taken as 0, or slots of 60, 50 and -10 would pass as 100.
                // Here they count as 110 and are refused.
                int64_t count = 0;
                for (const Profile::CardPackItemDto& slot : pack.Cards)
                    count += std::max(slot.Count, 0);
                return count <= manyCards;
            }),
        Needs<CardPackBoosterDefinitionDto>(
            "Multiplier", [](const auto& booster) { return booster.Multiplier <= 10; }),
        Needs<CardChancesDto>("Chances", &CanDrawCard),
        Needs<CardSetsDto>("Sets", &HasDifferentSets),
        Needs<Profile::CardPackItemDto>(
            "RarityChances", [](const auto& slot) { return CanDraw(slot.RarityChances); }),
        Needs<CardPackDto>(
            "BoosterRarityChances", [](const auto& pack) { return CanDraw(pack.BoosterRarityChances); }),
        Needs<ChestSlotDto>("SlotItems",
            [](const auto& slot) { return CanDraw(slot.SlotItems, &ChestSlotItemDto::Probability); }),
        Limits("CompleteThreshold", &ChallengeEventSegmentDto::CompleteThreshold),
    };
    return conditions;
}

std::optional<std::string> FindFault(const void* value, const ValueType& type);

std::optional<std::string> FindFaultIn(const void* record, const RecordType& type)
{
    // A record's own conditions come before its fields, so a fault is reported at the outermost
    // place where it shows.
    for (const Condition& condition : Conditions()) {
        if (type.Is(*condition.record) && !condition.holds(record))
            return fmt::format(".{}", condition.field);
    }
    for (const Field& field : type.fields) {
        const void* value = static_cast<const char*>(record) + field.offset;
        if (auto fault = FindFault(value, *field.type))
            return fmt::format(".{}{}", field.key, *fault);
    }
    return {};
}

// Each level puts its own step before the path from below. When the laws of the eighth cell can't
// be drawn, the path grows from `.Laws` to `[7].Laws` and then to `.Items[7].Laws`.
std::optional<std::string> FindFault(const void* value, const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::List: {
        const auto& list = Details<ListDetails>(type);
        ListItems items = list.items(value);
        for (size_t i = 0; i < items.count; ++i) {
            if (auto fault = FindFault(items[i], *list.item))
                return fmt::format("[{}]{}", i, *fault);
        }
        return {};
    }
    case ValueKind::Map: {
        const auto& map = Details<MapDetails>(type);
        // The number in the path is the entry's position in the map, not its key, and only values
        // are looked into.
        for (size_t i = 0; i < map.size(value); ++i) {
            if (auto fault = FindFault(map.at(value, i).second, *map.value))
                return fmt::format("[{}]{}", i, *fault);
        }
        return {};
    }
    case ValueKind::Holder: {
        const auto& holder = Details<HolderDetails>(type);
        const void* content = holder.get(value);
        return content ? FindFault(content, *holder.content) : std::nullopt;
    }
    case ValueKind::Record:
        return FindFaultIn(value, Details<RecordType>(type));
    case ValueKind::Poly: {
        // The record itself tells its type, so a law cell in a list of `CellDto` meets the
        // conditions for `LawCellDto`.
        const auto& record = As<SharedRecord>(value);
        return record.Get() ? FindFaultIn(record.Get(), *record.Type()) : std::nullopt;
    }
    default:
        return {};
    }
}

template <IsRecord Scope> Scope* To(SharedRecord& settings)
{
    return settings.Type() == &recordType<Scope> ? static_cast<Scope*>(settings.Get()) : nullptr;
}

bool HasContent(const Poly<CellDto>& cell)
{
    if (const auto* law = cell.As<LawCellDto>())
        return !law->Laws.empty();
    if (const auto* casino = cell.As<CasinoCellDto>())
        return !casino->ItemTemplates.empty();
    const auto* dark = cell.As<DarkScamCellDto>();
    // Cells of other kinds count as filled. A dark scam without bags does so only if it can bring
    // nothing but attacks.
    return !dark || HasOnlyAttacks(*dark) || !dark->BankHeist->Items.empty();
}

bool HasBuildings(const CityUpgradeDto& cities)
{
    return std::ranges::any_of(cities.UpgradeItems,
        [](const CityUpgradeItemDto& building) { return !building.UpgradePriceMultipliers.empty(); });
}

bool IsLeftOut(bool isUsable, const String& key, std::string_view reason)
{
    if (!isUsable)
        Log::Warning(LogChannel::Game, "The game can't use the settings of {} yet ({}) and leaves them out",
            key, reason);
    return !isUsable;
}

}

void LeaveOutDrafts(SharedRecord& settings)
{
    if (auto* cells = To<EngineCellScopeDto>(settings))
        cells->Items.RemoveWhere(
            [](const auto& cell) { return IsLeftOut(HasContent(cell), cell->Key, cell.Type()->name); });
    if (auto* segments = To<Board::CommonSegmentScopeDto>(settings))
        segments->Items.RemoveWhere([](const Board::CommonSegmentDto& segment) {
            // A segment with 35 cells is a draft and goes. One with 37 stays, and `FindFault` then
            // refuses the whole scope, as it does when no segment is left.
            return IsLeftOut(segment.BoardCellKeys.Count() >= boardCells, segment.Key, "BoardCellKeys");
        });
    if (auto* upgrades = To<CityUpgradeScopeDto>(settings))
        upgrades->Items.RemoveWhere([](const CityUpgradeDto& cities) {
            // With no entry left the scope still passes, but if only the one with the first city
            // goes, `FindFault` refuses the rest.
            return IsLeftOut(HasBuildings(cities), cities.Key, "UpgradeItems");
        });
    if (auto* events = To<EngineEventPointsScopeDto>(settings)) {
        for (EventPointsDto& event : events->Items)
            event.AdditionalSources.RemoveWhere([](const EventPointsAdditionalSourceDto& source) {
                return IsLeftOut(IsMember(source.Source), source.SourceKey, "Source");
            });
    }
}

std::optional<std::string> FindFault(const SharedRecord& settings)
{
    // The settings must hold a record, for its type is read without asking. The path from a record
    // starts with a dot, which is cut off here.
    auto fault = FindFaultIn(settings.Get(), *settings.Type());
    return fault ? std::optional(fault->substr(1)) : std::nullopt;
}

}
