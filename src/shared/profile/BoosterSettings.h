/*
 * Declares the settings records for boosters and for the events that grant them. One base record
 * carries the key, lifetime, weight and artwork names, and each kind derives from it, with fields
 * of its own where it needs them. An event divides into segments, and a segment refers to its
 * booster by key alone, so events and boosters are otherwise separate.
 */
#pragma once

#include "shared/Boosters.h"

// Boosters and the events that grant them, as the settings describe them.
namespace Shared::Profile {

RECORD(BoosterDefinitionDto, Record,
    (String) Key,
    (String) RootKey,
    (TimeSpan) Lifetime,
    (int64_t) Weight, // of several active ones of a kind the heaviest works
    (String) RewardIconName,
    (String) RewardIconGlow,
    (String) HudIconName,
    (String) HudButtonName,
    (String) SpineAnimationName);

RECORD(CheckPointsMultiplierBoosterDefinitionDto, BoosterDefinitionDto,
    (double) Multiplier,
    (String) IconNamePack,
    (String) SpineAnimationSkin,
    (String) SpineAnimationSkinPack,
    (String) PackColor);

RECORD(UnlimitedDicesBoosterDefinitionDto, BoosterDefinitionDto, (String) ObjectPrefab);
RECORD(PoliceEscapeBoosterDefinitionDto, BoosterDefinitionDto);

RECORD(CardPackBoosterDefinitionDto, BoosterDefinitionDto,
    (double) Multiplier,
    (String) MultiplierText);

RECORD(DiceMultiplierBoosterDefinitionDto, BoosterDefinitionDto, (List<DicesMultiplierDto>) Multipliers);

RECORD(BoardMoneyBoosterDefinitionDto, BoosterDefinitionDto,
    (double) Multiplier,
    (String) MultiplierText);

// Names all six records derived from the base above; keep it in step when adding or removing a
// kind.
KINDS(BoosterDefinitionDto, CheckPointsMultiplierBoosterDefinitionDto, UnlimitedDicesBoosterDefinitionDto,
    PoliceEscapeBoosterDefinitionDto, CardPackBoosterDefinitionDto, DiceMultiplierBoosterDefinitionDto,
    BoardMoneyBoosterDefinitionDto);

// Has filters of its own, apart from those of the event that holds it.
RECORD(BoosterEventSegmentDto, Record,
    (String) SegmentKey,
    (Json) Filters,
    (String) BoosterKey);

RECORD(BoosterEventDto, Record,
    (String) Key,
    (String) IconName,
    (Json) Filters,
    (List<BoosterEventSegmentDto>) Segments);

}
