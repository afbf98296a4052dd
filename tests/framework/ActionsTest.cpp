/*
 * Runs actions, alone and as trees, through an ActionManager and compares the exact order in which
 * they start, end and are disposed. Steps write to the shared string calls, and the expected
 * strings are the real specification: a mark that is absent means that a step was skipped. An
 * action ends either by returning true from Do or by a call to Complete, and its end starts the
 * next sibling or ends the parent. Several tests throw or dispose of the context in the middle of
 * this chain, to show that the other actions still come to an end.
 */
#include "framework/actions/ActionManager.h"
#include "framework/actions/ActionWithSubActions.h"
#include "framework/actions/Flow.h"

#include "base/MainLoop.h"
#include "base/Waits.h"
#include "framework/context/Context.h"

using namespace ZandorraSDK;

namespace {

std::string calls;

// Tells its name when it starts, + or - when it ends, and . when it is disposed.
class Step : public ActionBase {
public:
    // AtOnce finishes within Do, and Later waits until a test calls Complete. Cancels fails from
    // inside Do, and Throws leaves Do with an exception.
    enum Way { AtOnce, Later, Cancels, Throws };

    explicit Step(std::string name, Way way = AtOnce) : _name(std::move(name)), _way(way) {}

    bool Do() override
    {
        calls += _name + " ";
        if (_way == Throws)
            throw std::runtime_error("no luck");
        if (_way == Cancels)
            Complete(false);
        // False means that the action goes on until Complete is called. After Cancels this returns
        // true, but the first end stands: the log has a- and no a+.
        return _way != Later;
    }

protected:
    void SuccessCompleteHandler() override { calls += _name + "+ "; }
    void CancelCompleteHandler() override { calls += _name + "- "; }
    void Dispose() override { calls += _name + ". "; }

private:
    std::string _name;
    Way _way;
};

// Adds nothing but a type of its own, for the tests in which actions of the same class exclude
// each other.
class OtherStep : public Step {
public:
    using Step::Step;
};

class ActionsTest : public testing::Test {
protected:
    // The string outlives each test, so it has to be emptied. This body runs after the members are
    // built, and so after the context has started.
    ActionsTest() { calls.clear(); }

    ActionManager& StartContext()
    {
        context.Install<ActionManager>();
        context.Initialize();
        return *context.Get<ActionManager>();
    }

    // The order of these three matters. StartContext uses the context while actions is being
    // initialised, and the loop is destroyed after the context that may still have routines on it.
    MainLoop loop{{.manual = true}};
    Context context;
    ActionManager& actions = StartContext();
};

// Logs the end whether the action succeeded or failed. Nobody keeps the task; the coroutine holds
// its own shared_ptr, so the action lives at least as long as the wait.
Task<> TellTheEnd(std::shared_ptr<ActionBase> action)
{
    co_await action->WaitForCompletion();
    calls += "end ";
}

Routine GoOnAfter(std::shared_ptr<ActionBase> action)
{
    // The inner routine takes the action by reference, which is enough because the outer one holds
    // the shared_ptr until the inner one is done. It also makes the wait a nested one.
    auto wait = [](ActionBase& action) -> Routine { co_await action.WaitForCompletion(); };
    co_await wait(*action);
    calls += "went on ";
}

}

TEST_F(ActionsTest, ChildrenRunOneAfterAnother)
{
    auto root = std::make_shared<Step>("root");
    auto first = root->AddAction<Step>("a", Step::Later);
    auto second = root->AddAction<Step>("b");
    second->AddAction<Step>("b1");
    second->AddAction<Step>("b2");
    root->AddAction<Step>("c");
    actions.AddAction(root);
    EXPECT_EQ(calls, "root a ");
    // Only direct children count: a, b and c, but not b1 and b2.
    EXPECT_EQ(root->GetCountUncompletedSubaction<Step>(), 3);
    EXPECT_TRUE(actions.HaveActiveAction<Step>());

    first->Complete(true);
    // The call that completes a also runs b, c and the end of root before it returns. That is why
    // a, though first to end, is disposed last.
    EXPECT_EQ(calls, "root a a+ b b1 b1+ b1. b2 b2+ b2. b+ b. c c+ c. root+ root. a. ");
    EXPECT_TRUE(root->IsComplete() && root->IsSuccess());
    EXPECT_FALSE(actions.HaveActiveAction<Step>());
}

TEST_F(ActionsTest, AFailureDropsTheRest)
{
    auto root = std::make_shared<Step>("root");
    root->AddAction<Step>("a", Step::Cancels);
    root->AddAction<Step>("b");
    // The event comes between the action's own handler and its disposal, hence "root- no root." in
    // the log.
    root->COMPLETE.Add(root.get(), [](bool isSuccess) { calls += isSuccess ? "yes " : "no "; });
    actions.AddAction(root);
    EXPECT_EQ(calls, "root a a- root- no root. a. ");
    EXPECT_FALSE(root->IsSuccess());
}

TEST_F(ActionsTest, CancellingEndsChildrenAndWaits)
{
    auto running = std::make_shared<Step>("root");
    running->AddAction<Step>("a", Step::Later);
    actions.AddAction(running);
    TellTheEnd(running);
    // Ending the parent ends the running child first. Whoever waits for the parent goes on only
    // after it has been disposed.
    running->Complete(false);
    EXPECT_EQ(calls, "root a a- a. root- root. end ");

    calls.clear();
    auto early = std::make_shared<Step>("early", Step::Cancels);
    early->AddAction<Step>("never");
    // Here the wait begins before the action has been started, and it must be woken all the same.
    TellTheEnd(early);
    actions.AddAction(early);
    EXPECT_EQ(calls, "early early- early. end ");
}

TEST_F(ActionsTest, AThrowingActionHoldsNobodyUp)
{
    auto root = std::make_shared<Step>("root");
    auto first = root->AddAction<Step>("a", Step::Later);
    root->AddAction<Step>("b", Step::Throws);
    actions.AddAction(root);
    TellTheEnd(first);
    // The exception from b travels through the Complete call that started b. Before it gets out, b
    // and root are cancelled and disposed, while a keeps its success and its waiter is woken.
    EXPECT_THROW(first->Complete(true), std::runtime_error);
    EXPECT_EQ(calls, "root a a+ b b- root- root. b. a. end ");
    EXPECT_FALSE(actions.HaveActiveAction<Step>());
}

TEST_F(ActionsTest, AServiceThatCantBeMadeHoldsNobodyUp)
{
    struct Broken : Tracked {
        Broken() { throw std::runtime_error("no luck"); }
    };
    struct Needy : ActionBase {
        Inject<Broken> broken{this};
    };
    // A factory constructs Broken when the field of Needy is filled, so the failure comes after
    // the action was made but before it runs. It must not be left behind as active.
    context.GetInjector().Map<Broken>().ToFactory();
    EXPECT_THROW(actions.AddAction<Needy>(), std::runtime_error);
    EXPECT_FALSE(actions.HaveActiveAction<Needy>());
}

TEST_F(ActionsTest, AThrowingHandlerHoldsNobodyUp)
{
    struct Clumsy : ActionBase {
        bool Do() override { return false; }
        void SuccessCompleteHandler() override { throw std::runtime_error("no luck"); }
    };
    auto root = std::make_shared<Step>("root");
    auto first = root->AddAction<Clumsy>();
    root->AddAction<Step>("b");
    actions.AddAction(root);
    auto last = std::make_shared<Step>("c");
    last->COMPLETE.Add(&context, [](bool) { throw std::runtime_error("no luck"); }); // before the parent's
    root->AddAction(last);
    // Both the handler of Clumsy and the listener on c throw on the way. The rest of the tree
    // still runs to a successful end, and one runtime_error reaches the caller.
    EXPECT_THROW(first->Complete(true), std::runtime_error);
    EXPECT_EQ(calls, "root b b+ b. c c+ c. root+ root. ");
}

TEST_F(ActionsTest, TheManagerEndsWholeTreesInSilence)
{
    auto root = std::make_shared<Step>("root");
    auto child = root->AddAction<Step>("a", Step::Later);
    root->AddAction<Step>("b");
    actions.AddAction(root);
    RoutineHost window;
    window.Start(GoOnAfter(child));
    // Disposing of the context leaves out the handlers: there is no a- or root- in the log, b
    // never starts and the routine in window does not go on. Completing the child afterwards has
    // no effect either.
    context.Dispose();
    child->Complete(true);
    EXPECT_EQ(calls, "root a a. root. ");
}

TEST_F(ActionsTest, MayEndItselfAndTheWholeGame)
{
    // Takes away the manager and the context it is running in. The routine still has to reach its
    // last line, so its frame must outlive both calls.
    struct Restart : Flow {
        Routine Run() override
        {
            co_await RealSeconds(0.2);
            _actionManager->Dispose();
            _context->Dispose();
            calls += "restarted ";
        }
    };
    struct Leave : ActionBase {
        // Reads a member after Complete, so the object has to survive its own end until this
        // method returns.
        void Click()
        {
            Complete(true);
            calls += place + " ";
        }
        bool Do() override { return false; }
        std::string place = "left";
    };
    Event<> click;
    // The event gets a bare pointer and the test keeps no shared_ptr. The second Invoke must
    // therefore find the listener gone, which is why "left" appears once.
    click.Add(actions.AddAction<Leave>().get(), &Leave::Click);
    click.Invoke();
    click.Invoke();
    actions.AddAction<Restart>();
    for (int i = 0; i < 4; ++i)
        loop.Step(0.1);
    EXPECT_EQ(calls, "left restarted ");
}

TEST_F(ActionsTest, OnlyOneOfEachClassWhereWanted)
{
    // An OtherStep is also a Step by inheritance, but it does not count as one of the same class,
    // so a may start beside it.
    actions.AddAction<OtherStep>("derived", Step::Later);
    actions.AddSingleAction(std::make_shared<Step>("a", Step::Later), false);
    // With false the newcomer gives way, and b leaves no trace in the log. With true, as for c,
    // the running one is cancelled first.
    actions.AddSingleAction(std::make_shared<Step>("b", Step::Later), false);
    actions.AddSingleAction(std::make_shared<Step>("c", Step::Later), true);
    EXPECT_EQ(calls, "derived a a- a. c ");
}

TEST_F(ActionsTest, WhoeverHearsOfAnEndMayEndTheGame)
{
    auto replaced = std::make_shared<Step>("a", Step::Later);
    replaced->COMPLETE.Add(&context, [this](bool) { context.Dispose(); });
    actions.AddSingleAction(replaced, false);
    // Replacing a cancels it, and its listener disposes of the context. The manager has to notice
    // this before it goes on to start b.
    actions.AddSingleAction(std::make_shared<Step>("b"), true);
    EXPECT_EQ(calls, "a a- a. ");
}

TEST_F(ActionsTest, OneThatWasCalledOffBeforeItsTurnIsNotRun)
{
    auto early = std::make_shared<Step>("early", Step::Later);
    early->Complete(false);
    actions.AddAction(early);
    // The action that was called off does not count as running, so it cannot keep this one out. A
    // child given to it afterwards is dropped as well.
    actions.AddSingleAction(std::make_shared<Step>("next", Step::Later), false);
    early->AddAction<Step>("never");
    EXPECT_EQ(calls, "early- early. next ");
}

TEST_F(ActionsTest, OneThatWasDoneBeforeItsTurnOnlyRunsItsChildren)
{
    auto early = std::make_shared<Step>("early", Step::Later);
    early->AddAction<Step>("a");
    // Success before the turn is only remembered. Once the action is added its own Do is skipped,
    // so "early " is missing, but the child runs before early ends.
    early->Complete(true);
    EXPECT_EQ(calls, "");
    actions.AddAction(early);
    EXPECT_EQ(calls, "a a+ a. early+ early. ");
}

TEST_F(ActionsTest, ThousandsOfQuickChildrenFollowEachOther)
{
    auto root = std::make_shared<ActionBase>();
    // The plain base action ends at once. If each child started the next by a nested call, the
    // stack would grow with all 10,000 of them.
    for (int i = 0; i < 10'000; ++i)
        root->AddAction<ActionBase>();
    actions.AddAction(root);
    EXPECT_TRUE(root->IsComplete() && root->IsSuccess());
}

TEST_F(ActionsTest, AnEndedActionIsNotActive)
{
    struct Last : ActionBase {
        // By the time the handler runs the action must already be off the active list, so that it
        // can start another of its class.
        void SuccessCompleteHandler() override { EXPECT_FALSE(_actionManager->HaveActiveAction<Last>()); }
    };
    actions.AddAction<Last>();
}

TEST_F(ActionsTest, LateChildrenRunOnTheirOwn)
{
    // A child added to a parent that has ended is reported as an error and still run, without
    // waking the parent again.
    ExpectError("[ActionBase][AddAction]");
    auto root = actions.AddAction<Step>("root");
    root->AddAction<Step>("late");
    EXPECT_EQ(calls, "root root+ root. late late+ late. ");
}

TEST_F(ActionsTest, SubActionsEndWithTheirOwner)
{
    struct State : ActionWithSubActions {
        bool Do() override
        {
            RunBeside(std::make_shared<Step>("a", Step::Later));
            // Refused because a, also a Step, is still running; the return value says so. The
            // OtherStep is let in and ends at once.
            EXPECT_FALSE(RunSingleBeside(std::make_shared<Step>("b")));
            EXPECT_TRUE(RunSingleBeside(std::make_shared<OtherStep>("c")));
            return false;
        }
    };
    // The owner succeeds, yet a is cancelled, because it had not finished by itself.
    actions.AddAction<State>()->Complete(true);
    EXPECT_EQ(calls, "a c c+ c. a- a. ");
}

TEST_F(ActionsTest, AClumsySubActionDoesNotKeepTheOthersRunning)
{
    // An exception from a subaction that is being ended goes to the error log rather than to the
    // caller of Complete, so the next subaction gets its turn.
    ExpectError("Clumsy: no luck");
    struct Clumsy : ActionBase {
        bool Do() override { return false; }
        void CancelCompleteHandler() override { throw std::runtime_error("no luck"); }
    };
    struct State : ActionWithSubActions {
        bool Do() override
        {
            RunBeside(std::make_shared<Clumsy>());
            RunBeside(std::make_shared<Step>("a", Step::Later));
            return false;
        }
    };
    actions.AddAction<State>()->Complete(true);
    EXPECT_EQ(calls, "a a- a. ");
}

TEST_F(ActionsTest, ARoutineMayGiveUp)
{
    struct Buy : Flow {
        explicit Buy(int frames) : frames(frames) {}
        Routine Run() override
        {
            co_await Frames(frames);
            // The routine itself returns normally here, and that must not turn the failure into a
            // success. Zero and one frame cover giving up early and after a wait.
            co_return Complete(false);
        }
        int frames;
    };
    for (int frames : {0, 1}) {
        auto buy = actions.AddAction<Buy>(frames);
        loop.Step();
        EXPECT_TRUE(buy->IsComplete() && !buy->IsSuccess());
    }
}

TEST_F(ActionsTest, FollowsARoutine)
{
    ExpectError("Walk: lost");
    struct Walk : Flow {
        explicit Walk(bool fails) : fails(fails) {}
        Routine Run() override
        {
            for (int i = 0; i < 3; ++i) {
                co_await NextFrame();
                calls += "step ";
            }
            if (fails)
                throw std::runtime_error("lost");
        }
        bool fails;
    };
    auto good = actions.AddAction<Walk>(false);
    auto bad = actions.AddAction<Walk>(true);
    auto cancelled = actions.AddAction<Walk>(false);
    loop.Step();
    cancelled->Complete(false);
    for (int i = 0; i < 5; ++i)
        loop.Step();
    // All three walk in the first frame. One is then cancelled and the other two take their last
    // two steps: 3 + 2 * 2 = 7.
    EXPECT_EQ(calls, "step step step step step step step ");
    EXPECT_TRUE(good->IsSuccess() && good->IsComplete());
    EXPECT_TRUE(!bad->IsSuccess() && bad->IsComplete());
}
