#pragma once

#include "sdk/overlay/Overlay.h"
#include "sdk/requests/ServerResponse.h"

namespace ZandorraSDK {

class NotificationsService;
class SupportPictures;
class SupportQuestions;
class SupportServer;
class SupportTickets;

// Help inside the game: questions with their answers, and tickets for all others. `Initialize` lists the
// templates of its windows, and SupportWays.h its states.
class SupportOverlay final : public Overlay {
public:
    SupportOverlay() : Overlay("Support", "support") {}

    Event<> OPENED;
    Event<> CLOSED;
    Event<int32_t> FAQ_READY; // with the number of unread messages

    // For hosts that report what pages fail to show, such as a missing picture of an emoji: the event's name,
    // what was missing, and the server's answer. Our emoji lie in the font, so nothing is missing yet.
    Event<std::string_view, const Map<String, String>&, const Map<String, int64_t>&> SUPPORT_ERROR;
    void SendErrorEvent(const Map<String, String>& texts, const Map<String, int64_t>& numbers)
    {
        SUPPORT_ERROR.Invoke("SupportError", texts, numbers);
    }

    // Looks for new questions and messages while the overlay is closed, for whoever wants to tell the player
    // of them. `ShowFaq` does it, too.
    Task<ServerResult> InitFaq();

    // These end when it has closed. While it is open already, nothing happens.
    Task<> ShowFaq();
    Task<> ShowCreateTicket();
    Task<> ShowTicketList();

    // If it is open already, it goes on to the ticket, and from there back.
    Task<> ShowTicket(const String& id);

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
    Inject<SupportQuestions> _questions{this};
    Inject<SupportServer> _server{this};
    Inject<SupportTickets> _tickets{this};
};

}
