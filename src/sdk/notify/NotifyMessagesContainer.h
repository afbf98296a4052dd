#pragma once

#include "base/Event.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/notify/NotifyMessage.h"

namespace ZandorraSDK {

class NotifyConfirmationService;

// The messages of one scope. Critical ones wait here until they are handled, so nobody comes too late:
//
//     _notify->GetContainer("offers.logic")->Handle(this, [this](const NotifyMessage& message) {
//         return message.Type == "progress" && UpdateProgress(message.Payload);
//     });
class NotifyMessagesContainer final : public Tracked {
public:
    NotifyMessagesContainer(std::string scope, Ref<NotifyConfirmationService> confirmations)
        : _scope(std::move(scope)),
          _confirmations(confirmations)
    {}

    Event<const List<NotifyMessage>&> MESSAGES_RECEIVED; // that came together, in order

    // Gives the handler the messages that wait and all that come. What it answers false to or fails on is not
    // handled and waits on.
    using Handler = std::function<bool(const NotifyMessage& message)>;
    void Handle(const OwnerRef& owner, Handler handler);

    // For a service that lists the types of its messages in an enumeration. It gets those with their payload:
    //
    //     _notify->GetContainer(NotifyServiceType::Profiles).Handle(this, &ProfilesService::OnNotify);
    template <class Service, ListedEnum Type>
    void Handle(Service* service, void (Service::*method)(Type type, const Json& payload))
    {
        Handle(service, [service, method](const NotifyMessage& message) {
            if (auto type = ParseEnumIgnoringCase<Type>(message.Type))
                (service->*method)(*type, message.Payload);
            else
                ZandorraDebug::LogWarning("GAME_SERVICES", "Can't parse : {}", message.Type);
            return true;
        });
    }

    List<NotifyMessage> GetMessages() const; // the critical ones that wait
    // Gives the messages that wait to all handlers again.
    void RepeatMessages();

    // Says that the message is handled and need not come again.
    void ConfirmMessage(const NotifyMessage& message);

private:
    friend class NotifyService;

    void Receive(const List<NotifyMessage>& messages);
    void Reset() { _messages.clear(); }

    std::string _scope;
    Ref<NotifyConfirmationService> _confirmations;
    Map<String, NotifyMessage> _messages; // by id
};

}
