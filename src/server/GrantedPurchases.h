#pragma once

#include "clients/profile/ItemRecords.h"
#include "sdk/shop/SampleShop.h"

namespace Game {

// Reads the items. Kinds that this version doesn't know are left out, and the player gets the rest.
ItemDefinitionList ToItems(const List<Entity>& entities);
bool KnowsAll(const List<Entity>& entities);

// An order of the sample shop as the profile service hands it over.
Profile::PurchaseDto ToPurchase(const SampleOrder& order);

// The purchases that are granted and that the player hasn't taken yet.
List<Profile::PurchaseDto> GetGranted(const List<SampleOrder>& orders, const List<String>& taken);

}
