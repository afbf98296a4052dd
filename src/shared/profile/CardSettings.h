#pragma once

#include "shared/Items.h"

// Card collections as the settings describe them. Ranges begin at their `From` and end before their `To`; the
// first one that fits holds.
namespace Shared::Profile {

ENUM(CardCollectionType, (Permanent), (Season));
ENUM(CardPackType, (Common, 1), (Uncommon), (Rare), (Epic), (Legendary));
ENUM(CardRarityType, (Star1, 1), (Star2), (Star3), (Star4), (Star5)); // its number is the card's stars

RECORD(CardCollectionSegmentDto, Record,
    (String) Key,
    (Json) Filters,
    (List<String>) CardCollectionKeys,
    (List<String>) CardPackKeys);

RECORD(CardsCollectionRewardsDto, Record,
    (List<ItemDefinition>) CollectionRewards,
    (List<ItemDefinition>) IntroRewards,
    (Map<String, List<ItemDefinition>>) SetRewards);

// A completed collection can be played again, with rewards of its own for each round.
RECORD(CardsCollectionRepeatableRewardsDto, Record,
    (bool) ClearSafeStars,
    (bool) ClearSafeCooldown,
    (bool) ClearIntroReward,
    (List<CardsCollectionRewardsDto>) Rewards);

// Other chances for a while, counted from the start of the collection.
RECORD(CardsCollectionChancesDto, Record,
    (TimeSpan) Offset,
    (TimeSpan) Duration,
    (String) ChancesKey);

RECORD(CardCollectionAdaptiveNewChanceDto, Record,
    (float) MaxNewChance,
    (float) ProgressFrom,
    (float) ProgressTo);

RECORD(CardCollectionAdaptivePackChanceDto, Record,
    (float) DeltaChance,
    (float) ProgressFrom,
    (float) ProgressTo);

// How the chance of a new card grows with each pack that had none.
RECORD(CardCollectionAdaptivePackDeltaChancesDto, Record,
    (float) DeltaChance,
    (List<CardCollectionAdaptivePackChanceDto>) DeltaChanceOverrides);

RECORD(CardCollectionAdaptivePackProtectionDto, Record,
    (int32_t) ProtectionCounter,
    (float) ProgressFrom,
    (float) ProgressTo);

// After how many packs without a new card the next one must have one.
RECORD(CardCollectionAdaptivePackProtectionsDto, Record,
    (int32_t) NewCardsLimit, // off when no more cards than this are lacking
    (int32_t) ProtectionCounter,
    (List<CardCollectionAdaptivePackProtectionDto>) ProtectionCounterOverrides);

RECORD(CardCollectionAdaptivePackDto, Record,
    (Nested<CardCollectionAdaptivePackDeltaChancesDto>) DeltaChance,
    (Nested<CardCollectionAdaptivePackProtectionsDto>) Protection);

// The weight of a lacking card by how many its set lacks.
RECORD(CardCollectionAdaptiveSetCompletionInfoDto, Record,
    (int32_t) MissedFrom,
    (int32_t) MissedTo,
    (float) Modifier);

// Steers the chance of new cards by the player's progress.
RECORD(CardCollectionAdaptiveDto, Record,
    (float) BaseNewChance,
    (float) MinNewChance,
    (float) MaxNewChance,
    (List<CardCollectionAdaptiveNewChanceDto>) MaxNewChanceOverride,
    (float) CardsProgressWeight,
    (float) StarsProgressWeight,
    (Nested<CardCollectionAdaptivePackDto>) FreePack,
    (Nested<CardCollectionAdaptivePackDto>) PaidPack,
    (List<CardCollectionAdaptiveSetCompletionInfoDto>) SetCompletions);

RECORD(CardCollectionDto, Record,
    (String) Key,
    (String) RootKey, // shared by the variants of one collection
    (CardCollectionType) Type,
    (Nested<CardsCollectionRewardsDto>) Rewards,
    (Nested<CardsCollectionRepeatableRewardsDto>) RepeatableRewards,
    (String) RepeatsSafeKey,
    (String) DefaultChancesKey,
    (bool) DropDuplicates, // one pack may hold a card twice
    (List<CardsCollectionChancesDto>) OverrideChanceKeys,
    (Nested<CardCollectionAdaptiveDto>) Adaptive);

RECORD(CardChancesDto, Record,
    (String) Key,
    (int32_t) DefaultChance,
    (Map<String, int32_t>) Chances); // weights by card

// Cards of one pack that are drawn alike.
RECORD(CardPackItemDto, Record,
    (int32_t) Count,
    (Map<CardRarityType, int32_t>) RarityChances);

RECORD(CardPackDto, Record,
    (String) Key,
    (String) RootKey, // the kind of pack that items name
    (CardPackType) Type,
    (CardCollectionType) CollectionType,
    (List<CardPackItemDto>) Cards,
    (Map<CardRarityType, int32_t>) BoosterRarityChances,
    (Map<CardRarityType, float>) InfoRarityChances);

RECORD(CardRepeatsSafeCooldownDto, Record,
    (int32_t) OpensCount, // from this opening on each one locks the safe
    (TimeSpan) Time,
    (List<ItemDefinition>) SkipPrice);

// Cards that come again turn into stars, which open safes.
RECORD(CardRepeatsSafeItemDto, Record,
    (String) Key,
    (int64_t) StarsPrice,
    (List<ItemDefinition>) CompleteRewards,
    (Nested<CardRepeatsSafeCooldownDto>) Cooldown);

RECORD(CardRepeatsSafeDto, Record,
    (String) Key,
    (List<CardRepeatsSafeItemDto>) Items);

RECORD(CardItemDto, Record,
    (String) Key,
    (CardRarityType) Rarity,
    (String) Icon,
    (String) Name);

RECORD(CardSetDto, Record,
    (String) SetKey,
    (List<CardItemDto>) Cards,
    (String) Icon,
    (String) Name,
    (String) Style);

// The album of a collection.
RECORD(CardSetsDto, Record,
    (String) Key,
    (String) CollectionRootKey,
    (List<CardSetDto>) Sets,
    (String) Icon,
    (String) Name);

}
