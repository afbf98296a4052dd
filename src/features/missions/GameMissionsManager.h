#pragma once

#include "game/rewards/RewardTrack.h"
#include "server/states/StateKeeper.h"
#include "shared/profile/Missions.h"

namespace ZandorraSDK {
class INtpTimer;
class ITimer;
class PlayerPrefsFile;
}

namespace Game {

class FeatureManager;
class GameBubbleNotificationManager;
class GameEventsManager;
class GameItemsManager;
class GameMissionsProcessor;
class GameSegmentsManager;
class GameSettingsManager;
class InterstitialAds;
class LocalizationManager;
class ProfileServer;
class PushNotificationsManager;

struct DailyMissionInfo {
    int32_t Index = 0;
    Profile::DailyMissionState State;
    bool IsLocked = false; // until those before it are done
    String Icon;
    String Name; // a key; with "_1" behind it, it is the text for a target of 1
    int64_t Points = 0;
    Rewards Items;
};

// The player's tasks: a few for every day, done one after another. Their points add up to the week's rewards.
class GameMissionsManager : public StateKeeper<Profile::MissionsState, StateFile::Missions> {
public:
    // Tells of progress, and that the reward was collected.
    Event<const Profile::DailyMissionState&> CHANGE_MISSION_STATE;
    Event<> TASK_PAID; // all that a task has paid has arrived on the screen

    const State* GetState() const override { return &_rules.GetState(); }

    std::vector<DailyMissionInfo> GetQuestsInfoList() const;
    RewardTrack GetWeek() const;
    int32_t GetCurrentDay() const; // of the week, from 1
    TimeSpan GetTimeLeft() const;  // of the day

    // Returns the rewards, which are owed from now on, for a window to show. Empty if none is due.
    Rewards TryCompleteDaily(int32_t index);
    std::vector<Rewards> TryCompleteWeekly(); // for all checkpoints that the week's points have reached
    // Call it when all that a task has paid has arrived on the screen.
    void FinishPayment() { TASK_PAID.Invoke(); }

    void SetSeen(); // the player has looked at the tasks of the day

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    Profile::MissionsConfig GetConfig() const;

    void Update();
    void OnProgress(GameActionType action, int32_t count);
    void Remind();

    bool IsAvailable() const;
    void ShowNews();
    int32_t CountNews() const;

    Profile::MissionsManager _rules;

    Inject<FeatureManager> _features{this};
    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GameEventsManager> _gameEvents{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameMissionsProcessor> _processor{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<InterstitialAds> _ads{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<PushNotificationsManager> _push{this};
};

}
