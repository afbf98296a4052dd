/*
 * Joins the entities of the config with those of the pack it names; an unknown pack is logged and
 * adds nothing.
 */
#include "sdk/shop/logics/ConfigLogics.h"

#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

List<Entity> PeriodicContent::GetEntities(const OfferCatalogue& catalogue) const
{
    List<Entity> content = entities;
    if (const EntityPack* pack = catalogue.FindPack(packId))
        content.Append(pack->entities);
    else if (!packId.empty())
        ZandorraDebug::LogError("IAP", "Entity pack with key {} has not been found", packId);
    return content;
}

}
