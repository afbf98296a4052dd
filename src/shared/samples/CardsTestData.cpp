/*
 * Builds one season of cards from constants: sets, packs, tables of chances, rewards and the safe
 * for repeated cards. No state is kept, and the functions can be called in any order. What ties
 * their results together is text: GetCollectionData names the chance tables of GetChancesData and
 * the safe of GetRepeatsSafeData, while GetRewards names a pack root that MakePack forms. A key
 * changed in one function therefore has to change in the others too.
 */
#include "shared/samples/CardsTestData.h"

namespace Shared::Samples {

using namespace Profile;

static List<ItemDefinition> MoneyAndDice(int64_t money, int64_t dice)
{
    return {{MoneyItem(), money}, {DiceItem(), dice}};
}

List<CardChancesDto> CardsTestData::GetChancesData()
{
    // The card keys follow the pattern of GetCardItems: "Card_3_2" is the second card of "Set_3".
    return {
        {.Key = "season_default", .DefaultChance = 10, .Chances = {{"Card_1_1", 11}}},
        {.Key = "season_default_1",
            .DefaultChance = 0,
            .Chances = {{"Card_1_1", 100}, {"Card_1_2", 100}, {"Card_2_1", 100}}},
        {.Key = "season_default_2",
            .DefaultChance = 10,
            .Chances = {{"Card_3_1", 100}, {"Card_3_2", 100}, {"Card_4_1", 100}}},
    };
}

// Rewards grow in step with `index`: 2 gives 20000 money and 200 dice for the collection, and with
// `overrideSets` 6000 money and 60 dice for "Set_3".
CardsCollectionRewardsDto CardsTestData::GetRewards(int32_t index, bool overrideSets)
{
    CardsCollectionRewardsDto rewards{.CollectionRewards = MoneyAndDice(index * 10000, index * 100),
        .IntroRewards = {{CardPackItemTemplate{.PackRootKey = "season_common"}, 1}}};
    // The flag stands in the loop condition, so without it SetRewards stays empty. The bound of 4
    // matches the sets of GetCardItems.
    for (int32_t set = 1; overrideSets && set <= 4; ++set)
        rewards.SetRewards[fmt::format("Set_{}", set)] = MoneyAndDice(set * 1000 * index, set * 10 * index);
    return rewards;
}

CardCollectionDto CardsTestData::GetCollectionData(int32_t index, bool isRepeatable)
{
    // Only the key depends on `index`; the rewards are those of GetRewards(1, true) for any
    // season. The override windows run from 10 to 14 and from 16 to 20 hours, so they don't
    // overlap.
    CardCollectionDto collection{.Key = fmt::format("season_default_s{}", index),
        .RootKey = "season_default",
        .Type = CardCollectionType::Season,
        .Rewards = GetRewards(1, true),
        .RepeatsSafeKey = "default",
        .DefaultChancesKey = "season_default",
        .OverrideChanceKeys = {
            {.Offset = TimeSpan(10, 0, 0), .Duration = TimeSpan(4, 0, 0), .ChancesKey = "season_default_1"},
            {.Offset = TimeSpan(16, 0, 0), .Duration = TimeSpan(4, 0, 0), .ChancesKey = "season_default_2"}}};
    if (isRepeatable) {
        // The collection rewards rise from 20000 over 30000 to 40000 money; the last entry has
        // none for single sets.
        collection.RepeatableRewards = CardsCollectionRepeatableRewardsDto{.ClearSafeStars = true,
            .ClearSafeCooldown = true,
            .Rewards = {GetRewards(2, true), GetRewards(3, true), GetRewards(4, false)}};
    }
    return collection;
}

// Weights of the rarities from one star to five.
static Map<CardRarityType, int32_t> Rarities(const std::array<int32_t, 5>& weights)
{
    Map<CardRarityType, int32_t> chances;
    // Indexing with the value less one needs enum values from 1 to 5; others would reach outside
    // the array. A weight of 0 still gets its entry in the map.
    for (CardRarityType rarity : EnumValues<CardRarityType>())
        chances[rarity] = weights[static_cast<size_t>(rarity) - 1];
    return chances;
}

// The cast takes the number of the pack type as a rarity, so both enums must number their grades
// alike.
static CardPackDto MakePack(CardPackType type, std::string_view name, List<CardPackItemDto> furtherCards,
    const std::array<int32_t, 5>& boosterWeights)
{
    // One card of the pack's own rarity is certain.
    CardRarityType rarity = static_cast<CardRarityType>(type);
    // "common" gives the key "season_common_s1" and the root "season_common"; rewards and chests
    // refer to the root.
    CardPackDto pack{.Key = fmt::format("season_{}_s1", name),
        .RootKey = fmt::format("season_{}", name),
        .Type = type,
        .CollectionType = CardCollectionType::Season,
        .Cards = {{.Count = 1, .RarityChances = {{rarity, 1}}}},
        .BoosterRarityChances = Rarities(boosterWeights)};
    pack.Cards.Append(furtherCards);
    return pack;
}

List<CardPackDto> CardsTestData::GetPacksData()
{
    using enum CardRarityType;
    auto cards = [](int32_t count, const std::array<int32_t, 5>& weights) {
        return List<CardPackItemDto>{{.Count = count, .RarityChances = Rarities(weights)}};
    };
    auto either = [](CardRarityType a, CardRarityType b) {
        return CardPackItemDto{.Count = 1, .RarityChances = {{a, 50}, {b, 50}}};
    };
    return {
        MakePack(CardPackType::Common, "common", cards(1, {70, 25, 4, 1, 0}), {50, 20, 20, 10, 0}),
        MakePack(CardPackType::Uncommon, "uncommon", cards(2, {40, 40, 15, 5, 0}), {20, 50, 20, 10, 0}),
        MakePack(CardPackType::Rare, "rare", cards(2, {30, 30, 30, 7, 3}), {20, 20, 50, 10, 0}),
        MakePack(CardPackType::Epic, "epic", cards(3, {15, 20, 25, 25, 5}), {0, 20, 20, 50, 10}),
        MakePack(CardPackType::Legendary, "legendary",
            {either(Star1, Star2), either(Star2, Star3), either(Star3, Star4), either(Star4, Star5)},
            {0, 10, 20, 20, 50}),
    };
}

List<CardRepeatsSafeDto> CardsTestData::GetRepeatsSafeData()
{
    auto cooldown = [](int32_t minutes, int64_t price) {
        return CardRepeatsSafeCooldownDto{
            .OpensCount = 3, .Time = TimeSpan(0, minutes, 0), .SkipPrice = {{MoneyItem(), price}}};
    };
    // Each size costs ten times the stars of the next smaller one and pays ten times as much: 1,
    // 10 and 100 stars for 70, 700 and 7000 money. "Small" sets no cooldown.
    return {{.Key = "default",
        .Items = {
            {.Key = "Large",
                .StarsPrice = 100,
                .CompleteRewards = MoneyAndDice(7000, 700),
                .Cooldown = cooldown(10, 1000)},
            {.Key = "Medium",
                .StarsPrice = 10,
                .CompleteRewards = MoneyAndDice(700, 70),
                .Cooldown = cooldown(1, 100)},
            {.Key = "Small", .StarsPrice = 1, .CompleteRewards = MoneyAndDice(70, 7)},
        }}};
}

CardSetsDto CardsTestData::GetCardItems()
{
    using enum CardRarityType;
    // Rarity goes by the place in the set: places 1 to 3 have one star, 8 has four and 9 has five.
    // The array needs an entry for each pass of the inner loop.
    constexpr CardRarityType rarities[] = {Star1, Star1, Star1, Star2, Star2, Star3, Star3, Star4, Star5};

    CardSetsDto sets{.Key = "season_default",
        .CollectionRootKey = "season_default",
        .Icon = "Season_default_icon",
        .Name = "Season_default_name"};
    for (int i = 1; i <= 4; ++i) {
        std::string setKey = fmt::format("Set_{}", i);
        CardSetDto set{
            .SetKey = setKey, .Icon = setKey + "_icon", .Name = setKey + "_name", .Style = setKey + "_style"};
        for (int j = 1; j <= 9; ++j) {
            std::string key = fmt::format("Card_{}_{}", i, j);
            set.Cards.push_back(
                {.Key = key, .Rarity = rarities[j - 1], .Icon = key + "_icon", .Name = key + "_name"});
        }
        sets.Sets.push_back(std::move(set));
    }
    return sets;
}

}
