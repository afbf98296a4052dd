#pragma once

#include "framework/Manager.h"

namespace ZandorraSDK {
class IZandorraIdService;
struct PurchaseResult;
}

namespace Game {

class BackOffice;
class GameCityManager;
class RpcManager;
class ZandorraIapManager;
class ZandorraManager;

// Reports milestones of the player to the service that knows which advertisement has led the player to the
// game.
class AttributionManager : public Manager {
protected:
    void Initialize() override;

private:
    void Begin();
    void OnPurchase(const PurchaseResult& purchase);

    bool _isStarted = false;

    Inject<BackOffice> _backOffice{this};
    Inject<GameCityManager> _city{this};
    Inject<IZandorraIdService> _account{this};
    Inject<RpcManager> _rpc{this};
    Inject<ZandorraIapManager> _iap{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
