/*
 * Keeps one map of past shows, loaded from the preferences at the start and again when MOVED
 * fires. SaveLastShow stamps two entries, one for the group and one for the window, and lowers the
 * window's remaining count; the CanShow overloads compare those stamps with the cooldowns.
 * ApplyLimit opens a counting period that lasts until the given end, and GetLimit reads what is
 * left of it.
 */
#include "game/queue/QueueHistory.h"

#include "framework/preferences/PlayerPrefsFile.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

static constexpr std::string_view prefsKey = "windows_queue";

// A window that shows different offers counts each of them apart.
static std::string KeyOf(const String& group, const QueueWindowSettings& window)
{
    const String& offer = window.OfferPlacement.empty() ? window.OfferId : window.OfferPlacement;
    return fmt::format("{}_{}{}{}", group, window.Window, offer.empty() ? "" : "_", offer);
}

void QueueHistory::Initialize()
{
    Manager::Initialize();
    Read();
    _prefs->MOVED.Add(this, &QueueHistory::Read);
}

void QueueHistory::Read()
{
    _shows = _prefs->Get<Map<String, QueueShows>>(prefsKey);
}

void QueueHistory::SaveLastShow(const String& group, const QueueWindowSettings& window)
{
    DateTime now = _clock->GetTime().dateTime;
    _shows[group].Last = now;
    QueueShows& shows = _shows[KeyOf(group, window)];
    shows.Last = now;
    // A first show with a limit of 3 and no stored count leaves 2; the count stops at 0.
    if (window.Limit != 0)
        shows.Limit = std::max(0, GetLimit(group, window) - 1);
    _prefs->SetAsync(prefsKey, _shows);
}

bool QueueHistory::CanShow(const String& group, const QueueTriggerSettings& trigger) const
{
    return HasPassed(group, trigger.Cooldown);
}

bool QueueHistory::CanShow(const String& group, const QueueWindowSettings& window) const
{
    return HasPassed(KeyOf(group, window), window.Cooldown);
}

// A show that lies ahead comes from a wrong clock, and must not keep the window away until then.
bool QueueHistory::HasPassed(const std::string& key, int64_t minutes) const
{
    const QueueShows* shows = _shows.Find(key);
    if (!shows || minutes == 0)
        return true;
    double passed = (_clock->GetTime().dateTime - shows->Last).TotalMinutes();
    // The cooldown must be exceeded: with 30 minutes set, 30.0 passed still blocks and 30.5
    // doesn't.
    return passed < 0 || passed > double(minutes);
}

bool QueueHistory::ApplyLimit(
    std::optional<int64_t> end, const String& group, const QueueWindowSettings& window)
{
    if (!end || window.Limit == 0)
        return true;
    int64_t now = _clock->GetCurrentUnixTimeInt();
    QueueShows& shows = _shows[KeyOf(group, window)];
    if (shows.LimitedSince > now) { // the device's clock was ahead
        shows.LimitedSince = now;
        // The running period now ends no later than this offer, say at 500 instead of 900; the
        // shows left stay as they are.
        shows.Lifetime = std::min(shows.Lifetime, *end);
    }
    // While the period runs, its count decides, even if the given end differs from the stored one.
    if (shows.Lifetime >= now)
        return GetLimit(group, window) > 0;
    shows.LimitedSince = now;
    shows.Lifetime = *end;
    shows.Limit = window.Limit;
    _prefs->SetAsync(prefsKey, _shows);
    return true;
}

int32_t QueueHistory::GetLimit(const String& group, const QueueWindowSettings& window) const
{
    const QueueShows* shows = window.Limit == 0 ? nullptr : _shows.Find(KeyOf(group, window));
    return shows ? shows->Limit.value_or(window.Limit) : window.Limit;
}

}
