#include "app/helpers/PrefabPathProviderConfiguration.h"
#include "app/services/BundleContentHelper.h"
#include "app/services/MetricsController.h"
#include "engine/Runtime.h"
#include "engine/ui/Text.h"

using namespace Game;

TEST(PrefabPathProviderConfiguration, TellsPlayersPicturesFromContent)
{
    PrefabPathProviderConfiguration paths;
    EXPECT_EQ(paths.GetPath("fbavatar_https://pictures.invalid/12").source, PrefabSource::Avatars);
    EXPECT_EQ(paths.GetPath("fbavatar_https://pictures.invalid/12").path, "https://pictures.invalid/12");
    EXPECT_EQ(paths.GetPath("fbavatar_https://pictures.invalid.evil/12").path, "");
    EXPECT_EQ(paths.GetPath("Lobby").source, PrefabSource::Resources);
}

TEST(BundleContentHelper, ReplacesTheUpdateInAnAddress)
{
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

    for (int i = 0; i < 40; ++i)
        runtime.Step(i % 2 ? 0.02f : 0.24f);
    EXPECT_EQ(metrics->FpsText->GetText(), "<color=red>7</color> FPS");
    EXPECT_EQ(
        metrics->MinMaxFpsText->GetText(), "Min <color=red>4</color> FPS Max <color=white>50</color> FPS");
    EXPECT_EQ(metrics->BadFramesText->GetText(),
        "BF50 ms count: 0\nBF100 ms count: 20\nBF250 ms count: 0\nBF500 ms count: 0\n");
}
