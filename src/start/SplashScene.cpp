/*
 * Shows the game's name while the release stage is settled, then loads the main scene.
 * SplashScreen drives this in a routine that it starts in OnStart.
 */
#include "start/SplashScene.h"

#include "app/settings/LocalizationManager.h"
#include "app/settings/StartSettings.h"
#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "engine/platform/App.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "start/EnvironmentOverrider.h"
#include "start/GameStart.h"
#include "ui/core/PreloaderView.h"

namespace Game {

namespace {

class SplashScreen : public Component {
    void OnStart() override { Start(Show()); }

    Routine Show()
    {
        // Has to finish before the main scene loads, since the kit there depends on the release
        // stage. The wait below starts only afterwards, so the two times add up.
        co_await OverrideEnvironment();
        co_await RealSeconds(ReadStartSettings().SplashSeconds);
        Scenes::Load(SceneNames::Main);
    }
};

}

void BuildSplashScene()
{
    AddLoadingScreen(Views::Get());
    SceneObject::Create("camera")->Add<Camera>();
    auto splash = SceneObject::Create("splash");
    splash->Add<Canvas>();
    splash->Add<SplashScreen>();

    LocalizationManager texts;
    texts.Begin(Iso6391ToLanguage(App::GetCulture().language)); // nobody knows yet what the player has chosen
    Views::Make<PreloaderView>(splash)->ShowName(texts.Get("GAME_NAME"));
}

}
