#pragma once

#include "base/Task.h"
#include "engine/Runtime.h"
#include "engine/platform/TemporaryRoot.h"
#include "framework/context/Context.h"
#include "framework/log/Log.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/start/KitExtension.h"

#include <gmock/gmock.h>

#include <chrono>

namespace ZandorraSDK {

// What the kit writes to its log during a test.
struct KitLog {
    KitLog()
    {
        Log::SetLoggerDebugType(LoggerDebugType::SandboxThread);
        Log::Channels = {LogChannel::Zandorra};
        Log::UpdateChannels();
    }
    ~KitLog() { Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); } // the usual one

    // All that was logged by now.
    static std::string Logged()
    {
        std::string lines;
        for (int32_t i = 0; i < Log::CountLogs(); ++i)
            lines += Log::GetLog(Log::Record(i)) + "\n";
        return lines;
    }
};

// The kit with a clock that the test moves. It has no servers until the test names some:
//
//     settings.Test.Friends = server.Url();
//     auto& friends = Install<FriendsService>();
//     EXPECT_TRUE(Finish(friends.Init()).IsSucceed());
class KitTest : public testing::Test, protected KitLog {
protected:
    template <class T> T& Install()
    {
        context.Install<T>();
        return Get<T>();
    }
    template <class T> T& Get() { return *context.Get<T>(); }

    template <class T> T Finish(Task<T> task)
    {
        while (!task.IsDone())
            runtime.Step();
        return task.Result();
    }

    // Runs frames of so many seconds until something has come from another thread.
    void StepUntil(const std::function<bool()>& isReached, float seconds = 0)
    {
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!isReached()) {
            runtime.Step(seconds);
            if (std::chrono::steady_clock::now() > end)
                throw std::runtime_error("what the test waits for does not come");
        }
    }

    TemporaryRoot root;
    Runtime runtime{{.manual = true, .root = root.path}};
    Context context;
    ZandorraSettings& settings = Start();

private:
    ZandorraSettings& Start()
    {
        context.Install<KitExtension>();
        context.Initialize();
        auto& kitSettings = Get<ZandorraSettings>();
        kitSettings.TimeServers = {};
        return kitSettings;
    }
};

}
