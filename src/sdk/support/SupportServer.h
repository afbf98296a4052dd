#pragma once

#include "sdk/requests/Requester.h"
#include "sdk/support/SupportRecords.h"

namespace ZandorraSDK {

class AnalyticsManager;
class IZandorraIdService;
class Localization;
class ZandorraSettings;

struct TicketRequestData : Record {
    String name;
    String faqId; // of the question that didn't help
    TicketType type{};
    String subject;
    String email;
    String message;
    List<String> attachment = List<String>::Empty(); // addresses of uploaded pictures

    FIELDS(Record, FIELD(name), FIELD(faqId, "faq_id"), FIELD(type), FIELD(subject), FIELD(email),
        FIELD(message), FIELD(attachment))
};

struct MessageRequest : Record {
    String ticketId;
    String message;
    MessageType type = MessageType::Message;
    List<String> attachment; // missing where there are no pictures

    FIELDS(Record, FIELD(ticketId, "ticket_id"), FIELD(message), FIELD(type),
        FIELD(attachment, "attachment", leftOutWhenNull))
};

RECORD(ImageUrl, Record, (String) url);

enum class QuestionNews : uint8_t { Viewed, Liked, Disliked };

// The endpoints of the support's server. What players write stays out of the log.
class SupportServer final : public Manager {
public:
    static constexpr const char* version = "3.1.0"; // of the help

    Task<ServerResponse<Faq>> Init();
    Task<ServerResponse<List<Topic>>> LoadFaq(const String& url);
    void Tell(const String& questionId, QuestionNews news);

    Task<ServerResponse<List<Ticket>>> GetTickets();
    Task<ServerResponse<TicketWithMessages>> GetTicketWithMessages(const String& ticketId);
    Task<ServerResponse<List<Message>>> GetMessages(const String& ticketId);
    // These two wait for their pictures and are sent by whoever has written them, though somebody else may
    // play by then. The same hash again means the same ticket.
    using Pictures = Task<ServerResponse<List<String>>>;
    Task<ServerResponse<Ticket>> CreateTicket(TicketRequestData ticket, String hash, Pictures pictures);
    Task<ServerResponse<Json>> SendMessage(MessageRequest message, Pictures pictures);
    Task<ServerResponse<Json>> RateTicket(const String& ticketId, uint8_t stars);
    void ReadTicket(const String& ticketId);

    // Answers the address that the picture has now.
    Task<ServerResponse<ImageUrl>> UploadImage(const std::string& name, std::vector<uint8_t> jpeg);
    // For loading a picture. Only the support's own hosts learn who asks; others need https.
    WebQuery ImageQuery(const std::string& url) const;

private:
    KitServer Server(const String& address) const;
    template <class Answer, class Request>
    Task<ServerResponse<Answer>> Post(std::string_view operation, const Request& request);
    std::string PathOf(std::string_view operation) const;
    // An answer that comes when somebody else plays already counts as lost.
    template <class Answer>
    Task<ServerResponse<Answer>> ForThisPlayer(Task<ServerResponse<Answer>> request) const;
    std::string AppId() const;
    bool IsOwn(const std::string& url) const;

    Inject<ZandorraSettings> _settings{this};
    Inject<IZandorraIdService> _account{this};
    Inject<AnalyticsManager> _analytics{this};
    Inject<Localization> _texts{this};
    Inject<Requester> _requester{this};
};

}
