/*
 * Keeps the critical messages of one scope until a handler accepts them. Receive stores a batch
 * and raises MESSAGES_RECEIVED; the functions that Handle subscribes pass the messages on and
 * confirm those answered with true. ConfirmMessage then removes the message and hands its id to
 * the confirmation service.
 */
#include "sdk/notify/NotifyMessagesContainer.h"

#include "base/WithoutSecrets.h"
#include "sdk/notify/NotifyConfirmationService.h"

namespace ZandorraSDK {

static constexpr const char* category = "NOTIFY";

void NotifyMessagesContainer::Handle(const OwnerRef& owner, Handler handler)
{
    auto handleAll = [this, life = owner->GetLife(), handler = std::move(handler)](
                         const List<NotifyMessage>& messages) {
        for (const NotifyMessage& message : messages) {
            // A handler may end its owner's life, after which it must not be called again.
            if (life.IsOver())
                return;
            try {
                if (handler(message))
                    ConfirmMessage(message);
            } catch (const std::exception& error) {
                ZandorraDebug::LogError(
                    category, "{} {} is not handled: {}", _scope, message.Type, error.what());
            }
        }
    };
    MESSAGES_RECEIVED.Add(owner, handleAll);
    // Messages from before the subscription are handed over from a copy, as confirming them
    // removes entries from _messages.
    handleAll(GetMessages());
}

List<NotifyMessage> NotifyMessagesContainer::GetMessages() const
{
    List<NotifyMessage> messages;
    for (const auto& [id, message] : _messages)
        messages.push_back(message);
    return messages;
}

void NotifyMessagesContainer::RepeatMessages()
{
    if (!_messages.empty())
        MESSAGES_RECEIVED.Invoke(GetMessages());
}

void NotifyMessagesContainer::ConfirmMessage(const NotifyMessage& message)
{
    if (!message.Critical || message.Id.empty())
        return;
    // If two handlers accept the same message, the second finds it gone, so its id is passed on
    // once.
    if (_messages.Remove(message.Id))
        _confirmations->ConfirmMessage(message.Id);
    else
        ZandorraDebug::LogWarning(category, "Confirm message not found {}", message.Id);
}

void NotifyMessagesContainer::Receive(const List<NotifyMessage>& messages)
{
    for (const auto& [id, message] : _messages)
        ZandorraDebug::LogDebug(category, "Unconfirmed messages in {}: id={}, type={}, payload={}", _scope,
            id, message.Type, WithoutSecrets(message.Payload.Text()));

    for (const NotifyMessage& message : messages) {
        if (message.Critical && !message.Id.empty()) // one without an id could never be confirmed
            _messages[message.Id] = message;
    }
    // Raised after storing, or ConfirmMessage would not find a message that a handler accepts.
    MESSAGES_RECEIVED.Invoke(messages);
}

}
