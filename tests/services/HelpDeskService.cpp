/*
 * Plays the support server that the help desk talks to. Each request comes to the private Answer,
 * which looks first for a reply set beforehand, then for an operation in its table, and then for
 * pictures, the questions and uploads. The operations find the player by his token and work on his
 * conversations. What he writes goes through Hear, which adds the bot's reply, and every message
 * ends in Add, which keeps the ticket's counters. The agent speaks only when the player looks at
 * the messages.
 */
#include "services/HelpDeskService.h"

#include "engine/render/Emoji.h"
#include "services/HelpDeskFaq.h"

namespace ZandorraSDK {

// --- Pictures

// Draws emoji side by side.
static std::string Draw(const std::string& emoji, Color32 color)
{
    // Three emoji make a picture of 3 * 136 + 4 * 24 = 504 by 136 + 2 * 24 = 184 pixels. The loops
    // below read 136 rows and columns of each emoji without asking for its size, so none may be
    // smaller.
    constexpr int32_t side = 136, margin = 24;
    std::vector<const Texture*> pictures;
    for (size_t at = 0; at < emoji.size();)
        pictures.push_back(&Emoji::PictureOf(Emoji::ReadForward(emoji, at)));
    int32_t count = int32_t(pictures.size());
    Texture drawn(count * side + (count + 1) * margin, side + 2 * margin, color);
    std::span<Color32> pixels = drawn.EditPixels();
    for (int32_t i = 0; i < count; ++i) {
        for (int32_t y = 0; y < side; ++y) {
            for (int32_t x = 0; x < side; ++x) {
                Color32 ink = pictures[i]->Pixels()[y * pictures[i]->Width() + x];
                Color32& paper = pixels[(y + margin) * drawn.Width() + x + margin + i * (side + margin)];
                // Alpha 0 leaves the paper as it is, and 255 covers it. The sum is made in int, so
                // it doesn't overflow a byte: 134 under 0 with alpha 128 gives 134 * 127 / 255 =
                // 66.
                auto mix = [&](uint8_t under, uint8_t over) {
                    return uint8_t((under * (255 - ink.a) + over * ink.a) / 255);
                };
                paper = {mix(paper.r, ink.r), mix(paper.g, ink.g), mix(paper.b, ink.b), 255};
            }
        }
    }
    std::vector<uint8_t> png = drawn.EncodePng();
    return {png.begin(), png.end()};
}

// Numbers the pictures by how many there are; none is ever removed, so no path comes twice. The
// map has the bare path, which requests bring, and the caller gets the full address. The lock must
// be held.
std::string HelpDeskService::Keep(std::string picture)
{
    std::string path = fmt::format("/pictures/{}", _pictures.size());
    _pictures[path] = std::move(picture);
    return Server.Url(path);
}

// The server is a member and is built before this body runs, so a request may come in already; the
// lock makes it wait until the pictures are in place. Keep needs the server's address, so the
// drawing can't come earlier.
HelpDeskService::HelpDeskService(PlayerOf playerOf) : _playerOf(std::move(playerOf)), _faq(ReadHelpDeskFaq())
{
    std::lock_guard lock(_mutex);
    constexpr Color32 sea{134, 197, 196, 255}, sand{234, 220, 194, 255};
    for (Topic& topic : _faq) {
        for (Question& question : topic.questions) {
            for (Article& block : question.article) {
                for (String& picture : block.images)
                    picture = Keep(Draw(picture, sea));
            }
        }
    }
    _agentPhoto = Keep(Draw("👩‍💻", sand));
    _agentPicture = Keep(Draw("🎲🎁🎉", sea));
}

void HelpDeskService::Answer(const std::string& operation, LocalServer::Reply reply)
{
    std::lock_guard lock(_mutex);
    _replies[operation] = std::move(reply);
}

void HelpDeskService::LoseAnswer(const std::string& operation)
{
    std::lock_guard lock(_mutex);
    _lostOperation = operation;
}

// The lock is held for the whole request, so no operation may call the public Answer or
// LoseAnswer, which take it too.
LocalServer::Reply HelpDeskService::Answer(const Request& request)
{
    using Method = std::string (HelpDeskService::*)(const Request& request);
    static const std::map<std::string_view, Method> methods{
        {"/v3/support.init", &HelpDeskService::Init},
        {"/v3/ticket.list", &HelpDeskService::List},
        {"/v3/ticket.info", &HelpDeskService::Info},
        {"/v3/ticket.messages", &HelpDeskService::Messages},
        {"/v3/ticket.create", &HelpDeskService::Create},
        {"/v3/ticket.post", &HelpDeskService::Post},
        {"/v3/ticket.rate", &HelpDeskService::Rate},
        {"/v3/ticket.read", &HelpDeskService::Read},
    };
    std::lock_guard lock(_mutex);
    std::string_view path(request.path);
    path = path.substr(0, path.find('?'));
    // The name only has to occur in the path, as "ticket.create" does in "/v3/ticket.create". The
    // reply is taken out of the map, so it serves once, and the operation itself doesn't run.
    for (const auto& [operation, reply] : _replies) {
        if (path.find(operation) != path.npos)
            return _replies.extract(operation).mapped();
    }
    if (auto method = methods.find(path); method != methods.end()) {
        std::string body;
        try {
            body = (this->*method->second)(request);
        } catch (const std::out_of_range&) { // there is no such ticket
            return {.status = 404, .body = "{}"};
        }
        // The operation has already run here, so the game sees a broken connection though its
        // ticket exists. A request that ended with 404 above doesn't use up the loss.
        if (_lostOperation.empty() || path.find(_lostOperation) == path.npos)
            return {.body = body};
        _lostOperation.clear();
        return {.fault = LocalServer::Reply::HangsUp};
    }
    if (auto picture = _pictures.find(request.path); picture != _pictures.end())
        return {.body = picture->second};
    if (path == "/faq")
        return {.body = ToJson(_faq)};
    if (path.starts_with("/v3/faq."))
        return {.body = "{}"};
    if (path.starts_with("/attach/"))
        return {.body = ToJson(ImageUrl{.url = Keep(request.body)})};
    return {.status = 404, .body = "{}"};
}

std::string HelpDeskService::Init(const Request& request)
{
    Faq faq{.faqData = FaqAddress{.url = Server.Url("/faq"), .modified = 1},
        .isNeedCache = true,
        .tickets = int32_t(TicketsOf(request).size())};
    for (const Conversation& conversation : TicketsOf(request))
        faq.messagesUnread += conversation.ticket.unread;
    return ToJson(faq);
}

// --- Tickets

std::deque<HelpDeskService::Conversation>& HelpDeskService::TicketsOf(const Request& request)
{
    // Cuts off "Token " and asks whose token the rest is. A player without tickets gets an empty
    // list here, so callers needn't treat him apart.
    return _tickets[_playerOf(request.headers.at("authorization").substr(std::strlen("Token ")))];
}

// Looks only among the player's own tickets, so the id of somebody else's counts as unknown. The
// exception becomes a 404 in Answer.
HelpDeskService::Conversation& HelpDeskService::TicketOf(const Request& request)
{
    String id = Json::Parse(request.body)["ticket_id"].As<String>();
    for (Conversation& conversation : TicketsOf(request)) {
        if (conversation.ticket.id == id)
            return conversation;
    }
    throw std::out_of_range(id);
}

std::string HelpDeskService::List(const Request& request)
{
    Base::List<Ticket> tickets = Base::List<Ticket>::Empty();
    for (const Conversation& conversation : TicketsOf(request))
        tickets.push_back(conversation.ticket);
    return ToJson(tickets);
}

std::string HelpDeskService::Info(const Request& request)
{
    return ToJson(TicketOf(request).ticket);
}

// After a message the first look shows it with the bot's reply. The second lets the agent answer
// before the messages are sent, so his answer is among them. Further looks add nothing until Hear
// sets the count back to 0.
std::string HelpDeskService::Messages(const Request& request)
{
    Conversation& conversation = TicketOf(request);
    if (++conversation.looks == 2)
        LetAgentAnswer(conversation);
    return ToJson(conversation.ticket.messages);
}

std::string HelpDeskService::Read(const Request& request)
{
    TicketOf(request).ticket.unread = 0;
    return "{}";
}

// The rating goes through Add and not Hear, so the bot doesn't reply and the agent doesn't count
// it as a message.
std::string HelpDeskService::Rate(const Request& request)
{
    int32_t stars = Json::Parse(request.body)["rating"].As<int32_t>();
    Conversation& conversation = TicketOf(request);
    conversation.ticket.rating = stars;
    Add(conversation,
        {.text = ToJson(Rating{.rating = stars}), .role = MessageRole::User, .type = MessageType::Rating});
    return "{}";
}

std::string HelpDeskService::Create(const Request& request)
{
    auto data = Json::Parse(request.body)["ed"].As<TicketRequestData>();
    auto hash = Json::Parse(request.body)["hash"].As<String>();
    std::deque<Conversation>& tickets = TicketsOf(request);
    // A request repeated with the same hash gets the ticket of the first time, and no second one
    // is made.
    auto known = std::ranges::find(tickets, hash, &Conversation::hash);
    if (known != tickets.end())
        return ToJson(static_cast<const Ticket&>(known->ticket));
    // Only tickets that name a question can be merged. Closed ones are passed over, solved ones
    // are not.
    auto isSame = [&](const Conversation& other) {
        return !data.faqId.empty() && other.question == data.faqId &&
               other.ticket.status != TicketStatus::Closed;
    };
    auto first = std::ranges::find_if(tickets, isSame);
    // Putting a ticket in front makes the deque's iterators invalid, so the find is kept as a
    // pointer.
    Conversation* same = first == tickets.end() ? nullptr : &*first;

    Conversation& created = tickets.emplace_front(); // a deque, so `same` stays valid
    created.question = data.faqId;
    created.hash = hash;
    created.ticket.issue = ++_lastIssue;
    created.ticket.id = fmt::format("ticket-{}", created.ticket.issue);
    created.ticket.type = data.type;
    created.ticket.status = TicketStatus::New;
    for (const Topic& topic : _faq) {
        for (const Question& question : topic.questions) {
            if (question.id == data.faqId)
                created.ticket.subject = question.title;
        }
    }
    Hear(created, data.message, data.attachment);
    // Say 1043 asks the same as 1042. Then 1043 gets a note with 0 and 1042 and is closed, while
    // 1042 gets a note with 1043 and 0 and the text once more. Hear counts that as a further
    // message, so the agent's next answer solves 1042.
    if (same) {
        Note(created, MessageType::Merge, 0, same->ticket.issue);
        Note(created, MessageType::Status, 1, 7);
        created.ticket.status = TicketStatus::Closed;
        Note(*same, MessageType::Merge, created.ticket.issue, 0);
        Hear(*same, data.message, data.attachment);
    }
    return ToJson(static_cast<const Ticket&>(created.ticket));
}

std::string HelpDeskService::Post(const Request& request)
{
    auto message = FromJson<MessageRequest>(request.body);
    Hear(TicketOf(request), message.message, message.attachment);
    return "{}";
}

// --- Messages

void HelpDeskService::Hear(Conversation& conversation, const String& text, const Base::List<String>& pictures)
{
    Message message{.text = text, .role = MessageRole::User};
    for (const String& picture : pictures)
        message.attachment.push_back({.path = picture, .file = ""});
    Add(conversation, message);
    // Starts the wait for the agent anew. Whoever writes twice before the second look gets one
    // answer for both, and as ownMessages is 2 by then, it solves the ticket.
    conversation.looks = 0;
    bool isFirst = ++conversation.ownMessages == 1;
    Add(conversation,
        {.name = "Robo",
            .text =
                isFirst
                    ? "Hello! This is a sample of our support, and nobody reads along. But Nora will answer "
                      "as if she did. 🤖"
                    : "Thank you! I have told Nora.",
            .role = MessageRole::Bot});
}

void HelpDeskService::LetAgentAnswer(Conversation& conversation)
{
    Message answer{.name = "Nora", .agent = "Nora", .agentPhoto = _agentPhoto, .role = MessageRole::Support};
    bool isSolved = conversation.ownMessages > 1;
    answer.text =
        isSolved ? "Then all is well. Have fun in your town!"
                 : "Thank you for writing! I have looked into it, and here is what I found. Does that help?";
    if (!isSolved)
        answer.attachment.push_back({.path = _agentPicture, .file = ""});
    Add(conversation, answer);
    if (!isSolved)
        return;
    Note(conversation, MessageType::Status, 2, 6);
    conversation.ticket.status = TicketStatus::Solved;
}

// Writes only the message about a change; the caller has to set the status itself.
void HelpDeskService::Note(Conversation& conversation, MessageType type, int32_t from, int32_t to)
{
    Add(conversation,
        {.text = ToJson(ServiceMessage{.from = from, .to = to}), .role = MessageRole::System, .type = type});
}

void HelpDeskService::Add(Conversation& conversation, Message message)
{
    TicketWithMessages& ticket = conversation.ticket;
    message.id = fmt::format("{}", ++_lastMessage);
    message.time = uint64_t(DateTime::UtcNow().ToUnixSeconds()) * 1000;
    // Callers that name no type mean a usual message. This has to come before the next check, or
    // their text wouldn't become lastMessage.
    if (message.type == MessageType{})
        message.type = MessageType::Message;
    if (message.type == MessageType::Message)
        ticket.lastMessage = message.text;
    if (!ticket.created)
        ticket.created = message.time;
    ticket.updated = message.time;
    // Adds 1 for whatever doesn't come from the player, notes too. After the first message of a
    // new ticket unread is 1, for the bot, and messageCount is 2.
    ticket.unread += message.role != MessageRole::User;
    ++ticket.messageCount;
    ticket.messages.push_back(std::move(message));
}

}
