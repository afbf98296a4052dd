/*
 * Finds the concrete type of a cell and calls the overload written for it, once for a token
 * entering and once for showing a payout. The cast in each case must fit its cell type, since it
 * decides which overload is chosen.
 */
#include "shared/board/cells/Cells.h"

#include "shared/board/cells/CasinoCell.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/LawCell.h"
#include "shared/board/cells/PayingCells.h"
#include "shared/board/cells/PoliceCell.h"
#include "shared/board/cells/ShootingGalleryCell.h"

namespace Shared::Board {

OutputList ProcessMove(BoardGame& game, const Poly<CellDto>& cell, const CellMove& move)
{
    switch (GetCellType(cell)) {
    case CellType::Start:
        return ProcessMove(game, *cell.As<StartCellDto>(), move);
    case CellType::Business:
        return ProcessMove(game, *cell.As<BusinessCellDto>(), move);
    case CellType::Bribe:
        return ProcessMove(game, *cell.As<BribeCellDto>(), move);
    case CellType::Casino:
        return ProcessMove(game, *cell.As<CasinoCellDto>(), move);
    case CellType::Police:
        return ProcessMove(game, *cell.As<PoliceCellDto>(), move);
    case CellType::ShootingGallery:
        return ProcessMove(game, *cell.As<ShootingGalleryCellDto>(), move);
    case CellType::CommunityChest:
        return ProcessMove(game, *cell.As<CommunityChestCellDto>(), move);
    case CellType::Law:
        return ProcessMove(game, *cell.As<LawCellDto>(), move);
    // Leaves the switch for the return below it, which gives every path a result. A new cell type
    // without a case of its own would end up there too and be taken for a dark scam.
    case CellType::DarkScam:
        break;
    }
    return ProcessMove(game, *cell.As<DarkScamCellDto>(), move);
}

ItemDefinitionList GetItems(const BoardGame& game, const Poly<CellDto>& cell, int32_t multiplier,
    std::optional<DarkScamGameType> gameType)
{
    switch (GetCellType(cell)) {
    case CellType::Start:
        return GetItems(game, *cell.As<StartCellDto>(), multiplier);
    case CellType::Business:
        return GetItems(game, *cell.As<BusinessCellDto>(), multiplier);
    // The bribe overload takes no multiplier, so the one passed in has no effect on what is shown.
    case CellType::Bribe:
        return GetItems(game, *cell.As<BribeCellDto>());
    case CellType::DarkScam:
        if (!gameType)
            throw std::invalid_argument("A dark scam cell pays by game, and none is named");
        return GetItems(game, *cell.As<DarkScamCellDto>(), multiplier, *gameType);
    // Casino, police, shooting gallery, community chest and law cells have no payout to show, so
    // they give an empty list.
    default:
        return {};
    }
}

}
