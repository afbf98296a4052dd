/*
 * Steers the dice towards chosen cells and reserves targets for heists, shut-downs and spy hunts,
 * with an opponent id that may be left out.
 */
#pragma once

#include "clients/board/MatchRecords.h"
#include "shared/board/CellDto.h"

// For development builds.
namespace Shared::Board {

RECORD(CheatCubesStrategyResponse, Record);
// The cells that the dice shall aim at; missing: none any more.
RECORD(CheatCubesStrategyRequest, PayloadRequest<CheatCubesStrategyResponse>, (List<CellType>) TargetCellTypes);

RECORD(CheatBankHeistReserveResponse, Record, (Nested<BankHeistReservationDto>) Reservation);
RECORD(CheatBankHeistReserveRequest, PayloadRequest<CheatBankHeistReserveResponse>, (std::optional<int64_t>) OpponentId);

// Holds a reservation without payload or signature, unlike a `ShutDownTicket`, so an attack
// request cannot be filled from this response alone.
RECORD(CheatShutDownReserveResponse, Record, (Nested<ShutDownReservationDto>) Reservation);
RECORD(CheatShutDownReserveRequest, PayloadRequest<CheatShutDownReserveResponse>, (std::optional<int64_t>) OpponentId);

RECORD(CheatSpyHuntReserveResponse, Record, (Nested<SpyHuntReservationDto>) Reservation);
RECORD(CheatSpyHuntReserveRequest, PayloadRequest<CheatSpyHuntReserveResponse>, (std::optional<int64_t>) OpponentId);

}
