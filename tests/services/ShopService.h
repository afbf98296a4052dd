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

    // For whatever else happens there.
    void Change(const std::function<void(SampleShop& shop)>& change)
    {
        std::lock_guard lock(_mutex);
        change(_shop);
    }

    std::atomic<LocalServer::Reply::Fault> NextFault{LocalServer::Reply::None};
    std::atomic<int32_t> GoodAnswers{0}; // that still come before it

private:
    static constexpr const char* database = "/offers.sqlite.gz";

    LocalServer::Reply Answer(const LocalServer::Request& request)
    {
        std::lock_guard lock(_mutex);
        if (request.path == database)
            return {.body = OffersDatabase(_shop.Answer(0, OfferRequestData())).Packed()};
        int64_t player = _playerOf(request.headers.at("authorization").substr(std::strlen("Token ")));
        LocalServer::Reply reply;
        try {
            reply.body = _shop.Answer(player, std::string_view(request.path).substr(1), request.body);
        } catch (const ErrorData& refusal) {
            reply = {.status = 400, .body = ToJson(refusal)};
        }
        if (GoodAnswers-- <= 0)
            reply.fault = NextFault.exchange(LocalServer::Reply::None);
        return reply;
    }

    PlayerOf _playerOf;
    std::mutex _mutex;
    SampleShop _shop;

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
