#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/requests/ServerResponse.h"
#include "sdk/shop/SampleShop.h"
#include "services/OffersDatabase.h"

namespace ZandorraSDK {

// The sample shop as a server for many players. It can refuse, and lose answers:
//
//     service.Server.Answer({500});
//     service.NextFault = LocalServer::Reply::HangsUp; // but what was asked for has happened
class ShopService {
public:
    // Whose token it is.
    using PlayerOf = std::function<int64_t(const std::string& token)>;

    explicit ShopService(PlayerOf playerOf, const OfferResponseData& catalogue = SampleShop::ReadCatalogue())
        : _playerOf(std::move(playerOf))
    {
        std::lock_guard lock(_mutex);
        _shop.Restock(catalogue);
        _shop.DatabaseUrl = Server.Url(database);
    }

    std::string Url() const { return Server.Url(); }

    void Restock(const OfferResponseData& catalogue)
    {
        std::lock_guard lock(_mutex);
        _shop.Restock(catalogue);
    }
    List<SampleOrder> Orders()
    {
        std::lock_guard lock(_mutex);
        return _shop.Data.Orders;
    }

    std::atomic<LocalServer::Reply::Fault> NextFault{LocalServer::Reply::None};

private:
    static constexpr const char* database = "/offers.sqlite.gz";

    LocalServer::Reply Answer(const LocalServer::Request& request)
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

    template <class Request> std::string Serve(int64_t player, const std::string& body)
    {
        return ToJson(_shop.Answer(player, FromJson<Request>(body)));
    }

    PlayerOf _playerOf;
    std::mutex _mutex;
    SampleShop _shop;

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
