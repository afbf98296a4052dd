/*
 * Runs tweens and sequences in a Runtime stepped by hand, mostly by a tenth of a second, and
 * compares positions and callbacks with values that can be worked out in the head. Most tests move
 * one object, thing, along X with a linear ease, so its place shows directly how much time a tween
 * has used. Callbacks add words to a story that Steps empties before it moves time on. What
 * happens outside Steps, as by Kill or Finish, is read from the story itself.
 */
#include "engine/motion/Tween.h"

#include "base/Curve.h"
#include "base/Post.h"
#include "base/Time.h"
#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

using namespace Engine;

namespace {

// A thing to move, in frames of a tenth of a second, and a story of what was told.
class TweenTest : public testing::Test {
protected:
    Vec3 Place() const { return thing->GetTransform()->LocalPosition(); }
    void PlaceAt(const Vec3& position) { thing->GetTransform()->SetLocalPosition(position); }
    Tween MoveX(float to, float seconds)
    {
        return Tween::MoveLocal(thing, Axis::X, to, seconds).With(Ease::Linear);
    }
    // Returns a handler and writes nothing itself; the word is copied into it, so the caller's
    // string may go.
    auto Note(std::string word)
    {
        return [=, this] { story += word + " "; };
    }

    std::string Steps(int count)
    {
        story.clear();
        for (int i = 0; i < count; ++i)
            runtime.Step(0.1f);
        return story;
    }

    Runtime runtime{{.manual = true}};
    // Made by its initializer, so the runtime has to be declared before it.
    Ref<SceneObject> thing = SceneObject::Create("thing");
    Tracked listener;
    std::string story;
};

}

TEST_F(TweenTest, StandsStillInItsFirstFrameAndEndsExactly)
{
    // Begun inside a frame, the tween lets that frame pass. It reads its start only when it begins
    // to move: from 0.1 to 0.7 in three frames gives 0.3 after the first. Y isn't its business and
    // stays 5.
    Post([&] { MoveX(0.7f, 0.3f).OnStart(&listener, Note("start")).Then(&listener, Note("end")); });
    EXPECT_EQ("", Steps(1));
    PlaceAt({0.1f, 5, 0}); // it begins where the target stands by then
    EXPECT_EQ("start ", Steps(1));
    EXPECT_NEAR(0.3f, Place().x, 1e-6f);
    EXPECT_EQ("end ", Steps(2));
    EXPECT_EQ(Vec3(0.7f, 5, 0), Place());
}

TEST_F(TweenTest, WithoutTimeItIsThereAtOnceAndToldLater)
{
    Tween tween = MoveX(3, 0).Then(&listener, Note("end"));
    // The value is set inside the call, but the callback waits for the next step, so a caller has
    // time to add one.
    EXPECT_EQ(3, Place().x);
    EXPECT_EQ("", story);
    EXPECT_EQ("end ", Steps(1));
    EXPECT_FALSE(tween.IsRunning());

    // A delay holds back even a motion without duration.
    MoveX(5, 0).After(0.2f);
    EXPECT_EQ(3, Place().x);
    Steps(1);
    EXPECT_EQ(3, Place().x);
    Steps(1);
    EXPECT_EQ(5, Place().x);

    MoveX(7, 0);
    PlaceAt({8, 0, 0}); // the motion has already ended and must not move the thing back
    Steps(1);
    EXPECT_EQ(8, Place().x);
}

TEST_F(TweenTest, MissingTargetsNeverBlock)
{
    // No target, a target with nothing to fade and an empty sequence all end in the next frame,
    // not after five seconds, so whoever waits for them goes on.
    Tween::Fade(nullptr, 0, 5).Then(&listener, Note("none"));
    Tween::Fade(thing, 0, 5).Then(&listener, Note("nothing to fade"));
    Sequence().Then(&listener, Note("empty"));
    EXPECT_EQ("none nothing to fade empty ", Steps(1));

    Tween tween = MoveX(1, 1).Then(&listener, Note("never"));
    Tween sequence = Sequence().Append(MoveX(1, 1)).Wait(1).Repeat();
    // Consists of a wait and a callback without a target, so the loss of thing doesn't stop it.
    Tween ticks = Sequence().Wait(1).Call(&listener, [] {}).Repeat();
    DestroyNow(thing);
    EXPECT_FALSE(tween.IsRunning());
    EXPECT_FALSE(sequence.IsRunning());
    EXPECT_TRUE(ticks.IsRunning());
    EXPECT_EQ("", Steps(20));

    auto other = SceneObject::Create("other");
    thing = SceneObject::Create("thing");
    // Only one of the two targets is destroyed. The sequence lives on with the other one and tells
    // its end, while the part that lost its target tells nothing.
    Sequence()
        .Append(MoveX(1, 0.5f).Then(&listener, Note("never")))
        .Join(Tween::MoveLocal(other, Axis::X, 1, 0.5f))
        .Then(&listener, Note("end"));
    Steps(1);
    DestroyNow(thing);
    EXPECT_EQ("end ", Steps(5));
}

TEST_F(TweenTest, RepeatsAndTurnsBack)
{
    MoveX(1, 0.4f).BackAndForth(2).Then(&listener, Note("end"));
    // Five frames are one way of 0.4 and 0.1 of the way back: 1 less a quarter.
    Steps(5);
    EXPECT_NEAR(0.75f, Place().x, 1e-5f);
    EXPECT_EQ("end ", Steps(3));
    EXPECT_EQ(0, Place().x);

    Tween tween = MoveX(1, 0.4f).Repeat();
    // 4.1 seconds are ten full rounds and a quarter of the next. Finish then takes even an endless
    // tween to its target.
    Steps(41);
    EXPECT_NEAR(0.25f, Place().x, 1e-4f);
    tween.Finish();
    EXPECT_EQ(1, Place().x);
    EXPECT_FALSE(tween.IsRunning());
}

TEST_F(TweenTest, PausesRewindsFinishesAndDies)
{
    Tween tween = MoveX(1, 0.4f).Then(&listener, Note("end"));
    Steps(1);
    tween.Pause();
    Steps(5);
    // A paused tween keeps its place and still counts as running; rewinding moves the thing at
    // once without resuming.
    EXPECT_NEAR(0.25f, Place().x, 1e-6f);
    EXPECT_TRUE(tween.IsRunning());
    tween.Rewind();
    EXPECT_EQ(0, Place().x);
    tween.Resume();
    Steps(2);
    EXPECT_NEAR(0.5f, Place().x, 1e-6f);
    tween.Finish();
    // Finish tells the end at once, so no step is needed before the story is read.
    EXPECT_EQ("end ", story);

    tween = MoveX(0, 0.4f).Then(&listener, Note("end"));
    Steps(2);
    // Unlike Finish, Kill leaves the thing halfway and calls nobody.
    tween.Kill();
    EXPECT_EQ("", Steps(5));
    EXPECT_NEAR(0.5f, Place().x, 1e-6f);
}

TEST_F(TweenTest, StandsStillWithTheGame)
{
    Time::SetScale(0);
    MoveX(1, 0.2f);
    Steps(2);
    // The scale is set through Time and not through this fixture, so it is put back.
    Time::SetScale(1);
    EXPECT_EQ(Vec3(), Place());
}

TEST_F(TweenTest, EndsByTarget)
{
    auto group = thing->Add<CanvasGroup>();
    // The move is started on the object but works on its transform, so it is found under both. The
    // fade belongs to the group, and killing by transform spares it: after half a second alpha is
    // 0.5.
    MoveX(1, 1);
    Tween::Fade(group, 0, 1).With(Ease::Linear);
    EXPECT_TRUE(Tween::AnyRunning(thing));
    EXPECT_TRUE(Tween::AnyRunning(thing->GetTransform()));
    Tween::KillAll(thing->GetTransform());
    EXPECT_FALSE(Tween::AnyRunning(thing->GetTransform()));
    Steps(5);
    EXPECT_EQ(0, Place().x);
    EXPECT_NEAR(0.5f, group->Alpha(), 1e-6f);

    Sequence both = Sequence().Append(MoveX(1, 1)).Call(&listener, Note("never"));
    // Killing by target also ends a sequence that has a part moving this target, and its callback
    // never comes.
    Tween::KillAll(thing);
    EXPECT_FALSE(both.IsRunning());
    EXPECT_EQ("", Steps(20));
}

TEST_F(TweenTest, ItsOwnCallbackMayEndIt)
{
    // Declared before it is assigned because the callback captures the handle by reference.
    Tween tween;
    tween = MoveX(1, 1).OnUpdate(&listener, [&] {
        story += "moved ";
        tween.Kill();
        // Starting another tween from within the update must work too; it takes no time, so x is 2
        // at once.
        MoveX(2, 0);
    });
    EXPECT_EQ("moved ", Steps(5));
    EXPECT_EQ(2, Place().x);

    tween = MoveX(1, 1).Then(&listener, Note("end"));
    // Finish is called from the start callback and again from the update; the end may still be
    // told only once.
    tween.OnStart(&listener, [&] { tween.Finish(); }).OnUpdate(&listener, [&] { tween.Finish(); });
    EXPECT_EQ("end ", Steps(20));
    EXPECT_EQ(1, Place().x);
}

TEST_F(TweenTest, AnErrorBlocksNobody)
{
    ExpectError("tween: broken");
    auto change = [&](float seconds) {
        return Tween::Change(thing, 0.f, 1.f, seconds, [](float) { throw std::runtime_error("broken"); });
    };
    // A setter that throws may hold back neither the next step of its sequence, nor the callback
    // of a tween without duration, nor other tweens of the same frame.
    Sequence().Append(change(0.3f)).Call(&listener, Note("next"));
    change(0).Then(&listener, Note("at once"));
    MoveX(1, 0.3f);
    EXPECT_EQ("at once next ", Steps(3));
    EXPECT_EQ(1, Place().x);
}

TEST_F(TweenTest, TasksAwaitItsEndHoweverItComes)
{
    Tween killed = MoveX(1, 9);
    auto flow = [&]() -> Task<> {
        co_await MoveX(1, 0.2f);
        story += "moved ";
        co_await killed;
        story += "killed ";
    };
    auto task = flow();
    EXPECT_EQ("moved ", Steps(3));
    // The waiting coroutine goes on inside Kill, before any further step.
    killed.Kill();
    EXPECT_EQ("moved killed ", story);

    Tween part = MoveX(1, 1);
    Sequence whole;
    whole.Append(part);
    auto follow = [&]() -> Task<> {
        // Waits for a part and not for the whole; killing the sequence must release this wait as
        // well.
        co_await part;
        story += "over ";
    };
    auto following = follow();
    whole.Kill();
    EXPECT_EQ("moved killed over ", story);
    EXPECT_FALSE(Tween::AnyRunning(thing));
}

TEST_F(TweenTest, ASequenceKeepsItsOrder)
{
    // The times are: both moves until 0.15, halfway there, the wait until 0.25, the second move
    // until 0.45. The inserted part is placed at 0.1 and lengthens nothing. At 0.3 the second move
    // has used 0.05 of 0.2, a quarter of the way from 1 to 3, which is 1.5.
    Sequence()
        .Append(MoveX(1, 0.15f))
        .Join(Tween::MoveLocal(thing, Axis::Y, 1, 0.15f).Then(&listener, Note("joined")))
        .Call(&listener, Note("halfway"))
        .Wait(0.1f)
        .Append(MoveX(3, 0.2f)) // from 1, where the first one ends
        .Insert(0.1f, Sequence().Call(&listener, Note("inserted")))
        .Then(&listener, Note("end"));
    EXPECT_EQ("inserted ", Steps(1));
    EXPECT_EQ("joined halfway ", Steps(1));
    EXPECT_EQ(Vec3(1, 1, 0), Place());
    Steps(1);
    EXPECT_NEAR(1.5f, Place().x, 1e-5f); // time left over counts
    EXPECT_EQ("end ", Steps(3));
    EXPECT_EQ(3, Place().x);
}

TEST_F(TweenTest, ASequenceRepeatsAsAWhole)
{
    // One round lasts 0.4: from 0 to 1, a jump to 5 at 0.2, then down to 2. At 0.3 x is 3.5. The
    // second round has to begin from 0 again and not from 2, so at 0.5 x is 0.5.
    Sequence()
        .Call(&listener, Note("first"))
        .Append(MoveX(1, 0.2f))
        .Append(MoveX(5, 0))
        .Append(MoveX(2, 0.2f))
        .Call(&listener, Note("last"))
        .Repeat(2)
        .Then(&listener, Note("end"));
    // Inside a sequence a move without duration waits for its turn; by itself it would have acted
    // at once.
    EXPECT_EQ(0, Place().x);
    EXPECT_EQ("first ", Steps(3));
    EXPECT_NEAR(3.5f, Place().x, 1e-5f);
    EXPECT_EQ("last first ", Steps(2));
    EXPECT_NEAR(0.5f, Place().x, 1e-5f);
    EXPECT_EQ("last end ", Steps(3));
    EXPECT_EQ(2, Place().x);

    // It climbs from 2 through 4 to 6 by 0.4, then runs its parts in reverse order: 5 at 0.5 and 2
    // at 0.8.
    Sequence().Append(MoveX(4, 0.2f)).Append(MoveX(6, 0.2f)).BackAndForth(2);
    Steps(5);
    EXPECT_NEAR(5, Place().x, 1e-5f);
    Steps(3);
    EXPECT_NEAR(2, Place().x, 1e-5f);

    Sequence().Append(MoveX(4, 0.2f)).Append(MoveX(6, 0.2f)).BackAndForth(2);
    // The same way in two uneven steps, of which the second crosses the turning point; the result
    // at 0.5 must be the same.
    runtime.Step(0.39f);
    runtime.Step(0.11f);
    EXPECT_NEAR(5, Place().x, 1e-5f);
}

TEST_F(TweenTest, PartsOfAPartBeginAnewInEachRound)
{
    // A round takes 0.4 and the inner delay counts again in each, so the ticks fall at 0.2 and
    // 0.6.
    Sequence().Append(Sequence().Call(&listener, Note("tick")).After(0.2f)).Wait(0.2f).Repeat();
    EXPECT_EQ("tick ", Steps(4));
    EXPECT_EQ("", Steps(1));
    EXPECT_EQ("tick ", Steps(1));
}

TEST_F(TweenTest, WhatTookNoTimeIsTakenBackOnTheWayBack)
{
    Sequence().Append(MoveX(1, 0.2f)).Wait(0.2f).Append(MoveX(5, 0)).BackAndForth(2);
    Steps(4);
    EXPECT_EQ(5, Place().x);
    // Turning back at 0.4 has to undo the jump to 5 first, which returns the thing to 1 for the
    // wait.
    Steps(1);
    EXPECT_EQ(1, Place().x);
}

TEST_F(TweenTest, MissedRoundsAreNotMadeUp)
{
    int ticks = 0;
    Sequence().Wait(0.5f).Call(&listener, [&] { ++ticks; }).Repeat();
    // Eight hours hold 57,600 rounds of half a second, yet only one tick may come. The rhythm then
    // continues with the next half second.
    runtime.Step(8 * 60 * 60); // as after the device has slept for hours
    EXPECT_EQ(1, ticks);
    runtime.Step(0.5f);
    EXPECT_EQ(2, ticks);
}

TEST(Tween, LeavesNothingToTheNextRuntime)
{
    // The second round repeats the first with a fresh runtime. It would show tweens or targets
    // that outlived the one before.
    for (int run = 0; run < 2; ++run) {
        Runtime runtime({.manual = true});
        auto thing = SceneObject::Create("thing")->GetTransform();
        for (Axis axis : {Axis::X, Axis::Y, Axis::Z})
            Tween::MoveLocal(thing, axis, 1, 0.1f);
        runtime.Step(0.1f);
        EXPECT_EQ(Vec3(1), thing->LocalPosition());

        // Still unfinished, and taken into a sequence, when the runtime goes at the end of the
        // round.
        Tween part = Tween::MoveLocal(thing, Axis::X, 1, 1);
        Sequence().Append(part);
    }
}

TEST_F(TweenTest, FollowsEasesAndCurves)
{
    // The ease bends the time of the whole sequence: at half time InQuad gives a quarter, 0.25
    // seconds, which is half of the first move.
    Sequence().Append(MoveX(1, 0.5f)).Append(MoveX(2, 0.5f)).With(Ease::InQuad);
    Steps(5);
    EXPECT_NEAR(0.5f, Place().x, 1e-5f);
    Steps(5);

    // The curve gives the share of the way and may start above 0. From 2 to 0 a share of more than
    // one half already leaves x below 1.
    MoveX(0, 1).With(Curve({{.time = 0, .value = 0.5f}, {.time = 1, .value = 1}}));
    Steps(1);
    EXPECT_LT(Place().x, 1);
    Steps(9);
    EXPECT_EQ(0, Place().x);
}

TEST_F(TweenTest, PunchesThatOverlapLeaveTheirTargetAsItWas)
{
    Tween::PunchScale(thing, Vec3(0.4f), 0.4f, 5);
    Steps(2);
    // Starts while the first punch has the scale displaced. Both must return to the resting value
    // 1, not to what the second one found.
    Tween::PunchScale(thing, Vec3(0.4f), 0.4f, 5);
    Steps(6);
    EXPECT_EQ(Vec3(1), thing->GetTransform()->LocalScale());

    Tween killed = Tween::PunchScale(thing, Vec3(0.4f), 0.4f, 5);
    Steps(2);
    killed.Kill();
    // After a killed punch a newly set scale is the new resting value; the earlier 1 must be
    // forgotten.
    thing->GetTransform()->SetLocalScale(Vec3(2));
    Tween::PunchScale(thing, Vec3(0.4f), 0.4f, 5);
    Steps(5);
    EXPECT_EQ(Vec3(2), thing->GetTransform()->LocalScale());
}

TEST_F(TweenTest, JumpsPunchesAndPaths)
{
    // Two jumps in 0.8 take 0.4 each, so the first is at its height of 3 after 0.2.
    Tween::Jump(thing, {2, 0, 0}, 3, 2, 0.8f).With(Ease::Linear);
    Steps(2);
    EXPECT_NEAR(3, Place().y, 1e-5f);
    Steps(6);
    EXPECT_EQ(Vec3(2, 0, 0), Place());

    Tween::PunchScale(thing, Vec3(0.4f), 0.4f, 5);
    Steps(1);
    // A quarter of the time has passed, so three quarters of the strength remain: 1 plus 0.3.
    EXPECT_NEAR(1.3f, thing->GetTransform()->LocalScale().x, 1e-5f);
    Steps(3);
    EXPECT_EQ(Vec3(1), thing->GetTransform()->LocalScale());

    // Both stretches are 4 long, so half the time leads to the first corner; the tolerance allows
    // the path to round it.
    Vec3 corners[]{{2, 4, 0}, {6, 4, 0}};
    Tween::Path(thing, corners, 0.8f).With(Ease::Linear);
    Steps(4);
    EXPECT_NEAR(0, distance(Place(), Vec3(2, 4, 0)), 0.2f); // the middle of the way
    Steps(4);
    EXPECT_EQ(corners[1], Place());

    // Two control points and then the end. From (6, 4) the middle of the curve has x = (6 + 18 + 6
    // + 2) / 8 = 4 and y = (4 + 24 + 24 + 4) / 8 = 7.
    Vec3 bend[]{{6, 8, 0}, {2, 8, 0}, {2, 4, 0}};
    Tween::Path(thing, bend, 0.8f, PathKind::Bezier).With(Ease::Linear);
    Steps(4);
    EXPECT_NEAR(0, distance(Place(), Vec3(4, 7, 0)), 0.01f);
    Steps(4);
    EXPECT_EQ(bend[2], Place());
}

TEST_F(TweenTest, TurnsTheShortestWayOrAllOfIt)
{
    auto turn = thing->GetTransform();
    turn->SetLocalEulerAngles({0, 0, 350});
    // From 350 to 20 the short way is 30 forwards, so halfway is 365, read as 5.
    Tween::Rotate(thing, {0, 0, 20}, 0.2f).With(Ease::Linear);
    Steps(1);
    EXPECT_NEAR(5, turn->LocalEulerAngles().z, 1e-3f);
    Steps(1);
    turn->SetLocalEulerAngles({});
    // Spin takes the angle literally: two full turns backwards, of which one eighth is -90, read
    // as 270.
    Tween::Spin(thing, {0, 0, -720}, 0.8f).With(Ease::Linear);
    Steps(1);
    EXPECT_NEAR(270, turn->LocalEulerAngles().z, 1e-3f);
}

TEST_F(TweenTest, ChangesWhatIsShown)
{
    auto image = thing->Add<Image>();
    int64_t coins = 0;
    Tween::Fade(thing, 0, 0.2f);
    Tween::Tint(image, Colors::red, 0.1f);
    Tween::Fill(image, 0.25f, 0.2f);
    Tween::Resize(image, {300, 40}, 0.2f);
    // This number is one above 2 to the power of 53 and has no exact double, so the last value has
    // to be handed over as the integer itself.
    Tween::Change<int64_t>(thing, 0, 9'007'199'254'740'993, 0.2f, [&](int64_t value) { coins = value; });
    Steps(2);
    EXPECT_EQ(0, image->Alpha());
    EXPECT_EQ(1, image->GetColor().r);
    EXPECT_EQ(0.25f, image->FillAmount());
    EXPECT_EQ(Vec2(300, 40), RectOf(*image)->Size());
    EXPECT_EQ(9'007'199'254'740'993, coins);
}
