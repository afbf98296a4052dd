#pragma once

#include "base/Event.h"
#include "clients/board/NotifyMessages.h"
#include "clients/profile/NotifyMessages.h"
#include "framework/Manager.h"
#include "server/RpcPayload.h"

#include <map>

namespace ZandorraSDK {
class INtpTimer;
class NotifyService;
struct NotifyMessage;
}

namespace Game {

class GameSyncManager;

// Hears what the game's services tell on their own. Whoever keeps a part of the game claims the messages
// about it when it is initialized:
//
//     _notify->Handle<ShutDownNotifyMessage>(this, [this](const auto& message) { Damage(message.ItemKey); });
//
// Critical messages that nobody has claimed, or whose handler fails, wait for another start.
class GameNotifyManager : public Manager {
public:
    // Tells what has changed, and which request of the game has caused it, if one did. These events come
    // after the handlers.
    template <class Message> using Update = Event<const Message&, const Poly<RpcPayload>&>;
    Update<Board::DicesUpdateNotifyMessage> ON_DICES_UPDATE;
    Update<Profile::InventoryUpdateNotifyMessage> ON_INVENTORY_UPDATE;
    Update<Profile::CheckPointsUpdateNotifyMessage> ON_CHECKPOINTS_UPDATE;
    Update<Profile::ChallengesUpdateNotifyMessage> ON_CHALLENGE_UPDATE;

    Event<> SETTINGS_CHANGED; // the game has to start anew to get them

    template <std::derived_from<BaseNotifyMessage> Message, class Function>
    void Handle(const OwnerRef& owner, Function handle)
    {
        Claim<Message>(NotifyType<Message>(), owner, std::move(handle));
    }

    void Init();                                       // begins with the messages that wait
    void PrepareForRestart() { _isListening = false; } // until the next `Init` they wait

    // Settings, or states, that are asked for from now on hold all that has happened before.
    void OnSettingsFetch();
    void OnStatesFetch();

protected:
    void Initialize() override;

private:
    struct Kind;
    struct Claimant {
        Life Owner;
        std::function<void(const Json& payload, bool isKnown)> Process;
    };
    static const Kind kinds[];

    template <class Message, class Function>
    void Claim(std::string_view type, const OwnerRef& owner, Function handle)
    {
        auto process = [handle = std::move(handle), this](const Json& payload, bool isKnown) {
            Message message;
            if (!Read(payload, &message, TypeAsData<Message>()))
                return;
            if (!isKnown)
                handle(message);
            Announce(message);
        };
        _claimants[type] = {owner->GetLife(), std::move(process)};
    }

    static bool Read(const Json& payload, void* message, const ValueType& type);
    void Announce(const BaseNotifyMessage&) {} // most messages are of interest to nobody else
    void Announce(const Board::DicesUpdateNotifyMessage& message);
    void Announce(const Profile::InventoryUpdateNotifyMessage& message);
    void Announce(const Profile::CheckPointsUpdateNotifyMessage& message);
    void Announce(const Profile::ChallengesUpdateNotifyMessage& message);

    bool Process(const Kind& kind, const NotifyMessage& message);
    static bool IsBefore(DateTime fetch, int64_t timestamp);

    Inject<NotifyService> _notify{this};
    Inject<INtpTimer> _clock{this};
    Inject<GameSyncManager> _sync{this};

    std::map<std::string_view, Claimant> _claimants; // by type
    bool _isInitialized = false;
    bool _isListening = false;
    DateTime _settingsFetchedAt, _statesFetchedAt;
};

}
