/*
 * Shows the way to the next level at the top of a page and below it a medal for each skill,
 * reached ones in one grid and locked ones in another. Bind reads the managers and clones the
 * sleeping template that the builder leaves beside the page. Nothing here listens for changes, so
 * the window shows the state at the time it was bound. A press on a medal opens the detail popup.
 */
#include "game/experience/ExperienceProgressWindow.h"

#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "game/experience/ExperienceProgressDetailPopup.h"
#include "game/experience/LevelMedal.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardCells.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// A medal, whose rim fills up on the way to the next one.
class SkillView : public Component {
public:
    SLOT(Button, button);
    SLOTS(Image, ribbons, 2);
    SLOT(Image, rim);
    SLOT(Image, face);
    SLOT(Image, picture);
    SLOT(LayoutRect, badge);
    SLOT(Text, level);
    SLOT(Text, title);
    SLOT(Text, words);

    void Show(const Skill& skill, int32_t experience);
};

// Gives a medal its look for one of three states: locked, on the way to a next level, or at the
// highest one. Only the locked state recolours the rim and the face, and nothing sets them back,
// so each skill needs a fresh clone.
void SkillView::Show(const Skill& skill, int32_t experience)
{
    const auto& [current, next] = skill;
    picture->SetSprite(Assets::Load<Sprite>(std::string(skill.Shown().Info->Icon)));
    for (const Ref<Image>& ribbon : ribbons) {
        ribbon->SetColor(next ? Theme::azure : Theme::coral);
        SetActive(ribbon, current);
    }
    SetActive(badge, current && next);
    level->SetText(Format("{0}", current ? current->Level : 0));
    // With levels at 100 and 300 points and an experience of 150, the rim is filled to 50 / 200, a
    // quarter. The next level must need more points than the current one, or the divisor is zero.
    rim->SetFillAmount(
        next && current ? float(experience - current->Points) / float(next->Points - current->Points) : 1);
    if (current)
        return;
    constexpr Color pale = Colors::white.WithAlpha(0.35f);
    rim->SetColor(pale);
    face->SetColor(pale);
    picture->SetColor(Theme::navy.WithAlpha(0.85f));
    title->SetAlpha(0.8f);
    words->SetAlpha(0.8f);
}

class ExperienceProgressWindowView : public Component {
public:
    SLOT(LevelMedalView, medal);
    SLOT(BareRewardCellsView, gift);
    SLOT(Text, title);
    SLOT(ProgressBar, progress);
    SLOT(Text, goal);
    SLOT(LayoutRect, reached);
    SLOT(LayoutRect, line);
    SLOT(LayoutRect, locked);
    TEMPLATE(SkillView, skill);
};

class ExperienceProgressWindowMediator
    : public WindowMediator<ExperienceProgressWindowView, ExperienceProgressWindowData> {
    void Bind() override
    {
        ShowNext();
        for (const Skill& skill : _skills->GetSkills())
            Add(skill);
        // Asked after the medals are in their grids: the line divides the two and is pointless
        // without locked ones.
        SetActive(_view->line, _view->locked->Object()->ChildCount() > 0);
    }

    void ShowNext()
    {
        const ExperienceLevel* next = _experience->GetNextLevel();
        _view->progress->ShowPart(
            _experience->GetExperienceProgress(), Format("{0:N0}", _experience->GetExperience()));
        _view->title->SetText(_texts->Get(next ? std::string(next->Info->Name) : "EXP_WINDOW_MAX_LEVEL"));
        _view->goal->SetText(next ? Format("{0:N0}", next->Points) : "👑");
        if (!next)
            return SetActive(_view->medal->label, false); // a crown for whoever has them all
        _view->medal->Show(*next, _skills->GetNews(*next));
        _view->gift->SetItems(_items->ToRewards(next->Items));
    }

    void Add(const Skill& skill)
    {
        Ref<SkillView> shown =
            Clone(_view->skill, (skill.Current ? _view->reached : _view->locked)->Object());
        shown->Show(skill, _experience->GetExperience());
        shown->title->SetText(_texts->Get(skill.Shown().Info->Name));
        shown->words->SetText(WordsFor(skill));
        // Keeps its own copy of the skill, since the loop's reference is gone by the time of a
        // press.
        shown->button->CLICKED.Add(
            this, [this, skill] { _windows->Open(ExperienceProgressDetailPopupData{.Skill = skill}); });
    }

    // A skill without a current level must have a next one, whose points are read without a check.
    // For a reached skill the improvement, if there is one, stands on a line above the points for
    // the next level or the note that there is none.
    std::string WordsFor(const Skill& skill) const
    {
        if (!skill.Current)
            return Format(_texts->Get("EXP_WINDOW_UNLOCK_AT"), skill.Next->Points);
        std::string improvement = _skills->GetImprovementText(*skill.Current);
        std::string next = skill.Next ? Format(_texts->Get("EXP_WINDOW_NEXT_AT"), skill.Next->Points)
                                      : _texts->Get("EXP_WINDOW_MAX_LEVEL");
        return improvement.empty() ? next : improvement + "\n" + next;
    }

    Inject<GameItemsManager> _items{this};
    Inject<LocalizationManager> _texts{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<SkillsManager> _skills{this};
};

// Returns the size of a medal's cell, which is larger on long phones.
Vec2 SkillSize()
{
    return {250, Tall(380, 440)};
}

void BuildSkill(Build& b)
{
    // The disc starts 44 below the top, so its lower edge is at 44 + 176 = 220. The title then
    // starts at 236 and the words at 278, ending at 358 in a cell 380 high.
    const float size = Tall(176, 212), below = 44 + size;
    b.Button("button", Fill(), Theme::clear, [&] {
        b.Box("disc", Top(44).Sized(size, size), [&] {
            // Both ribbons get the same name, as the view's slot holds two of them, and lean to
            // opposite sides.
            for (float side : {-1.f, 1.f})
                b.Panel("ribbons", Top(-40).Moved(side * 24, 0).Sized(40, 70).Turned(side * -14),
                    {.color = Theme::azure, .corners = 6});
            b.Panel("back", Fill(), {.color = Theme::grape, .corners = Theme::round, .shadow = 8});
            b.Ring("rim", Fill(), 18, Theme::amber)->SetFill(FillMethod::Radial);
            // Inset by the 18 that the ring is thick, so the rim stays free.
            b.Panel("face", Stretch(18, 18, 18, 18),
                {.color = Mix(Theme::light, Colors::white, 0.5f), .corners = Theme::round},
                [&] { b.Image("picture", Fill().Scaled(0.66f)); });
            b.Panel("badge", Corner(Edge::Right, Edge::Bottom, -16, -4).Sized(62, 62),
                {.color = Theme::grape, .corners = Theme::round}, [&] { b.Caption("level", Fill(), 40); });
        });
        b.Caption("title", Top(below + 16).Sized(250, 44), 36)->SetColor(Colors::white);
        auto words = b.Caption("words", Top(below + 58).Sized(250, 80), Theme::smallSize);
        words->SetColor(Mix(Theme::light, Colors::white, 0.4f));
        words->EditFormat().alignment.y = 1;
    });
}

// Four columns of 250 without spacing are 1000 wide, as wide as the line between the grids.
void BuildMedals(Build& b, const char* name)
{
    auto grid = b.Grid(name, {}, SkillSize());
    grid->SetSpacing({});
    grid->SetConstraint(Grid::Constraint::FixedColumnCount, 4);
}

void BuildExperienceProgressWindow(Build& b)
{
    b.Panel("page", Fill(), {.color = Theme::grape * 0.8f, .top = Color::Hex(0x433678)}, [&] {
        b.Rays("rays", Top(-860).Sized(2300, 2300), Colors::white.WithAlpha(0.12f));
        b.Box("safe", Fill(), [&] {
             b.Box("card", Stretch(36, 60, 36, 0), [&] {
                 // The medal moves down by half of this and what is below it by the whole, which
                 // makes room as its shown size grows from about 329 to 446.
                 const float more = Tall(0, 130); // for the medal of a long phone
                 b.Use<LevelMedalView>(
                     "medal", Top(-90 + more / 2).Sized(620, 620).Scaled(Tall(0.53f, 0.72f)));
                 b.Use<BareRewardCellsView>(
                     "gift", Top(90 + more / 2).Moved(Tall(280, 340), 0).Sized(230, 280).Turned(-10));
                 b.Caption("title", Top(400 + more).Sized(800, 80), Theme::titleSize);
                 b.Panel("bar", Top(490 + more).Sized(880, 92), Theme::pill, [&] {
                     b.Progress("progress", Left(100).Sized(640, 50));
                     b.Image("crown", Left(0).Sized(100, 100), "icon_experience");
                     b.Caption("goal", Right(24).Sized(110, 60));
                 });
                 b.Scroll("list", Stretch(0, 620 + more, 0, 0), [&] {
                     BuildMedals(b, "reached");
                     b.Panel("line", Size(1000, 6), {.color = Colors::white.WithAlpha(0.3f), .corners = 3});
                     BuildMedals(b, "locked");
                 });
                 b.CloseButton();
             });
         }).With<SafeArea>();
    });
    b.Sleeping<SkillView>("skill", Size(SkillSize().x, SkillSize().y), [&] { BuildSkill(b); });
}

}

void AddExperienceProgressWindow(ModuleManager& modules)
{
    modules.AddWindow<ExperienceProgressWindowMediator>(BuildExperienceProgressWindow);
}

}
