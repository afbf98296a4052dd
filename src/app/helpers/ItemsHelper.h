#pragma once

#include "base/Text.h"
#include "shared/Items.h"

namespace Game::ItemsHelper {

using namespace Shared::ItemsHelper;

// How much there is of all items of a type.
inline int64_t GetItemsByType(const ItemDefinitionList& items, ItemType type)
{
    int64_t amount = 0;
    for (const ItemDefinition& item : items)
        amount += GetItemType(item.Template) == type ? item.Amount : 0;
    return amount;
}

// The picture that stands for all items of a type.
inline std::string PictureOf(ItemType type)
{
    return "icon_" + ToLower(NameOf(type));
}

}
