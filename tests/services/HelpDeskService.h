#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/support/SupportRecords.h"
#include "sdk/support/SupportServer.h"

namespace ZandorraSDK {

// Knows the answers to a dozen questions and keeps the tickets of all players. A bot answers each message at
// once, an agent at the next refresh, and after the player's second message all is solved. A second ticket
// about the same question is merged with the first.
class HelpDeskService {
public:
    // Tells to which player a token belongs.
    using PlayerOf = std::function<int64_t(const std::string& token)>;

    explicit HelpDeskService(PlayerOf playerOf);

    std::string Url() const { return Server.Url(); }

    // Answers the next request for this, such as "ticket.create", in another way.
    void Answer(const std::string& operation, LocalServer::Reply reply);
    void LoseAnswer(const std::string& operation); // what was asked for happens all the same

private:
    using Request = LocalServer::Request;

    struct Conversation {
        TicketWithMessages ticket;
        String question;
        String hash;
        int32_t ownMessages = 0;
        int32_t looks = 0; // how often the player has looked since the last message
    };

    LocalServer::Reply Answer(const Request& request);
    std::string Init(const Request& request);
    std::string List(const Request& request);
    std::string Info(const Request& request);
    std::string Messages(const Request& request);
    std::string Create(const Request& request);
    std::string Post(const Request& request);
    std::string Rate(const Request& request);
    std::string Read(const Request& request);

    std::deque<Conversation>& TicketsOf(const Request& request);
    Conversation& TicketOf(const Request& request);
    void Hear(Conversation& conversation, const String& text, const Base::List<String>& pictures);
    void LetAgentAnswer(Conversation& conversation);
    void Add(Conversation& conversation, Message message);
    void Note(Conversation& conversation, MessageType type, int32_t from, int32_t to);
    std::string Keep(std::string picture);

    std::mutex _mutex;
    PlayerOf _playerOf;
    std::map<std::string, LocalServer::Reply> _replies; // by operation
    std::string _lostOperation;
    Base::List<Topic> _faq;
    std::map<std::string, std::string> _pictures;         // by path
    std::map<int64_t, std::deque<Conversation>> _tickets; // by player, the newest first
    int32_t _lastIssue = 1041, _lastMessage = 0;
    std::string _agentPhoto, _agentPicture;

public:
    LocalServer Server{
        [this](const Request& request) { return Answer(request); }}; // last: it uses all of the above
};

}
