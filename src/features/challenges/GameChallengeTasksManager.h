#pragma once

#include "clients/profile/EventRecords.h"
#include "framework/Manager.h"
#include "game/rewards/RewardWindow.h"
#include "server/states/GameStorageManager.h"
#include "server/states/IStateKeeper.h"

namespace ZandorraSDK {
class INtpTimer;
class ITimer;
class PlayerPrefsFile;
}

namespace Game {

class FeatureManager;
class GameEventsManager;
class GameMissionsProcessor;
class GameItemsManager;
class GameNotifyManager;
class GameSettingsManager;
class HudItemsManager;
class ProfileServer;
class RpcManager;
class WindowsQueueManager;

// Events that last a day or so. A player who does enough of the tasks gets a main reward, chosen among
// several. The profile service starts the events and counts the tasks. Without it there is another event each
// day.
class GameChallengeTasksManager : public Manager,
                                  public IStateKeeper<List<Profile::ChallengeDto>>,
                                  public IStateKeeper<List<Profile::ActiveChallengeEventDto>>,
                                  public IStoredState {
public:
    using Challenge = Profile::ChallengeDto;
    using KnownAs =
        Interfaces<IStateKeeper<List<Challenge>>, IStateKeeper<List<Profile::ActiveChallengeEventDto>>>;

    Event<> CHANGE_STATE;
    Event<const Challenge&, const String&> CHOOSE_MAIN_REWARD; // (challenge, the reward's key)

    void SetState(List<Challenge> challenges) override { Update(std::move(challenges)); }
    void SetState(List<Profile::ActiveChallengeEventDto> events) override { _events = std::move(events); }

    // Returns only challenges in which the player can still win something.
    List<Challenge> GetChallenges() const;
    const Challenge* Find(const String& eventKey) const; // or none

    const Profile::ChallengeEventDto& GetEvent(const Challenge& challenge) const;
    const Profile::ChallengeEventSegmentDto& GetSegment(const Challenge& challenge) const;
    RewardVariationsPopupData MakePrizeWindow(const Challenge& challenge) const; // as its event wants it

    // These claim what is due, for the caller to give to the player.
    ItemDefinitionList ClaimTasks(const String& eventKey);
    ItemDefinitionList ClaimMainReward(const String& eventKey); // the chosen one
    bool IsMainRewardDue(const Challenge& challenge) const;

    // Whether prizes of an ended challenge wait until the player has time for them.
    bool OwesPrizes() const { return _waitingPrizes > 0; }

    // The main reward that the player has chosen. None if the choice is still open.
    const Profile::ChallengeEventRewardDto* GetChoice(const Challenge& challenge) const;
    void ChooseMainReward(const Challenge& challenge, const String& rewardKey);

    // The challenge as the player last saw it. None if the player hasn't seen it yet.
    std::optional<Challenge> GetSeen(const Challenge& challenge) const;
    void SetSeen(const Challenge& challenge);

    // For developers: begins a challenge of an event that no service knows, so nothing of it is paid.
    void Rehearse(Profile::ChallengeEventDto event, const Challenge& challenge);

protected:
    void Initialize() override;

private:
    bool IsAvailable() const;
    bool IsRunning(const Challenge& challenge) const;
    void OnSecond();
    void End(DateTime now);
    Task<> HandOver(Challenge over);
    struct Prize {
        ItemDefinitionList Items;
        Task<bool> Claim; // whether the service pays
    };
    Task<> PayPrizes(RewardVariationsPopupData window, std::vector<Prize> prizes);
    Task<bool> Follow(Task<bool> claim, Challenge challenge);
    bool IsPaying() const;
    void BeginDay();
    void JoinEvents();
    Task<> Join(Profile::ActiveChallengeEventDto active);
    void Merge(const List<Challenge>& changed);
    void Update(List<Challenge> challenges);
    void ForgetOlder(const Challenge& challenge); // what the player saw and chose in an earlier one
    void Changed();

    StateFile File() const override { return StateFile::Challenges; }
    void Restore() override;
    void Begin() override;
    std::function<std::string()> Text() const override;

    bool _hasBegun = false;
    List<Challenge> _over;      // with what was claimed for the player at their end
    int32_t _waitingPrizes = 0; // windows that show them
    List<DateTime> _unpaid;     // when those have ended on whose claims the service hasn't decided yet
    Profile::ChallengesManager _rules;
    Profile::ChallengeEventDto _rehearsed;
    List<Profile::ActiveChallengeEventDto> _events; // that the player may join

    Inject<FeatureManager> _features{this};
    Inject<GameEventsManager> _gameEvents{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameMissionsProcessor> _processor{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStorageManager> _storage{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<WindowsQueueManager> _queue{this};
    Inject<RpcManager> _rpc{this};
};

}
