#include "shared/Inventory.h"

namespace Shared {

template <class... Kind> static Item TemplateOf(const Poly<ItemDto>& item, KindList<Kind...>)
{
    Item result;
    ((item.Is<Kind>() && (result = item.As<Kind>()->Template, true)) || ...);
    return result;
}

Item AsTemplate(const Poly<ItemDto>& item)
{
    return TemplateOf(item, decltype(KindsOf(static_cast<const ItemDto*>(nullptr)))());
}

}
