#pragma once

#include "engine/net/HubClient.h"
#include "sdk/gameservices/GamesManagementService.h"
#include "sdk/notify/NotifyMessagesContainer.h"

#include <map>
#include <unordered_set>

namespace ZandorraSDK {

// Hears at once when something changes on a server. It keeps one connection open and sorts the messages by
// scope; whoever waits for some asks for their container.
class NotifyService final : public Manager {
public:
    NotifyService();

    Event<> CONNECTED;
    Event<> DISCONNECTED;

    // The container of one of the game's own scopes. There is none for the scopes of the kit.
    NotifyMessagesContainer* GetContainer(std::string_view scope);
    NotifyMessagesContainer& GetContainer(NotifyServiceType service);

    // Calls a function of the server, which answers nothing. False: there is no connection.
    Task<bool> Send(std::string target, List<Json> arguments);
    bool IsConnectionOpened() const { return _hub.State() == HubState::Connected; }

    // Opens the connection anew.
    void ForceReinit();

protected:
    void Initialize() override;

private:
    HubOptions::Address HubAddress() const;
    void OnConnected();
    void OnDisconnected();
    void OnHubClosed();
    void OnHubMessage(const HubMessage& message);
    void Deliver(const List<NotifyMessage>& messages);
    void Reset();

    NotifyMessagesContainer& ContainerOf(const std::string& scope);

    Inject<GamesManagementService> _management{this};
    Inject<NotifyConfirmationService> _confirmations{this};

    HubClient _hub;
    std::map<std::string, std::unique_ptr<NotifyMessagesContainer>, std::less<>> _containers; // by scope
    std::unordered_set<std::string> _handledIds;
};

}
