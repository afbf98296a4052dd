#pragma once

#include "framework/Manager.h"
#include "game/experience/ExperienceUpgradePopup.h"

namespace Game {

class GameDiceProgressManager;
class GamePlayManager;
class GameSettingsManager;
class LocalizationManager;
class PlayerExperienceManager;

// Something that levels improve step by step, such as the number of dice.
struct Skill {
    const ExperienceLevel* Current = nullptr; // none before the first level
    const ExperienceLevel* Next = nullptr;    // none after the last one

    const ExperienceLevel& Shown() const { return Current ? *Current : *Next; }
};

// Describes in few words what levels improve.
class SkillsManager : public Manager {
public:
    std::vector<Skill> GetSkills() const; // the best ones first

    // The skill's value at this level, such as "60". Empty for skills without a number.
    std::string GetImprovementText(const ExperienceLevel& level) const;
    // Returns the change, as in "50 → 60", or that the skill is new.
    std::string GetNews(const ExperienceLevel& level) const;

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
