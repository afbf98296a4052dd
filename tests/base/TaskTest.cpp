/*
 * Runs coroutine tasks, delays, posted calls and worker jobs against a main loop and checks in
 * which frame and in what order they go on, end or fail. The fixture's loop is manual, so a frame
 * passes only on Step, and Frames moves the clock by 0.1 seconds each time. Tasks write to story
 * through Tell, while console lines gather in logged. Follow is the probe that wraps an operation
 * and shows whether its wait finished or was ended. The tests after the fixture's own make their
 * loops themselves, some of them with real threads.
 */
#include "base/Cancel.h"
#include "base/Delay.h"
#include "base/MainLoop.h"
#include "base/SharedEvent.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "base/Workers.h"

#include <future>

using namespace Base;

namespace {

class TaskTest : public testing::Test {
protected:
    TaskTest()
    {
        _listening = Console::Lines().Add(nullptr,
            [this](std::string_view line, std::string_view, LineKind) { logged.emplace_back(line); });
    }
    // The listener captures this, so it must be gone before the fixture is.
    ~TaskTest() { Console::Lines().Remove(_listening); }

    void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            loop.Step(0.1);
    }

    Task<int> Add(Task<int> a, int b)
    {
        int sum = co_await a + b;
        Tell("{}", sum);
        co_return sum;
    }

    // Tells when its wait is over, and when its frame is freed.
    template <class Operation> Task<> Follow(std::string name, Operation operation)
    {
        // Written when the frame is destroyed, so "-name" without the name before it means that
        // the wait was ended rather than finished.
        auto freed = std::shared_ptr<void>(nullptr, [this, name](void*) { Tell("-{}", name); });
        co_await std::move(operation);
        Tell("{}{}", name, Time::Frame());
    }

    template <class... Args> void Tell(fmt::format_string<Args...> format, Args&&... args)
    {
        story += fmt::format(format, std::forward<Args>(args)...) + " ";
    }

    std::string story;
    std::vector<std::string> logged;
    // Declared after story and logged so that it is destroyed before them: tasks freed by its end
    // still write into story.
    MainLoop loop{{.manual = true}};

private:
    uint32_t _listening;
};

Task<int> FailLater()
{
    co_await NextFrame();
    throw std::runtime_error("no luck");
}

}

TEST_F(TaskTest, RunsInItsCallerUpToTheFirstRealWaitAndGoesOnInsideTheCompletingCall)
{
    Completion<int> answer;
    Task<int> sum = Add(Add(answer.GetTask(), 1), 10);
    EXPECT_FALSE(sum.IsDone());
    // Set resumes the inner Add, 5 + 1 = 6, whose end resumes the outer one, 6 + 10 = 16, all
    // before Set returns.
    answer.Set(5);
    answer.Set(6); // too late
    EXPECT_EQ(story, "6 16 ");
    EXPECT_EQ(sum.Result(), 16);
    // The awaited task is already done, so this one runs to its end within the call: 16 + 4 = 20.
    Add(sum, 4);
    EXPECT_EQ(story, "6 16 20 ");
}

TEST_F(TaskTest, ATemporaryResultIsMovedButASharedOneStays)
{
    Task<std::vector<int>> shared = Spawn([]() -> Task<std::vector<int>> { co_return std::vector{1, 2}; });
    // Passing a named task copies the handle, so shared still holds the result and a second count
    // finds both elements again. A unique_ptr can't be copied, so take works only because it is
    // given the sole handle.
    auto count = [](auto task) -> Task<size_t> { co_return (co_await std::move(task)).size(); };
    EXPECT_EQ(count(shared).Result(), 2u);
    EXPECT_EQ(count(shared).Result(), 2u);

    auto only = Spawn([]() -> Task<std::unique_ptr<int>> { co_return std::make_unique<int>(3); });
    auto take = [](auto task) -> Task<int> { co_return *co_await std::move(task); };
    EXPECT_EQ(take(std::move(only)).Result(), 3);
}

TEST_F(TaskTest, WaitsMoveFromTheNextFrameOn)
{
    bool isOpen = false;
    // Posted so that the waits begin inside frame 1 instead of before the first step.
    Post([&] { // within frame 1
        Follow("none", Base::Frames(0));
        Follow("true", Until([] { return true; }));
        Follow("zero", Seconds(0));
        Follow("next", NextFrame());
        Follow("three", Base::Frames(3));
        Follow("second", Seconds(0.2));
        Follow("real", RealSeconds(0.2));
        Follow("late", AfterLate());
        Follow("end", EndOfFrame());
        Follow("open", Until([&] { return isOpen; }));
        Follow("checked", Until([&] { return isOpen; }, 0.1));
        Delay(nullptr, 0, [&] { Tell("delay{}", Time::Frame()), isOpen = true; });
    });
    // At half speed a step adds 0.05 seconds of scaled time. Seconds(0.2) therefore needs four
    // frames and ends in frame 5, while RealSeconds(0.2) needs two and ends in frame 3.
    Time::SetScale(0.5f);
    Frames(6);
    // Without the dashes a freed frame shows as the bare name after its numbered entry.
    std::erase_if(story, [](char letter) { return letter == '-'; });
    EXPECT_EQ(story,
        "none1 none true1 true late1 late end1 end zero2 zero next2 next delay2 real3 real checked3 checked "
        "open3 open three4 three second5 second ");
}

TEST_F(TaskTest, DroppingTheHandleCancelsNothingAndAnUnseenErrorIsLoggedOnce)
{
    ExpectError("no luck");
    Spawn([] { return FailLater(); });
    // Must stay directly below the Spawn call, as the log is expected to name that line.
    int32_t place = __LINE__ - 1;
    {
        Task<int> seen = FailLater();
        Frames(1);
        // Reading the result counts as seeing the error, so only the spawned task's error reaches
        // the log.
        EXPECT_THROW(seen.Result(), std::runtime_error);
    }
    EXPECT_EQ(logged, std::vector{fmt::format("TaskTest.cpp:{}: no luck (runtime_error)", place)});
}

TEST_F(TaskTest, ACancelledWaitEndsItsTasksQuietly)
{
    CancelSource source;
    Task<> inner = Follow("inner", Unless(source.GetToken(), Seconds(100)));
    Task<> outer = Follow("outer", inner);
    // An empty token never cancels, and "intime" finishes in frame 1, before the cancel. Both are
    // cleared from the story, which leaves only the two tasks that were still waiting.
    Follow("free", Unless(CancelToken(), NextFrame()));
    Follow("intime", Unless(source.GetToken(), NextFrame()));
    Frames(1);
    story.clear();
    source.Cancel();
    EXPECT_EQ(story, "-inner -outer ");
    EXPECT_EQ(outer.GetOutcome(), Outcome::Ended);
    EXPECT_THROW(source.GetToken().Check(), Cancelled);
    // 200 seconds pass, well beyond the wait of 100, to show that the cancelled wait doesn't come
    // back.
    Frames(2000);
    EXPECT_EQ(story, "-inner -outer ");
    EXPECT_TRUE(logged.empty());
}

TEST_F(TaskTest, AConditionMayCancelItsOwnWait)
{
    CancelSource source;
    auto cancel = [&] {
        // Cancels the wait while its condition is being asked, so the condition must stay alive
        // until it has returned.
        source.Cancel();
        return false;
    };
    Follow("waiting", Unless(source.GetToken(), Until([&] { return Time::Frame() == 2 && cancel(); })));
    Frames(3);
    EXPECT_EQ(story, "-waiting ");
}

TEST_F(TaskTest, DuringEndsATaskWithoutAnotherLineWhenItsOwnerIsGone)
{
    ExpectError("no luck");
    auto owner = std::make_unique<Tracked>();
    Completion<> answer;
    Follow("answer", During(owner.get(), answer));
    Follow("error", During(owner.get(), FailLater()));
    // Becomes true as soon as it is asked without an owner, so a wait that still asked it would
    // finish and write "condition".
    Follow("condition", During(owner.get(), Until([&, asked = 0]() mutable { return !owner && ++asked; })));
    Follow("worker", During(owner.get(), OnWorker()));
    Follow("ready", During(owner.get(), Base::Frames(0)));
    // Made while the owner lives but awaited after its end. It needs no real wait, yet must end
    // the task instead of passing.
    auto late = During(owner.get(), Base::Frames(0));
    Delay(owner.get(), 0.1, [&] { Tell("delay"); });
    // The reset alone ends no task: "-late" comes before "-answer", so each of them ends only when
    // its wait would have resumed it.
    owner.reset();
    Follow("late", std::move(late));
    answer.Set();
    Frames(2);
    EXPECT_EQ(story, "ready0 -ready -late -answer -worker -error -condition ");
}

TEST_F(TaskTest, AMethodEndsAtAnyWaitWithItsObject)
{
    struct Baker : Tracked {
        explicit Baker(std::string& story) : story(story) {}
        Task<> Bake(int32_t breads, Task<> fire)
        {
            co_await fire;
            for (int32_t i = 0; i < breads; ++i) {
                co_await NextFrame();
                story += "bread ";
            }
        }
        Task<> Leave(std::unique_ptr<Baker>& self)
        {
            self.reset();
            co_await Base::Frames(0); // the owner is gone, so the task ends here
            story += "never ";
        }
        std::string& story;
    };
    auto baker = std::make_unique<Baker>(story);
    Completion<> fire;
    // An empty task counts as done, so baking starts at once. It gives one bread in frame 1, and
    // the renewal takes away the second; the other bread comes from the new Bake(1) in frame 2.
    baker->Bake(2, {});
    Follow("late", baker->Bake(1, fire.GetTask()));
    Frames(1);
    baker->RenewLife(); // cancels what the baker is doing, as when an object is used anew
    baker->Bake(1, {});
    Frames(2);
    Follow("left", baker->Leave(baker));
    // The waiting Bake began before the renewal, so the fire only brings its end and no bread.
    fire.Set();
    EXPECT_EQ(story, "bread bread -left -late ");
}

TEST_F(TaskTest, DuringBindsNoLaterWait)
{
    // The lambda must outlive its coroutines, as they reach the captured this through it. The
    // owner lives until the first wait is over and is then dropped, which must not end the second
    // wait.
    auto outlive = [this](auto operation) -> Task<> {
        auto owner = std::make_unique<Tracked>();
        co_await During(owner.get(), operation);
        owner.reset();
        co_await NextFrame();
        Tell("on");
    };
    outlive(NextFrame());
    outlive(OnWorker());
    Frames(3);
    EXPECT_EQ(story, "on on ");
}

TEST_F(TaskTest, TheLastWordOfADroppedCompletionIsThatItIsCalledOff)
{
    // The temporary Completion dies unset at the end of this statement, which ends the task
    // waiting for it.
    Task<> waiting = Follow("waiting", Completion<int>().GetTask());
    EXPECT_EQ(waiting.GetOutcome(), Outcome::Ended);
}

TEST_F(TaskTest, WhenAllWaitsForAllAndPassesTheFirstErrorOn)
{
    ExpectError("no luck");
    Completion<int> slow;
    auto sum = WhenAll(slow.GetTask(), FailLater());
    // WhenAny yields the index of whichever ends first, and a failure counts as an end. With slow
    // unset, both calls give 1.
    auto first = WhenAny(slow, FailLater());
    auto timeOut = WhenAny(slow, Seconds(0));
    Frames(2);
    // One part has failed by now, but WhenAll holds the error back until slow is done too.
    EXPECT_FALSE(sum.IsDone());
    EXPECT_EQ(first.Result(), 1u);
    EXPECT_EQ(timeOut.Result(), 1u);
    slow.Set(1);
    EXPECT_THROW(sum.Result(), std::runtime_error);
    EXPECT_EQ(WhenAll(slow.GetTask(), slow.GetTask()).Result(), (std::vector{1, 1}));
}

TEST_F(TaskTest, WhenAnyLetsGoOfTheOthers)
{
    TaskLink endless(new TaskValue<void>);
    // An empty TaskEnd counts as ended, so index 1 wins at once while the first never ends.
    EXPECT_EQ(WhenAny({TaskEnd(endless), TaskEnd()}).Result(), 1u);
    // WhenAny must give up its hold on the loser, or a task that never ends would keep it forever.
    EXPECT_TRUE(endless.IsOnlyUser());
}

TEST_F(TaskTest, DelaysCanBeCancelledEvenByThemselves)
{
    DelayHandle handle = Delay(nullptr, 0, [&, text = std::string("kept until the call is over")] {
        // Cancelling from within the call must not destroy the lambda yet: text is read afterwards
        // and must still have its 27 characters.
        handle.Cancel();
        Tell("{}", text.size());
    });
    DelayHandle other = DelayReal(nullptr, 0.1, [&] { Tell("other"); });
    other.Cancel();
    Frames(2);
    EXPECT_EQ(story, "27 ");
}

TEST_F(TaskTest, AFailedDelayNamesItsOwnerOrThePlaceThatBeganIt)
{
    ExpectError("no luck");
    auto fail = [] { throw std::runtime_error("no luck"); };
    Tracked owner;
    DelayHandle kept = Delay(&owner, 0, fail);
    Delay(nullptr, 0, fail);
    // Has to follow the Delay without an owner directly, since that line is what the log names.
    int32_t place = __LINE__ - 1;
    Frames(2);
    EXPECT_EQ(logged,
        (std::vector{std::string("delayed call of Base.Tracked: no luck (runtime_error)"),
            fmt::format("delayed call of TaskTest.cpp:{}: no luck (runtime_error)", place)}));
}

TEST_F(TaskTest, PostedItemsRunInOnePassUpToALimit)
{
    ExpectError("posted call: logged");
    int calls = 0;
    std::function<void()> again = [&] { ++calls, Post(again); };
    Post([] { throw std::runtime_error("logged"); });
    Post(again);
    Frames(1);
    // Calls posted during a pass join the same pass. The throwing one comes first and doesn't stop
    // the others, so 9,999 runs of again make 10,000 in all, and the last one posted is left over.
    EXPECT_EQ(calls, 9'999);
    EXPECT_EQ(logged.size(), 1u);
}

TEST_F(TaskTest, AManualLoopRunsWorkersAmongThePostedItems)
{
    Task<int> job = Workers::Run([] { return 7; });
    Task<> cancelled = Workers::Run([] { throw Cancelled(); });
    Spawn([this]() -> Task<> {
        co_await OnWorker();
        Tell("worker{}", Time::Frame());
        co_await OnMain();
        Tell("main{}", Time::Frame());
    });
    // Nothing runs before the step. Within it, the worker's part and the return to the main thread
    // both fall in frame 1.
    EXPECT_FALSE(job.IsDone());
    Frames(1);
    EXPECT_EQ(job.Result(), 7);
    EXPECT_EQ(cancelled.GetOutcome(), Outcome::Ended);
    EXPECT_EQ(story, "worker1 main1 ");
}

TEST(MainLoop, ItsEndFreesAllThatWaitsAndRunsNoneOfIt)
{
    // Each coroutine and lambda below holds a copy, so a count of 1 at the end proves that all of
    // them were freed.
    auto alive = std::make_shared<int>();
    Completion<> outside;
    Task<> kept;
    for (bool isManual : {true, false}) {
        MainLoop loop({.manual = isManual});
        auto wait = [](auto alive, auto operation) -> Task<> {
            co_await std::move(operation);
            ADD_FAILURE() << "resumed";
        };
        kept = wait(alive, wait(alive, wait(alive, Seconds(1))));
        wait(alive, outside.GetTask());
        wait(alive, Completion<>());
        Delay(nullptr, 1, [alive] { ADD_FAILURE(); });
        Post([alive, last = Completion<>()] { ADD_FAILURE(); });
    }
    EXPECT_EQ(alive.use_count(), 1);
    EXPECT_EQ(kept.GetOutcome(), Outcome::Ended);
    // The task that waited for this was freed with its loop, so setting it now must resume nobody.
    outside.Set();
    EXPECT_EQ(Time::Frame(), 0);
}

TEST(MainLoop, ItsEndWakesNobodyWhoWaitsForADroppedJob)
{
    std::promise<void> ending;
    std::shared_future<void> isEnding = ending.get_future();
    // Declared after the future so that it is destroyed first, just after the blocked jobs are let
    // go and while many are still undone.
    MainLoop loop;
    for (int i = 0; i < 1000; ++i) { // more than the workers get done while the loop ends
        Task<> job = Workers::Run([isEnding] { isEnding.wait(); });
        Spawn([job]() -> Task<> {
            co_await job.Ended();
            ADD_FAILURE() << "resumed";
        });
    }
    ending.set_value();
}

TEST(MainLoop, AManualClockMovesOnlyWithItsSteps)
{
    MainLoop loop({.manual = true, .wallClockTicks = 1000});
    loop.Step(0.5);
    // A tick is 100 nanoseconds: half a second adds 5,000,000 to the 1000 given at the start.
    EXPECT_EQ(Time::WallClockTicks(), 5'001'000);
    EXPECT_EQ(Time::UptimeMs(), 500);
    EXPECT_EQ(Time::Delta(), 0.5f);
    // The sum of 3,000,000,500 ms exceeds 2,147,483,647, so the count wraps to a negative number.
    loop.Step(3e6); // more milliseconds than 31 bits hold
    EXPECT_LT(Time::UptimeMs(), 0);
}

// In real time, with real threads; what the thread sanitizer looks at.
TEST(Workers, TasksResumeOnTheMainThread)
{
    MainLoop loop;
    int finished = 0;
    auto travel = [&finished](int number) -> Task<int> {
        EXPECT_TRUE(MainLoop::IsMainThread());
        int square = co_await Workers::Run([number] {
            EXPECT_FALSE(MainLoop::IsMainThread());
            return number * number;
        });
        EXPECT_TRUE(MainLoop::IsMainThread());
        co_await OnWorker();
        EXPECT_FALSE(MainLoop::IsMainThread());
        // The inner task may finish on a worker and resume this one there, so the thread isn't
        // checked until NextFrame has brought it back.
        int same = co_await Spawn([square]() -> Task<int> { // begun and finished beside the main thread
            co_await OnWorker();
            co_return square;
        });
        co_await NextFrame();
        EXPECT_TRUE(MainLoop::IsMainThread());
        co_await OnWorker();
        co_await Until([] {
            EXPECT_TRUE(MainLoop::IsMainThread());
            return true;
        });
        // A plain int is enough, as the Until above returns the task to the main thread and so all
        // increments happen there.
        ++finished;
        co_await OnWorker();
        co_return same;
    };

    std::vector<Task<int>> tasks;
    for (int i = 0; i < 200; ++i)
        tasks.push_back(travel(i));
    auto all = WhenAll(tasks);
    while (!all.IsDone())
        loop.Step();
    EXPECT_EQ(finished, 200);
    // Results keep the order of the tasks whichever ends first: 14 * 14 = 196.
    EXPECT_EQ(all.Result()[14], 196);

    for (int i = 0; i < 200; ++i)
        travel(i); // the loop ends in the middle of it
    loop.Step();
}
