#include "engine/platform/App.h"

#include "base/Workers.h"
#include "engine/Runtime.h"
#include "engine/platform/Device.h"
#include "engine/platform/TemporaryRoot.h"

#include <gmock/gmock.h>

namespace Engine {

using testing::ElementsAre;

struct AppTest : testing::Test {
    ~AppTest() override { App::Reset(); }

    Tracked owner;
};

TEST_F(AppTest, ResumesOnlyAfterAPause)
{
    std::vector<bool> pauses;
    App::PAUSE.Add(&owner, [&](bool isPaused) { pauses.push_back(isPaused); });
    for (bool isPaused : {false, true, true, false, false})
        App::InjectPause(isPaused);
    EXPECT_THAT(pauses, ElementsAre(true, false));
}

TEST_F(AppTest, WhatThePauseIsToldIsWritten)
{
    TemporaryRoot root;
    Runtime runtime({.manual = true, .root = root.path});
    App::PAUSE.Add(&owner, [](bool) { Preferences::Set("left", 1); });
    App::InjectPause(true);
    runtime.Step();
    Preferences::Reset(); // as if the program had ended
    EXPECT_EQ(Preferences::GetInt("left"), 1);
}

TEST_F(AppTest, WhatTheEndIsToldIsWrittenBeforeSlowWorkEnds)
{
    TemporaryRoot root;
    auto runtime = std::make_unique<Runtime>(RuntimeOptions{.root = root.path});
    App::QUIT.Add(&owner, [] { Preferences::Set("left", 1); });
    std::atomic<bool> hasBegun = false, isWritten = false;
    Workers::Run([&, file = Files::EnginePath() + "/preferences"] {
        hasBegun = true;
        for (auto start = std::chrono::steady_clock::now();
            !isWritten && std::chrono::steady_clock::now() - start < std::chrono::seconds(5);)
            isWritten = Files::Exists(file);
    });
    while (!hasBegun)
        runtime->Step();
    runtime.reset();
    EXPECT_TRUE(isWritten);
}

TEST_F(AppTest, OpensOnlyPagesAndStoreEntries)
{
    for (const char* refused : {"file:///etc/passwd", "javascript:alert(1)", "--help", "ssh://host", "",
             "https://name:secret@host/", "https://host/\nhttps://other", "content://pages/none",
             "content://../engine/preferences", "content://pages/%2e%2e/%2e%2e/secret"})
        EXPECT_FALSE(App::OpenUrl(refused)) << refused;
    EXPECT_TRUE(App::OpenUrl("HTTPS://host/page?a=$(id)"));
    EXPECT_TRUE(App::OpenUrl("market://details?id=game"));
    EXPECT_TRUE(App::OpenUrl("content://pages/terms"));
    EXPECT_THAT(App::OpenedUrls(),
        ElementsAre("HTTPS://host/page?a=$(id)", "market://details?id=game", "content://pages/terms"));
}

TEST(DeviceTest, KeepsItsIdBetweenStarts)
{
    TemporaryRoot root;
    Device::Reset();
    std::string id = Device::Facts().id;
    EXPECT_EQ(id.size(), 36u);
    Device::Reset();
    EXPECT_EQ(Device::Facts().id, id);
    EXPECT_FALSE(Device::Facts().model.empty() || Device::Facts().processor.empty());
    EXPECT_GT(Device::ProcessMemory(), 0);
    Device::Reset();

    Files::DeleteFolder(Files::EnginePath());
    Files::Write(root.path + "/engine", "in the way");
    EXPECT_EQ(Device::Facts().id.size(), 36u) << "also where nothing can be written";
    Device::Reset();
}

}
