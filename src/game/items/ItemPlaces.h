#pragma once

#include "shared/Items.h"

// Puts items where they belong if the inventory doesn't hold them.
namespace Game {

class IDicePool {
public:
    virtual ~IDicePool() = default;
    virtual void AddDices(int64_t delta) = 0;
};

class IVan {
public:
    virtual ~IVan() = default;
    virtual void AddItems(const ItemDefinitionList& items, int32_t debitCount) = 0;
};

}
