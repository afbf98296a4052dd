#pragma once

#include "shared/Protocol.h"

// Other players as targets of bank heists, shut-downs (attacks on a city) and spy hunts.
namespace Shared::Board {

// The service holds the target until the player asks for it again or it lapses.
RECORD(ReservationDto, Record,
    (std::optional<int64_t>) OpponentId,
    (DateTime) ProlongateAt);

RECORD(BankHeistReservationDto, ReservationDto);
RECORD(ShutDownReservationDto, ReservationDto);
RECORD(SpyHuntReservationDto, ReservationDto, (int32_t) CellIndex);

// What lets the player attack a city. Whoever chooses another target trades it for a new one.
RECORD(ShutDownTicket, Record,
    (Nested<ShutDownReservationDto>) Reservation,
    (Signed<ShutDownPayload>) Payload,
    (Secret) Signature);

// A player who attacked and can be attacked back.
RECORD(RevengeDto, Record,
    (int64_t) OpponentId,
    (int32_t) AttacksCount,
    (DateTime) LastAttack);

RECORD(BankHeistFriendsResponse, Record, (List<int64_t>) FriendIds);
RECORD(BankHeistFriendsRequest, PayloadRequest<BankHeistFriendsResponse>);

RECORD(BankHeistReserveResponse, Record, (Nested<BankHeistReservationDto>) Reservation);
RECORD(BankHeistReserveRequest, PayloadRequest<BankHeistReserveResponse>);

RECORD(BankHeistReserveRandomResponse, Record, (Nested<BankHeistReservationDto>) Reservation);
RECORD(BankHeistReserveRandomRequest, PayloadRequest<BankHeistReserveRandomResponse>);

RECORD(BankHeistReserveFriendResponse, Record, (Nested<BankHeistReservationDto>) Reservation);
RECORD(BankHeistReserveFriendRequest, PayloadRequest<BankHeistReserveFriendResponse>, (int64_t) FriendId);

RECORD(ShutDownFriendsResponse, Record, (List<int64_t>) FriendIds);
RECORD(ShutDownFriendsRequest, PayloadRequest<ShutDownFriendsResponse>, (std::optional<int32_t>) Limit);

RECORD(ShutDownRevengesResponse, Record, (List<RevengeDto>) Revenges);
RECORD(ShutDownRevengesRequest, PayloadRequest<ShutDownRevengesResponse>, (std::optional<int32_t>) Limit);

RECORD(ShutDownReserveResponse, Record, (Nested<ShutDownReservationDto>) Reservation);
RECORD(ShutDownReserveRequest, PayloadRequest<ShutDownReserveResponse>,
    (Signed<ShutDownPayload>) Payload,
    (Secret) Signature);

RECORD(ShutDownReserveRandomResponse, ShutDownTicket);
RECORD(ShutDownReserveRandomRequest, PayloadRequest<ShutDownReserveRandomResponse>,
    (Signed<ShutDownPayload>) Payload,
    (Secret) Signature);

RECORD(ShutDownReserveFriendResponse, ShutDownTicket);
RECORD(ShutDownReserveFriendRequest, PayloadRequest<ShutDownReserveFriendResponse>,
    (Signed<ShutDownPayload>) Payload,
    (Secret) Signature,
    (int64_t) FriendId);

RECORD(ShutDownReserveRevengeResponse, ShutDownTicket);
RECORD(ShutDownReserveRevengeRequest, PayloadRequest<ShutDownReserveRevengeResponse>,
    (Signed<ShutDownPayload>) Payload,
    (Secret) Signature,
    (int64_t) OpponentId);

RECORD(SpyHuntReserveResponse, Record, (List<SpyHuntReservationDto>) Reservations);
RECORD(SpyHuntReserveRequest, PayloadRequest<SpyHuntReserveResponse>);

}
