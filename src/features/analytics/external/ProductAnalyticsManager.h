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
class GameCardsManager;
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
protected:
    void Initialize() override;

private:
    using Value = AnalyticsService::Value;

    void Begin();
    void OnAbTest(const AbConfig& test);
    void OnSent(const Poly<AnalyticsEvent>& event);
    void OnCard(const CardReceivedEvent& card);
    void OnUpgrade(const GameCityUpgradeResult& upgrade);
    Routine TellPurchase(String orderId, String offerKey);
    void OnMediaSource();

    // Errors of the service are caught, so that the game goes on.
    void Report(const char* name, const AnalyticsService::Parameters& parameters = {});
    void Report(const char* name, Value value) { Report(name, {{"value", std::move(value)}}); }

    bool _isStarted = false;
    bool _isInstallSession = false; // the first one after the game was installed
    bool _isCampaignSent = false;
    bool _isMediaSourceSent = false;

    Inject<AdsManager> _ads{this};
    Inject<AnalyticsManager> _kitAnalytics{this};
    Inject<AppStateManager> _appStates{this};
    Inject<BackOffice> _backOffice{this};
    Inject<CoreService> _core{this};
    Inject<GameCardsManager> _cards{this};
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
