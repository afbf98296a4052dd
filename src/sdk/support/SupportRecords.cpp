/*
 * Works out what the support's records don't say outright: the whole address of a picture, and how
 * a ticket stands after all its messages.
 */
#include "sdk/support/SupportRecords.h"

#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

std::string ImageLinksData::Url() const
{
    // Only a path without a scheme gets one. Nothing is put between path and file, so the slash
    // must come with them.
    std::string_view scheme = path.find("://") == path.npos ? "https://" : "";
    return fmt::format("{}{}{}", scheme, path, file);
}

TicketStatus TicketWithMessages::Outcome() const
{
    if (rating)
        return TicketStatus::Closed;
    constexpr int32_t solved = 6, closed = 7; // in messages, which don't count like `TicketStatus`
    TicketStatus outcome = status;
    for (const Message& message : messages) {
        // A word from the player opens a solved ticket again, but not a closed one.
        bool isAnswered = outcome == TicketStatus::Solved && message.role == MessageRole::User;
        if (message.type == MessageType::ReOpen || isAnswered)
            outcome = TicketStatus::Open;
        if (message.type == MessageType::Rating)
            outcome = TicketStatus::Closed;
        if (message.type != MessageType::Status)
            continue;
        // Text that can't be read leaves the outcome as it was. Numbers other than the two above
        // mean open: a change to 6 gives `Solved`, one to 3 gives `Open`.
        if (auto news = message.GetServiceData<ServiceMessage>()) {
            outcome = news->to == solved   ? TicketStatus::Solved
                      : news->to == closed ? TicketStatus::Closed
                                           : TicketStatus::Open;
        }
    }
    return outcome;
}

bool TicketWithMessages::IsRated() const
{
    return rating || std::ranges::find(messages, MessageType::Rating, &Message::type) != messages.end();
}

void Message::LogParseError(const JsonError& error)
{
    ZandorraDebug::LogError("SUPPORT", "PARSE ERROR\nexception: {}", error.what());
}

}
