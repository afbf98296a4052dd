#pragma once

#include "shared/profile/Cards.h"

// A season of 36 cards with its packs, chances and rewards, for tools and tests.
namespace Shared::Samples::CardsTestData {

List<Profile::CardChancesDto> GetChancesData();
Profile::CardCollectionDto GetCollectionData(int32_t index, bool isRepeatable);
List<Profile::CardPackDto> GetPacksData();
List<Profile::CardRepeatsSafeDto> GetRepeatsSafeData();
Profile::CardSetsDto GetCardItems();
Profile::CardsCollectionRewardsDto GetRewards(int32_t index, bool overrideSets);

}
