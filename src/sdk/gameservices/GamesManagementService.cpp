/*
 * Keeps one view of the user id, the token and the server type, and turns account events into
 * `SERVER_CHANGED` and `PLAYER_CHANGED`. Account events are followed only after `Init` has found a
 * token and a ready remote configuration. From then on they go through `OnAccountChanged`, which
 * stores the new state first and tells listeners afterwards. `Server` puts address and headers
 * together on each call, so a `KitServer` taken earlier keeps the token and headers it was built
 * with.
 */
#include "sdk/gameservices/GamesManagementService.h"

#include "base/Text.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/events/EventBase.h"
#include "sdk/gameservices/GameAvailabilityService.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/settings/UserAgent.h"

namespace ZandorraSDK {

static constexpr const char* category = "GAME_SERVICES";

std::string GameServiceInfo::Category() const
{
    return ToUpper(name);
}

void GamesManagementService::Init()
{
    if (_isInitialized)
        return ZandorraDebug::LogError(category, "Game services has been already initialized");
    if (_account->JsonWebToken().empty())
        return ZandorraDebug::LogError(category, "CoreSDK init required");
    if (!_configs->IsInitialized())
        return ZandorraDebug::LogError(category, "RemoteConfigs init required");
    // Set before the events below, because `Server` gives no address while this is false and
    // listeners may ask for one at once.
    _isInitialized = true;
    _userId = _account->GetAccountInternalUserId();
    _token = _account->JsonWebToken();

    _events->TOKEN_CHANGED.Add(this, [this](const String&) { OnAccountChanged(); });
    _events->ACCOUNT_CHANGED.Add(this, [this](const String&) { OnAccountChanged(); });
    _events->OVERLAY_OPENED.Add(this, [this] { _isOverlayOpen = true; });
    // The flag has to fall first, or `OnAccountChanged` would still hold back another player. This
    // call makes up for the changes that were skipped while the overlay was open.
    _events->OVERLAY_CLOSED.Add(this, [this] {
        _isOverlayOpen = false;
        OnAccountChanged();
    });
    ChangeServer();
    _availability->Init();
    ZandorraDebug::LogDebug(category, "Game services initialized");
}

void GamesManagementService::OnAccountChanged()
{
    int64_t userId = _account->GetAccountInternalUserId();
    bool isSamePlayer = userId == _userId;
    // Only a switch from one known player to another waits. A first login (`_userId` is 0) and a
    // new token of the same player are taken at once, even under the overlay.
    if (_isOverlayOpen && _userId && !isSamePlayer)
        return;
    _userId = userId;
    // Token and player are compared separately: a renewed token of the same player invokes
    // `SERVER_CHANGED` alone. If both differ, `SERVER_CHANGED` comes before `PLAYER_CHANGED`.
    if (_token != _account->JsonWebToken()) {
        _token = _account->JsonWebToken();
        ChangeServer();
    }
    if (!isSamePlayer)
        ChangePlayer();
}

void GamesManagementService::ChangeServer()
{
    using enum GameServerType;
    // Production wins over any override. Elsewhere only `Dev` leads to the dev servers; `None` and
    // `Test` both end at the test servers.
    _serverType = _settings->IsProduction ? Prod : _overrideType == GameServerOverrideType::Dev ? Dev : Test;
    ZandorraDebug::LogDebug(category, "CreateServer {}, userId: {}", NameOf(_serverType), _userId);
    SERVER_CHANGED.Invoke();
}

void GamesManagementService::ChangePlayer()
{
    _availability->UpdateData();
    PLAYER_CHANGED.Invoke();
}

void GamesManagementService::ForceReinit()
{
    ChangeServer();
    ChangePlayer();
}

void GamesManagementService::SetGameServerOverrideType(GameServerOverrideType type)
{
    if (_settings->IsProduction)
        return ZandorraDebug::LogError(category, "Can't use GameServerOverrideType in production build");
    _overrideType = type;
}

void GamesManagementService::SetCustomHeaders(const Map<String, String>& headers)
{
    // The new headers replace the old set, so a name that is missing from `headers` is no longer
    // sent. "Lang" becomes "Z-App-Lang".
    _customHeaders = {};
    for (const auto& [name, value] : headers)
        _customHeaders.Set("Z-App-" + name, value);
    ++_headersVersion;
    ZandorraDebug::LogDebug(
        category, "[GameServerService] SetCustomHeaders: {} version: {}", headers.Count(), _headersVersion);
    // The values themselves are written to the log only outside production; there the count and
    // version above must do.
    if (_settings->IsProduction)
        return;
    std::string lines;
    for (const auto& [name, value] : _customHeaders)
        lines += fmt::format("\n{} : {}", name, value);
    ZandorraDebug::LogDebug(category, "[HeadersContainer] Headers v{}:{}", _headersVersion, lines);
}

KitServer GamesManagementService::Server(const GameServiceInfo& service) const
{
    KitServer server{.category = service.Category()};
    if (!_isInitialized)
        return server;
    // `host` is a pointer to a member of `KitHosts`, so each service picks its own address from
    // the hosts of the current server type.
    server.address = _settings->Hosts(_serverType).*service.host;
    server.headers = {
        {"User-Agent", fmt::format("{} {}/{}", GetDefaultUserAgentString(), service.name, service.version)},
        {"X-App", fmt::format("{}", _settings->ApplicationId)}, {"Authorization", "Bearer " + _token}};
    // The prefix "Z-App-" keeps these names apart from the three headers above, so the game can't
    // replace the authorization.
    for (const auto& [name, value] : _customHeaders)
        server.headers.Set(name, value);
    return server;
}

}
