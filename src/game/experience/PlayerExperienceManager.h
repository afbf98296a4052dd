#pragma once

#include "app/kit/IPlayerExperience.h"
#include "game/board/BoardSources.h"
#include "game/experience/ExperienceUpgradePopup.h"
#include "server/states/StateKeeper.h"

namespace Game {

class GameDiceProgressManager;
class GameItemsManager;
class GamePlayManager;
class GameSegmentsManager;
class GameSettingsManager;
class OwedItems;
class ProfileServer;
class WindowsQueueManager;
class ZandorraSegmentationManager;

// Each upgrade of the city brings the player a point of experience. Levels pay rewards, open features and
// improve the rules of the board and the dice.
class PlayerExperienceManager : public StateKeeper<Profile::ProfileExperienceState, StateFile::Profile>,
                                public IPlayerExperience,
                                public ILevelRules {
public:
    using KnownAs = Interfaces<IStateKeeper<State>, IPlayerExperience, ILevelRules>;

    const State* GetState() const override { return &_rules.GetState(); }
    const List<ExperienceLevel>& GetLevels() const override { return _levels; }
    int32_t GetExperience() const { return GetState()->Experience; }

    // The next level that the player is told about, and which part of the way there is done.
    const ExperienceLevel* GetNextLevel() const;
    float GetExperienceProgress() const;

    bool IsVisible(const ExperienceLevel& level) const { return !_invisibleGroups.Contains(level.GroupKey); }

    List<String> GetConfigKeys() const override;
    const Board::BoardRulesManager& BoardRules() const override { return _boardRules; }

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    void OnItemChanged(const Nested<ItemState>& old, const ItemState& item);
    void OnStateChanged();
    void TryOpenCustomGroups();

    Profile::ProfileExperienceManager _rules;
    Board::BoardRulesManager _boardRules;
    List<ExperienceLevel> _levels; // sorted by their points
    List<String> _invisibleGroups;
    std::vector<ExperienceUpgradePopupData> _reached; // levels whose windows haven't opened yet

    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameItemsManager> _items{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<OwedItems> _owed{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<WindowsQueueManager> _queue{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
