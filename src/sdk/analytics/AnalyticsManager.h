#pragma once

#include "sdk/analytics/EventSender.h"
#include "sdk/analytics/SessionManager.h"
#include "sdk/core/IAnalyticsService.h"
#include "sdk/core/SystemDataManager.h"

namespace ZandorraSDK {

inline constexpr std::string_view sessionFinishedEvent = "SessionFinished";

// Makes events of names and parameters: each tells the device, the install, the account and what the shop has
// to say.
class AnalyticsManager final : public Manager, public IAnalyticsService {
public:
    Event<> UPDATE_REQUIRED; // before an event is made: the moment for `SetIapJsonString`
    Event<> INSTALLED;
    Event<const AnalyticsEventData&> EVENT_SAVED;

    void SendEvent(std::string_view eventName, const CustomParams& params = {},
        bool sendWithPreviousToken = false) override;
    void AppOpen() override;
    void Install() override;

    bool IsEventsBlocked() const { return _isEventsBlocked; }
    void SetEventsBlocked(bool isBlocked) override { _isEventsBlocked = isBlocked; }
    void SetAbInfo(int32_t ab, int32_t abGroup) override;

    void RestartSessionIfNecessary() override { _sessions->RestartSessionIfNecessary(); }
    void StartLastActiveTimeUpdater() override { _sessions->StartLastActiveTimeUpdater(); }
    void ClearAccountData() override { _core->Change(&CoreLocalData::ClearAccountData); }

    // The shop's part of all later events, any JSON. One that can't be read clears it.
    void SetIapJsonString(const String& text);

    // An event without a name, for requests of other services that want to tell as much.
    AnalyticsEventBody GenerateEvent();

    // What `SendEvent` does, without its checks: for the kit's own events.
    void CreateAndSaveEvent(
        std::string_view eventName, const CustomParams& params, bool sendWithPreviousToken = false);
    void SaveEvent(const AnalyticsEventData& event);

private:
    AnalyticsEventBody CreateBody(const CoreAccountData& account, int32_t order) const;
    const CoreAccountData& AccountOf(bool isPrevious) const;

    Inject<CoreStorage> _core{this};
    Inject<SystemDataManager> _system{this};
    Inject<SessionManager> _sessions{this};
    Inject<EventSender> _sender{this};
    Inject<INtpTimer> _clock{this};

    bool _isEventsBlocked = false;
};

}
