#pragma once

#include "framework/context/Context.h"

namespace ZandorraSDK {

// A context in which mediators can be mapped.
class MVCContext : public Context {
public:
    explicit MVCContext(Ref<IContext> parent = nullptr);
};

// The context of a whole game, with everything that the framework offers.
class GameContext : public MVCContext {
public:
    GameContext();
};

}
