/*
 * Tests the helpers that locate and choose downloadable content, along with the frame rate
 * display. Most cases are plain input and output. The manifest test runs the whole path instead: a
 * fake web answer is loaded with retries, parsed into a sprite table, queried, and then reached
 * through an injected path provider.
 */
#include "app/helpers/PrefabPathProviderConfiguration.h"
#include "app/services/BundleContentHelper.h"
#include "app/services/BundleRuntimeUtils.h"
#include "app/services/BundleSpriteTextureProvider.h"
#include "app/services/MetricsController.h"
#include "engine/Runtime.h"
#include "engine/net/WebRequest.h"
#include "engine/ui/Text.h"

using namespace Game;

TEST(PrefabPathProviderConfiguration, TellsPlayersPicturesFromContent)
{
    PrefabPathProviderConfiguration paths;
    EXPECT_EQ(paths.GetPath("fbavatar_https://pictures.invalid/12").source, PrefabSource::Avatars);
    EXPECT_EQ(paths.GetPath("fbavatar_https://pictures.invalid/12").path, "https://pictures.invalid/12");
    // The host has to match in full. One that merely begins the same way yields an empty path.
    EXPECT_EQ(paths.GetPath("fbavatar_https://pictures.invalid.evil/12").path, "");
    EXPECT_EQ(paths.GetPath("Lobby").source, PrefabSource::Resources);
}

TEST(BundleContentHelper, ReplacesTheUpdateInAnAddress)
{
    // Only the number after the last dot before .hash is replaced, so 20.0 becomes 20.12. An
    // address without such a number comes back unchanged.
    EXPECT_EQ(BundleContentHelper::GetUpdateCatalogPath("https://a.b/catalog_20.0.hash", 12),
        "https://a.b/catalog_20.12.hash");
    for (const char* path : {"catalog.hash", "catalog", ".hash", ""})
        EXPECT_EQ(BundleContentHelper::GetUpdateCatalogPath(path, 12), path);
}

TEST(MetricsController, TellsHowSmoothlyTheGameRuns)
{
    Runtime runtime{{.manual = true}};
    auto metrics = SceneObject::Create("metrics")->Add<MetricsController>();
    auto addText = [&](auto& slot) { slot = SceneObject::Create("text", metrics->Object())->Add<Text>(); };
    addText(metrics->FpsText);
    addText(metrics->MinMaxFpsText);
    addText(metrics->BadFramesText);

    // Twenty frames of 0.24 and twenty of 0.02 seconds last 5.2 seconds. 40 / 5.2 is 7.69, shown
    // as 7, and the extremes are 1 / 0.24, shown as 4, and 1 / 0.02 = 50.
    for (int i = 0; i < 40; ++i)
        runtime.Step(i % 2 ? 0.02f : 0.24f);
    EXPECT_EQ(metrics->FpsText->GetText(), "<color=red>7</color> FPS");
    EXPECT_EQ(
        metrics->MinMaxFpsText->GetText(), "Min <color=red>4</color> FPS Max <color=white>50</color> FPS");
    // A frame is counted under the highest limit it exceeds, so the 240 ms frames appear at 100 ms
    // and not at 50 as well.
    EXPECT_EQ(metrics->BadFramesText->GetText(),
        "BF50 ms count: 0\nBF100 ms count: 20\nBF250 ms count: 0\nBF500 ms count: 0\n");

    metrics->ShowAdditionalFps = false;
    // The change is picked up on the next frame. It hides the additional texts and leaves the main
    // one visible.
    runtime.Step();
    EXPECT_TRUE(metrics->FpsText->Object()->IsActive());
    EXPECT_FALSE(metrics->BadFramesText->Object()->IsActive());
}

TEST(BundleRuntimeUtils, ChoosesTexturesThatTheDeviceCanRead)
{
    using enum MobileTextureSubtarget;
    using Formats = std::vector<MobileTextureSubtarget>;
    constexpr auto android = DevicePlatform::Android, ios = DevicePlatform::Ios,
                   other = DevicePlatform::Other;
    struct Case {
        DevicePlatform platform;
        Formats formats;
        const char* graphics;
        int32_t width;
        MobileTextureSubtarget wanted;
    };
    // On Android ASTC goes before DXT, and both DXT and PVRTC go before ETC2. A PowerVR SGX gets
    // PVRTC whatever it lists, but Generic at width 480. On iOS without ASTC the width decides:
    // 641 gives PVRTC and 640 gives Generic. Other platforms get Generic even if they list ASTC.
    for (const Case& c : std::initializer_list<Case>{{android, {ETC2, DXT, ASTC}, "", 720, ASTC},
             {android, {ETC2, DXT}, "", 720, DXT}, {android, {ETC2}, "", 720, ETC2},
             {android, {}, "", 720, Generic}, {android, {ETC2}, "PowerVR SGX", 720, PVRTC},
             {android, {ETC2}, "PowerVR SGX", 480, Generic}, {android, {ETC2, PVRTC}, "", 720, PVRTC},
             {ios, {ASTC}, "", 480, ASTC}, {ios, {DXT}, "", 641, PVRTC}, {ios, {}, "", 640, Generic},
             {other, {ASTC}, "", 720, Generic}}) {
        BundleRuntimeUtils device{.platform = c.platform,
            .formats = c.formats,
            .graphics = c.graphics,
            .width = c.width,
            .height = 1280};
        // Names are compared instead of values so that a failure can be read.
        EXPECT_EQ(NameOf(device.TextureTarget()), NameOf(c.wanted)) << c.graphics << c.width;
    }
}

TEST(BundleSpriteTextureProvider, FindsASpriteByItsManifest)
{
    Runtime runtime{{.manual = true}};
    int32_t failures = 0, errors = 0;
    Web::Fake([&](const WebQuery& query) {
        // The first four requests fail and the fifth succeeds, so the load must try at least five
        // times.
        return ++failures < 5 ? WebAnswer::Of(503) : WebAnswer::Of(200, ByteView(R"(<?xml version="1.0"?>
            <manifest><platforms>
                <platform name="Android" format="ASTC" url="http://c/astc/"/>
                <platform name="StandaloneLinux" format="Generic" url="http://c/{0}/"/>
            </platforms><textures>
                <texture name="dice" version="9" needToLoad="True">icon_dice,icon_star</texture>
                <texture name="cards" version="new">icon_card,icon_star</texture>
                <texture name="rest">icon_city</texture>
            </textures></manifest>)"));
    });
    BundleSpriteTextureProvider textures;
    textures.ERROR.Add(&textures, [&] { ++errors; });
    auto load = [&] {
        // The 7 serves as the version of textures that state none, as icon_city shows below.
        Task<> task = textures.LoadManifestAsync("http://c/manifest.xml", 7);
        while (!task.IsDone())
            runtime.Step();
    };
    load();
    ASSERT_TRUE(textures.IsReady());
    // The version fills the {0} of the platform's address, and sprite names are found regardless
    // of case.
    BundleData dice{"http://c/9/dice", 9};
    EXPECT_EQ(*textures.GetTexturePathAndVersion("Icon_Dice"), dice);
    // icon_star is listed under dice and cards, and the later entry wins. Its version "new" is not
    // a number and counts as 0.
    EXPECT_EQ(*textures.GetTexturePathAndVersion("icon_star"), (BundleData{"http://c/0/cards", 0}));
    EXPECT_EQ(*textures.GetTexturePathAndVersion("icon_city"), (BundleData{"http://c/7/rest", 7}));
    EXPECT_EQ(textures.GetTexturePathAndVersion("icon_van"), nullptr);
    EXPECT_EQ(textures.GetMainBundles(), std::vector{dice});
    Injector injector;
    injector.Map<BundleSpriteTextureProvider>().ToValue(textures);
    PrefabPathProviderConfiguration paths;
    injector.Inject(paths);
    EXPECT_EQ(*paths.GetBundlePathAndVersion("icon_dice"), dice);

    textures.Reset();
    EXPECT_EQ(textures.GetTexturePathAndVersion("icon_dice"), nullptr);
    // Starting at -1 gives five failures in a row, one more than before. The load then gives up
    // and reports a single error, and the first load reported none.
    failures = -1;
    load();
    EXPECT_EQ(errors, 1);
}
