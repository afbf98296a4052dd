#pragma once

#include "engine/services/Recorder.h"
#include "sdk/shop/ShopTest.h"
#include "sdk/udp/UdpService.h"

namespace ZandorraSDK {

// The shop with the logics that the game brings along. Its server has the test's clock.
class OfferLogicsTest : public ShopTest {
protected:
    OfferLogicsTest()
    {
        catalogue = SampleShop::ReadCatalogue();
        service.Restock(catalogue);
        service.Change([this](SampleShop& shop) {
            shop.PROGRESSED.Add(&shop, [this](int64_t, const OfferProgressNotifyEvent& event) {
                Get<UdpService>().CUSTOM_EVENT_RECEIVED.Invoke("offers.logic.progress", ToJson(event));
            });
        });
        Wait({});
    }

    void Wait(TimeSpan time)
    {
        timer->Now += time;
        service.Change([now = timer->Now](SampleShop& shop) { shop.Now = [now] { return now; }; });
    }

    // Starts the game and begins these logics.
    template <class... Services> void Play()
    {
        ASSERT_TRUE(Start().IsSucceed());
        (Begin<Services>(), ...);
    }
    template <class Service> void Begin()
    {
        EXPECT_TRUE(Finish(Get<Service>().Init()));
        ComeBy<Service>();
    }
    template <class Service> void ComeBy() { Finish(Get<Service>().Generate("MainScreenTrigger", player())); }

    // Some logics come only on some days.
    template <class Service> bool IsThere() { return !Get<Service>().GetInfos("MainScreen").empty(); }
    template <class Service> auto Info() { return Get<Service>().GetInfos("MainScreen").at(0); }

    // As the sample catalogue counts it.
    enum Action { PassLap = 1000, VisitShop = 1004, BankHeist = 2000, DiceRoll = 120000 };
    void Do(Action action, int32_t times = 1)
    {
        auto report = [&](SampleShop& shop) { shop.Report(account->UserId, action, times); };
        hasServer ? service.Change(report) : report(Get<SampleShop>());
    }

    // The server does what it is asked for, but something happens to its answer, or to one of the next.
    void Spoil(LocalServer::Reply::Fault fault, int32_t goodAnswers = 0)
    {
        service.GoodAnswers = goodAnswers;
        service.NextFault = fault;
    }
};

}
