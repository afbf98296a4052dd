#pragma once

#include "base/Delay.h"
#include "framework/Manager.h"

namespace ZandorraSDK {

class BattlePassService;
class IZandorraIdService;
class NotifyService;
class OfferTaskChainService;
class SampleShop;
class StampsService;
class UdpService;

// Hears from the server, on whatever way, that the player has come further with an offer logic.
class IapNotifyService final : public Manager {
protected:
    void Initialize() override;

private:
    bool Process(std::string_view event);

    DelayHandle _catchingUp;

    Inject<UdpService> _udp{this};
    Inject<NotifyService> _notify{this};
    Inject<SampleShop> _sampleShop{this};
    Inject<IZandorraIdService> _account{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<BattlePassService> _passes{this};
    Inject<StampsService> _stamps{this};
};

}
