/*
 * Plays clips on Skeleton and ClipPlayer, and Particles beside them, in a Runtime stepped by hand,
 * and checks when events, completion and end are told. Clips are described by short texts that
 * give a name, a length, and events with or without a time. Handlers append words to one story:
 * the player's EVENT is always noted, while a clip's start, completion and end are noted only
 * after Note was called for its entry. Steps empties the story, moves time on and returns what was
 * written meanwhile.
 */
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Skeleton.h"

#include "base/Post.h"
#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"

using namespace Engine;

namespace {

// Writes down what clips tell, in frames of a tenth of a second.
class ClipTest : public testing::Test {
protected:
    // The subscription is made before any clip is set, so no event of the player can be missed.
    // The listener owns the handlers.
    template <class T> Ref<T> Make()
    {
        auto player = SceneObject::Create("player")->Add<T>();
        player->EVENT.Add(&listener, [this](ClipEntry& entry, const std::string& event) {
            story += fmt::format("{}.{} ", entry.Name(), event);
        });
        return player;
    }

    Ref<Skeleton> MakeSkeleton(std::string_view text)
    {
        auto skeleton = Make<Skeleton>();
        skeleton->SetData(Assets::Keep(std::make_unique<SkeletonData>("chest", text)));
        return skeleton;
    }

    // Writes + for the start, ! for completion and - for the end. The start is told in a later
    // step and not inside Set, which is why an entry can be noted after it was set. The handlers
    // copy the name and so don't need the entry.
    void Note(const Ref<ClipEntry>& entry)
    {
        std::string name = entry->Name();
        entry->START.Add(&listener, [=, this] { story += name + "+ "; });
        entry->COMPLETE.Add(&listener, [=, this] { story += name + "! "; });
        entry->END.Add(&listener, [=, this] { story += name + "- "; });
    }

    // Lists the events during so many frames.
    std::string Steps(int count)
    {
        story.clear();
        for (int i = 0; i < count; ++i)
            runtime.Step(0.1f);
        return story;
    }

    // Declared first, so it exists before any test makes an object and is destroyed last.
    Runtime runtime{{.manual = true}};
    Tracked listener;
    std::string story;
};

}

TEST_F(ClipTest, OneTextDescribesASetOfClips)
{
    // A clip described twice is merged: the later length 0.8 replaces 0.6, and the events of both
    // are sorted by time. An event without a time gets infinity, which puts it at the end. Empty
    // pieces between semicolons are skipped.
    ClipSet clips(" appearance 0.6 start@0.3 ;; idle loop 2; appearance shown early@0.1 0.8");
    auto appearance = clips.Find("appearance");
    EXPECT_EQ(0.8f, appearance->length);
    std::string events;
    for (const ClipEvent& event : appearance->events)
        events += fmt::format("{}@{} ", event.name, event.time);
    EXPECT_EQ("early@0.1 start@0.3 shown@inf ", events);

    EXPECT_TRUE(clips.Find("idle")->isLooping);
    EXPECT_EQ(nullptr, clips.Find("unknown"));
    // Unlike Find, this supplies a clip of 0.3 for a name that it doesn't know.
    EXPECT_EQ(0.3f, clips.FindOrMake("unknown")->length);
}

TEST_F(ClipTest, StandsStillInItsFirstFrameThenTellsEventsAndItsEnd)
{
    auto skeleton = MakeSkeleton("open 0.3 first@0 half@0.15 last");
    Post([&] { Note(skeleton->Set(0, "open")); });
    EXPECT_EQ("open+ ", Steps(1));
    EXPECT_EQ("open.first ", Steps(1));
    EXPECT_EQ("open.half ", Steps(1));
    EXPECT_EQ("open.last open! ", Steps(1));
    EXPECT_EQ("", Steps(5));
    // A completed clip stays the current one, and so no end was told.
    EXPECT_EQ("open", skeleton->Current()->Name());
}

TEST_F(ClipTest, AReplacedClipNeverCompletes)
{
    auto skeleton = MakeSkeleton("open 0.3; close 0.2");
    Note(skeleton->Set(0, "open"));
    // Fetched before the replacement, since Current will then be another entry. Its result has to
    // be false because open was cut off.
    auto completed = skeleton->Current()->Completed();
    Steps(2);
    Note(skeleton->Set(0, "close"));
    EXPECT_EQ("open+ open- ", story);
    EXPECT_FALSE(completed.Result());
    EXPECT_EQ("close+ close! ", Steps(5));
    skeleton->ClearTracks();
    EXPECT_FALSE(skeleton->Current());
}

TEST_F(ClipTest, ALoopCompletesOnceAndRepeatsItsEvents)
{
    auto skeleton = MakeSkeleton("idle 0.2 blink@0.1");
    Note(skeleton->Set(0, "idle", true));
    // Six frames make three passes of 0.2: a blink in each, but completion only after the first.
    EXPECT_EQ("idle+ idle.blink idle! idle.blink idle.blink ", Steps(6));
}

TEST_F(ClipTest, TimeLeftOverCountsForTheNextClip)
{
    auto skeleton = MakeSkeleton("open 0.15; idle 0.1 tick@0.05");
    skeleton->Set(0, "open");
    skeleton->Queue(0, "idle", true);
    // After two frames 0.05 of 0.2 is left over, just enough for idle to reach its tick.
    EXPECT_EQ("idle.tick ", Steps(2));
    EXPECT_FLOAT_EQ(0.05f, skeleton->Current()->Time());
}

TEST_F(ClipTest, AQueuedClipWaitsForThePassOrItsDelay)
{
    auto skeleton = MakeSkeleton("idle 0.4; wave 0.2");
    skeleton->Set(0, "idle", true);
    // Stops at 0.6, in the middle of the second pass. Without a delay, wave has to wait until that
    // pass ends at 0.8, two frames on.
    Steps(6);
    Note(skeleton->Queue(0, "wave"));
    EXPECT_EQ("", Steps(1));
    EXPECT_EQ("wave+ ", Steps(1));
    Steps(5);

    skeleton->Set(0, "idle", true);
    // With a delay of 0.2 it starts after two frames, although the pass would last 0.4.
    Note(skeleton->Queue(0, "wave", false, 0.2f));
    EXPECT_EQ("", Steps(1));
    EXPECT_EQ("wave+ ", Steps(1));
    Steps(5);

    Note(skeleton->Queue(0, "idle")); // the track is idle
    EXPECT_EQ("idle", skeleton->Current()->Name());
}

TEST_F(ClipTest, TimeScalesPauseAndTurnBack)
{
    auto skeleton = MakeSkeleton("open 0.3 tell@0.1");
    auto entry = skeleton->Set(0, "open");
    Note(entry);
    // A clip played backwards starts from its end: 0.3 less one frame is 0.2.
    entry->timeScale = -1;
    Steps(1);
    EXPECT_FLOAT_EQ(0.2f, entry->Time());
    entry->timeScale = 0;
    Steps(3);
    EXPECT_FLOAT_EQ(0.2f, entry->Time());
    entry->timeScale = -1;
    // The player's scale works on top of the entry's, so zero stops it although the entry still
    // has -1.
    skeleton->timeScale = 0;
    EXPECT_EQ("", Steps(3));
    skeleton->timeScale = 1;
    // On the way back the clip completes at its beginning, and passing 0.1 does not tell the
    // event.
    EXPECT_EQ("open! ", Steps(3));
}

TEST_F(ClipTest, WithoutDataOrANameClipsStillComplete)
{
    auto skeleton = Make<Skeleton>();
    Post([&] { Note(skeleton->Set(0, "open")); });
    EXPECT_EQ("open+ ", Steps(1));
    EXPECT_EQ("open! ", Steps(1));

    auto other = MakeSkeleton("open 1");
    Note(other->Set(0, "unknown"));
    EXPECT_EQ("unknown+ unknown! ", Steps(4));
}

TEST_F(ClipTest, AHandlerMayReplaceItsOwnClip)
{
    auto skeleton = MakeSkeleton("open 0.1 swap@0.05 never; close 0.1");
    Note(skeleton->Set(0, "open"));
    // The entry's own handler runs before the player's, so open ends before open.swap is written.
    // After the swap neither the event never nor a completion of open may follow.
    skeleton->Current()->EVENT.Add(&listener, [&](const std::string&) { Note(skeleton->Set(0, "close")); });
    EXPECT_EQ("open+ open- open.swap close+ close! ", Steps(4));
}

TEST_F(ClipTest, WhoWaitsGoesOnWhenAllHandlersKnow)
{
    auto skeleton = MakeSkeleton("open 0.1; close 0.1");
    Note(skeleton->Set(0, "open"));
    // Kept in a variable because the coroutine uses the captures of the lambda object, which must
    // outlive it. It goes on only after the COMPLETE handlers, so open! is written before open-.
    auto flow = [&]() -> Task<> {
        if (co_await skeleton->Current()->Completed())
            Note(skeleton->Set(0, "close"));
    };
    auto task = flow();
    EXPECT_EQ("open+ open! open- close+ close! ", Steps(4));
}

TEST_F(ClipTest, AHandlerMayStopWhatIsQueued)
{
    auto skeleton = MakeSkeleton("open 0.1; idle 0.1");
    // open ends because idle is about to take over. Clearing the tracks at that moment must still
    // tell idle its end, though it never started.
    skeleton->Set(0, "open")->END.Add(&listener, [&] { skeleton->ClearTracks(); });
    Note(skeleton->Queue(0, "idle"));
    EXPECT_EQ("idle- ", Steps(3));
}

TEST_F(ClipTest, ADestroyedPlayerFreesWhoWaits)
{
    auto skeleton = MakeSkeleton("open 1");
    bool isOver = false;
    // The wait has to return false when the player goes; otherwise the coroutine would hang for
    // good.
    auto wait = [&]() -> Task<> { isOver = !co_await skeleton->Set(0, "open")->Completed(); };
    auto task = wait();
    Destroy(skeleton->Object());
    Steps(1);
    EXPECT_TRUE(isOver);
}

TEST_F(ClipTest, BonesCarryOtherObjects)
{
    auto skeleton = MakeSkeleton("bone card_1 -300 20; slot reward 0.5; skin gold");
    auto follower = SceneObject::Create("card", skeleton->Object())->Add<BoneFollower>();
    follower->skeleton = skeleton;
    follower->bone = "card_1";
    Steps(1);
    EXPECT_EQ(Vec3(-300, 20, 0), follower->GetTransform()->LocalPosition());
    // An unknown bone leaves the follower where it was instead of sending it to the origin.
    follower->bone = "unknown";
    Steps(1);
    EXPECT_EQ(Vec3(-300, 20, 0), follower->GetTransform()->LocalPosition());

    EXPECT_EQ(0.5f, skeleton->SlotAlpha("reward"));
    // A slot without a description counts as fully visible, and an unknown skin doesn't replace
    // the chosen one.
    EXPECT_EQ(1, skeleton->SlotAlpha("other"));
    skeleton->SetSkin("gold");
    skeleton->SetSkin("unknown");
    EXPECT_EQ("gold", skeleton->Skin());
}

TEST_F(ClipTest, AClipMovesItsObject)
{
    auto player = Make<ClipPlayer>();
    player->SetClip("drive", {.length = 0.4f, .pose = [](SceneObject& object, float seconds) {
                                  object.GetTransform()->SetLocalPosition({seconds * 10, 0, 0});
                              }});
    EXPECT_TRUE(player->Has("drive"));
    EXPECT_FALSE(player->Has("fly"));
    player->Play("drive");
    Steps(2);
    EXPECT_FLOAT_EQ(2, player->GetTransform()->LocalPosition().x);
    EXPECT_TRUE(player->IsPlaying("drive"));
    Steps(3);
    EXPECT_FALSE(player->IsPlaying());
    // Five frames make 0.5, but the pose gets at most the length: 0.4 times 10 is 4.
    EXPECT_FLOAT_EQ(4, player->GetTransform()->LocalPosition().x);
}

namespace {

class Thrower : public Component {
public:
    // The name given here is what an event in a clip's text has to match; the component sits on
    // the player's own object.
    void OnCreate() override { Expose("Throw", &Thrower::Throw); }
    void Throw() { ++throws; }
    int throws = 0;
};

}

TEST_F(ClipTest, EventsCallFunctions)
{
    auto player = Make<ClipPlayer>();
    auto thrower = player->Object()->Add<Thrower>();
    player->clips = ClipSet("throw 0.2 Throw@0.1; wait 1");
    player->Play("throw");
    Steps(3);
    player->Play("wait");
    Steps(3);
    EXPECT_EQ(1, thrower->throws);
}

TEST_F(ClipTest, ParticlesPlayForTheirLength)
{
    auto sparks = SceneObject::Create("sparks")->Add<Particles>();
    sparks->length = 0.25f;
    sparks->Play();
    // The length 0.25 falls between frames: still playing at 0.2, over at 0.3.
    Steps(2);
    EXPECT_TRUE(sparks->IsPlaying());
    Steps(1);
    EXPECT_FALSE(sparks->IsPlaying());

    sparks->isLooping = true;
    sparks->Play();
    Steps(20);
    EXPECT_TRUE(sparks->IsPlaying());
}
