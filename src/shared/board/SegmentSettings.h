#pragma once

#include "shared/Boosters.h"
#include "shared/board/CubesDto.h"

// Settings for the whole board and for segments of players.
namespace Shared::Board {

RECORD(CommonScopeDto, Record,
    (String) DefaultSegmentKey,
    (Nested<CubesDto>) Cubes,
    (int32_t) ShutDownFriendsCount,
    (int32_t) ShutDownRevengeCount);

// The throw multiplier that a session begins with, by the dice that the player holds. Both ends belong to it.
RECORD(DicesSessionMultiplierDto, Record,
    (int32_t) DicesFrom,
    (int32_t) DicesTo,
    (int32_t) Multiplier);

RECORD(DicesDto, Record,
    (int32_t) DefaultDices, // of a new player
    (int32_t) Limit,        // of the refill
    (int32_t) RefillAmount,
    (TimeSpan) RefillTime,
    (List<DicesMultiplierDto>) Multipliers,
    (List<DicesSessionMultiplierDto>) SessionMultipliers);

RECORD(CommunityChestDto, Record, (TimeSpan) CooldownTime);

// Keys of the settings that hold for the players whom the filters match.
RECORD(CommonSegmentDto, Record,
    (String) Key,
    (Json) Filters,
    (String) IncomeKey,
    (String) DiceIncomeKey,
    (Nested<DicesDto>) Dices,
    (Nested<CommunityChestDto>) CommunityChest,
    (String) StarsKey,
    (String) ShieldsKey,
    (String) SpyHuntsKey,
    (List<String>) BoardCellKeys, // the board, cell by cell
    (List<String>) EventPointKeys,
    (List<String>) EventPointVisualKeys,
    (String) PredefinedKey);

}
