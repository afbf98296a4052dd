/*
 * Runs tasks on the main loop and on workers and checks their order, results, delays and ends.
 * With a manual loop, Frames moves time on by 0.1 seconds a frame; the thread test uses a loop
 * that is not manual. Tell makes tasks that write their name when they run, with a plus when
 * complete and a minus when aborted.
 */
#include "framework/tasks/TaskScheduler.h"

#include "base/MainLoop.h"
#include "base/SharedEvent.h"
#include "framework/context/Context.h"

#include <thread>

using namespace ZandorraSDK;

namespace {

class TaskSchedulerTest : public testing::Test {
protected:
    explicit TaskSchedulerTest(bool isManual = true) : loop({.manual = isManual})
    {
        context.Install<TaskExtension>();
        context.Initialize();
    }

    TaskScheduler& Scheduler() { return *context.Get<TaskScheduler>(); }

    std::shared_ptr<ITask> Tell(std::string text, TaskThreadExecute thread = TaskThreadExecute::Main)
    {
        auto task = std::make_shared<ScheduledTask<>>([this, text] { calls += text + " "; }, thread);
        task->Complete.Add(&context, [this, text](ITask&) { calls += text + "+ "; });
        task->Aborted.Add(&context, [this, text](ITask&) { calls += text + "- "; });
        return task;
    }

    void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            loop.Step(0.1);
    }

    std::string calls;
    // The context is declared after the loop and so goes first, while the loop and the calls still
    // exist.
    MainLoop loop;
    Context context;
};

class TaskSchedulerThreadTest : public TaskSchedulerTest {
protected:
    TaskSchedulerThreadTest() : TaskSchedulerTest(false) {}
};

}

TEST_F(TaskSchedulerTest, RunsQueuedTasksOneAfterAnother)
{
    auto running = Tell("b"), waiting = Tell("c");
    // The task b goes in twice, but leaves only one "b-" in the end.
    for (auto& task : {Tell("a", TaskThreadExecute::Background), running, waiting, running, Tell("d")})
        Scheduler().QueueTask(task);
    EXPECT_TRUE(Scheduler().TryDequeue(waiting));
    EXPECT_FALSE(Scheduler().TryDequeue(waiting));
    EXPECT_EQ(calls, "");
    while (calls.empty())
        Frames(1);
    EXPECT_TRUE(Scheduler().TryDequeue(running));
    Frames(10);
    // Taking out c while it waited left no trace; taking out b after a had run aborted it, and d
    // still got its turn.
    EXPECT_EQ(calls, "a a+ b- d d+ ");
}

TEST_F(TaskSchedulerTest, ExposesResultsAndErrors)
{
    ExpectError("Task: no luck");
    auto good = Scheduler().Execute([] { return 5; }, TaskThreadExecute::Background);
    auto bad =
        Scheduler().Execute([] { throw std::runtime_error("no luck"); }, TaskThreadExecute::Background);
    // Due after 1 second: 9 frames make 0.9, two more make 1.1.
    auto late = Scheduler().Execute([this] { calls += "late "; }, TaskThreadExecute::Main, 1);
    Frames(9);
    EXPECT_EQ(good->Result(), 5);
    EXPECT_TRUE(bad->IsCompleted() && bad->Error());
    EXPECT_FALSE(late->IsCompleted());
    Frames(2);
    EXPECT_EQ(calls, "late ");
}

TEST_F(TaskSchedulerTest, AbortsATaskThatWaitsForItsTime)
{
    auto late = Scheduler().Execute([this] { calls += "late "; }, TaskThreadExecute::Main, 60);
    late->Aborted.Add(&context, [this](ITask&) { calls += "aborted "; });
    Frames(2);
    late->Abort();
    Frames(1);
    EXPECT_EQ(calls, "aborted ");
}

TEST_F(TaskSchedulerThreadTest, EndsOnlyAfterTheWorkThatHasBegun)
{
    std::atomic<bool> hasBegun = false, isEnding = false, isRefused = false, isDone = false;
    // Refers to locals of this test, so it is removed again before they go.
    auto listening = Console::Lines().Add(nullptr, [&](std::string_view line, std::string_view, LineKind) {
        if (line.find("disposed") != line.npos)
            isRefused = true;
    });
    Scheduler().Execute(
        [&, &scheduler = Scheduler()] {
            hasBegun = true;
            // Returns at once if the flag is already set, so the notification cannot be missed.
            isEnding.wait(false);
            while (!isRefused) // until the scheduler has begun to end
                scheduler.Execute([] { FAIL(); });
            std::this_thread::sleep_for(std::chrono::milliseconds(20)); // in which it could end too early
            isDone = true;
        },
        TaskThreadExecute::Background);
    auto never = Scheduler().Execute([] {}, TaskThreadExecute::Background);
    while (!hasBegun)
        loop.Step();
    // Before Dispose, which waits for the work that has begun: in the other order both would wait
    // for each other.
    isEnding = true;
    isEnding.notify_one();
    context.Dispose();
    EXPECT_TRUE(isDone);
    Console::Lines().Remove(listening);
    loop.Step();
    EXPECT_FALSE(never->IsCompleted());
}
