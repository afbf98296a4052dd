#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/shop/SampleShop.h"

namespace ZandorraSDK {

// The sample shop as a server for many players. It can refuse, and lose answers:
//
//     service.Server.Answer({500});
//     service.NextFault = LocalServer::Reply::HangsUp; // but what was asked for has happened
class ShopService {
public:
    // Tells to which player a token belongs.
    using PlayerOf = std::function<int64_t(const std::string& token)>;

    explicit ShopService(PlayerOf playerOf, const OfferResponseData& catalogue = SampleShop::ReadCatalogue());

    std::string Url() const { return Server.Url(); }

    void Restock(const OfferResponseData& catalogue);
    List<SampleOrder> Orders();
    void Report(int32_t action, int32_t count); // counts for the player who sent the last request
    void Change(const std::function<void(SampleShop& shop)>& change); // for whatever else happens there

    // Gives the player what was bought or won. Services differ in how they do that, and so may a test.
    std::function<void(const SampleOrder& order)> Grant;

    std::atomic<LocalServer::Reply::Fault> NextFault{LocalServer::Reply::None};
    std::atomic<int32_t> GoodAnswers{0}; // how many answers still succeed before `NextFault`

private:
    LocalServer::Reply Answer(const LocalServer::Request& request);
    LocalServer::Reply Compute(const LocalServer::Request& request);
    void HandOver();

    PlayerOf _playerOf;
    std::mutex _mutex;
    SampleShop _shop;
    int64_t _player = 0;
    std::vector<SampleOrder> _granted; // just now

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
