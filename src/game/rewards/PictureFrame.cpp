/*
 * Puts a ready-made frame around a picture and registers three such frames. The frame becomes a
 * child of the picture and shows the same sprite; its parts fill their parent, so it suits any
 * size.
 */
#include "game/rewards/PictureFrame.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"

namespace Game {

using namespace Placement;

void FramePicture(const Ref<Image>& picture, const std::string& frame)
{
    if (!Views::Get().Find(frame))
        return;
    auto framed = ViewTemplate(frame).Instantiate<PictureFrame>(picture->Object());
    // Taken over once, so the picture needs its sprite before it is framed.
    framed->picture->SetSprite(picture->GetSprite());
    // Transparent but still active, because the frame hangs below it and would vanish with it.
    picture->SetAlpha(0);
}

// --- How they look

static void BuildMedal(Build& b)
{
    b.Rays("rays", Fill().Scaled(1.6f), Theme::light.WithAlpha(0.7f));
    b.Panel("disc", Fill(), Theme::medal);
    b.Panel("middle", Fill().Scaled(0.84f), {.color = Theme::cream, .corners = Theme::round});
    b.Image("picture", Fill().Scaled(0.66f));
}

static void BuildPorthole(Build& b)
{
    b.Panel("ring", Fill(), Theme::medal);
    b.Panel("window", Fill().Scaled(0.84f), {.color = Theme::navy, .corners = Theme::round});
    b.Rays("shine", Fill().Scaled(0.84f));
    b.Image("picture", Fill().Scaled(0.6f));
}

static void BuildPoster(Build& b)
{
    // Paper and print are tilted alike, while the picture stays upright.
    b.Panel("paper", Fill().Turned(-4), Theme::card);
    b.Panel("print", Fill().Scaled(0.88f).Turned(-4), {.color = Theme::azure, .corners = 24});
    b.Image("picture", Fill().Scaled(0.72f));
}

void AddPictureFrames(Views& views)
{
    views.Add<PictureFrame>("MedalFrame", &BuildMedal);
    views.Add<PictureFrame>("PortholeFrame", &BuildPorthole);
    views.Add<PictureFrame>("PosterFrame", &BuildPoster);
}

}
