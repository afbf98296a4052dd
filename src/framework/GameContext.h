#pragma once

#include "framework/context/Context.h"

namespace ZandorraSDK {

// A context in which mediators can be mapped.
class MVCContext : public Context {
public:
    explicit MVCContext(Ref<IContext> parent = nullptr);
};

// The context of a whole game, with ticks, tasks, the loading of views, and states. The game installs the
// rest, its ActionManager and PlayerPrefsFile too.
class GameContext : public MVCContext {
public:
    GameContext();
};

}
