#include "game/shop/OfferItemInfo.h"

#include "base/Text.h"

namespace Game {

std::string GetPriceText(const LocalPrice& price, std::string_view gap)
{
    return fmt::format("{}{}{}", price.amount, gap, price.currency);
}

IapPayload MakePayload(const Offer& offer, const PlacementOfferData& from, const std::string& openId)
{
    IapPayload payload;
    payload.TriggerId = NameOf(from.TriggerId);
    payload.TriggerSourceId = NameOf(from.TriggerSourceId);
    payload.OfferExtKey = offer.ExtKey();
    payload.OpenId = openId;
    payload.IsFree = offer.IsFree();
    if (offer.IsAd()) {
        payload.OfferType = OfferType::Ads;
        payload.AdsPlacement = from.Placement;
    }
    return payload;
}

List<Entity> GetSortedEntities(List<Entity> entities, const String& order)
{
    auto rest = entities.begin();
    for (const std::string& id : Split(order, ",")) {
        auto found =
            std::find_if(rest, entities.end(), [&](const Entity& entity) { return entity.id == Trim(id); });
        if (found != entities.end())
            std::rotate(rest++, found, found + 1);
    }
    return entities;
}

}
