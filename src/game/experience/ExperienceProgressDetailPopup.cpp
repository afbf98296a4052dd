/*
 * Shows one skill in a popup: its medal, its name and description and what its next level brings.
 * The skill arrives in the popup's data, and Bind fills the view from it. The names that the
 * builder gives match the slots of the view.
 */
#include "game/experience/ExperienceProgressDetailPopup.h"

#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "game/experience/LevelMedal.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class ExperienceProgressDetailPopupView : public Component {
public:
    SLOT(LevelMedalView, medal);
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(Text, next);
};

class ExperienceProgressDetailPopupMediator
    : public WindowMediator<ExperienceProgressDetailPopupView, ExperienceProgressDetailPopupData> {
    void Bind() override
    {
        const Skill& skill = _data->Skill;
        const ExperienceLevel& level = skill.Shown();
        // A skill that isn't reached yet has no improvement to show, so its medal gets an empty
        // text.
        _view->medal->Show(level, skill.Current ? _skills->GetImprovementText(level) : "");
        _view->title->SetText(_texts->Get(level.Info->Name));
        _view->description->SetText(_texts->Get(level.Info->Description));
        _view->next->SetText(skill.Next ? TellNext(*skill.Next) : _texts->Get("EXP_WINDOW_MAX_LEVEL"));
    }

    // Without an improvement the text for opening is taken; it gets the same two values, the
    // second of them empty.
    std::string TellNext(const ExperienceLevel& next) const
    {
        std::string improvement = _skills->GetImprovementText(next);
        return Format(_texts->Get(improvement.empty() ? "EXP_WINDOW_OPENS" : "EXP_WINDOW_LEVEL_UP"),
            next.Points, improvement);
    }

    Inject<LocalizationManager> _texts{this};
    Inject<SkillsManager> _skills{this};
};

void BuildExperienceProgressDetailPopup(Build& b)
{
    b.Popup([&] {
        b.CloseButton();
        // Scaled, the medal measures about 384, so it fits into the box of 400.
        b.Box("place", Size(400, 400), [&] { b.Use<LevelMedalView>("medal", Size(620, 620).Scaled(0.62f)); });
        b.Caption("title", Size(740, 90), Theme::titleSize);
        b.Text("description", {});
        b.Caption("next", Size(740, 60))->SetColor(Theme::softInk);
    });
}

}

void AddExperienceProgressDetailPopup(ModuleManager& modules)
{
    modules.AddWindow<ExperienceProgressDetailPopupMediator>(BuildExperienceProgressDetailPopup);
}

}
