#pragma once

#include "framework/Manager.h"

namespace ZandorraSDK {
struct PurchaseResult;
}

namespace Game {

class BackOffice;
class PlayerExperienceManager;
class ZandorraIapManager;

// Reports purchases and milestones in the player's experience to a second analytics service.
class SecondAnalyticsManager : public Manager {
protected:
    void Initialize() override;

private:
    void OnPurchase(const PurchaseResult& purchase);
    void OnExperience();

    std::optional<int32_t> _experience; // none until the game has begun

    Inject<BackOffice> _backOffice{this};
    Inject<PlayerExperienceManager> _player{this};
    Inject<ZandorraIapManager> _iap{this};
};

}
