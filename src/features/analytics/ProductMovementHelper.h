#pragma once

#include "clients/NotifyMessage.h"
#include "server/RpcPayload.h"
#include "shared/board/CellDto.h"
#include "shared/board/TurnOutputs.h"

// Names the reasons why the player gets or spends something, as analytics know them. An empty name means that
// it isn't reported, or not here.
namespace Game::ProductMovementHelper {

// These name the reason by the request that has led to it. Only messages have a source.
std::string GetTriggerSourceId(const Poly<RpcPayload>& cause, std::optional<OperationSource> source = {});
std::string GetTriggerSourceId(const Poly<Record>& request, const Poly<RpcPayload>& payload);

// Names what a cell of the board pays.
std::string GetTriggerSourceId(const Board::CellItemsOutput& output, const Poly<Board::CellDto>& cell);

// Returns "District_1" to "District_7".
std::string GetDistrictSourceId(const CityUpgradePayload& upgrade);

}
