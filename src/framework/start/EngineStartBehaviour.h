#pragma once

#include "engine/scene/Component.h"
#include "framework/GameContext.h"
#include "framework/application/IApplication.h"
#include "framework/application/ITick.h"

namespace ZandorraSDK {

// Tells the game what happens to the program.
class EngineApplicationBehaviour final : public Component, public IApplication {
public:
    void OnStart() override { START.Invoke(); }
    void OnPause(bool isPaused) override { (isPaused ? PAUSE : RESUME).Invoke(); }
    void OnFocus(bool hasFocus) override { FOCUS.Invoke(hasFocus); }
};

// Drives the game's ticks.
class EngineTickBehaviour final : public Component, public Injectable {
public:
    void OnCreate() override;
    void OnUpdate() override { Tell(&ITick::TellTick); }

private:
    void Tell(void (ITick::*news)());

    Inject<ITick> _tick{this};
};

// Shows an installed object to whoever looks into the scene.
class EngineBehaviour final : public Component {
public:
    Ref<Tracked> Target;
};

// Starts the game. The first scene has an object with a class derived from this one, which installs the
// game's own services:
//
//     void GameStartBehaviour::PreinitializeContext()
//     {
//         Context->Install<BoardExtension>();
//         Context->Install<CityExtension>();
//     }
//
// When the program quits, or this object goes, the context is disposed.
class EngineStartBehaviour : public Component {
public:
    void OnCreate() override;
    void OnQuit() override { Shutdown(); }
    void OnDestroy() override { Shutdown(); }

protected:
    virtual std::unique_ptr<GameContext> ContextFactory() { return std::make_unique<GameContext>(); }
    virtual void PreinitializeContext() {}
    virtual void PostInitializeContext() {}

    // Puts one for each object of the context below this one. For games that are searched by their scene;
    // ours isn't.
    void AddBehaviours();

    std::unique_ptr<GameContext> Context;

private:
    void Shutdown();
};

}
