#pragma once

#include "base/Record.h"
#include "sdk/start/KitService.h"
#include "sdk/time/INtpTimer.h"

namespace Engine {
class UdpSocket;
class WebHeaders;
}

namespace ZandorraSDK {

class IAnalyticsService;
class Requester;
class ZandorraSettings;

RECORD(NtpRemoteServerTimeHeader, Record, (String) key, (String) value);

// What the remote configuration changes about the clock.
RECORD(NtpRemoteConfig, Record,
    (List<String>) urls, // of time servers: "host" or "host:port"
    (int32_t) sleepTime, // in seconds, before the next server is asked
    (bool) sendAnalytics,
    (List<String>) excludeServerUrls, // whose answers tell a wrong date, as do those with such a header
    (List<NtpRemoteServerTimeHeader>) excludeServerHeaders);

// Asks one time server after the other until one answers, at the start and whenever the player returns. Until
// then the date of the kit's HTTP answers has to do.
class NtpTimer final : public KitService, public INtpTimer {
public:
    Task<InitializerResult> Init() override;

    // From any thread.
    NtpTime GetTime() const override;

    // The value of the remote configuration's key "ntp_time".
    void SetRemoteConfig(const Json& value);

    void Dispose() override { StopSearch(); }

private:
    void StartSearch();
    void StopSearch();
    Routine Search();
    void SendErrorEvent();
    void ProcessHeaders(const std::string& url, const WebHeaders& headers);

    Inject<ZandorraSettings> _settings{this};
    Inject<Requester> _requester{this};
    Inject<IAnalyticsService> _analytics{this};

    std::atomic<int64_t> _delta{0}; // what the device's clock lacks, in ticks
    std::atomic<bool> _isReliable{false};

    NtpRemoteConfig _config{.sleepTime = 10, .sendAnalytics = true};
    Json _remoteConfig; // as it came last
    size_t _currentUrl = 0;
    std::optional<size_t> _firstFailedUrl; // since the last success
    std::shared_ptr<UdpSocket> _socket;
};

}
