/*
 * Plays the part of an advertisement service: loading and showing run as tasks that first put an
 * operation such as "ads.rewarded.load" to Recorder and then tell the outcome through the format's
 * events. Load puts a unit on the format's list of ready ones and Show takes it off again, so a
 * show succeeds only after a load. The two formats are made on first use and live until Reset.
 */
#include "engine/services/Ads.h"

#include "base/Waits.h"
#include "engine/services/DeviceCard.h"
#include "engine/services/Recorder.h"

namespace Engine {

static AdInfo InfoOf(const std::string& unit, const std::string& placement = {})
{
    return {.unit = unit,
        .format = "default",
        .network = "ads",
        .placement = placement.empty() ? "default" : placement,
        .creative = "default",
        .revenue = 0.1f,
        .latencyMillis = 200};
}

void AdFormat::Load(const std::string& unit)
{
    LoadLater(unit);
}

// The unit comes by value because the task still needs it after its waits, when the string that
// Load was given may be gone.
Task<void> AdFormat::LoadLater(std::string unit)
{
    ServiceAnswer answer = co_await Recorder::AskLater("ads." + _name + ".load", {unit});
    co_await Seconds(0.2);
    if (!answer.IsSuccess()) {
        LOAD_FAILED.Invoke(unit, {.name = answer.text, .networkCode = answer.code});
        co_return;
    }
    if (!IsReady(unit))
        _readyUnits.push_back(unit);
    CREATIVE_ID.Invoke(InfoOf(unit), "review");
    LOADED.Invoke(InfoOf(unit));
}

bool AdFormat::IsReady(const std::string& unit) const
{
    return std::ranges::find(_readyUnits, unit) != _readyUnits.end();
}

void AdFormat::Show(const std::string& unit, const std::string& placement, const std::string& data)
{
    ShowLater(InfoOf(unit, placement), data);
}

Task<void> AdFormat::ShowLater(AdInfo info, std::string data)
{
    auto answering = Recorder::AskLater("ads." + _name + ".show", {info.unit, info.placement, data});
    ServiceAnswer answer = co_await std::move(answering);
    // The unit is used up before the answer is looked at, so a show that fails costs the load as
    // well. Without a load the error is called "NotReady", whatever the answer says.
    bool wasReady = std::erase(_readyUnits, info.unit) > 0;
    if (!answer.IsSuccess() || !wasReady) {
        DISPLAY_FAILED.Invoke(
            info, {.name = wasReady ? answer.text : "NotReady", .networkCode = answer.code});
        co_return;
    }
    DISPLAYED.Invoke(info);
    co_await ShowAdvertisement();
    REVENUE_PAID.Invoke(info);
    HIDDEN.Invoke(info);
    // Full-screen ads stop at the first test, so "ads.fullscreen.reward" is neither asked nor
    // recorded.
    if (this == &Ads::Rewarded() && Recorder::Ask("ads." + _name + ".reward").IsSuccess())
        REWARDED.Invoke(info);
}

static std::unique_ptr<AdFormat> rewarded;
static std::unique_ptr<AdFormat> fullScreen;

static AdFormat& Made(std::unique_ptr<AdFormat>& format, const char* name)
{
    if (!format)
        format = std::make_unique<AdFormat>(name);
    return *format;
}

AdFormat& Ads::Rewarded()
{
    return Made(rewarded, "rewarded");
}

AdFormat& Ads::FullScreen()
{
    return Made(fullScreen, "fullscreen");
}

static Task<void> InitializeLater(std::function<void(bool)> callback)
{
    ServiceAnswer answer = co_await Recorder::AskLater("ads.initialize");
    co_await Seconds(0.1);
    if (callback)
        callback(answer.IsSuccess());
}

void Ads::Initialize(const std::string& key, std::function<void(bool)> callback)
{
    InitializeLater(std::move(callback)); // the key stays out of the record
}

void Ads::SetUserId(const std::string& id)
{
    Recorder::Ask("ads.user", {id});
}

void Ads::SetVerboseLog(bool isVerbose)
{
    Recorder::Ask("ads.verbose", {isVerbose ? "on" : "off"});
}

void Ads::SetInterstitialExternalCooldown(int32_t seconds)
{
    Recorder::Ask("ads.cooldown", {fmt::to_string(seconds)});
}

void Ads::ShowDebugger()
{
    Recorder::Ask("ads.debugger");
}

bool& Ads::IsBlocked()
{
    static bool isBlocked = false;
    return isBlocked;
}

void Ads::Reset()
{
    IsBlocked() = false;
    // References from Rewarded and FullScreen end here; the next call makes a new format without
    // listeners or ready units.
    rewarded.reset();
    fullScreen.reset();
}

}
