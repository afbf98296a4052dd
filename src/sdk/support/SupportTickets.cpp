/*
 * Keeps the player's tickets, their counts and the drafts that aren't sent yet. The counts come
 * from the first answer to begin with, and are summed up from the list once that is loaded or
 * changed. To send something, a task that uploads the pictures is handed to the server's call,
 * which waits for it. The player may write on or the account may change during that time, so the
 * code after the wait compares with the drafts that it finds then, or adds to them.
 */
#include "sdk/support/SupportTickets.h"

#include "base/Find.h"
#include "sdk/events/EventBase.h"
#include "sdk/udp/UdpService.h"

namespace ZandorraSDK {

void SupportTickets::Initialize()
{
    Manager::Initialize();
    _udp->SUPPORT_MESSAGE_CAME.Add(this, &SupportTickets::OnMessageCame);
    _events->ACCOUNT_CHANGED.Add(this, [this](const String&) {
        _tickets.clear();
        Recount();
        _draft = {};
        _creation = {}; // it goes on, but the next player's ticket needn't wait for it
        _messages.clear();
        // Comes last, so that listeners find everything emptied already.
        DRAFT_CHANGED.Invoke();
    });
}

void SupportTickets::Count(const Faq& faq)
{
    _count = faq.tickets;
    _unread = faq.messagesUnread;
}

void SupportTickets::Recount()
{
    _count = _tickets.Count();
    _unread = 0;
    for (const Ticket& ticket : _tickets)
        _unread += ticket.unread;
}

Task<ServerResult> SupportTickets::Load()
{
    auto answer = co_await _server->GetTickets();
    // After an error the old list and its counts stay.
    if (!answer.IsError()) {
        _tickets = std::move(answer.data);
        Recount();
    }
    co_return answer;
}

void SupportTickets::Read(const String& ticketId)
{
    _server->ReadTicket(ticketId);
    auto* ticket = FindBy(_tickets, &Ticket::id, ticketId);
    if (!ticket)
        return;
    ticket->unread = 0;
    Recount();
}

// --- Sending

// Uploads the pictures side by side and answers their addresses in the same order. If one fails, so does all.
Task<ServerResponse<List<String>>> SupportTickets::Upload(std::vector<PickedPicture> pictures)
{
    // All uploads begin before the first is waited for; one loop for both would send them one
    // after the other.
    std::vector<Task<ServerResponse<ImageUrl>>> uploads;
    for (PickedPicture& picture : pictures)
        uploads.push_back(_server->UploadImage(picture.name, std::move(picture.jpeg)));
    ServerResponse<List<String>> addresses;
    // Waiting in the order of the pictures keeps the addresses in that order, whichever upload
    // ends first.
    for (const auto& upload : uploads) {
        const ServerResponse<ImageUrl>& answer = co_await upload;
        if (answer.IsError())
            co_return {answer};
        if (answer.data.url.empty())
            co_return {{.errorType = ServerResponseErrorType::ParseError}};
        addresses.data.push_back(answer.data.url);
    }
    co_return addresses;
}

// Whoever calls this while a ticket is under way waits for that one.
Task<ServerResult> SupportTickets::Create(String questionId)
{
    // A second call during a creation gets the result of the first, and its own question id is
    // dropped.
    if (_creation.IsDone())
        _creation = CreateNow(std::move(questionId));
    return _creation;
}

Task<ServerResult> SupportTickets::CreateNow(String questionId)
{
    // A copy, because the player can change the draft while this one is on its way.
    const TicketDraft draft = _draft;
    TicketRequestData ticket{.name = draft.name,
        .faqId = std::string(questionId), // there, though it may be empty
        .type = draft.type,
        .subject = "",
        .email = draft.email,
        .message = draft.text};
    auto answer = co_await _server->CreateTicket(ticket, draft.hash, Upload(draft.pictures));
    if (!answer.IsError() && draft.hash == _draft.hash) { // or somebody else plays by now
        // An unchanged draft is done with. If the player has written on, the text stays but gets a
        // new hash, since the old one stands for the ticket just created.
        if (draft == _draft)
            _draft = {};
        else
            _draft.hash = NewGuid();
        _tickets.insert(_tickets.begin(), answer.data);
        Recount();
        DRAFT_CHANGED.Invoke();
    }
    co_return answer;
}

Task<ServerResult> SupportTickets::Send(String ticketId)
{
    // Emptied at once, so that a second call doesn't send the same text again and the player can
    // begin the next message.
    MessageDraft draft = std::exchange(_messages[ticketId], {});
    ServerResult result =
        co_await _server->SendMessage({.ticketId = ticketId, .message = draft.text}, Upload(draft.pictures));
    // Looked up anew: a reference from before the wait could dangle, as a change of account clears
    // the map.
    MessageDraft& next = _messages[ticketId];
    if (result.IsError()) {
        // What failed goes before what was written since: "Hello" and then "Anyone?" become two
        // lines in that order. The pictures follow the same rule.
        next.text = next.text.empty() ? draft.text : draft.text + "\n" + next.text;
        next.pictures.insert(next.pictures.begin(), draft.pictures.begin(), draft.pictures.end());
        DRAFT_CHANGED.Invoke();
    }
    co_return result;
}

}
