/*
 * Changes the player's experience and items directly, and finishes seasons, milestones and card
 * collections. The answers reuse records of ordinary play, such as `SeasonDto` and `MilestoneDto`.
 */
#pragma once

#include "clients/profile/CardRecords.h"
#include "clients/profile/EventRecords.h"
#include "shared/profile/Experience.h"

// For development builds.
namespace Shared::Profile {

RECORD(CheatProfileExperienceResponse, Record, (Nested<ProfileExperienceState>) ExperienceState);
RECORD(CheatProfileExperienceRequest, PayloadRequest<CheatProfileExperienceResponse>, (int32_t) Amount);

RECORD(CheatInventoryCreditResponse, InventoryDeltaResponse);
// Credit and debit are separate calls with the same kind of list, so the direction lies in the
// request's type and not in a sign.
RECORD(CheatInventoryCreditRequest, PayloadRequest<CheatInventoryCreditResponse>, (List<ItemDefinition>) Items);

RECORD(CheatInventoryDebitResponse, InventoryDeltaResponse);
RECORD(CheatInventoryDebitRequest, PayloadRequest<CheatInventoryDebitResponse>, (List<ItemDefinition>) Items);

RECORD(CheatSeasonFinishResponse, Record, (Nested<SeasonDto>) Season);
RECORD(CheatSeasonFinishRequest, PayloadRequest<CheatSeasonFinishResponse>);

RECORD(CheatMilestoneFinishResponse, Record, (Nested<MilestoneDto>) Milestone);
RECORD(CheatMilestoneFinishRequest, PayloadRequest<CheatMilestoneFinishResponse>);

// Adds no field to `CardsPackOpenResponse`, so code that reads an opened pack can read this too.
RECORD(CheatCollectionFinishResponse, CardsPackOpenResponse);
RECORD(CheatCollectionFinishRequest, PayloadRequest<CheatCollectionFinishResponse>,
    (CardCollectionType) CollectionType);

}
