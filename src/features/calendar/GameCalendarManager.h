#pragma once

#include "game/rewards/RewardTrack.h"
#include "server/states/StateKeeper.h"
#include "shared/profile/Calendar.h"

namespace ZandorraSDK {
class INtpTimer;
class ITimer;
}

namespace Game {

class FeatureManager;
class GameBubbleNotificationManager;
class GameEventsManager;
class GameItemsManager;
class GameSegmentsManager;
class GameSettingsManager;
class PlayerExperienceManager;
class ProfileServer;

// A missed day is still `Next`.
enum class CalendarDay : uint8_t { Next, Seventh, Current, Completed };

struct CalendarDayInfo {
    CalendarDay State = CalendarDay::Next;
    Rewards Reward;
};

// A gift for each day on which the player opens the game. Its points open safes.
class GameCalendarManager : public StateKeeper<Profile::CalendarState, StateFile::Calendar> {
public:
    Event<> ON_NEW_DAY; // also when the calendar becomes available, or no longer is

    const State* GetState() const override { return &_rules.GetState(); }

    std::vector<CalendarDayInfo> GetDays() const; // without those whose gift can't be shown
    RewardTrack GetSafes() const;
    TimeSpan GetTimeLeft() const; // until the end of the present day; 0 if there is none
    bool HasUncollectedDay() const;
    int32_t GetCurrentDayNumber() const; // from 1; 0 if there is none

    // Returns the rewards, which are owed from now on, for a window to show. Empty if none is due.
    Rewards TryCompleteDaily();
    std::vector<Rewards> TryCompleteCheckpoints(); // for all safes that the points have reached

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    Profile::CalendarConfig GetConfig() const;
    void ApplyLevels();
    void Update();

    bool IsAvailable() const;
    void ShowNews();

    const Profile::CalendarStateItem* GetCurrentDay() const;
    DateTime GetEndOf(const Profile::CalendarStateItem& day) const;

    Profile::CalendarManager _rules;
    DateTime _today;

    Inject<FeatureManager> _features{this};
    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GameEventsManager> _gameEvents{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<INtpTimer> _clock{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<ITimer> _timer{this};
    Inject<ProfileServer> _profileServer{this};
};

}
