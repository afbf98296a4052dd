#pragma once

#include "engine/services/Recorder.h"
#include "sdk/shop/ShopTest.h"

namespace ZandorraSDK {

// The shop with the logics that the game brings along. Its server has the test's clock.
class OfferLogicsTest : public ShopTest {
protected:
    OfferLogicsTest()
    {
        catalogue = SampleShop::ReadCatalogue();
        service.Restock(catalogue);
        Wait({});
    }

    void Wait(TimeSpan time)
    {
        timer->Now += time;
        service.Change([now = timer->Now](SampleShop& shop) { shop.Now = [now] { return now; }; });
    }

    // Starts the game and comes by where logics begin.
    template <class... Services> void Play()
    {
        ASSERT_TRUE(Start().IsSucceed());
        (Begin<Services>(), ...);
    }
    template <class Service> void Begin()
    {
        EXPECT_TRUE(Finish(Get<Service>().Init()));
        Finish(Get<Service>().Generate("MainScreenTrigger", player()));
    }

    // The next answers but so many are lost, though the server has done what it was asked for.
    void LoseAnswer(int32_t goodOnes = 0)
    {
        service.GoodAnswers = goodOnes;
        service.NextFault = LocalServer::Reply::HangsUp;
    }
};

}
