#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/start/EngineStartBehaviour.h"

namespace Game {

// A service of the running game, which tells nobody else.
template <class T> T& GetRunning()
{
    struct Open : EngineStartBehaviour {
        using EngineStartBehaviour::Context;
    };
    IContext& context = *((*FindAnywhere<EngineStartBehaviour>()).*&Open::Context);
    return *context.Get<T>();
}

}
