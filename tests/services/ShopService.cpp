/*
 * Puts the sample shop behind HTTP, with one lock around its state. Orders granted during a call
 * are first collected in `_granted`, and `HandOver` passes them to `Grant` once the lock is free.
 */
#include "services/ShopService.h"

#include "sdk/requests/ServerResponse.h"
#include "services/OffersDatabase.h"

namespace ZandorraSDK {

static constexpr const char* database = "/offers.sqlite.gz";

ShopService::ShopService(PlayerOf playerOf, const OfferResponseData& catalogue)
    : _playerOf(std::move(playerOf))
{
    // `Server` is constructed before this body runs, so a request must not get at the shop while
    // it is being stocked.
    std::lock_guard lock(_mutex);
    _shop.Restock(catalogue);
    _shop.DatabaseUrl = Server.Url(database);
    _shop.GRANTED.Add(&_shop, [this](const SampleOrder& order) { _granted.push_back(order); });
}

void ShopService::Restock(const OfferResponseData& catalogue)
{
    Change([&](SampleShop& shop) { shop.Restock(catalogue); });
}

List<SampleOrder> ShopService::Orders()
{
    std::lock_guard lock(_mutex);
    return _shop.Orders();
}

void ShopService::Change(const std::function<void(SampleShop& shop)>& change)
{
    {
        std::lock_guard lock(_mutex);
        // Runs under the lock, which isn't recursive: a change that calls `Orders` or `Change`
        // would block forever.
        change(_shop);
    }
    HandOver();
}

// Hands over what was granted. The lock is free meanwhile, because other services ask for the orders.
void ShopService::HandOver()
{
    std::vector<SampleOrder> granted;
    {
        std::lock_guard lock(_mutex);
        // Emptying the list under the lock ensures that two threads never hand over the same
        // order.
        granted.swap(_granted);
    }
    for (const SampleOrder& order : granted) {
        // Orders that arrive while `Grant` is unset are dropped.
        if (Grant)
            Grant(order);
    }
}

void ShopService::Report(int32_t action, int32_t count)
{
    Change([&](SampleShop& shop) { shop.Report(_player, action, count); });
}

LocalServer::Reply ShopService::Answer(const LocalServer::Request& request)
{
    LocalServer::Reply reply = Compute(request);
    // Comes before the reply, so the goods are there even if the answer is then lost.
    HandOver();
    return reply;
}

LocalServer::Reply ShopService::Compute(const LocalServer::Request& request)
{
    std::lock_guard lock(_mutex);
    // Handled before the token is read, so the download needs no authorization header. Other
    // requests must have one.
    if (request.path == database)
        return {.body = OffersDatabase(_shop.Answer(0, OfferRequestData())).Packed()};
    _player = _playerOf(request.headers.at("authorization").substr(std::strlen("Token ")));
    LocalServer::Reply reply;
    try {
        reply.body = _shop.Answer(_player, std::string_view(request.path).substr(1), request.body);
    } catch (const ErrorData& refusal) {
        reply = {.status = 400, .body = ToJson(refusal)};
    }
    // With `GoodAnswers` at 2, two answers pass and the third takes the fault. Refusals count as
    // well. The exchange resets the fault, so it strikes once.
    if (GoodAnswers-- <= 0)
        reply.fault = NextFault.exchange(LocalServer::Reply::None);
    return reply;
}

}
