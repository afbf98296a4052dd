#pragma once

#include "base/Enum.h"
#include "base/Record.h"

// What the support's server knows: questions with their answers, and the player's tickets. Times are in Unix
// milliseconds.
namespace ZandorraSDK {

// --- Questions and answers

struct FaqAddress : Record {
    String url;
    std::optional<int32_t> modified; // its version

    FIELDS(Record, FIELD(url), FIELD(modified))
};

// The answer to the first request.
struct Faq : Record {
    Nested<FaqAddress> faqData;
    bool isNeedCache = false;
    int32_t messagesUnread = 0;
    int32_t tickets = 0; // of the player

    FIELDS(Record, FIELD(faqData, "faq"), FIELD(isNeedCache, "cache"), FIELD(messagesUnread), FIELD(tickets))
};

ENUM(ArticleType, (Text), (Title), (Image), (List));
ENUM(ListType, (Dash), (Number));

// A block of an answer.
struct Article : Record {
    ArticleType type{};
    String text;
    List<String> list;
    List<String> images; // their addresses
    ListType listType{};

    FIELDS(Record, FIELD(type), FIELD(text), FIELD(list), FIELD(images), FIELD(listType))
};

RECORD(Question, Record,
    (String) id,
    (String) title,
    (String) text,
    (String) keywords, // by which it is found, too
    (List<Article>) article);

RECORD(Topic, Record, (String) title, (List<Question>) questions);

// --- Tickets

ENUM(TicketType, (Unknown), (Purchases), (TechnicalIssues), (Gameplay), (Update), (Other));
ENUM(TicketStatus, (New, 1), (Open), (Pending), (OnHold), (Reassignment), (Solved), (Rejected), (Closed));
ENUM(MessageRole, (User, 1), (Support), (Bot), (System));
ENUM_OF(uint8_t, MessageType, (Message, 1), (InstantReplay), (Rating), (Merge), (Assign), (Reassign), (Rules),
    (ReOpen), (GameServerUpdate), (Status));

struct Ticket : Record {
    String id;
    int32_t issue = 0; // the number that the player sees
    uint64_t created = 0;
    uint64_t updated = 0;
    String subject;
    String lastMessage;
    uint32_t messageCount = 0;
    int32_t unread = 0;
    TicketStatus status{};
    TicketType type{};
    std::optional<int32_t> rating; // in stars

    FIELDS(Record, FIELD(id), FIELD(issue), FIELD(created), FIELD(updated), FIELD(subject),
        FIELD(lastMessage, "lastmessage"), FIELD(messageCount, "messages"), FIELD(unread), FIELD(status),
        FIELD(type), FIELD(rating, "rating", leftOutWhenNull))
};

// A picture in a message.
struct ImageLinksData : Record {
    String path, file, thumb, type;

    FIELDS(Record, FIELD(path), FIELD(file), FIELD(thumb), FIELD(type))

    std::string Url() const;
};

struct Message : Record {
    String id;
    uint64_t time = 0;
    String name; // of who wrote it
    String text; // or the JSON of one of the records below
    List<ImageLinksData> attachment;
    String agent;
    String agentPhoto;
    MessageRole role{};
    MessageType type{};

    FIELDS(Record, FIELD(id), FIELD(time), FIELD(name), FIELD(text), FIELD(attachment), FIELD(agent),
        FIELD(agentPhoto), FIELD(role), FIELD(type))

    // None, with a line in the log, when the text is something else.
    template <class T> std::optional<T> GetServiceData() const
    try {
        return FromJson<T>(text);
    } catch (const JsonError& error) {
        LogParseError(error);
        return {};
    }

private:
    static void LogParseError(const JsonError& error);
};

// In messages of the type `Rating`.
RECORD(Rating, Record, (int32_t) rating);
// In those of the types `Merge`, with the numbers of tickets, and `Status`.
RECORD(ServiceMessage, Record, (int32_t) from, (int32_t) to);

struct TicketWithMessages : Ticket {
    List<Message> messages; // the oldest first

    FIELDS(Ticket, FIELD(messages, "CONVERSATION"))

    // As the newest word about it says: open, solved or closed.
    TicketStatus Outcome() const;
    bool IsRated() const;
};

}
