#pragma once

#include "base/Event.h"
#include "clients/profile/EventRecords.h"
#include "framework/Manager.h"
#include "server/states/GameStorageManager.h"
#include "server/states/IStateKeeper.h"
#include "shared/board/BoardSettings.h"
#include "shared/profile/BoosterSettings.h"

namespace ZandorraSDK {
class INtpTimer;
class ITimer;
}

namespace Game {

class FeatureManager;
class GameEventsManager;
class GameNotifyManager;
class GameSettingsManager;
class InventoryManager;
class ProfileServer;
class RpcManager;
class TimeManager;

// The player's boosters, which come as rewards or with an event. The profile service starts and signs them;
// offline the game starts them itself.
class GameBoosterManager : public Manager,
                           public IStateKeeper<List<SignedBooster>>,
                           public IStateKeeper<List<Profile::ActiveBoosterEventDto>>,
                           public IStoredState {
public:
    using KnownAs =
        Interfaces<IStateKeeper<List<SignedBooster>>, IStateKeeper<List<Profile::ActiveBoosterEventDto>>>;
    using Definition = Profile::BoosterDefinitionDto;

    Event<> CHANGE_STATE; // other boosters are active now
    Event<> ON_INITED;    // the feature begins: with the game, or because the player has reached it

    // The active boosters: of each kind, the one with the highest weight.
    List<SignedBooster> GetActiveBoosters() const;
    template <std::derived_from<Booster> Kind> List<SignedBooster> GetActiveBoosters() const
    {
        List<SignedBooster> boosters = GetActiveBoosters();
        boosters.RemoveWhere([](const SignedBooster& booster) { return !(*booster.Booster).Is<Kind>(); });
        return boosters;
    }
    List<Poly<Booster>> GetActive() const;
    template <std::derived_from<Booster> Kind> std::optional<Kind> GetActive() const
    {
        const List<Poly<Booster>> active = GetActive();
        const Kind* found = FindBooster<Kind>(active);
        return found ? std::optional(*found) : std::nullopt;
    }
    // Returns all boosters of a kind, with those that wait behind the active one.
    List<Poly<Booster>> GetBoosters(const RecordType* kind) const;

    std::string GetBoosterTimerText(const Poly<Booster>& booster) const;

    List<Poly<Board::EngineBoosterDto>> GetEngineConfig() const; // only of boosters that change the board

    // Returns none for a booster that this version doesn't know.
    const Poly<Definition>* FindDefinition(const String& boosterKey) const;

    // Lets the boosters begin that the player has won. They wait until the board is there.
    void OnBoardShown();
    bool IsBoardSeen() const { return _isBoardSeen; }

    void SetState(List<SignedBooster> boosters) override;
    void SetState(List<Profile::ActiveBoosterEventDto> events) override;

protected:
    void Initialize() override;

private:
    bool IsAvailable() const;
    void Add(const List<SignedBooster>& boosters);
    void Changed();
    void OnOneSecondTick();

    const Poly<Definition>* FindKnown(const String& boosterKey) const; // warns of an unknown one
    static bool IsOfItsKind(const Poly<Booster>& booster, const Poly<Definition>& definition);

    void BeginActivation();
    Routine ActivateItems(String key);
    Task<List<SignedBooster>> ActivateItem(String boosterKey);
    SignedBooster MakeBooster(const Poly<Definition>& definition) const;
    Poly<Booster> StartedByNow(const Poly<Booster>& booster) const;

    void ActivateEvents();
    Task<> ActivateEvent(String eventKey, String segmentKey);

    StateFile File() const override { return StateFile::Boosters; }
    void Restore() override;
    void Begin() override; // also when the feature is switched on or off
    std::function<std::string()> Text() const override;

    List<SignedBooster> _boosters; // sorted by weight
    List<Profile::ActiveBoosterEventDto> _events;
    bool _isBoardSeen = false;
    Map<String, RoutineHandle> _activations; // by the key of the booster

    Inject<FeatureManager> _features{this};
    Inject<GameEventsManager> _gameEvents{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStorageManager> _storage{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<InventoryManager> _inventory{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<RpcManager> _rpc{this};
    Inject<TimeManager> _times{this};
};

}
