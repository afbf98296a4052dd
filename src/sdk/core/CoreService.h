#pragma once

#include "sdk/account/IZandorraIdService.h"
#include "sdk/analytics/AnalyticsManager.h"
#include "sdk/analytics/EventInfos.h"
#include "sdk/start/KitService.h"

namespace ZandorraSDK {

class UdpService;

// The first service of the kit. It knows the install and the device and reports what happens in the game:
//
//     _core->SendEvent("CityFinished", CustomParams().Put("city", 4));
class CoreService final : public KitService {
public:
    Event<> MEDIA_SOURCE_UPDATED;

    // Does not wait for the events that earlier runs have left.
    Task<InitializerResult> Init() override;

    // The game's own events. They are dropped while the player's account is being changed.
    void SendEvent(
        std::string_view eventName, const CustomParams& params = {}, bool sendWithPreviousToken = false);

    // Events that all games of the maker report in the same way. This one has none of them.
    void SendLevelAttemptEvent(const LevelAttemptInfo& info)
    {
        SendEvent("EventsLevelAttempts", CustomParams::Of(info));
    }
    void SendProductMovementEvent(const ProductMovementInfo& info)
    {
        SendEvent("EventsProductMovement", CustomParams::Of(info));
    }
    void SendPurchase(const Purchase& purchase) { SendEvent("Purchase", CustomParams::Of(purchase)); }

    // Switches the log of the native library, which is always on in builds for developers.
    void SetLogEnabled(bool isEnabled);

    // For a game that hears when the player lets advertisers recognise him after all. Else the next start
    // notices it.
    void UpdateAdvertisingId();

    // These are only for games whose settings leave the sessions to them.
    void StartSession();
    void FinishSession();

protected:
    void Initialize() override;

private:
    void TakeOverNativeData();
    void UpdateMediaSource(std::string_view json);
    bool MayManageSessions() const;

    Inject<ZandorraSettings> _settings{this};
    Inject<CoreStorage> _storage{this};
    Inject<SystemDataManager> _system{this};
    Inject<AnalyticsManager> _analytics{this};
    Inject<SessionManager> _sessions{this};
    Inject<EventSender> _sender{this};
    Inject<IZandorraIdService> _account{this};
    Inject<INtpTimer> _clock{this};
    Inject<UdpService> _udp{this};
};

}
