#pragma once

#include "sdk/overlay/Overlay.h"
#include "sdk/requests/ServerResponse.h"

namespace ZandorraSDK {

class NotificationsService;
class SupportPictures;

// Help inside the game: questions with their answers, and tickets for all others. `Initialize` lists the
// templates of its windows, and SupportWays.h its states.
class SupportOverlay final : public Overlay {
public:
    SupportOverlay() : Overlay("Support", "support") {}

    // These end when it has closed. While it is open already, nothing happens.
    Task<> ShowFaq();
    Task<> ShowCreateTicket();
    Task<> ShowTicketList();

    String shownTicket; // whose messages are on the screen

    // Says in one sentence what has gone wrong. Answers when the player has read it.
    Task<> Tell(ServerResult failure);
    Task<> Tell(std::string words);

protected:
    void Initialize() override;

private:
    Task<> Show(Way first);
    void OnNotification(const String& type, const String& data);
    std::string Explain(const ServerResult& failure) const;

    Inject<NotificationsService> _notifications{this};
    Inject<SupportPictures> _pictures{this};
};

}
