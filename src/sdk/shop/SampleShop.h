#pragma once

#include "base/Event.h"
#include "engine/services/Store.h"
#include "sdk/shop/ShopRequests.h"
#include "sdk/shop/logics/SampleLogics.h"
#include "sdk/shop/offers/OfferCatalogue.h"

namespace ZandorraSDK {

struct SampleOrder : IapHistoryOrder {
    int64_t userId = 0;
    String suffix; // the offer's variant
    Json metaData; // as the game has sent it along
    List<String> logicKeys;
    String token; // of an advertisement: whoever has it has seen that to its end, and gets the order

    FIELDS(IapHistoryOrder, FIELD(userId), FIELD(suffix), FIELD(metaData), FIELD(logicKeys),
        FIELD(token, "token", leftOutWhenNull))
};

// What the sample shop remembers beside its orders.
RECORD(SampleShopData, Record, (uint64_t) Changes, (List<SampleLogic>) Logics, (int64_t) LogicChanges);

// Does what a shop server does, but within the program: for games without a network, and for tests. It takes
// the receipts of the test store only, each for one order, and calls every purchase a test.
class SampleShop final : public Tracked {
public:
    // An order is free or has been paid. Whoever hears it gives the player what was bought.
    Event<const SampleOrder&> GRANTED;

    // A player (the number) has come further with an offer logic.
    Event<int64_t, const OfferProgressNotifyEvent&> PROGRESSED;

    // Sets the catalogue that the shop sells from now on.
    void Restock(OfferResponseData catalogue);
    static OfferResponseData ReadCatalogue(); // that comes with the game

    const OfferCatalogue& Catalogue() const { return _catalogue; }

    // Counts an action of the player for tasks and passes. Their configs and the game agree on the numbers of
    // actions.
    void Report(int64_t userId, int32_t action, int32_t count = 1);

    // Corrects a clock that was ahead: whatever has happened later than now happens now, and ends as much
    // earlier.
    void SetBack();

    // Answers as a server does, which gets texts. These throw ErrorData when they refuse.
    std::string Answer(int64_t userId, std::string_view path, std::string_view body);
    OfferResponseData Answer(int64_t userId, const OfferRequestData& request) const;
    OfferDbResponseData Answer(int64_t userId, const OfferDbRequestData& request) const;
    IapSyncResponseData Answer(int64_t userId, const IapSyncRequestData& request) const;
    OrderResponseData Answer(int64_t userId, const OrderRequestData& request);
    TransactionResponseData Answer(int64_t userId, const TransactionRequestData& request);
    Json Answer(int64_t userId, const RejectRequestData& request);

    // The player gets an offer or just some entities without an order.
    void Pay(int64_t userId, const String& offerKey, const List<Entity>& entities, const Json& metaData);

    // Granted orders stay, for whoever was not there when they were granted. Years bring thousands, and what
    // a worker writes never changes: another takes its place.
    using OrderRef = std::shared_ptr<const SampleOrder>;
    std::vector<OrderRef> OrderRefs;
    List<SampleOrder> Orders() const; // a copy
    void Put(SampleOrder order);      // in place of the one with its id
    OrderRef FindLast(const std::function<bool(const SampleOrder& order)>& matches) const;

    SampleShopData Data;
    String DatabaseUrl; // where the catalogue lies as a database, if it does
    std::function<DateTime()> Now = &DateTime::UtcNow;

private:
    SampleOrder FindPaidOrder(int64_t userId, const String& orderId, const TestReceipt& receipt) const;
    void Grant(SampleOrder& order);
    void Complete(SampleOrder& order); // keeps it, too

    template <class Request> std::string Serve(int64_t userId, std::string_view body);

    OfferResponseData _data;
    OfferCatalogue _catalogue;
    SampleLogics _logics{*this};
};

}
