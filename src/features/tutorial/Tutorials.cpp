/*
 * Puts the tutorial services and the guide's view into the game. TutorialManager and
 * TutorialReplay inject each other, so neither can be installed alone.
 */
#include "features/tutorial/Tutorials.h"

#include "engine/assets/Views.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/TutorialHint.h"
#include "features/tutorial/TutorialManager.h"
#include "features/tutorial/TutorialReplay.h"

namespace Game {

void InstallTutorials(IContext& game)
{
    game.Install<TutorialManager>();
    game.Install<TutorialReplay>();
    game.Install<TutorialHint>();
    AddGuideView(Views::Get());
}

}
