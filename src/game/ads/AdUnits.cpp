/*
 * Loads, ranks and shows the advertisements of one format. The handlers set up in the constructor
 * turn the format's events into two shared states: the list of loaded advertisements, and the
 * stage of the one being shown. Show is a coroutine that waits for that stage to change, so it
 * depends on the handlers and allows one showing at a time. After each showing it loads again, and
 * failed loads are repeated with growing pauses.
 */
#include "game/ads/AdUnits.h"

#include "base/Waits.h"
#include "base/WhenAll.h"
#include "framework/log/Log.h"
#include "shared/Find.h"

namespace Game {

AdUnits::AdUnits(AdFormat& format) : _format(format)
{
    format.LOADED.Add(this, [this](const AdInfo& info) {
        _failures = 0;
        // Keeps at most one entry for a unit, the newest.
        std::erase_if(_loaded, [&](const AdInfo& old) { return old.unit == info.unit; });
        _loaded.push_back(info);
        AD_LOADED.Invoke(info);
    });
    format.LOAD_FAILED.Add(this, [this](const std::string& unit, const AdError& error) {
        Report("FailedToLoad", unit, error,
            error.networkCode > 0 ? fmt::format("NCode: {}", error.networkCode) : std::string());
        _failures = std::min(_failures + 1, 6);
        // The pause doubles with each failure in a row: 2 seconds, then 4, up to 64 from the sixth
        // on. While one pass is waiting, further failures start no second one, since the pass goes
        // through all units anyway.
        if (_loading.IsDone())
            _loading = LoadAfter(1 << _failures);
    });
    format.DISPLAYED.Add(this, [this](const AdInfo& info) {
        _stage = Stage::Displayed;
        AD_DISPLAYED.Invoke(info);
    });
    format.DISPLAY_FAILED.Add(this, [this](const AdInfo& info, const AdError& error) {
        _stage = Stage::Failed;
        Report("FailedToDisplay", info.unit, error, info.network);
    });
    format.HIDDEN.Add(this, [this](const AdInfo&) { _stage = Stage::Hidden; });
    format.REWARDED.Add(this, [this](const AdInfo&) { _stage = Stage::Rewarded; });
}

List<String> AdUnits::Units() const
{
    // A unit may stand in several groups but is loaded and compared once; the order of the
    // configuration is kept.
    List<String> units;
    for (const AdsUnitsGroup& group : _groups) {
        for (const String& unit : group.AdUnits) {
            if (!units.Contains(unit))
                units.push_back(unit);
        }
    }
    return units;
}

String AdUnits::GroupOf(const std::string& unit) const
{
    const auto* group =
        FindFirst(_groups, [&](const AdsUnitsGroup& group) { return group.AdUnits.Contains(unit); });
    return group ? group->GroupKey : String();
}

void AdUnits::Load()
{
    if (_loading.IsDone())
        _loading = LoadAfter(0);
}

Task<> AdUnits::LoadAfter(double seconds)
{
    if (seconds > 0)
        co_await Seconds(seconds);
    for (const String& unit : Units()) {
        if (_format.IsReady(unit))
            continue;
        // What is known of the unit belongs to an advertisement that is no longer ready, and would
        // distort Choose and the limits.
        std::erase_if(_loaded, [&](const AdInfo& old) { return old.unit == unit; });
        _format.Load(unit);
    }
}

void AdUnits::Report(const char* type, const std::string& unit, const AdError& error, std::string network)
{
    AD_ERROR.Invoke(
        {.Type = type, .Error = error.name, .Details = "AdUnitId: " + unit, .Network = std::move(network)});
}

std::string AdUnits::Choose() const
{
    std::string best;
    double revenue = 0;
    for (const String& unit : Units()) {
        if (!_format.IsReady(unit))
            continue;
        const AdInfo* info = FindBy(_loaded, &AdInfo::unit, unit);
        // The first ready unit is taken even if nothing is known of its revenue. With A unknown, B
        // at 0.02 and C at 0.01, A gives way to B, and B stays. Of equal ones the later wins.
        if (best.empty() || (info && info->revenue >= revenue))
            best = unit;
        if (info)
            revenue = std::max(revenue, info->revenue);
    }
    return best;
}

Task<bool> AdUnits::Show(std::string data)
{
    constexpr double patience = 10; // until it must be seen
    std::string unit = Choose();
    // A stage other than None means that another call is still waiting for its own end.
    if (unit.empty() || _stage != Stage::None)
        co_return false;
    _stage = Stage::Asked;
    _format.Show(unit, {}, data);
    // If nothing is reported within ten seconds, the stage is still Asked and the result is false.
    co_await WhenAny(Until([this] { return _stage != Stage::Asked; }), Seconds(patience));
    if (_stage == Stage::Displayed)
        co_await Until([this] { return _stage != Stage::Displayed; });
    co_await NextFrame(); // the reward comes right behind it
    // Frees the stage before loading, so that the next Show can begin.
    Stage last = std::exchange(_stage, Stage::None);
    Load();
    co_return last == (&_format == &Ads::Rewarded() ? Stage::Rewarded : Stage::Hidden);
}

}
