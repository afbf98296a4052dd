#include "start/GameStart.h"

#include "app/GameLog.h"
#include "engine/scene/Scenes.h"
#include "start/MainScene.h"
#include "start/SplashScene.h"

namespace Game {

void StartGame()
{
    GameLog::Start();
    Scenes::Add(SceneNames::Splash, BuildSplashScene);
    Scenes::Add(SceneNames::Main, BuildMainScene);
    Scenes::Load(SceneNames::Splash);
}

}
