#pragma once

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "engine/assets/Build.h"
#include "framework/context/Inject.h"
#include "game/items/Reward.h"

namespace ZandorraSDK {
class IContext;
}

namespace Game {

class GameTooltipsManager;
class LocalizationManager;

struct RewardGoal {
    int64_t Points = 0; // counted from the beginning of the track
    Rewards Items;
    std::string Picture; // until the goal is reached; none: that of its first reward
    std::string Words;   // that explain it until then; none: how far the player has come
};

// Points that lead from one reward to the next.
struct RewardTrack {
    int64_t Score = 0;
    std::vector<RewardGoal> Goals;
    int64_t Start = 0; // the points where the bar begins

    // The same track with so many goals only: the last one reached, those that follow, and always the final
    // one.
    RewardTrack GetStretch(size_t count) const;
};

// One step of the way. A tap tells what it pays.
class RewardGoalView : public Component, public Injectable {
public:
    SLOT(Button, button);
    SLOT(Image, picture);
    SLOT(Text, tick);
    SLOT(Text, points);

    void Show(const RewardGoal& goal, int64_t score);
    bool Reach(int64_t score); // celebrates and answers true if that reaches the goal

private:
    std::string PictureOf(const RewardGoal& goal) const;
    bool IsReached() const { return _score >= _goal.Points; }
    void ShowScore(int64_t score);
    void Explain();

    RewardGoal _goal;
    int64_t _score = 0;

    Inject<IContext> _game{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<LocalizationManager> _texts{this};
};

// A bar from the player's points to one reward after another.
class RewardTrackView : public Component {
public:
    SLOT(Text, score);
    SLOT(ProgressBar, bar);
    OPTIONAL(Image, runner); // keeps up with the bar
    TEMPLATE(RewardGoalView, goal);

    // When the bar reaches a goal.
    AudioTrigger sound = AudioTrigger::CalendarCheckpointComplete;
    VibrationTrigger vibration = VibrationTrigger::DailyQuestsCheckpointComplete;

    void Show(const RewardTrack& track);
    Routine MoveTo(RewardTrack track); // the bar fills, and what it reaches is ticked off

    // Builds the bar as large as its place. The children make the beginning of the way, where the score
    // stands.
    static void Build(Engine::Build& b, const Engine::Build::Children& beginning);

private:
    void PutRunner(float part);

    std::vector<Ref<RewardGoalView>> _goals;
    int64_t _score = 0;
};

}
