#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/start/EngineStartBehaviour.h"

namespace Game {

// Returns a service of the running game, which offers tests no other way to reach it.
template <class T> T& GetRunning()
{
    struct Open : EngineStartBehaviour {
        using EngineStartBehaviour::Context;
    };
    IContext& context = *((*FindAnywhere<EngineStartBehaviour>()).*&Open::Context);
    return *context.Get<T>();
}

}
