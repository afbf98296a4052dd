#pragma once

#include "shared/board/GameConfig.h"
#include "shared/board/Rules.h"

namespace Shared::Samples {

// A board of 36 cells with all features on.
namespace EngineTestData {

Board::GameConfig GetConfig(
    Nested<SharedIncomeDto> income = {}, Nested<Board::GamePredefinedDto> predefined = {});
Board::GamePredefinedDto GetPredefinedDto();
List<Poly<Board::CellRuleDto>> GetCellRules();

}

// The rules that the levels of experience open.
namespace BoardRulesTestData {

List<Poly<Board::CellRuleDto>> GetCells();
List<Poly<Board::DiceRuleDto>> GetDices();
List<Board::ShieldRuleDto> GetShields();

}

}
