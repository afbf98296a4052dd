#pragma once

#include "framework/Manager.h"
#include "game/experience/ExperienceUpgradePopup.h"

namespace Game {

class GameDiceProgressManager;
class GamePlayManager;
class GameSettingsManager;
class LocalizationManager;
class PlayerExperienceManager;

// Something that the player can do, or do better and better.
struct Skill {
    const ExperienceLevel* Current = nullptr; // none before the first level
    const ExperienceLevel* Next = nullptr;    // none after the last one

    const ExperienceLevel& Shown() const { return Current ? *Current : *Next; }
};

// Tells in few words what the player's levels bring him.
class SkillsManager : public Manager {
public:
    std::vector<Skill> GetSkills() const; // the best ones first

    // What a level makes of its skill, such as "60". Empty where nothing is counted.
    std::string GetImprovementText(const ExperienceLevel& level) const;
    std::string GetNews(const ExperienceLevel& level) const; // the change: "50 → 60", or that it is new

private:
    int64_t GetValue(const ExperienceLevel& level) const;
    int64_t GetFirstValue(const ExperienceLevel& level) const;

    Inject<GameDiceProgressManager> _dices{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PlayerExperienceManager> _experience{this};
};

}
