#pragma once

#include "game/items/Reward.h"
#include "game/shop/OfferLook.h"
#include "sdk/shop/offers/OfferState.h"
#include "sdk/shop/orders/IStore.h"
#include "server/RpcPayload.h"
#include "shared/Items.h"

namespace Game {

// The places of the game that have offers, as the catalogue calls them.
namespace OfferPlacement {
inline constexpr std::string_view Shop = "shop";
inline constexpr std::string_view ShopBundle = "ShopBundle";
inline constexpr std::string_view NoDice = "noDice";
inline constexpr std::string_view NoMoney = "noMoney";
inline constexpr std::string_view NoDiceChooseOne = "NoDiceChooseOne";
inline constexpr std::string_view NoMoneyChooseOne = "NoMoneyChooseOne";
inline constexpr std::string_view AdsNoDice = "AdsNoDice";
inline constexpr std::string_view AdsNoMoney = "AdsNoMoney";
inline constexpr std::string_view MainScreen = "MainScreen";
inline constexpr std::string_view MainScreenTrigger = "MainScreenTrigger";
inline constexpr std::string_view SessionStart = "SessionStart";
inline constexpr std::string_view Endless = "Endless";

// For advertisements. The settings with their limits use the same names.
inline constexpr std::string_view NoDiceAds = "noDiceAds";
inline constexpr std::string_view BoardReward = "BoardReward";
inline constexpr std::string_view BoardRewardIcon = "BoardRewardIcon";
inline constexpr std::string_view BoardRewardPopup = "BoardRewardPopup";
inline constexpr std::string_view AdsShutDown = "AdsShutDown";
inline constexpr std::string_view AdsBankHeist = "AdsBankHeist";
inline constexpr std::string_view AdsCityUpgrade = "AdsCityUpgrade";
inline constexpr std::string_view AdsSpinWheel = "AdsSpinWheel";
}

RECORD(OfferAdditionalData, OfferLook,
    (String) EntitiesOrder, // ids of the items that come first: "Dice,Income"
    (String) Grid,          // how the items lie: an OfferGrid
    (Game::OfferType) OfferType,
    (String) PrefabName, // its card in the shop, or the bird that brings it: `AddBundleViews`, `AddMorvikAdView`
    (int64_t) FirstPurchaseBonus); // the part of the first item that only the first purchase brings

// An offer as a card shows it.
struct OfferItemInfo {
    ZandorraSDK::Offer Offer;
    OfferState State;
    OfferAdditionalData Look;
    ItemDefinitionList Items;
    LocalPrice Price;
    std::optional<int64_t> End; // in Unix seconds; none: it stays

    const String& Key() const { return Offer.Key(); }
    int32_t Priority() const { return Offer.Data().priority; }
    // The player can have it now. An offer that has come at a moment of the game stays until its own end.
    bool IsThere() const { return Offer.IsTriggered() || State.status == OfferStatus::Available; }
    bool IsGift() const { return Offer.IsFree() && State.status == OfferStatus::Available; }
    Rewards ToRewards() const; // for cells that only show them, in the offer's own order
};

// How the things in an offer lie: the first number counts them, the second tells the ways apart.
ENUM(OfferGrid,
    (Offer_Basic_1_1),
    (Offer_Basic_2_1),
    (Offer_Basic_3_1),
    (Offer_Basic_3_2),
    (Offer_Basic_4_1),
    (Offer_Basic_4_2),
    (Offer_Basic_4_3),
    (Offer_Basic_5_1),
    (Offer_Basic_5_2),
    (Offer_Basic_6_1));

// How many of the first things lie in the upper row. The others lie below. None hides a picture that
// designers have chosen.
size_t CountAbove(const OfferItemInfo& offer);

// "$0.99", or "0.99 USD" if the store has no words for it.
std::string GetPriceText(const LocalPrice& price, std::string_view gap = " ");

// Where a purchase was begun, and what had led there.
ENUM(PurchaseTriggerId, (Undefined), (Bank), (OfferPopup), (OfferIcon));
ENUM(PurchaseTriggerSourceId,
    (Undefined),
    (Manual),
    (Login),
    (Board),
    (NoDice),
    (NoMoney),
    (ThrowSoft),
    (ThrowHard));

struct PlacementOfferData {
    std::string_view Placement;
    PurchaseTriggerId TriggerId = PurchaseTriggerId::Undefined;
    PurchaseTriggerSourceId TriggerSourceId = PurchaseTriggerSourceId::Undefined;
};

// What a service has signed for an advertisement. The order takes it back to the service.
RECORD(AdsPayload, Record, (Nested<SignedPayload<Shared::AdsPlacement>>) Placement);

// What a window says about a purchase that begins there. By its own `openId` the window recognises the
// purchase later.
IapPayload MakePayload(const Offer& offer, const PlacementOfferData& from, const std::string& openId);

// The entities whose ids `order` lists come first.
List<Entity> GetSortedEntities(List<Entity> entities, const String& order);

}
