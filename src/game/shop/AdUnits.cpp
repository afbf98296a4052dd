/*
 * Loads and shows the advertisements of one format. The format's events feed the shared state:
 * `_loaded` holds what `Choose` compares, `_failures` stretches the pause before another try, and
 * `_stage` and `_isRewarded` tell the waiting `Show` how far its advertisement has come. `Show`
 * handles one at a time and then calls `Load` to fill the gap. `SetConfig` has to name the units
 * first, as both loading and choosing go through them.
 */
#include "game/shop/AdUnits.h"

#include "base/Find.h"
#include "framework/log/Log.h"

namespace Game {

AdUnits::AdUnits(AdFormat& format, const char* kind) : _format(format), _kind(kind)
{
    for (auto [happened, words] : {std::pair(&format.LOADED, "is loaded"), {&format.DISPLAYED, "is seen"},
             {&format.CLICKED, "is clicked"}, {&format.REVENUE_PAID, "has earned money"},
             {&format.HIDDEN, "is closed"}, {&format.REWARDED, "has earned its reward"}})
        happened->Add(this, [this, words](const AdInfo& info) {
            Log::Info(
                LogChannel::Ads, "The {} advertisement {} of {} {}", _kind, info.unit, info.network, words);
        });
    format.LOADED.Add(this, [this](const AdInfo& info) {
        _failures = 0;
        // Keeps one entry for each unit, with the latest revenue.
        std::erase_if(_loaded, [&](const AdInfo& old) { return old.unit == info.unit; });
        _loaded.push_back(info);
        AD_LOADED.Invoke(info);
    });
    format.LOAD_FAILED.Add(this, [this](const std::string& unit, const AdError& error) {
        Report("FailedToLoad", unit, error,
            error.networkCode > 0 ? fmt::format("NCode: {}", error.networkCode) : std::string());
        // The pause doubles with each failure in a row, from 2 and 4 up to 64 seconds, and
        // `LOADED` resets it. When several units fail, each is counted, but a pause that already
        // runs isn't started again.
        _failures = std::min(_failures + 1, 6);
        if (_loading.IsDone())
            _loading = LoadAfter(1 << _failures);
    });
    format.DISPLAYED.Add(this, [this](const AdInfo&) { Reach(Stage::Displayed); });
    format.DISPLAY_FAILED.Add(this, [this](const AdInfo& info, const AdError& error) {
        Report("FailedToDisplay", info.unit, error, info.network);
        Reach(Stage::Failed);
    });
    format.HIDDEN.Add(this, [this](const AdInfo&) { Reach(Stage::Hidden); });
    format.REWARDED.Add(this, [this](const AdInfo&) { _isRewarded = true; });
    format.CREATIVE_ID.Add(
        this, [this](const AdInfo& info, const std::string& id) { _reviewIds[info.unit] = id; });
}

void AdUnits::SetConfig(
    const List<AdsUnitsGroup>& groups, const String& fallback, const List<String>& ignored)
{
    _groups = groups;
    _fallback = fallback;
    _ignored = ignored;
}

String AdUnits::FallbackOf(std::string_view placement) const
{
    return _ignored.Contains(placement) ? String() : _fallback;
}

// --- Loading

List<String> AdUnits::Units() const
{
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

String AdUnits::ReviewIdOf(const std::string& unit) const
{
    return _reviewIds.Get(unit);
}

void AdUnits::Load()
{
    // Also true during the pause after a failure, so this call doesn't cut it short.
    if (!_loading.IsDone())
        return Log::Info(LogChannel::Ads, "Loading in process: {}", _kind);
    _loading = LoadAfter(0);
}

// Also loads what was ready before this game began, since `LOADED` tells of it again.
Task<> AdUnits::LoadAfter(double seconds)
{
    if (seconds > 0)
        co_await Seconds(seconds);
    // Entries that are no longer ready must go first, otherwise the search below would find them
    // and skip their units.
    std::erase_if(_loaded, [this](const AdInfo& info) { return !_format.IsReady(info.unit); });
    for (const String& unit : Units()) {
        if (!FindBy(_loaded, &AdInfo::unit, unit))
            _format.Load(unit);
    }
}

void AdUnits::Report(const char* type, const std::string& unit, const AdError& error, std::string network)
{
    Log::Info(LogChannel::Ads, "{}: {} {} {} {}", type, _kind, unit, error.name, network);
    AD_ERROR.Invoke({.Type = type,
        .Error = error.name,
        .Details = "AdUnitId: " + unit,
        .Network = network.empty() ? String() : String(network)});
}

// --- Showing

std::string AdUnits::Choose() const
{
    std::string best;
    double revenue = 0;
    for (const String& unit : Units()) {
        if (!_format.IsReady(unit))
            continue;
        const AdInfo* info = FindBy(_loaded, &AdInfo::unit, unit);
        // The highest revenue wins, and among equals the later unit: 0.02, 0.05, 0.05 gives the
        // third. A ready unit without an entry in `_loaded` is taken only if it is the first ready
        // one, and it gives way to a later one with a revenue of 0 or more.
        if (best.empty() || (info && info->revenue >= revenue))
            best = unit;
        if (info)
            revenue = std::max(revenue, info->revenue);
    }
    return best;
}

// News of an advertisement for which nobody waits any more changes nothing.
void AdUnits::Reach(Stage stage)
{
    if (_stage != Stage::None)
        _stage = stage;
}

Task<bool> AdUnits::Show(std::string data)
{
    constexpr double patience = 10; // until it must be seen
    constexpr double rewardPatience = 1;
    std::string unit = Choose();
    if (unit.empty() || _stage != Stage::None)
        co_return false;
    Log::Info(LogChannel::Ads, "Show the {} advertisement {}", _kind, unit);
    // Set before the call to the format, since `Reach` drops news while the stage is `None`.
    _stage = Stage::Asked;
    _isRewarded = false;
    const AdInfo* info = FindBy(_loaded, &AdInfo::unit, unit);
    AD_SHOWED.Invoke(info ? *info : AdInfo{.unit = unit});
    _format.Show(unit, {}, data);

    // If nothing is seen in time, the stage is still `Asked`, so the next wait ends at once and
    // the result is false. Once displayed, the advertisement may stay open without a limit.
    co_await UntilOrLate([this] { return _stage != Stage::Asked; }, patience);
    co_await Until([this] { return _stage != Stage::Displayed; });
    bool isSeen = _stage == Stage::Hidden;
    if (isSeen && &_format == &Ads::Rewarded()) {
        // The reward may be reported after the closing, so it gets one more second.
        co_await UntilOrLate([this] { return _isRewarded; }, rewardPatience);
        isSeen = _isRewarded;
    }
    _stage = Stage::None;
    Load();
    co_return isSeen;
}

}
