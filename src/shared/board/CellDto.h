#pragma once

#include "shared/Items.h"

// The cells of the board as the settings describe them.
namespace Shared::Board {

ENUM(CellType,
    (Start, 1),
    (Business),
    (Bribe),
    (Casino),
    (Police),
    (ShootingGallery),
    (CommunityChest),
    (Law),
    (DarkScam));

// Income multipliers scale the player's income in the current city. A negative one makes the player pay.
RECORD(CellDto, Record, (String) Key);
RECORD(StartCellDto, CellDto, (int32_t) IncomeMultiplier);
RECORD(BusinessCellDto, CellDto, (int32_t) IncomeMultiplier);
RECORD(BribeCellDto, CellDto, (int32_t) BribeMultiplier);
RECORD(CommunityChestCellDto, CellDto, (int32_t) IncomeMultiplier);

RECORD(CasinoCellResultTemplateDto, Record,
    (ItemType) Template,
    (int32_t) Count); // the exact number of slots

RECORD(CasinoCellRewardDto, Record,
    (List<CasinoCellResultTemplateDto>) ResultTemplates, // all must hold
    (int32_t) IncomeMultiplier,
    (ItemDefinitionList) Items);

RECORD(CasinoCellDto, CellDto,
    (int32_t) SlotsCount,
    (List<ItemType>) ItemTemplates, // what a slot can show; twice in the list is twice as likely
    (List<CasinoCellRewardDto>) Rewards);

RECORD(PoliceCellDto, CellDto,
    (int32_t) ThrowsCount,
    (int32_t) SuccessProbability,
    (int32_t) FineProbability,
    (int32_t) CellMultiplierDefault,
    (int32_t) CellMultiplierMax,
    (ItemDefinitionList) Items,
    (int32_t) FineMultiplier);

RECORD(ShootingGalleryItemCellDto, Record,
    (String) Key,
    (int32_t) ItemsCount,
    (int32_t) Probability,
    (int32_t) IncomeMultiplier,
    (int32_t) Bullets); // that a hit wins

RECORD(ShootingGalleryCellDto, CellDto,
    (int32_t) InitialBullets,
    (float) MoveSpeed,
    (List<ShootingGalleryItemCellDto>) Items,
    (List<String>) Icons);

ENUM(LawType, (Reward), (Penalty), (Relocation));

RECORD(LawItemCellInfoDto, Record,
    (String) Name,
    (String) Description,
    (String) Result,
    (String) Icon,
    (String) Background);

// A card.
RECORD(LawItemCellDto, Record,
    (String) Key,
    (int32_t) Probability,
    (LawType) Type,
    (std::optional<CellType>) RelocationCellType, // the token goes on to the next cell of this type
    (int32_t) IncomeMultiplier,
    (ItemDefinitionList) Items,
    (Nested<LawItemCellInfoDto>) Info);

RECORD(LawCellDto, CellDto, (List<LawItemCellDto>) Laws);

ENUM(DarkScamGameType, (BankHeist), (ShutDown));
ENUM(BankHeistType, (Small), (Medium), (Large));

// A kind of bag.
RECORD(DarkScamBankHeistItemDto, Record,
    (String) Key,
    (BankHeistType) Type,
    (int32_t) ItemsCount,
    (int32_t) IncomeMultiplier);

RECORD(DarkScamBankHeistDto, Record,
    (int32_t) CollectCount, // bags of one kind that win its prize
    (List<DarkScamBankHeistItemDto>) Items);

RECORD(DarkScamShutDownDto, Record,
    (int32_t) ShieldOnMultiplier,
    (int32_t) ShieldOffMultiplier,
    (int32_t) BonusMultiplier,
    (float) BonusTargetSize,
    (float) BonusMoveSpeed);

RECORD(DarkScamCellDto, CellDto,
    (Map<DarkScamGameType, int32_t>) GamesProbability, // drawn in the order of the settings
    (Nested<DarkScamBankHeistDto>) BankHeist,
    (Nested<DarkScamShutDownDto>) ShutDown);

KINDS(CellDto, StartCellDto, BusinessCellDto, BribeCellDto, CasinoCellDto, PoliceCellDto, ShootingGalleryCellDto,
    CommunityChestCellDto, LawCellDto, DarkScamCellDto);

// What the service itself remembers of a cell. The rules neither read nor write it.
RECORD(CellStateDto, Record, (String) Key);
RECORD(BusinessCellStateDto, CellStateDto, (String) PlayerId);

// Throws for a missing cell.
CellType GetCellType(const Poly<CellDto>& cell);

}
