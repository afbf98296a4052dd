/*
 * Answers whether the game is closed for maintenance and whether its version is too old, both from
 * remote settings. The maintenance settings are read again after each successful fetch, while a
 * failed one keeps those from before. Start and end are compared with the time of INtpTimer.
 */
#include "start/MaintenanceManager.h"

#include "app/settings/StartSettings.h"
#include "base/Version.h"
#include "engine/platform/App.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

// Text that can't be parsed gives no value, so an unreadable start never closes the game. A time
// without a zone is taken as UTC, not converted.
static std::optional<DateTime> ReadTime(std::string_view text)
{
    auto time = DateTime::Parse(text);
    if (!time)
        return {};
    return time->Kind() == DateKind::Local ? time->ToUtc() : time->WithKind(DateKind::Utc);
}

void MaintenanceManager::Initialize()
{
    Manager::Initialize();
    _zandorra->REMOTE_CONFIGS_FETCHED.Add(this, [this](bool isFetched) {
        if (isFetched)
            _maintenance = _zandorra->ReadConfig<MaintenanceConfig>("maintenance");
    });
}

bool MaintenanceManager::IsMaintenanceEnabled() const
{
    auto start = ReadTime(_maintenance.StartTime);
    return _maintenance.Enabled && start && *start <= _clock->GetTime().dateTime;
}

int64_t MaintenanceManager::GetMaintenanceTimeLeft() const
{
    auto end = ReadTime(_maintenance.EndTime);
    return end && IsMaintenanceEnabled() ? int64_t((*end - _clock->GetTime().dateTime).TotalSeconds()) : 0;
}

bool MaintenanceManager::ShouldUpdateVersion() const
{
    auto least = ReadVersion(_update->MinVersion);
    return least && ReadVersion(App::Build().version) < least;
}

std::string MaintenanceManager::GetUpdateUrl() const
{
    bool isIos = App::Build().reportedPlatform == DevicePlatform::Ios;
    const String& url = isIos ? _update->UpdateUrlIos : _update->UpdateUrlAndroid;
    return url.empty() ? ReadStartSettings().UpdateUrl : url;
}

}
