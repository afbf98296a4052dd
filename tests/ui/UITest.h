/*
 * Sets up the layers, windows and ticking that interface tests need before each test body runs,
 * and gives them a driver to press, tap and step with.
 */
#pragma once

#include "app/AppTest.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "framework/start/EngineStartBehaviour.h"
#include "ui/UIExtension.h"
#include "ui/core/AppView.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// A screen with the user interface, and no game behind it.
class UITest : public AppTest {
protected:
    void SetUp() override
    {
        Ref<SceneObject> app = SceneObject::Create("app");
        app->Add<EventSystem>();
        game->Install<UILayers>(app->Add<AppView>());
        game->Install<UIExtension>();
        // Comes last, since what is injected has to be installed before.
        game->GetInjector().Inject(*app->Add<EngineTickBehaviour>());
    }

    TestDriver player{runtime};
};

}
