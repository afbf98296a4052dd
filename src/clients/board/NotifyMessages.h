#pragma once

#include "clients/NotifyMessage.h"
#include "shared/board/DicesState.h"

// What the board service tells on its own, in the container `Scope`. `NotifyType` names each message's type.
namespace Shared::Board {

struct BoardNotifyMessage : BaseNotifyMessage {
    static constexpr std::string_view Scope = "tarvo-board";

    FIELDS(BaseNotifyMessage)
};

RECORD(DicesUpdateNotifyMessage, BoardNotifyMessage,
    (std::optional<Shared::OperationSource>) OperationSource,
    (Nested<Board::DicesState>) DicesState, // after the change
    (int64_t) DeltaValue,
    (int64_t) RefillValue);

RECORD(FortuneWheelNotifyMessage, BoardNotifyMessage, (Nested<SignedPayload<Shared::AdsPlacement>>) AdsPlacement);

// Tells that one of the player's shields is gone.
RECORD(ShieldRemoveNotifyMessage, BoardNotifyMessage);

}
