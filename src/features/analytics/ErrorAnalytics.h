#pragma once

#include "features/analytics/AnalyticsEvents.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class SystemDataManager;
}

namespace Game {

class AppStateManager;
class BackOffice;
class CrashReportManager;
class GameStateManager;
class GameSyncManager;
class RpcManager;
class WindowsManager;
class ZandorraManager;
struct RpcErrorData;

// Reports errors of the game and refusals of the services.
class ErrorAnalytics : public Manager {
protected:
    void Initialize() override;

private:
    void OnError(const char* type, const std::string& text);
    void OnRefused(const RpcErrorData& error);
    void Flush();

    std::vector<ClientErrorEvent> _errors; // waiting until the kit can take them
    int32_t _count = 0;                    // since the start
    // Errors that are logged while this is set come from reporting itself, and aren't reported.
    std::shared_ptr<bool> _isReporting = std::make_shared<bool>();

    Inject<AppStateManager> _appStates{this};
    Inject<BackOffice> _backOffice{this};
    Inject<CrashReportManager> _crashes{this};
    Inject<GameStateManager> _states{this};
    Inject<GameSyncManager> _sync{this};
    Inject<RpcManager> _rpc{this};
    Inject<SystemDataManager> _system{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
