/*
 * Moves the running version to another release stage if a settings file says so.
 * OverrideEnvironment asks the local settings first and then the file on the web, so where both
 * name a known stage, the web has the last word. Apply serves both and leaves the stage alone when
 * the version or the name is unknown.
 */
#include "start/EnvironmentOverrider.h"

#include "app/GameLog.h"
#include "app/services/BundleContentConfig.h"
#include "app/settings/StartSettings.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/App.h"
#include "framework/log/Log.h"

namespace Game {

static void Apply(const VersionsOverrides& file)
{
    static const Map<String, ReleaseStage> stages{{"DEVELOP", ReleaseStage::Develop},
        {"STAGE", ReleaseStage::Stage}, {"PRODUCTION", ReleaseStage::Production}};

    const String* name = file.Overrides.Find(App::Build().version);
    if (!name)
        return;
    const ReleaseStage* stage = stages.Find(*name);
    if (!stage)
        return Log::Info(LogChannel::Game, "Can't override Defines to {}!", *name);
    App::Build().stage = *stage;
    GameLog::Start(); // developers may have chosen what it writes
    Log::Info(LogChannel::Game, "OverrideDefines to {}", *name);
}

Task<> OverrideEnvironment()
{
    Apply(ReadStartSettings());
    std::string address = BundleContentConfig::RemotePath("versions.json");
    if (address.empty())
        co_return;

    WebRequest request("GET", address);
    request.SetTimeout(5);
    request.Start();
    co_await request.GetTask();
    // A failed request is thrown as well, so that it ends like an unreadable body: with a log line
    // and the stage unchanged.
    try {
        if (request.Result() != WebResult::Success)
            throw std::runtime_error(request.Error());
        Apply(FromJson<VersionsOverrides>(ByteView(*request.Body()).Text()));
    } catch (const std::exception& error) {
        Log::Info(LogChannel::Game, "Can't find overrides: {}", error.what());
    }
}

}
