#pragma once

#include "clients/profile/EventRecords.h"
#include "framework/Manager.h"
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
class GameNotifyManager;
class GameSettingsManager;
class HudItemsManager;
class ProfileServer;
class RpcManager;

// Events of a day or so: whoever does enough of their tasks gets a main reward that he has chosen himself.
// The profile service starts and counts them. Without it the first one begins anew every day.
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

    // Only those that still bring the player something.
    List<Challenge> GetChallenges() const;
    const Challenge* Find(const String& eventKey) const; // or none

    const Profile::ChallengeEventDto& GetEvent(const Challenge& challenge) const;
    const Profile::ChallengeEventSegmentDto& GetSegment(const Challenge& challenge) const;

    // Claim what is due, for the caller to give to the player.
    ItemDefinitionList ClaimTasks(const String& eventKey);
    ItemDefinitionList ClaimMainReward(const String& eventKey); // the one that he has chosen
    bool IsMainRewardDue(const Challenge& challenge) const;

    // The main reward that he wants. None before he has told, unless there is but one.
    const Profile::ChallengeEventRewardDto* GetChoice(const Challenge& challenge) const;
    void ChooseMainReward(const Challenge& challenge, const String& rewardKey);

    // As the player saw it last; none if he never did.
    std::optional<Challenge> GetSeen(const Challenge& challenge) const;
    void SetSeen(const Challenge& challenge);

protected:
    void Initialize() override;

private:
    bool IsAvailable() const;
    bool IsRunning(const Challenge& challenge) const;
    void OnSecond();
    void BeginDay();
    void JoinEvents();
    Task<> Join(Profile::ActiveChallengeEventDto active);
    void Update(List<Challenge> challenges);
    void Changed();

    StateFile File() const override { return StateFile::Challenges; }
    void Restore() override;
    void Begin() override;
    std::function<std::string()> Text() const override;

    Profile::ChallengesManager _rules;
    List<Profile::ActiveChallengeEventDto> _events; // that he may join

    Inject<FeatureManager> _features{this};
    Inject<GameEventsManager> _gameEvents{this};
    Inject<GameMissionsProcessor> _processor{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStorageManager> _storage{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<RpcManager> _rpc{this};
};

}
