/*
 * Brings the game's context up with the scene object that starts it, passes the engine's frame
 * events on to the game's tick, and takes the context down at the end. The application and the UI
 * layers are installed before the game's own services, and the tick component is added only after
 * everything has been initialized.
 */
#include "framework/start/EngineStartBehaviour.h"

#include "base/Time.h"
#include "engine/Runtime.h"
#include "engine/platform/App.h"
#include "engine/scene/SceneObject.h"
#include "framework/log/Log.h"
#include "framework/views/UILayers.h"

namespace ZandorraSDK {

void EngineTickBehaviour::OnCreate()
{
    Runtime::Current().AFTER_LATE.Add(this, [this] { Tell(&ITick::TellPostTick); });
    Runtime::Current().END_OF_FRAME.Add(this, [this] { Tell(&ITick::TellEndOfFrame); });
}

void EngineTickBehaviour::Tell(void (ITick::*news)())
{
    // The component is added before it is injected, so an empty reference is passed over.
    if (_tick)
        (_tick.Get()->*news)();
}

void EngineStartBehaviour::OnCreate()
try {
    Log::Info(LogChannel::Core, "awake {:.2f}", Time::RealSinceStart());
    Context = ContextFactory();
    Context->Install<IApplication>(Object()->Add<EngineApplicationBehaviour>(), "application");
    Context->Install<UILayers>(Object()->GetOrAdd<UILayers>(), "uiLayers");
    PreinitializeContext();
    Context->Initialize();
    PostInitializeContext();

    Context->GetInjector().Inject(*Object()->Add<EngineTickBehaviour>());
    Log::Info(LogChannel::Core, "stop initialization {:.2f}", Time::RealSinceStart());
} catch (...) {
    // The error still goes on to the caller after the request to quit.
    App::Quit(1); // there is no game to show
    throw;
}

void EngineStartBehaviour::AddBehaviours()
{
    auto all = SceneObject::Create(TypeNameOf(*Context), Object());
    for (const Ref<Tracked>& installed : Context->Objects()) {
        // Installed contexts get an object of their own; all other services share the one named
        // after the context's type.
        bool isContext = dynamic_cast<IContext*>(installed.Get());
        auto place = isContext ? SceneObject::Create(TypeNameOf(*installed), all) : all;
        place->Add<EngineBehaviour>()->Target = installed;
    }
}

void EngineStartBehaviour::Shutdown()
{
    if (!Context)
        return;
    try {
        if (auto* application = Context->Get<IApplication>()) // else the game has disposed it for a restart
            application->TellQuit();
    } catch (...) {
        // An error from a quit handler ends here, so that the context is disposed all the same.
        Log::Exception(LogChannel::Core);
    }
    // Quitting and destruction both lead here; the empty pointer makes the second call return at
    // once.
    Context.reset();
}

}
