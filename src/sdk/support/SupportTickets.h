#pragma once

#include "base/SecureRandom.h"
#include "sdk/support/SupportPictures.h"
#include "sdk/support/SupportServer.h"

namespace ZandorraSDK {

class EventBase;
class UdpService;

// What the player is about to send.
struct MessageDraft {
    std::string text;
    std::vector<PickedPicture> pictures;

    bool operator==(const MessageDraft&) const = default;
};
struct TicketDraft : MessageDraft {
    String hash = NewGuid(); // by which the server knows it again when its answer got lost
    TicketType type{};
    std::string name, email;

    bool operator==(const TicketDraft&) const = default;
};

// The player's tickets. New texts are kept here until the server has them, whatever the player opens
// meanwhile.
class SupportTickets final : public Manager {
public:
    Event<> DRAFT_CHANGED;       // not by the player: an open page must show it anew
    Event<int32_t> MESSAGE_CAME; // so many new ones
    void OnMessageCame(int32_t count) { MESSAGE_CAME.Invoke(count); } // also for games that hear of it first

    const List<Ticket>& All() const { return _tickets; } // as they were last loaded
    int32_t Count() const { return _count; }
    int32_t Unread() const { return _unread; } // counts messages

    void Count(const Faq& faq); // takes the numbers that come before the tickets
    Task<ServerResult> Load();

    TicketDraft& Draft() { return _draft; }
    // Creates a ticket from the draft. What the player changes meanwhile stays there, for another ticket.
    Task<ServerResult> Create(String questionId); // of the one that didn't help

    MessageDraft& DraftFor(const String& ticketId) { return _messages[ticketId]; }
    // The draft is empty at once. If the server doesn't take it, it comes back.
    Task<ServerResult> Send(String ticketId);

    // The player has seen all messages.
    void Read(const String& ticketId);

protected:
    void Initialize() override;

private:
    Task<ServerResponse<List<String>>> Upload(std::vector<PickedPicture> pictures);
    Task<ServerResult> CreateNow(String questionId);
    void Recount();

    Inject<SupportServer> _server{this};
    Inject<EventBase> _events{this};
    Inject<UdpService> _udp{this};

    List<Ticket> _tickets;
    int32_t _count = 0, _unread = 0;
    TicketDraft _draft;
    Task<ServerResult> _creation;
    std::map<std::string, MessageDraft> _messages; // by ticket
};

}
