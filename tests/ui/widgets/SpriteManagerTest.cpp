/*
 * Follows an image through the sprite manager, with faked web answers and a clock moved by hand.
 * SetUp() installs the prefab manager, the address rule and the sprite manager in a context before
 * it initializes it. The tests then ask for pictures, step frames where a download has to finish,
 * and look at the sprite's name or the drawn areas.
 */
#include "ui/widgets/SpriteManager.h"

#include "engine/Runtime.h"
#include "engine/net/WebRequest.h"
#include "framework/context/Context.h"

using namespace Game;

namespace {

// Addresses are those of avatars.
struct TestPaths : Tracked, IPrefabPathProvider {
    PrefabPath GetPath(const std::string& name) const override
    {
        return {name.starts_with("https:") ? PrefabSource::Avatars : PrefabSource::Resources, name};
    }
};

struct TestPathsExtension : IExtension {
    void Extend(IContext& context) override { context.Install<IPrefabPathProvider, TestPaths>(); }
};

class SpriteManagerTest : public testing::Test {
protected:
    void SetUp() override
    {
        Web::Fake([](const WebQuery& query) {
            return query.url.ends_with("gone") ? WebAnswer::Of(404)
                                               : WebAnswer::Of(200, Texture(4, 4).EncodePng());
        });
        context.Install<PrefabManagerExtension>();
        context.Install<TestPathsExtension>();
        context.Install<SpriteManager>();
        context.Initialize();
        sprites = context.Get<SpriteManager>();
    }

    static std::string NameOn(const Ref<Image>& image)
    {
        return image->GetSprite() ? image->GetSprite()->name : "";
    }

    void Frames(int count)
    {
        for (; count > 0; --count)
            runtime.Step(0.1f);
    }

    // Members are built from top to bottom and destroyed the other way round, so the runtime is
    // there before the avatar is created and outlives the context.
    Runtime runtime{{.manual = true}};
    Context context;
    Ref<SpriteManager> sprites;
    Ref<Image> image = SceneObject::Create("avatar")->Add<Image>();
};

}

TEST_F(SpriteManagerTest, APictureOfTheGameIsThereAtOnce)
{
    sprites->Show(image, "", "avatar_001");
    // No frame has passed since Show(), so a picture of the game can't depend on a later step.
    EXPECT_EQ(NameOn(image), "avatar_001");
    EXPECT_EQ(image->ShownMesh().areas.size(), 1);

    sprites->Show(image, "");
    EXPECT_TRUE(image->ShownMesh().areas.empty());
}

TEST_F(SpriteManagerTest, TheLastPictureAskedForIsShown)
{
    sprites->Show(image, "https://a/first");
    EXPECT_FALSE(image->ShownMesh().areas.empty()); // shows a wheel while the picture loads
    auto copy = Clone(image);
    // The first download is still under way. Its answer has to reach the clone, but not the image,
    // which wants another picture by now.
    sprites->Show(image, "https://a/second");
    Frames(10);
    EXPECT_EQ(NameOn(image), "https://a/second");
    EXPECT_EQ(NameOn(copy), "https://a/first");

    // It stays while any copy shows it.
    auto used = context.Get<IPrefabManager>()->Get("https://a/first");
    Ref<Image> another = Clone(copy);
    DestroyNow(copy->Object());
    EXPECT_TRUE(used->HasLink());
    DestroyNow(another->Object());
    // The link gets one frame to go away after the last copy.
    Frames(1);
    EXPECT_FALSE(used->HasLink());
}

TEST_F(SpriteManagerTest, WhatCantBeHadIsReplaced)
{
    sprites->Show(image, "https://a/gone", "avatar_002");
    Frames(10);
    EXPECT_EQ(NameOn(image), "avatar_002");

    auto picture = sprites->Load("https://a/gone", "avatar_002");
    Frames(10);
    EXPECT_EQ(picture.Result()->name, "avatar_002");

    auto other = SceneObject::Create("other")->Add<Image>();
    // There is nothing to fall back on, so the wheel has to go too when the download fails.
    sprites->Show(other, "https://a/gone");
    Frames(10);
    EXPECT_TRUE(other->ShownMesh().areas.empty());
}
