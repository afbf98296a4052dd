/*
 * Runs small services through an Initializer, which gets a list of them with their needs. A
 * service adds its letter to a shared string when a call begins and a dot when its Init ends, so
 * that one string shows both order and overlap. The tests step the clock until the task is done
 * and compare the error codes in the order of the list. That string and the results are static and
 * outlive a test, so the fixture sets them back.
 */
#include "sdk/start/Initializer.h"

#include "base/Waits.h"
#include "engine/platform/App.h"
#include "sdk/KitTest.h"

using namespace ZandorraSDK;
using enum ErrorCode;

namespace {

std::string calls;

// The letter makes each instantiation a type of its own with its own static result, so Account can
// fail while Core succeeds.
template <char name> struct Service : KitService {
    Task<InitializerResult> Init() override
    {
        calls += name;
        co_await Seconds(1);
        calls += '.';
        co_return InitializerResult{result};
    }
    Task<InitializerResult> Fetch() override
    {
        calls += name;
        co_return {};
    }

    static inline ErrorCode result = None;
};

using Core = Service<'c'>;
using Account = Service<'a'>;
using Support = Service<'s'>;
using Shop = Service<'i'>;

struct InitializerTest : KitTest {
    InitializerTest()
    {
        calls.clear();
        Account::result = None;
    }

    // Steps by half seconds because the services wait on the test's clock. It hides the Finish of
    // KitTest, whose steps name no time.
    std::vector<ErrorCode> Finish(Task<GlobalInitializerResult> task)
    {
        while (!task.IsDone())
            runtime.Step(0.5f);
        std::vector<ErrorCode> codes;
        for (const InitializerResult& result : task.Result().results)
            codes.push_back(result.errorCode);
        return codes;
    }

    Initializer& Start(ServiceList services)
    {
        // Has to come before the Initializer is made, because the list is moved into it.
        for (const ServiceInfo& service : services)
            service.install(context);
        context.Install(std::make_shared<Initializer>(std::move(services)));
        return Get<Initializer>();
    }
};

}

TEST_F(InitializerTest, StartsEachServiceAfterItsNeeds)
{
    Initializer& initializer =
        Start({Starts<Core>(), Starts<Account, Core>(), Starts<Support, Core>(), Starts<Shop, Account>()});
    auto start = initializer.Init();
    for (int step = 0; step < 3; ++step)
        runtime.Step(0.5f);
    // After 1.5 s Core is done. Shop is listed too, though it still waits for Account.
    auto running = initializer.GetRunningInits();
    ASSERT_EQ(running.size(), 3);
    EXPECT_EQ(running[0].taskName, TypeName<Account>());
    EXPECT_THAT(Finish(start), testing::Each(None));
    // Shop begins as soon as Account ends, even before the dot of Support.
    EXPECT_EQ(calls, "c.as.i..");
    EXPECT_THAT(Logged(), testing::HasSubstr("Time measurement for Init of "));
}

TEST_F(InitializerTest, AFailureStopsOnlyThoseWhoNeedTheService)
{
    Account::result = NetworkError;
    Initializer& initializer =
        Start({Starts<Core>(), Starts<Account, Core>(), Starts<Support, Core>(), Starts<Shop, Account>()});
    EXPECT_THAT(
        Finish(initializer.Init()), testing::ElementsAre(None, NetworkError, None, DependencyNotInitialized));

    calls.clear();
    // A service that failed to start isn't asked to fetch, nor is one that needs it.
    EXPECT_THAT(Finish(initializer.Fetch()),
        testing::ElementsAre(None, NotInitialized, None, DependencyNotInitialized));
    EXPECT_EQ(calls, "cs");

    Account::result = None; // only what isn't at work yet starts again
    calls.clear();
    EXPECT_THAT(Finish(initializer.Init()), testing::Each(None));
    EXPECT_EQ(calls, "a.i.");
}

TEST_F(InitializerTest, LeavesOutWhatNobodyWants)
{
    Initializer& initializer = Start({Starts<Core>(), Starts<Account, Core>(), Starts<Support, Core>()});
    auto start = initializer.Init({.ignore = {TypeName<Support>()}});
    EXPECT_THAT(Finish(start), testing::ElementsAre(None, None, Filtered));
    // A filtered service doesn't count as a failure.
    EXPECT_TRUE(start.Result().IsSucceed());
    // Ignoring Core shuts out those who need it as well, although it was started before.
    EXPECT_THAT(Finish(initializer.Fetch({.ignore = {TypeName<Core>()}})),
        testing::ElementsAre(Filtered, DependencyNotInitialized, DependencyNotInitialized));
}

TEST_F(InitializerTest, WaitsForAServiceOnlySoLong)
{
    // Init takes 1 s, twice this limit.
    Initializer& initializer = Start({Starts<Core>(0.5)});
    EXPECT_THAT(Finish(initializer.Init()), testing::ElementsAre(TimeoutError));
}

TEST_F(InitializerTest, NobodyIsLateBecauseTheGameIsMinimized)
{
    auto start = Start({Starts<Core>(2)}).Init();
    App::InjectPause(true);
    // Thirty times the limit of 2 s, but it passes during the pause.
    runtime.Step(60);
    App::InjectPause(false);
    EXPECT_THAT(Finish(start), testing::ElementsAre(None));
}

TEST_F(InitializerTest, RefusesAListInTheWrongOrder)
{
    Initializer& initializer = Start({Starts<Account, Core>(), Starts<Core>()});
    EXPECT_THROW(Finish(initializer.Init()), std::logic_error);
}
