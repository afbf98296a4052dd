#pragma once

#include "base/Poly.h"
#include "engine/services/Reports.h"
#include "features/analytics/AnalyticsEvents.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class AnalyticsManager;
class CoreService;
class IZandorraIdService;
class IapHistory;
class RemoteConfigsService;
struct AbConfig;
}

namespace Game {

class AdsManager;
class AppStateManager;
class BackOffice;
class GameCityManager;
class GameStateManager;
class GameUIManager;
class ITutorials;
class LocalizationManager;
class WindowsManager;
class ZandorraIapManager;
class ZandorraManager;
struct GameCityUpgradeResult;

// Reports the player's way through the game to an outside service, if the configuration allows it.
class ProductAnalyticsManager : public Manager {
public:
    using Value = AnalyticsService::Value;

    // Nothing happens if the service isn't used. Its errors are caught, so that the game goes on.
    void Report(const char* name, const AnalyticsService::Parameters& parameters = {});
    void Report(const char* name, Value value) { Report(name, {{"value", std::move(value)}}); }

protected:
    void Initialize() override;

private:
    void Begin();
    void OnAbTest(const AbConfig& test);
    void OnSent(const Poly<AnalyticsEvent>& event);
    void OnUpgrade(const GameCityUpgradeResult& upgrade);
    Routine TellPurchase(String orderId, String offerKey);
    void OnMediaSource();

    bool _isStarted = false;
    bool _isInstallSession = false; // the first one after the game was installed
    bool _isCampaignSent = false;
    bool _isMediaSourceSent = false;

    Inject<AdsManager> _ads{this};
    Inject<AnalyticsManager> _kitAnalytics{this};
    Inject<AppStateManager> _appStates{this};
    Inject<BackOffice> _backOffice{this};
    Inject<CoreService> _core{this};
    Inject<GameCityManager> _city{this};
    Inject<GameStateManager> _states{this};
    Inject<GameUIManager> _ui{this};
    Inject<IZandorraIdService> _account{this};
    Inject<IapHistory> _history{this};
    Inject<ITutorials> _tutorials{this};
    Inject<LocalizationManager> _texts{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraIapManager> _iap{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
