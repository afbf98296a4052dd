#include "start/GameStart.h"

#include "app/GameLog.h"
#include "app/settings/StartSettings.h"
#include "engine/scene/Scenes.h"
#include "start/MainScene.h"
#include "start/SplashScene.h"

namespace Game {

void StartGame(void (*extend)(IContext& game))
{
    GameLog::Start();
    ReadStartSettings(); // a wrong file ends the program here, where it can still say so
    Scenes::Add(SceneNames::Splash, BuildSplashScene);
    Scenes::Add(SceneNames::Main, [extend] { BuildMainScene(extend); });
    Scenes::Load(SceneNames::Splash);
}

}
