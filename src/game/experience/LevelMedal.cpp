/*
 * Lays out a round picture of a level with a tilted label over it, and fills it in. The layout
 * names its parts as the view's slots are named, and Show sets them, hiding the whole label when
 * the news is empty.
 */
#include "game/experience/LevelMedal.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"

namespace Game {

using namespace Placement;

void LevelMedalView::Show(const ExperienceLevel& level, std::string_view news)
{
    picture->SetSprite(Assets::Load<Sprite>(std::string(level.Info->Icon)));
    words->SetText(news);
    SetActive(label, !news.empty());
}

static void BuildMedal(Build& b)
{
    b.Lie(Size(620, 620));
    b.Medal("disc", Fill(), [&] { b.Image("picture", Fill().Scaled(0.62f), "icon_experience"); });
    b.Panel("label", Centre(-190, 210).Sized(340, 120).Turned(10),
        {.color = Theme::coral, .corners = 50, .edge = 12, .shadow = 8},
        [&] { b.Caption("words", Stretch(24, 8, 24, 16), 64); });
}

void AddLevelMedal(Views& views)
{
    views.Add<LevelMedalView>(BuildMedal);
}

}
