/*
 * Registers the template of the play button, one large labelled button near the bottom that fills
 * its view.
 */
#include "game/board/hud/PlayButton.h"

#include "engine/assets/Build.h"

namespace Game {

using namespace Placement;

static void BuildPlayButton(Build& b)
{
    b.Lie(Bottom(222).Sized(460, 230));
    b.Button("button", Fill(), "ROLL", Theme::mainButton);
}

void AddPlayButton(ModuleManager& modules)
{
    Views::Get().Add<PlayButtonView>("PlayButton", BuildPlayButton);
}

}
