#pragma once

#include "framework/Manager.h"
#include "sdk/files/KitFiles.h"
#include "sdk/remoteconfigs/CheckContext.h"
#include "sdk/shop/orders/PurchaseResult.h"

namespace ZandorraSDK {

class OfferService;

// Money that the player has spent, in dollars; times are Unix seconds. All is 0 before the first purchase.
struct IapHistoryStats {
    int32_t firstDepositTime = 0;
    int32_t lastDepositTime = 0;
    int32_t depositCount = 0;

    struct Sums {
        float last = 0;
        float max = 0;
        float lifetime = 0;
        float average = 0;
        float averageLast3 = 0;
    };
    Sums paid;
    Sums prices; // the same for what the products cost
};

struct IapHistoryPendingOrder {
    String orderId;
    String productKey; // the store's name of the product
    String offerKey;
};

// The player's orders as the server knows them, in a file of their own, since years bring thousands. Deposits
// are those that were really paid for.
class IapHistory final : public Manager {
public:
    Task<> Load();                            // as it was when the game ended
    void TakePlayer(int64_t userId);          // forgets the orders of anybody else
    uint64_t Nonce() const { return _nonce; } // by which the server knows what has changed

    const std::vector<IapHistoryOrder>& GetDeposits() const { return _deposits; } // the oldest first
    const IapHistoryStats& GetStats() const { return _stats; }
    const std::shared_ptr<const Ids>& GetBoughtOffers() const { return _boughtOffers; } // their keys
    std::vector<int64_t> GetPurchaseTimes(const String& offerKey) const { return _purchases.Get(offerKey); }

    const IapHistoryOrder* Find(const String& orderId) const;
    std::optional<PurchaseResult> GetPurchaseResult(const String& orderId) const; // of a completed one

    // These list the orders for games that show them, the oldest first.
    std::vector<PurchaseResult> GetCompletedPurchaseResults() const;
    std::vector<PurchaseResult> GetApprovedPurchaseResults() const;
    std::vector<IapHistoryPendingOrder> GetPendingPurchaseResults() const; // neither paid nor cancelled yet

    // Adds orders. Each takes the place of an older one with its id. The server's answers have a nonce too.
    void Add(const List<IapHistoryOrder>& orders, std::optional<uint64_t> nonce = {});

    void Refresh(); // after the catalogue has changed

private:
    using OrderRef = std::shared_ptr<const IapHistoryOrder>; // what a worker writes never changes

    std::vector<PurchaseResult> GetPurchaseResults(PurchaseHistoryStatus status) const;
    bool TakeFlags();
    void Count();
    void Save();

    Inject<KitFiles> _files{this};
    Inject<OfferService> _offers{this};

    std::optional<int64_t> _userId;
    uint64_t _nonce = 0;
    std::vector<OrderRef> _orders;

    std::vector<IapHistoryOrder> _deposits;
    IapHistoryStats _stats;
    std::shared_ptr<const Ids> _boughtOffers = std::make_shared<const Ids>();
    Map<String, std::vector<int64_t>> _purchases; // their times, by offer
};

}
