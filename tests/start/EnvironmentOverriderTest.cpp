/*
 * Runs the stage override against a faked web server, once for each of five answers, and checks
 * which stage the build ends up with. Each case has its own temporary root, runtime and settings
 * file, and the override task moves on only while the test steps the runtime by hand.
 */
#include "start/EnvironmentOverrider.h"

#include "engine/Runtime.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/TemporaryRoot.h"
#include "framework/log/Log.h"

#include <gtest/gtest.h>

using namespace Game;

// The settings name a web server, and what it answers decides about the stage.
TEST(EnvironmentOverrider, OnlyAKnownStageCounts)
{
    // Only the first answer changes the stage. "Stage" in mixed case, JSON that is cut off, a 404
    // and an empty answer each leave Production.
    const std::pair<WebAnswer, ReleaseStage> cases[] = {
        {WebAnswer::Of(200, ByteView(R"({"Overrides":{"1.0.0":"STAGE","2.0.0":"DEVELOP"}})")),
            ReleaseStage::Stage},
        {WebAnswer::Of(200, ByteView(R"({"Overrides":{"1.0.0":"Stage"}})")), ReleaseStage::Production},
        {WebAnswer::Of(200, ByteView(R"({"Over)")), ReleaseStage::Production},
        {WebAnswer::Of(404), ReleaseStage::Production},
        {WebAnswer(), ReleaseStage::Production},
    };
    for (const auto& [answer, stage] : cases) {
        TemporaryRoot root;
        Runtime runtime({.manual = true, .root = root.path});
        // The settings must be written before the override starts, because the expected address
        // begins with their ContentUrl.
        App::SettingsFile() = root.path + "/settings.json";
        Files::Write(App::SettingsFile(), std::string_view(R"({"ContentUrl":"https://content.invalid"})"));
        std::string url;
        Web::Fake([&](const WebQuery& query) {
            url = query.url;
            return answer;
        });
        Task<> check = OverrideEnvironment();
        while (!check.IsDone())
            runtime.Step();
        EXPECT_EQ(url, "https://content.invalid/production/bundles/Android/versions.json");
        EXPECT_EQ(App::Build().stage, stage);
        Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); // the usual one
    }
}
