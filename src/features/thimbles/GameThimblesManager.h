#pragma once

#include "clients/profile/EventRecords.h"
#include "clients/profile/SettingsScopes.h"
#include "features/thimbles/GameThimbleInfo.h"
#include "game/events/IJoinedEvents.h"
#include "game/items/Reward.h"
#include "server/RpcPayload.h"
#include "server/states/GameStorageManager.h"
#include "server/states/IStateKeeper.h"

namespace ZandorraSDK {
class INtpTimer;
class ITimer;
}

namespace Game {

class EventTransitionManager;
class FeatureManager;
class GameEventsManager;
class GameItemsManager;
class GameNotifyManager;
class GameSettingsManager;
class HudItemsManager;
class ITutorials;
class InventoryManager;
class OwedItems;
class ProfileServer;
class RpcManager;
class WindowsManager;

// What a play has brought. All of it is owed to the player already.
struct GameThimblesPlayInfo {
    Profile::ThimbleDto Before;
    Profile::ThimblePlayResult PlayResult;
    RpcPayload Payload;
    Rewards Won;    // from the cup
    Rewards Floors; // for new floors that were reached
};

// Events in which the player pays with tokens to lift one of three cups. The profile service begins them, and
// the game joins them. Without the service there is another one each day.
class GameThimblesManager : public Manager,
                            public IStateKeeper<Profile::ThimblesState>,
                            public IStateKeeper<List<Profile::ActiveThimbleEventDto>>,
                            public IStoredState,
                            public IJoinedEvents {
public:
    using KnownAs = Interfaces<IStateKeeper<Profile::ThimblesState>,
        IStateKeeper<List<Profile::ActiveThimbleEventDto>>, IJoinedEvents>;

    Event<const GameThimblesPlayInfo&> PLAYED;

    void SetState(Nested<Profile::ThimblesState> state) override;
    void SetState(List<Profile::ActiveThimbleEventDto> events) override { _events = std::move(events); }

    // The events that the player has joined.
    const List<Profile::ThimbleDto>& GetThimbles() const { return _rules.GetState().Thimbles; }
    bool HasJoined(const String& eventKey) const override;
    void ClearInactiveThimbles();

    const Profile::ThimbleEventDto& GetEvent(const String& eventKey) const;
    static GameThimbleUIData GetUIData(const Profile::ThimbleEventDto& event);
    int64_t GetEventBalance(const Profile::ThimbleEventDto& event) const;

    // None when the event is over or its settings are incomplete. Don't keep the answer: it changes with
    // time.
    std::optional<GameThimbleInfo> GetInfo(const String& eventKey);
    void SetMultiplier(const String& eventKey, int32_t multiplier);

    // What lies under the cups in the next play, the prize that the player will win first. Empty if the event
    // can't be played.
    std::vector<Profile::ThimbleReward> GetPlayRewards(const String& eventKey);
    // Takes the tokens and returns what they have brought. If the event can't be played, it takes nothing and
    // returns none.
    std::optional<GameThimblesPlayInfo> Play(const String& eventKey);

    // These open and close the window while clouds cover the screen.
    Task<> OpenWindow(String eventKey, std::function<void()> onChainFinished = {});
    Task<> CloseWindow();

    // These exchange tokens that are left of an event. The next event with the same tokens begins only after
    // that.
    bool CanExchange(const String& resourceKey) const;
    Rewards Exchange(const String& resourceKey);

protected:
    void Initialize() override;

private:
    void OnSecond();
    void Changed();
    void TradeUnseenTokens();
    void JoinEvents();
    Task<> Join(Profile::ActiveThimbleEventDto active);
    ItemDefinitionList GetExchange(const String& resourceKey) const;
    Task<> TellExchange(String resourceKey);

    StateFile File() const override { return StateFile::Thimbles; }
    void Restore() override;
    void Begin() override;
    std::function<std::string()> Text() const override;

    Profile::ThimblesManager _rules;
    List<Profile::ActiveThimbleEventDto> _events; // that the player may join

    Inject<EventTransitionManager> _clouds{this};
    Inject<FeatureManager> _features{this};
    Inject<GameEventsManager> _gameEvents{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStorageManager> _storage{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<INtpTimer> _clock{this};
    Inject<InventoryManager> _inventory{this};
    Inject<OwedItems> _owed{this};
    Inject<ITimer> _timer{this};
    Inject<ITutorials> _tutorials{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<RpcManager> _rpc{this};
    Inject<WindowsManager> _windows{this};
};

}
