/*
 * Helps cards and windows to present an offer: its items as rewards, their split into two rows,
 * the price text, and the order of entities. It also makes the payload that tells where a purchase
 * began. The functions keep no state and work on what they are given.
 */
#include "game/shop/OfferItemInfo.h"

#include "base/Text.h"

namespace Game {

Rewards OfferItemInfo::ToRewards() const
{
    Rewards rewards;
    for (const ItemDefinition& item : Items)
        rewards.push_back({.Item = item});
    return rewards;
}

size_t CountAbove(const OfferItemInfo& offer)
{
    // Indexed by the value of `OfferGrid`, so entries must follow the order of that enum:
    // `Offer_Basic_4_3` is the seventh and puts 2 above.
    constexpr size_t byGrid[] = {0, 0, 0, 1, 1, 0, 2, 1, 2, 3};
    constexpr size_t byCount[] = {0, 0, 0, 0, 1, 1, 3};
    auto grid = ParseEnumIgnoringCase<OfferGrid>(offer.Look.Grid);
    size_t count = offer.Items.size();
    // A known grid wins, then a picture, then the count: 5 items give 1 above, and 7 are past the
    // table and give 7 / 2 = 3.
    size_t above = grid                         ? byGrid[size_t(*grid)]
                   : !offer.Look.Image.empty()  ? 0
                   : count < std::size(byCount) ? byCount[count]
                                                : count / 2;
    // A grid may be meant for more items than the offer has: `Offer_Basic_6_1` with 2 items gives
    // 2, not 3.
    return std::min(above, count);
}

std::string GetPriceText(const LocalPrice& price, std::string_view gap)
{
    return !price.text.empty() ? price.text : fmt::format("{}{}{}", price.amount, gap, price.currency);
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
    // Everything before `rest` is already placed. The rotation moves one entity there and keeps
    // the others in their order: A, B, C, D with "C, A" becomes C, A, B, D. Ids that aren't found
    // are skipped.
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
