/*
 * Finds out how far the device's clock is off and adds that difference to it in GetTime. Init
 * starts Search, which asks the servers in turn, with a pause after each failure, until one
 * answers; the socket work runs on a worker. Losing the focus stops the search and takes back
 * `_isReliable`, and regaining it starts anew. Meanwhile ProcessHeaders sets the same `_delta`
 * from HTTP dates, without calling it reliable.
 */
#include "sdk/time/NtpTimer.h"

#include "base/Waits.h"
#include "base/Workers.h"
#include "engine/net/UdpSocket.h"
#include "engine/net/Url.h"
#include "engine/platform/App.h"
#include "sdk/core/IAnalyticsService.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/requests/Requester.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

static constexpr const char* category = "NTP";

static const DateTime earliest(2019, 1, 1); // the game wasn't made before

// Most significant byte first, as network protocols write numbers: 0, 0, 1, 2 gives 258.
static uint64_t ReadNumber(std::span<const uint8_t, 4> bytes)
{
    return uint64_t(bytes[0]) << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
}

// One exchange of SNTP. Answers what the device's clock lacks, or none if the server doesn't tell the time.
static std::optional<TimeSpan> AskServer(UdpSocket& socket, const std::string& url)
try {
    auto address = Url::Parse("sntp://" + url);
    if (!address)
        return {};
    socket.Connect(address->host, address->port ? address->port : 123);

    std::array<uint8_t, 48> message{0x1B}; // of a client that speaks version 3
    socket.Send(message);
    auto answer = socket.Receive(5);
    // A shorter answer would not hold bytes 40 to 47, which are read below.
    if (!answer || answer->bytes.size() < message.size())
        return {};

    std::span<const uint8_t, 8> sendTime(&answer->bytes[40], 8);
    uint64_t seconds = ReadNumber(sendTime.first<4>());
    uint64_t fraction = ReadNumber(sendTime.last<4>());
    // The fraction counts in parts of 2^32 of a second: 0x80000000 * 1000 >> 32 gives 500 ms.
    auto since1900 = TimeSpan::FromMilliseconds(double(seconds * 1000 + (fraction * 1000 >> 32)));
    DateTime time = DateTime(1900, 1, 1) + since1900;
    // An answer with time zero would mean 1900 and is refused here.
    return time < earliest ? std::nullopt : std::optional(time - DateTime::UtcNow());
} catch (const UdpError&) {
    return {};
}

Task<InitializerResult> NtpTimer::Init()
{
    _config.urls = _settings->TimeServers;
    _requester->HEADERS_RECEIVED.Add(this, &NtpTimer::ProcessHeaders);
    App::FOCUS.Add(this, [this](bool hasFocus) { hasFocus ? StartSearch() : StopSearch(); });
    StartSearch();
    co_return {};
}

NtpTime NtpTimer::GetTime() const
{
    bool isReliable = _isReliable; // read first, because it is written last
    return {DateTime::UtcNow() + TimeSpan(_delta), isReliable};
}

void NtpTimer::StartSearch()
{
    StopSearch();
    Start(Search());
}

void NtpTimer::StopSearch()
{
    // The difference holds only as long as nobody sets the device's clock, so it has to be
    // confirmed again. `_delta` itself stays as the best guess.
    _isReliable = false;
    StopAll();
    if (_socket)
        _socket->Close(); // frees the worker that still waits for an answer
}

Routine NtpTimer::Search()
{
    for (; !_config.urls.empty(); co_await RealSeconds(_config.sleepTime)) {
        // Copied, because the configuration may be replaced while the worker still uses the
        // address.
        const std::string url = _config.urls[_currentUrl];
        ZandorraDebug::LogDebug(category, "UpdateNtpTime. Url = {}", url);
        // A new socket for each attempt, shared with the worker, so that it lives until AskServer
        // ends even if this search has been stopped.
        _socket = std::make_shared<UdpSocket>();
        auto delta = co_await Workers::Run([socket = _socket, url] { return AskServer(*socket, url); });
        if (delta) {
            _delta = delta->Ticks();
            _isReliable = true;
            ZandorraDebug::LogDebug(category, "UpdateNtpTime success. Url = {}. Server time = {}", url,
                GetTime().dateTime.ToString());
            SendErrorEvent();
            co_return;
        }
        ZandorraDebug::LogWarning(category, "UpdateNtpTime error. Url = {}", url);
        // Keeps the first failure of the row: if servers 0 and 1 fail and 2 answers, the event
        // tells 0 as FailedIndexFrom and 2 as SuccessIndex.
        _firstFailedUrl = _firstFailedUrl.value_or(_currentUrl);
        _currentUrl = (_currentUrl + 1) % _config.urls.size();
    }
}

void NtpTimer::SendErrorEvent()
{
    auto failed = std::exchange(_firstFailedUrl, std::nullopt);
    if (!failed || !_config.sendAnalytics || !_analytics)
        return;
    _analytics->SendEvent(
        "NtpTimerError", CustomParams()
                             .Put("SuccessIndex", _currentUrl)
                             .Put("FailedIndexFrom", *failed)
                             .Put("OsPlatform", int32_t(_settings->GetPlatformSettings().platform))
                             .Put("RemoteConfig", !_remoteConfig.IsNull()));
}

void NtpTimer::SetRemoteConfig(const Json& value)
{
    if (value.IsNull() || value == _remoteConfig)
        return;
    _remoteConfig = value;
    NtpRemoteConfig config;
    try {
        config = value.As<NtpRemoteConfig>();
    } catch (const JsonError& error) {
        return ZandorraDebug::LogError(category, "the remote configuration can't be read: {}", error.what());
    }
    // Missing or unusable values are taken from the configuration in force, so an empty list
    // doesn't remove the servers and the pause stays at least a second.
    if (config.urls.empty())
        config.urls = _config.urls;
    if (config.sleepTime < 1)
        config.sleepTime = _config.sleepTime;
    _config = std::move(config);
    ZandorraDebug::LogDebug(category, "SetNtpTime. {}", ToJson(_config));

    // The new list may be shorter: with 2 servers an index of 3 would point past its end.
    if (_currentUrl >= _config.urls.size())
        _currentUrl = 0;
    if (_isReliable)
        return;
    _currentUrl = 0;
    _firstFailedUrl.reset();
    StartSearch();
}

void NtpTimer::ProcessHeaders(const std::string& url, const WebHeaders& headers)
{
    const std::string* date = headers.Find("Date");
    if (_isReliable || !date || _config.excludeServerUrls.Contains(url))
        return;
    for (const auto& [key, value] : _config.excludeServerHeaders) {
        const std::string* found = headers.Find(key);
        if (found && *found == value)
            return;
    }
    auto time = DateTime::ParseHttpDate(*date);
    if (!time || *time < earliest)
        return ZandorraDebug::LogWarning(category, "SetServerTime date = {} can't be right", *date);
    ZandorraDebug::LogDebug(category, "SetServerTime = {}", *date);
    _delta = (*time - DateTime::UtcNow()).Ticks();
}

}
