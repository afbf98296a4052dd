/*
 * Declares the manager that hears the shop's services and passes their news on to the back office.
 * Its handlers are private and get bound in Initialize, so they run when a service announces
 * something. TellTask is public because the opening of a task's popup is noticed by the window
 * analytics and not here. GetSecondsLeft stands outside the class for the same reason: window
 * reports use it without needing the manager.
 */
#pragma once

#include "clients/profile/ItemRecords.h"
#include "features/analytics/AnalyticsEvents.h"
#include "framework/Manager.h"
#include "sdk/shop/logics/BattlePass.h"
#include "sdk/shop/logics/OfferTaskChain.h"
#include "sdk/shop/offers/Offer.h"
#include "server/RpcPayload.h"

#include <set>

namespace ZandorraSDK {
class BattlePassService;
class IapHistory;
class INtpTimer;
class OfferProgressChainService;
class OfferTaskChainService;
class StoreService;
class TriggerOfferService;
struct BattlePassPointsResult;
}

namespace Game {

class BackOffice;
class GameItemsManager;
class GameOffers;
class OfferPrizes;
class ZandorraIapManager;
struct OfferItemInfo;

// Reports purchases, and the player's progress in chains, tasks and passes.
class PurchaseAnalytics : public Manager {
public:
    // The last three arguments depend on the status: Points brings the points added, Claimed both
    // ids, OpenWindow the open id, and Completed none of them.
    void TellTask(const OfferTaskChainInfo& task, OfferTaskStatus status, const String& openId = {},
        const String& transactionId = {}, int64_t points = 0);

protected:
    void Initialize() override;

private:
    void OnBuy(const Offer& offer, const IapPayload& payload);
    void OnTaken(const Profile::PurchaseDto& purchase, const IapPayload& payload);
    void OnGranted(const Profile::PurchaseDto& purchase, const IapPayload& payload);
    // Takes the common base of the click and the purchase events, so that both describe an offer
    // in the same way.
    void Describe(PaidPurchaseEvent& event, const ItemDefinitionList& items, const IapPayload& payload) const;

    void OnOffersShowed(std::string_view placement, const std::vector<OfferItemInfo>& offers);
    void OnChainOfferBought(const String& key, const IapPayload& payload);

    void OnPassPoints(const BattlePassInfo& pass, const BattlePassPointsResult& points);
    // The checkpoint depends on the status: the claimed one for ClaimCheckpoint, the number
    // reached for Unlock and AchieveCheckpoint, and 0 for EarnedPoints.
    void TellPass(const BattlePassInfo& pass, BattlePassStatus status, int64_t checkpoint,
        const String& transactionId = {}, int64_t points = 0);

    // Holds the external keys of advertisements, added just while their event is enabled.
    std::set<std::string> _shownOffers; // since the start

    Inject<BackOffice> _backOffice{this};
    Inject<BattlePassService> _passes{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<IapHistory> _history{this};
    Inject<IContext> _context{this};
    Inject<INtpTimer> _clock{this};
    Inject<OfferPrizes> _prizes{this};
    Inject<OfferProgressChainService> _progressChains{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<StoreService> _store{this};
    Inject<TriggerOfferService> _triggered{this};
    Inject<ZandorraIapManager> _iap{this};
};

// 0 for an offer that stays; none for one that the player can't have now.
std::optional<int64_t> GetSecondsLeft(const OfferItemInfo& offer, int64_t now);

}
