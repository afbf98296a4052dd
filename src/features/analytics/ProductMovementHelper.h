#pragma once

#include "clients/NotifyMessage.h"
#include "server/RpcPayload.h"
#include "shared/board/CellDto.h"
#include "shared/board/TurnOutputs.h"

// Why something of the player's has moved, as analytics call it. Empty: that isn't reported, or elsewhere.
namespace Game::ProductMovementHelper {

// By what the game had sent to cause it. Only a message names its source.
std::string GetTriggerSourceId(const Poly<RpcPayload>& cause, std::optional<OperationSource> source = {});
std::string GetTriggerSourceId(const Poly<Record>& request, const Poly<RpcPayload>& payload);

// On the board.
std::string GetTriggerSourceId(const Board::CellItemsOutput& output, const Poly<Board::CellDto>& cell);

// "District_1" to "District_7"
std::string GetDistrictSourceId(const CityUpgradePayload& upgrade);

}
