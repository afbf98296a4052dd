/*
 * Runs the kit's shop in a test: a Game is one run with its own runtime and context, while disk,
 * account, server and analytics belong to the fixture and outlive it. Restart begins a run and
 * Open brings the shop up, either against ShopService or with the built-in SampleShop, depending
 * on hasServer. Nothing moves by itself, as the runtime is stepped by hand, so waiting goes
 * through Finish or StepUntil. LosePower ends a run and leaves a copy of its folder to the next
 * one.
 */
#pragma once

#include "engine/platform/TemporaryRoot.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "sdk/events/EventBase.h"
#include "sdk/gameservices/GameServicesTest.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/orders/StoreService.h"
#include "services/ShopService.h"

#include <filesystem>

namespace ZandorraSDK {

// The kit's shop on a device that may lose power at any moment, with a server or without a network.
class ShopTest : public testing::Test, protected KitLog {
protected:
    // A Player's token is its user id as text, and the server's function reads it back as a
    // number, so the server knows this account as user 5.
    ShopTest() { account->UserId = 5; }

    // One run of the game.
    struct Game {
        Game(ShopTest& test, const std::string& folder)
            : runtime({.manual = true, .root = folder}),
              player(runtime)
        {
            SceneObject::Create("events")->Add<EventSystem>();
            context.Install<KitExtension>();
            context.Install(std::make_unique<Others>(test));
            context.Initialize();
        }

        // The order matters: player is built from runtime, and on destruction the context goes
        // first, while the runtime is still there.
        Runtime runtime;
        TestDriver player;
        Context context;
    };

    template <class T> T& Get() { return *game->context.Get<T>(); }
    // Result is read only after the steps have completed the task. Reading it without stepping
    // would wait for work that nobody does.
    template <class T> T Finish(Task<T> task)
    {
        StepUntil([&] { return task.IsDone(); });
        return task.Result();
    }
    void StepUntil(const std::function<bool()>& isReached)
    {
        // A limit in real time, since the condition may depend on answers of a server. Throwing
        // makes a stuck test fail instead of hanging.
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!isReached()) {
            game->runtime.Step();
            if (std::chrono::steady_clock::now() > end)
                throw std::runtime_error("what the test waits for does not come");
        }
    }

    InitializerResult Start()
    {
        Restart();
        return Open();
    }
    void Restart()
    {
        // The old run must be gone before the new one starts in the same folder; the assignment
        // alone would build the new one first.
        game.reset();
        game = std::make_unique<Game>(*this, Folder());
        Get<ZandorraSettings>().Test.Shop = service.Url();
        // Added before Open, so that purchases restored while the shop comes up are recorded too.
        Get<StoreService>().PURCHASE_RESTORED.Add(&Get<StoreService>(),
            [this](const PurchaseResult& result) { restored.push_back(NameOf(result.status)); });
    }
    InitializerResult Open()
    {
        if (hasServer) {
            Finish(Get<IapService>().Init());
        } else {
            Finish(Get<IapService>().StartSampleShop());
            // The sample shop is part of the run, so it has to be stocked anew at each Open. The
            // server got its stock when the fixture was built.
            Get<SampleShop>().Restock(catalogue);
        }
        return Finish(Get<IapService>().Fetch());
    }

    // The next start finds only what is on the disk by now.
    void LosePower()
    {
        // The copy is made while the game still runs, for example from folder 0 to folder 1.
        // Whatever the old run writes as it shuts down lands in the old folder and is lost to the
        // next start. Afterwards there is no game until Restart or Start.
        std::string last = Folder();
        ++_starts;
        std::filesystem::copy(last, Folder(), std::filesystem::copy_options::recursive);
        game.reset();
    }

    void SignIn(int64_t userId)
    {
        // The id is changed before the event, so that listeners already find the new account.
        account->UserId = userId;
        Get<EventBase>().ACCOUNT_CHANGED.Invoke({});
    }

    // Looked up for the current player, so the variant depends on the level: from 5 on, "dice" has
    // 150 Dice instead of 100.
    Offer Find(const char* key) { return Get<OfferService>().GetOfferByKey(key, player()); }
    CheckContext& player() { return Get<RemoteConfigsService>().GetDefaultCheckContext(); }

    Task<PurchaseResult> Buy(const char* key) { return Get<StoreService>().Buy(Find(key)); }

    // What the server knows, and the offers that it has granted.
    List<SampleOrder> Orders() { return hasServer ? service.Orders() : Get<SampleShop>().Orders(); }
    std::vector<std::string> Granted()
    {
        std::vector<std::string> granted;
        for (const SampleOrder& order : Orders()) {
            if (order.IsCompletedOrApproved())
                granted.push_back(order.offerKey);
        }
        return granted;
    }

    struct Player : TestAccount {
        String Token() const override { return fmt::to_string(UserId); }
    };

    // Must stay above service, whose initializer uses it. A player without a level sees "gift",
    // which can be had once, and "dice"; "card" needs level 5.
    OfferResponseData catalogue = FromJson<OfferResponseData>(R"({"n":1,"off":[
        {"key":"dice","non":"a","pri":2,"pla":["shop"],"ent":[{"id":"Dice","num":100}],
            "pk":{"key":"dice","id":"dice","$":4.99,"flg":1},
            "con":[{"suf":"pro","fil":{"level":{"$gte":5}},"ent":[{"id":"Dice","num":150}]}]},
        {"key":"gift","pri":1,"pla":["shop"],"thrn":1,"ent":[{"id":"Dice","num":10}]},
        {"key":"card","pri":3,"pla":["shop"],"fil":{"level":{"$gte":5}},"ent":[{"id":"Card","num":1}],
            "pk":{"key":"card","id":"card","$":0.99,"flg":1}}]})");

    bool hasServer = true;
    TemporaryRoot root;
    std::shared_ptr<Player> account = std::make_shared<Player>();
    std::shared_ptr<TestAnalytics> analytics = std::make_shared<TestAnalytics>();
    std::shared_ptr<TestTimer> timer = std::make_shared<TestTimer>();
    ShopService service{[](const std::string& token) { return std::stoll(token); }, catalogue};
    std::vector<std::string> restored;
    // Declared after what a run uses, so it is destroyed before the folder, the server and the
    // account.
    std::unique_ptr<Game> game;

private:
    // Gives each run the same account, analytics and timer objects, so their state carries over a
    // restart and tests can reach them directly.
    struct Others : IExtension {
        explicit Others(ShopTest& test) : test(test) {}
        void Extend(IContext& context) override
        {
            context.Install<IZandorraIdService>(test.account);
            context.Install<IAnalyticsService>(test.analytics);
            context.Install<INtpTimer>(test.timer);
        }
        ShopTest& test;
    };

    std::string Folder() const { return fmt::format("{}/{}", root.path, _starts); }

    int32_t _starts = 0;
};

}
