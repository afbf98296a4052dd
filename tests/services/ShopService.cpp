#include "services/ShopService.h"

#include "sdk/requests/ServerResponse.h"
#include "services/OffersDatabase.h"

namespace ZandorraSDK {

static constexpr const char* database = "/offers.sqlite.gz";

ShopService::ShopService(PlayerOf playerOf, const OfferResponseData& catalogue)
    : _playerOf(std::move(playerOf))
{
    std::lock_guard lock(_mutex);
    _shop.Restock(catalogue);
    _shop.DatabaseUrl = Server.Url(database);
}

void ShopService::Restock(const OfferResponseData& catalogue)
{
    std::lock_guard lock(_mutex);
    _shop.Restock(catalogue);
}

List<SampleOrder> ShopService::Orders()
{
    std::lock_guard lock(_mutex);
    return _shop.Data.Orders;
}

LocalServer::Reply ShopService::Answer(const LocalServer::Request& request)
{
    using Method = std::string (ShopService::*)(int64_t player, const std::string& body);
    static const std::map<std::string_view, Method> methods{
        {OfferRequestData::path, &ShopService::Serve<OfferRequestData>},
        {OfferDbRequestData::path, &ShopService::Serve<OfferDbRequestData>},
        {OrderRequestData::path, &ShopService::Serve<OrderRequestData>},
        {RejectRequestData::path, &ShopService::Serve<RejectRequestData>},
        {TransactionRequestData::path, &ShopService::Serve<TransactionRequestData>},
        {IapSyncRequestData::path, &ShopService::Serve<IapSyncRequestData>},
    };
    std::lock_guard lock(_mutex);
    if (request.path == database)
        return {.body = OffersDatabase(_shop.Answer(0, OfferRequestData())).Packed()};
    auto method = methods.find(std::string_view(request.path).substr(1));
    if (method == methods.end())
        return {.status = 404};
    int64_t player = _playerOf(request.headers.at("authorization").substr(std::strlen("Token ")));
    try {
        return {.body = (this->*method->second)(player, request.body),
            .fault = NextFault.exchange(LocalServer::Reply::None)};
    } catch (const ErrorData& refusal) {
        return {.status = 400, .body = ToJson(refusal)};
    }
}

template <class Request> std::string ShopService::Serve(int64_t player, const std::string& body)
{
    return ToJson(_shop.Answer(player, FromJson<Request>(body)));
}

}
