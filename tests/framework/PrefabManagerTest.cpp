/*
 * Checks that PrefabManager loads prefabs by name, shares one result among all who ask, and hands
 * out, takes back and discards copies. The fixture's context combines the manager with TestPaths,
 * which decides by the name whether a prefab comes from resources, bundles or the web. Loading
 * advances with the frames of a manual runtime, so tests call Frames to let it go on, or pass true
 * to Get to have the result at once.
 */
#include "framework/views/PrefabManager.h"

#include "base/Delay.h"
#include "engine/Runtime.h"
#include "engine/assets/Build.h"
#include "engine/assets/Sprite.h"
#include "engine/net/WebRequest.h"
#include "framework/context/Context.h"

#include <gmock/gmock.h>

using namespace ZandorraSDK;
using namespace Engine::Placement;

namespace {

class PopupView : public Component {
public:
    SLOT(Text, title);
};

// Avatars are told by their prefix, and bundles by a slash.
struct TestPaths : Tracked, IPrefabPathProvider {
    PrefabPath GetPath(const std::string& name) const override
    {
        if (name.starts_with("avatar_"))
            return {PrefabSource::Avatars, name.substr(7)};
        return {name.starts_with("bundle_") ? PrefabSource::Bundles : PrefabSource::Resources, name};
    }
};

struct OwnPathsExtension : IExtension {
    void Extend(IContext& context) override { context.Install<IPrefabPathProvider, TestPaths>(); }
};

class PrefabManagerTest : public testing::Test {
protected:
    void Frames(int count)
    {
        for (; count > 0; --count)
            runtime.Step(0.1f);
    }

    Runtime runtime{{.manual = true}};
    Context context;
    // Must stay the last member: Start uses context, and the views it registers need the runtime.
    IPrefabManager& loader = Start();

private:
    IPrefabManager& Start()
    {
        for (const char* name : {"Popup", "bundle_Popup", "Other"})
            Views::Get().Add<PopupView>(name);
        context.Install<PrefabManagerExtension>();
        context.Install<OwnPathsExtension>();
        context.Initialize();
        return *context.Get<IPrefabManager>();
    }
};

}

TEST_F(PrefabManagerTest, OneLoadServesAllWhoAsk)
{
    auto result = loader.Get("Popup");
    int completed = 0;
    result->COMPLETE.Add(result.get(), [&](PrefabResult&) { ++completed; });
    int loaded = 0;
    loader.LOADED.Add(result.get(), [&](PrefabResult&) { ++loaded; });
    EXPECT_TRUE(result->IsLoading());
    EXPECT_EQ(result->Progress(), 0);
    // There is nothing to copy before the load is done, so asking early throws instead of giving
    // an empty object.
    EXPECT_THROW(result->Instantiate(), std::runtime_error);
    // A second request joins the running load, even with another priority.
    EXPECT_EQ(loader.Get("Popup", false, PrefabPriority::High), result);
    Frames(3);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(result->Progress(), 1);
    EXPECT_TRUE(result->Instantiate<PopupView>()->title);

    EXPECT_TRUE(loader.Get("Other", true)->IsCompleted());
    auto hurried = loader.Get("bundle_Popup");
    // Asking for it at once finishes the load already under way, so hurried, which shares it, is
    // complete as well.
    EXPECT_TRUE(loader.Get("bundle_Popup", true)->IsCompleted());
    EXPECT_TRUE(hurried->IsCompleted());
}

TEST_F(PrefabManagerTest, AReleasedCopyIsTheNextOne)
{
    auto result = loader.Get("Popup", true);
    Ref<SceneObject> copy = result->Instantiate();
    EXPECT_THAT(loader.Used(), testing::ElementsAre(result));
    loader.Release(copy);
    // An object the loader didn't make may be handed in too and changes nothing in its list of
    // used results.
    loader.Release(SceneObject::Create("stranger"));
    EXPECT_FALSE(copy->IsActive());
    EXPECT_THAT(loader.Used(), testing::IsEmpty());
    // The released copy was merely switched off, and it is given out again before a new one is
    // made.
    EXPECT_EQ(result->Instantiate<PopupView>()->Object(), copy);
    EXPECT_TRUE(copy->IsActive());

    loader.Release(copy);
    // A released copy counts as unused, so Collect destroys it; the reference turns false with the
    // next frame.
    loader.Collect();
    Frames(1);
    EXPECT_FALSE(copy);
    loader.Get("Other");
    EXPECT_EQ(loader.Loading().size(), 1u);
}

TEST_F(PrefabManagerTest, UrgentLoadsComeFirst)
{
    AssetLoad::latency = 3;
    auto high = loader.Get("Popup", false, PrefabPriority::High);
    auto low = loader.Get("Other", false, PrefabPriority::Low);
    // While the high load runs the low one must not overtake it, and it is still loading right
    // after, which shows that the two don't run side by side.
    for (; high->IsLoading(); Frames(1))
        EXPECT_TRUE(low->IsLoading());
    EXPECT_TRUE(low->IsLoading());
    Frames(10);
    EXPECT_TRUE(low->IsCompleted());
}

TEST_F(PrefabManagerTest, ALoadThatWasBrokenOffHoldsUpNothing)
{
    AssetLoad::latency = 100;
    auto high = loader.Get("Popup", false, PrefabPriority::High);
    // The low load would be quick by itself, so if it is still loading after 5 frames, it is
    // waiting for the slow one ahead of it.
    AssetLoad::latency = 0;
    auto low = loader.Get("Other", false, PrefabPriority::Low);
    Frames(5);
    EXPECT_TRUE(low->IsLoading());
    // Breaking off the load must free its place in the queue, or low would wait for a result
    // nobody wants.
    high->Unload();
    Frames(5);
    EXPECT_TRUE(low->IsCompleted());
}

TEST_F(PrefabManagerTest, AFailureIsToldAndHoldsUpNothingElse)
{
    ExpectError("event handler of PrefabResult: Could not load");
    Assets::Refuse("bundle_Popup");
    auto failing = loader.Get("bundle_Popup", false, PrefabPriority::High);
    // Instantiate throws for a failed result. The error is caught around the handler and reported,
    // and the next load goes on.
    failing->COMPLETE.Add(failing.get(), [](PrefabResult& result) { result.Instantiate(); });
    auto next = loader.Get("Popup", false, PrefabPriority::Low);
    Frames(5);
    EXPECT_EQ(failing->Error(), "Could not load addressable : bundle_Popup bundle_Popup");
    EXPECT_TRUE(next->IsCompleted());
    // A failed result isn't kept, so asking again starts a new try.
    EXPECT_NE(loader.Get("bundle_Popup"), failing);

    Assets::Refuse("Other");
    EXPECT_EQ(loader.Get("Other", true)->Error(), "Not found asset at path Other Other");
}

TEST_F(PrefabManagerTest, WhoeverWaitsForALoadThatIsBrokenOffMayEndTheGame)
{
    Spawn([&, result = loader.Get("Popup")]() -> Task<> {
        co_await *result;
        // This runs before ClearCache returns, as no frame passes before the check below. The
        // manager is therefore disposed in the middle of its own call and has to survive that.
        context.Dispose();
    });
    loader.ClearCache();
    EXPECT_FALSE(context.Get<IPrefabManager>());
}

TEST_F(PrefabManagerTest, ANewCopyHearsNothingOfWhatWasBegunForAFormerOne)
{
    auto result = loader.Get("Popup", true);
    auto row = result->Instantiate<PopupView>();
    // The delay belongs to the first copy and captures its reference by value, so giving row a new
    // value below doesn't redirect it. At 0.1 seconds a frame, the 5 frames later on last well
    // beyond its 0.2 seconds.
    Delay(row.Get(), 0.2, [row] { row->title->SetText("Anna"); });
    Destroy(row->Object());
    EXPECT_FALSE(result->HasLink());

    row = result->Instantiate<PopupView>();
    row->title->SetText("Bert");
    Frames(5);
    EXPECT_EQ(row->title->GetText(), "Bert");
}

TEST_F(PrefabManagerTest, CollectSparesWhatIsInUse)
{
    auto shown = loader.Get("Popup", true);
    auto unused = loader.Get("Other", true);
    auto loading = loader.Get("bundle_Popup");
    Ref<SceneObject> copy = shown->Instantiate();
    // One result has a copy in the scene, one has none and one is still loading; Collect may drop
    // only the second, which is why Get("Other") gives a different result afterwards.
    loader.Collect();
    EXPECT_TRUE(copy);
    EXPECT_EQ(loader.Get("Popup"), shown);
    EXPECT_NE(loader.Get("Other"), unused);
    EXPECT_TRUE(loading->IsLoading());

    Ref<SceneObject> late;
    auto discard = [&](PrefabResult& result, const Ref<SceneObject>& copy) {
        Destroy(copy);
        // The link is gone as soon as the copy is destroyed, without waiting for a frame, so the
        // last user can unload the result right here.
        if (!result.HasLink())
            result.Unload();
    };
    // The first handler destroys its copy and unloads the result before the second has had its
    // turn, yet the second must still get a copy.
    loading->COMPLETE.Add(&context, [&](PrefabResult& result) { discard(result, result.Instantiate()); });
    loading->COMPLETE.Add(&context, [&](PrefabResult& result) { late = result.Instantiate(); });
    Frames(3);
    EXPECT_TRUE(late) << "who waited finds the asset though another one is through with it";

    Ref<SceneObject> second = shown->Instantiate();
    // With two copies out, discarding the first leaves a link and the result stays loaded;
    // discarding the second unloads it.
    discard(*shown, copy);
    EXPECT_TRUE(shown->IsCompleted());
    discard(*shown, second);
    Frames(1);
    EXPECT_FALSE(second);
    EXPECT_FALSE(shown->IsCompleted());
}

TEST_F(PrefabManagerTest, AvatarsComeOverHttpsOnlyAndMakeRoomForEachOther)
{
    auto png = Texture(4, 4).EncodePng();
    std::vector<std::string> asked;
    Web::Fake([&](const WebQuery& query) {
        asked.push_back(query.url);
        // Checked for every query, so the one that follows the redirect has to keep to https as
        // well.
        EXPECT_TRUE(query.httpsOnly);
        if (query.url.ends_with("moved"))
            return WebAnswer::Of(302, {}, {{"Location", "new"}});
        return query.url.ends_with("gone") ? WebAnswer::Of(404) : WebAnswer::Of(200, png);
    });

    auto moved = loader.Get("avatar_https://a/moved", true);
    auto gone = loader.Get("avatar_https://a/gone");
    Frames(10);
    EXPECT_EQ(moved->Asset<Sprite>()->rect.Size(), Vec2(4, 4));
    EXPECT_TRUE(gone->IsError());
    // An address that answers 404 is asked twice, so a failed download is tried once more before
    // it counts as an error.
    EXPECT_EQ(std::ranges::count(asked, "https://a/gone"), 2);

    // Without this hold, moved would be the oldest avatar and the first to make room for the 125
    // below.
    moved->RetainAsset();
    std::vector<std::shared_ptr<PrefabResult>> avatars;
    for (int i = 0; i < 125; ++i)
        avatars.push_back(loader.Get(fmt::format("avatar_https://a/{}", i)));
    Frames(10);
    EXPECT_TRUE(moved->IsCompleted());
    // More avatars were loaded than are kept at a time, so the oldest one without a hold has been
    // unloaded while the newest is still there.
    EXPECT_FALSE(avatars.front()->IsCompleted());
    EXPECT_TRUE(avatars.back()->Asset<Sprite>());
}
