/*
 * Tells the CellType of a cell by testing its concrete kind against one record after another, so
 * that rules can compare types instead of casting.
 */
#include "shared/board/CellDto.h"

#include "shared/board/NotImplementedException.h"

namespace Shared::Board {

CellType GetCellType(const Poly<CellDto>& cell)
{
    if (cell.Is<StartCellDto>())
        return CellType::Start;
    if (cell.Is<BusinessCellDto>())
        return CellType::Business;
    if (cell.Is<BribeCellDto>())
        return CellType::Bribe;
    if (cell.Is<CasinoCellDto>())
        return CellType::Casino;
    if (cell.Is<PoliceCellDto>())
        return CellType::Police;
    if (cell.Is<ShootingGalleryCellDto>())
        return CellType::ShootingGallery;
    if (cell.Is<CommunityChestCellDto>())
        return CellType::CommunityChest;
    if (cell.Is<LawCellDto>())
        return CellType::Law;
    if (cell.Is<DarkScamCellDto>())
        return CellType::DarkScam;
    // A missing cell fails the tests above and ends here too, hence the check before its kind name
    // is read.
    throw NotImplementedException(cell ? std::string(cell.KindName()) : "a missing cell");
}

}
