/*
 * Logs lines to the console and checks which batches reach a local log service. Lines wait in a
 * buffer of three until the account has an id, and stay there until the server takes them or has
 * refused them too often.
 */
#include "sdk/log/ServerLogs.h"

#include "base/Json.h"
#include "base/Time.h"
#include "sdk/KitTest.h"
#include "sdk/TestAccount.h"
#include "services/LogService.h"

using namespace ZandorraSDK;
using testing::ElementsAre;

namespace {

struct ServerLogsTest : KitTest {
    // The service gets its address, the limit and the account before it is installed and started.
    ServerLogsTest()
    {
        settings.Test.Logs = service.Url();
        settings.IsServerLogEnabled = true;
        settings.MaxServerLogBufferSize = 3;
        context.Install<IZandorraIdService>(account);
        Install<ServerLogs>().Init();
    }

    // The lines of each batch that has come since the last call.
    std::vector<std::string> TakeBatches()
    {
        StepUntil([&] { return service.Batches().size() > taken; });
        std::vector<std::string> batches;
        for (; taken < service.Batches().size(); ++taken) {
            std::string lines;
            for (const Json& line : Json::Parse(service.Batches()[taken])["l"].As<List<Json>>())
                lines += line["m"].As<String>() + " ";
            batches.push_back(lines);
        }
        return batches;
    }

    LogService service;
    std::shared_ptr<TestAccount> account = std::make_shared<TestAccount>();
    // How many batches TakeBatches has returned; the service keeps them all, so this is also the
    // index of the next.
    size_t taken = 0;
};

}

TEST_F(ServerLogsTest, SendsTheOldestLinesOnceThereIsAnAccount)
{
    Console::Log("one");
    Console::Warn("two");
    Console::Log("three");
    // The buffer is full with three lines, so this one is lost and not the oldest.
    Console::Log("four");
    runtime.Step();
    EXPECT_TRUE(service.Batches().empty());

    account->UserId = 5;
    EXPECT_THAT(TakeBatches(), ElementsAre("one two three "));
    Json batch = Json::Parse(service.Batches()[0]);
    EXPECT_EQ(batch["u"].Text(), "5");
    // The time is noon UTC on 1 January 2024 in milliseconds, where the test's clock stands while
    // the lines are logged.
    EXPECT_EQ(batch["l"].As<List<Json>>()[0].Text(), R"({"t":1704110400000,"m":"one","s":3,"c":null})");
    EXPECT_THAT(std::string(batch["l"].As<List<Json>>()[1].Text()),
        testing::StartsWith(R"({"t":1704110400000,"m":"two","s":2,"c":"sdk_tests()"));
}

TEST_F(ServerLogsTest, SendsAgainWhatDidNotArrive)
{
    account->UserId = 5;
    service.Answer({.status = 500});
    Console::Log("one");
    EXPECT_THAT(TakeBatches(), ElementsAre("one "));
    Console::Log("two");
    // The clock has to move here, because the next attempt comes after 5 s at the earliest. It
    // brings the old line together with the new one.
    StepUntil([&] { return service.Batches().size() == 2; }, 0.01f);
    EXPECT_GE(Time::RealSinceStart(), 5);
    EXPECT_THAT(TakeBatches(), ElementsAre("one two "));
}

TEST_F(ServerLogsTest, DropsWhatTheServerRefusesForGood)
{
    account->UserId = 5;
    // The fifth refusal makes the service give the line up; with fewer, "huge" would come again
    // before "next".
    for (int32_t refusal = 0; refusal < 5; ++refusal)
        service.Answer({.status = 413});
    Console::Log("huge");
    StepUntil([&] { return service.Batches().size() == 5; }, 0.1f);
    Console::Log("next");
    StepUntil([&] { return service.Batches().size() == 6; }, 0.1f);
    EXPECT_EQ(TakeBatches().back(), "next ");
    EXPECT_THAT(Logged(), testing::HasSubstr("1 lines are dropped"));
}
