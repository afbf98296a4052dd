/*
 * Adds periodic tasks to UpdateManager and counts their runs while the clock moves. A task runs at
 * once when it is added, then after each interval, until its owner is gone or its token is
 * removed.
 */
#include "sdk/updates/UpdateManager.h"

#include "sdk/KitTest.h"

using namespace ZandorraSDK;

namespace {

struct UpdateManagerTest : KitTest {
    int runs = 0;
    UpdateManager& updates = Get<UpdateManager>();
};

}

TEST_F(UpdateManagerTest, RunsUntilNobodyWantsIt)
{
    ExpectError("periodic task: once more");
    auto owner = std::make_unique<Tracked>();
    // The exception is logged and doesn't end the task.
    updates.AddTask(owner.get(), 2, [&] {
        ++runs;
        throw std::runtime_error("once more");
    });
    EXPECT_EQ(runs, 1);
    runtime.Step(1.9f);
    EXPECT_EQ(runs, 1);
    runtime.Step(0.2f);
    EXPECT_EQ(runs, 2);
    owner.reset();
    runtime.Step(3);
    EXPECT_EQ(runs, 2);

    UpdateTaskToken token;
    // The first run comes before the token is assigned, so the task removes itself in the second,
    // when runs goes from 3 to 4.
    token = updates.AddTask(&updates, 1, [&] {
        if (++runs == 4)
            updates.RemoveTask(token);
    });
    for (int second = 0; second < 5; ++second)
        runtime.Step(1.1f);
    EXPECT_EQ(runs, 4);
}

TEST_F(UpdateManagerTest, RestsInBackgroundMode)
{
    updates.AddTask(&updates, 1, [&] { ++runs; });
    updates.SetBackgroundMode(true);
    updates.AddTask(&updates, 1, [&] { ++runs; });
    runtime.Step(3);
    EXPECT_EQ(runs, 1);
    updates.SetBackgroundMode(false);
    // Both tasks are overdue and run at once, the second for the first time.
    EXPECT_EQ(runs, 3);
    runtime.Step(1.1f);
    EXPECT_EQ(runs, 5);
}
