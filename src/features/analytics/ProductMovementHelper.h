#pragma once

#include "clients/NotifyMessage.h"
#include "server/RpcPayload.h"
#include "shared/board/CellDto.h"
#include "shared/board/TurnOutputs.h"

// The names that analytics have for the reasons why the player gets or spends something. Empty: it isn't
// reported, or not here.
namespace Game::ProductMovementHelper {

// By the request that has caused it. Only messages have a source.
std::string GetTriggerSourceId(const Poly<RpcPayload>& cause, std::optional<OperationSource> source = {});
std::string GetTriggerSourceId(const Poly<Record>& request, const Poly<RpcPayload>& payload);

// For what a cell of the board pays.
std::string GetTriggerSourceId(const Board::CellItemsOutput& output, const Poly<Board::CellDto>& cell);

// "District_1" to "District_7"
std::string GetDistrictSourceId(const CityUpgradePayload& upgrade);

}
