#include "server/settings/SettingsCheck.h"

#include "base/ValueAccess.h"
#include "clients/board/SettingsScopes.h"
#include "clients/city/SettingsScopes.h"
#include "clients/profile/SettingsScopes.h"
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

template <IsRecord T> Condition Needs(std::string_view field, bool (*holds)(const T& record))
{
    return {&recordType<T>, field, [holds](const void* record) { return holds(As<T>(record)); }};
}

constexpr int32_t plenty = 1000; // of what is made, drawn or shown one by one

template <IsRecord T> Condition Limits(std::string_view field, int32_t T::* number)
{
    return {&recordType<T>, field, [number](const void* record) { return As<T>(record).*number <= plenty; }};
}

// The rules draw by the sum of all weights, which has 32 bits.
template <class Entries, class WeightOf> bool CanDraw(const Entries& entries, WeightOf weightOf)
{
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
    int32_t most = std::clamp(std::max(dices.Limit, dices.DefaultDices), 1, plenty);
    return dices.Multipliers.empty() ||
           std::ranges::any_of(
               dices.Multipliers, [most](const DicesMultiplierDto& bet) { return bet.Multiplier <= most; });
}

// Bags are opened until there are enough of one kind.
bool CanBeWon(const DarkScamBankHeistDto& heist)
{
    std::set<String> keys;
    bool hasEnough = false;
    for (const DarkScamBankHeistItemDto& bag : heist.Items) {
        hasEnough = hasEnough || bag.ItemsCount >= heist.CollectCount;
        if (bag.ItemsCount > plenty || !keys.insert(bag.Key).second)
            return false;
    }
    return hasEnough && heist.CollectCount > 0;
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
    static const std::vector<Condition> conditions{
        Needs<ItemDefinition>("Amount", &CanBeHeld),
        Needs<Shared::SharedIncomeDto>("FactorA", // all that is paid is a multiple of this
            [](const auto& income) {
                int64_t factor = GetMoneyIncomeFactor(income, 1);
                return 0 <= factor && factor <= 1'000'000'000;
            }),

        // The board
        Needs<Board::CommonScopeDto>("Cubes", [](const auto& board) { return CanThrow(*board.Cubes); }),
        Needs<Board::CommonSegmentScopeDto>("Items", [](const auto& scope) { return !scope.Items.empty(); }),
        Needs<Board::CommonSegmentDto>(
            "BoardCellKeys", [](const auto& segment) { return !segment.BoardCellKeys.empty(); }),
        Needs<DicesDto>("Multipliers", &CanBet),
        Needs<DicesMultiplierDto>("Multiplier", [](const auto& bet) { return bet.Multiplier > 0; }),
        Needs<EngineCellScopeDto>("Items", [](const auto& scope) { return !scope.Items.empty(); }),
        Limits("SlotsCount", &CasinoCellDto::SlotsCount),
        Needs<CasinoCellDto>("ItemTemplates", [](const auto& cell) { return !cell.ItemTemplates.empty(); }),
        Limits("ThrowsCount", &PoliceCellDto::ThrowsCount),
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
        Needs<LawCellDto>("Laws",
            [](const auto& cell) {
                return !cell.Laws.empty() && CanDraw(cell.Laws, &LawItemCellDto::Probability);
            }),
        Needs<DarkScamCellDto>(
            "GamesProbability", [](const auto& cell) { return CanDraw(cell.GamesProbability); }),
        Needs<DarkScamCellDto>("BankHeist", [](const auto& cell) { return CanBeWon(*cell.BankHeist); }),
        Needs<StarsDto>("RewardItems",
            [](const auto& stars) { return CanDraw(stars.RewardItems, &StarsRewardItemDto::Probability); }),
        Limits("Limit", &ShieldsDto::Limit),
        Limits("Limit", &LimitRuleDto::Limit),
        Needs<EventPointsAdditionalSourceDto>(
            "Source", [](const auto& points) { return IsMember(points.Source); }),
        Needs<GamePredefinedDto>("DarkScamGame",
            [](const auto& script) {
                return std::ranges::all_of(
                    script.DarkScamGame, [](const auto& entry) { return IsMember(entry.second); });
            }),

        // The city
        Needs<CityUpgradeDto>("UpgradeItems",
            [](const auto& city) { // else it is complete before it begins
                return std::ranges::any_of(city.UpgradeItems,
                    [](const CityUpgradeItemDto& item) { return !item.UpgradePriceMultipliers.empty(); });
            }),
        Limits("DistrictsCount", &CityVisualLocationInfoDto::DistrictsCount),
        Limits("MetaPartsCount", &CityVisualLocationInfoDto::MetaPartsCount),

        // The profile
        Needs<CardPackDto>(
            "Type", [](const auto& pack) { return int32_t(pack.Type) <= plenty; }), // its stars
        Limits("Count", &Profile::CardPackItemDto::Count),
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
        const auto& record = As<SharedRecord>(value);
        return record.Get() ? FindFaultIn(record.Get(), *record.Type()) : std::nullopt;
    }
    default:
        return {};
    }
}

}

std::optional<std::string> FindFault(const SharedRecord& settings)
{
    auto fault = FindFaultIn(settings.Get(), *settings.Type());
    return fault ? std::optional(fault->substr(1)) : std::nullopt;
}

}
