#pragma once

#include "engine/Runtime.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "framework/GameContext.h"
#include "framework/start/EngineStartBehaviour.h"
#include "ui/UIExtension.h"
#include "ui/core/AppView.h"
#include "ui/windows/WindowsManager.h"

#include <gmock/gmock.h>

namespace Game {

// The user interface without a game behind it.
class UITest : public testing::Test {
protected:
    void SetUp() override
    {
        Ref<SceneObject> app = SceneObject::Create("app");
        app->Add<EventSystem>();
        context.Install<UILayers>(app->Add<AppView>());
        context.Install<UIExtension>();
        context.Initialize();
        context.GetInjector().Inject(*app->Add<EngineTickBehaviour>());
    }

    template <class Service> Service& Get() { return *context.Get<Service>(); }

    Runtime runtime{{.manual = true, .seed = 1}};
    TestDriver player{runtime};
    GameContext context;
};

}
