#include "base/MainLoop.h"
#include "base/Waits.h"
#include "base/Workers.h"

using namespace Base;

namespace {

class TaskTest : public testing::Test {
protected:
    MainLoop loop{{.manual = true}};
    std::string story;

    Task<int> Add(Task<int> a, int b)
    {
        int sum = co_await a + b;
        story += fmt::format("{} ", sum);
        co_return sum;
    }
};

}

TEST_F(TaskTest, RunsInItsCallerUpToTheFirstRealWaitAndGoesOnInsideTheCompletingCall)
{
    Completion<int> answer;
    Task<int> sum = Add(Add(answer.GetTask(), 1), 10);
    EXPECT_FALSE(sum.IsDone());
    answer.Set(5);
    answer.Set(6); // too late
    EXPECT_EQ(story, "6 16 ");
    EXPECT_EQ(sum.Result(), 16);
    Add(sum, 4);
    EXPECT_EQ(story, "6 16 20 ");
}

TEST_F(TaskTest, WaitsMoveFromTheNextFrameOn)
{
    auto wait = [this](const char* name, TimedWait wait) -> Task<> {
        co_await wait;
        story += fmt::format("{}{} ", name, Time::Frame());
    };
    Post([&, wait] { // within frame 1
        wait("none", Frames(0));
        wait("zero", Seconds(0));
        wait("next", NextFrame());
        wait("three", Frames(3));
        wait("second", Seconds(0.2));
        wait("real", RealSeconds(0.2));
        wait("late", AfterLate());
        wait("end", EndOfFrame());
    });
    Time::SetScale(0.5f);
    for (int i = 0; i < 6; ++i)
        loop.Step(0.1);
    EXPECT_EQ(story, "none1 late1 end1 zero2 next2 real3 three4 second5 ");
}
