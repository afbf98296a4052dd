#pragma once

#include "app/kit/RemoteConfig.h"
#include "features/tutorial/TutorialReplay.h"
#include "game/ITutorials.h"
#include "game/board/GameStateManager.h"
#include "server/IFeatures.h"
#include "server/states/StateKeeper.h"
#include "shared/profile/TutorialState.h"
#include "ui/windows/WindowsManager.h"

#include <variant>

namespace ZandorraSDK {
class ActionManager;
class IContext;
}

namespace Game {

class FeatureManager;
class GameCityManager;
class GameStarsManager;
class PlayerExperienceManager;
class ProfileServer;
class Tutorial;

// With which experience the player is no longer new, and after how many seconds a hand helps a new one.
RECORD(TutorialConfig, Record,
    (int32_t) ExperienceForStarsTutorial,
    (std::optional<int32_t>) CellIdWithShield,
    (float) HelperBoardDelay,
    (float) HelperMetaDelay,
    (int32_t) TutorialMetaExperience);

// What a test among players may say of the tutorials.
RECORD(TutorialAbData, Record, (bool) OverrideProgressPanel);

// A moment at which a tutorial can begin: a window opens, the board is in a state, or it waits for others.
using Occasion = std::variant<WindowId, GameState, InterludeMoment>;

struct TutorialRow {
    TutorialType Type;
    int32_t Steps; // services and other devices count them
    std::shared_ptr<Tutorial> (*Make)();
    std::vector<Occasion> Occasions;
    FeatureType Feature = FeatureType::None;

    bool BeginsAt(const Occasion& moment) const { return std::ranges::count(Occasions, moment) > 0; }
};

template <class Story> std::shared_ptr<Tutorial> Tell()
{
    return std::make_shared<Story>();
}

// Begins the tutorials, one at a time, and knows how far the player has come in each.
class TutorialManager : public StateKeeper<Profile::TutorialState, StateFile::Tutorial>, public ITutorials {
public:
    using KnownAs = Interfaces<IStateKeeper<State>, ITutorials>;

    TutorialManager();
    void Add(TutorialRow row); // for features, which bring their own
    // Tells another story at the same occasions.
    void OverrideTutorial(TutorialType type, int32_t steps, std::shared_ptr<Tutorial> (*make)());
    bool TryRun(TutorialType type);

    const State* GetState() const override { return &_state; }
    const TutorialConfig& Config() const { return *_config; }
    const TutorialAbData& AbData() const { return _abData; }

    bool IsActive() const override { return !_running.empty() || _replay->IsDue(); }
    bool IsTalking() const override;
    bool IsFinished(TutorialType type) const override;
    bool IsTelling(const Tutorial& tutorial) const;

    const AnyWindowData& LatestWindow() const { return _latestWindow; }

    int32_t GetProgress(TutorialType type) const; // in steps
    Task<bool> Save(TutorialType type, int32_t progress);

    // These tell analytics what the player does.
    void Report(TutorialType type, int32_t subStep, const std::string& name)
    {
        TUTORIAL_ANALYTICS_STEP.Invoke(type, subStep, name);
    }
    void ReportLegalPage(const std::string& address) { LEGAL_PAGE_OPENED.Invoke(address); }

    Task<> FinishAll(); // for developers

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override { _state = std::move(newest); }

    template <class Moment> void OnMoment(const Moment& moment);
    void OnInterlude(InterludeMoment moment, InterludeActions& actions);
    void OnWindowOpened(WindowId window, const AnyWindowData& data);
    void FinishKnown();
    void OnAbTest(const AbConfig& test);
    const TutorialRow* FindRow(TutorialType type) const;
    void Stop();

    std::vector<TutorialRow> _rows; // by type: of several that might begin, the first one does
    State _state;
    // Only the last one speaks; the others wait for the board.
    std::vector<std::shared_ptr<Tutorial>> _running;
    AnyWindowData _latestWindow;
    TutorialAbData _abData;
    RemoteConfig<TutorialConfig> _config{this, "tutorial_config",
        {.ExperienceForStarsTutorial = 10,
            .HelperBoardDelay = 2,
            .HelperMetaDelay = 2,
            .TutorialMetaExperience = 40}};

    Inject<ActionManager> _actions{this};
    Inject<AppStateManager> _appStates{this};
    Inject<FeatureManager> _features{this};
    Inject<GameCityManager> _city{this};
    Inject<GameStarsManager> _stars{this};
    Inject<GameStateManager> _states{this};
    Inject<IContext> _context{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<TutorialReplay> _replay{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
