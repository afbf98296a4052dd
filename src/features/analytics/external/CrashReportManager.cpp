/*
 * Starts the crash reporter if a key is configured and feeds it context: a breadcrumb for each
 * window that opens and, once the kit is ready, the player's internal id. _isStarted guards the
 * calls that come from outside, NotifyError and Dispose.
 */
#include "features/analytics/external/CrashReportManager.h"

#include "app/kit/ZandorraManager.h"
#include "app/settings/StartSettings.h"
#include "engine/platform/App.h"
#include "engine/services/Reports.h"
#include "sdk/account/IZandorraIdService.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void CrashReportManager::Initialize()
{
    Manager::Initialize();
    Secret key = ReadStartSettings().CrashReportKey;
    // Without a key nothing is subscribed and _isStarted stays false, so the other methods do
    // nothing.
    if (key.empty())
        return;
    CrashReporter::Start(key, App::Build().stage == ReleaseStage::Production);
    _isStarted = true;
    _windows->OPEN.Add(this,
        [](WindowId id, const AnyWindowData&) { CrashReporter::LeaveBreadcrumb("[Window] " + NameOf(id)); });
    _zandorra->INITED.Add(this, [this](bool isReady) {
        if (isReady)
            CrashReporter::SetUser(fmt::to_string(_account->GetAccountInternalUserId()), "", "");
    });
}

void CrashReportManager::NotifyError(const std::string& text)
{
    if (_isStarted)
        CrashReporter::NotifyError(text);
}

void CrashReportManager::Dispose()
{
    if (_isStarted)
        CrashReporter::Stop();
}

}
