#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "sdk/requests/Requester.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

class EventBase;
class GameAvailabilityService;
class IZandorraIdService;
class RemoteConfigsService;

// A service of the backend. Its log lines, its switch and its error event are named after it.
struct GameServiceInfo {
    std::string_view name;
    std::string_view version;
    String KitHosts::* host;
    bool reportsErrors = true;

    std::string Category() const;
};

ENUM(GameServerOverrideType, (None), (Dev), (Test));

// Knows for all services of the game's backend where their servers are and who plays. While the account's
// overlay is open that stays the one who opened it; when it closes, everybody hears once what has changed.
class GamesManagementService final : public Manager {
public:
    Event<> SERVER_CHANGED; // there is another token or server: whoever keeps a connection opens it anew
    Event<> PLAYER_CHANGED; // somebody else plays: what is known of the last player has to go

    // The game calls it once its account and its remote configuration are there. Before that there are no
    // servers.
    void Init();
    bool IsInitialized() const { return _isInitialized; }

    // Lets all services begin anew.
    void ForceReinit();

    // Chooses other servers, but not in production. Connections move there with the next token.
    void SetGameServerOverrideType(GameServerOverrideType type);
    GameServerOverrideType OverrideType() const { return _overrideType; }

    // Sets headers for each request. "Z-App-" stands in front of their names there.
    void SetCustomHeaders(const Map<String, String>& headers);

    int64_t UserId() const { return _userId; }
    const Secret& ServerToken() const { return _token; }
    KitServer Server(const GameServiceInfo& service) const;

private:
    void OnAccountChanged();
    void ChangeServer();
    void ChangePlayer();

    Inject<ZandorraSettings> _settings{this};
    Inject<EventBase> _events{this};
    Inject<IZandorraIdService> _account{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<GameAvailabilityService> _availability{this};

    bool _isInitialized = false;
    bool _isOverlayOpen = false;
    int64_t _userId = 0;
    Secret _token;
    GameServerOverrideType _overrideType = GameServerOverrideType::None;
    GameServerType _serverType = GameServerType::Dev;
    WebHeaders _customHeaders;
    int32_t _headersVersion = 0; // for the log
};

}
